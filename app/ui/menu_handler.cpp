/*
 * Moves the selection only after the owner agrees: a refused click, or a number outside the tabs,
 * leaves the highlights alone, while a click on the selected tab asks and highlights again.
 */
#include "app/ui/menu_handler.h"

#include "app/utils/log.h"

namespace app {

MenuHandler::MenuHandler(std::vector<Highlight> tabs, std::function<bool(int)> change, std::string name)
    : m_tabs(std::move(tabs)), m_change(std::move(change)), m_name(std::move(name)) {
    onClick(1);
}

void MenuHandler::onClick(int tab) {
    if (tab < 1 || tab > static_cast<int>(m_tabs.size())) return;
    if (!m_change(tab)) return log::info("----------- menu_handler:onClick err click name:%s", {m_name});
    if (m_selected && m_selected != tab) m_tabs[m_selected - 1](false);
    m_selected = tab;
    m_tabs[tab - 1](true);
}

}  // namespace app
