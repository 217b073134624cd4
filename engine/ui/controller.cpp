/*
 * Moves a controller between its pages. Both forms of select end in the one that takes an index,
 * which stores the page, has the component show it and only then calls the handler.
 */
#include "engine/ui/controller.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/numbers.h"

namespace eng {

void Controller::select(int page) {
    if (page == m_page || m_pages.empty()) return;
    if (page < 0 || page >= pageCount())
        return warnOnce("controller \"" + m_name + "\" has no page " + std::to_string(page));
    m_page = page;
    m_show();
    if (m_changed) m_changed("controller " + m_name, page);
}

void Controller::select(std::string_view page) {
    // Without pages the -1 is passed on and silently ignored there.
    if (int found = find(page); found >= 0 || m_pages.empty()) return select(found);
    warnOnce("controller \"" + m_name + "\" has no page \"" + std::string(page) + "\"");
}

int Controller::find(std::string_view page) const {
    // Names go before numbers: with the pages "2,1", "2" finds page 0.
    auto found = std::find(m_pages.begin(), m_pages.end(), page);
    if (found != m_pages.end()) return static_cast<int>(found - m_pages.begin());
    auto number = parseWhole(page);
    return number && *number >= 0 && *number < pageCount() ? static_cast<int>(*number) : -1;
}

}  // namespace eng
