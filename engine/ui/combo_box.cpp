/*
 * Drops a list of choices from a button and takes the chosen one as title. A click leads to open,
 * which makes the popup once, fills and sizes its list and shows it; a click on a row leads to
 * choose, which closes the popup, stores the index and calls the handler.
 */
#include "engine/ui/combo_box.h"

#include "engine/base/context.h"
#include "engine/ui/list.h"
#include "engine/ui/packages.h"
#include "engine/ui/ui_root.h"

namespace eng {

namespace {

constexpr int MOST_LINES = 8;  // that drop down before the list scrolls

}  // namespace

void ComboBox::setItems(std::vector<Markup> items) {
    m_items = std::move(items);
    // A list with items ends with a choice: -1 becomes 0, and index 5 among 3 items becomes 2.
    setSelectedIndex(m_items.empty() ? -1 : std::clamp(m_index, 0, itemCount() - 1));
}

void ComboBox::setSelectedIndex(int index) {
    m_index = index >= 0 && index < itemCount() ? index : -1;
    if (m_index >= 0) setTitle(m_items[m_index]);
}

void ComboBox::clicked(UiEvent&) {
    auto root = this->root();
    // If the touch has just closed the popup, the same tap must not open it again.
    if (!root || (m_popup && root->closedByTouch(*m_popup))) return;
    open();
}

void ComboBox::open() {
    auto root = this->root();
    if (!root) return;
    if (!m_popup) m_popup = context().packages->createUrl(m_dropdown);
    auto list = m_popup->get<List>("list");
    list->onRender([this](int index, Component& row) { row.setTitle(m_items[index]); });
    list->setSelects(true);
    list->onClickItem([this](int index, Component&) { choose(index); });
    list->setCount(m_items.size());
    list->select(m_index);

    // Taken before the list is resized: a popup of 200 around a list of 150 has a frame of 50, so
    // a list of 90 makes it 140.
    float frame = m_popup->height() - list->height();
    list->sizeToContent(MOST_LINES);
    float height = list->height();
    m_popup->setSize(std::max(m_popup->width(), width()), height + frame);
    list->setHeight(height);
    root->showPopup(m_popup, *this);
}

void ComboBox::close() {
    if (auto root = this->root(); root && m_popup) root->hidePopup(m_popup);
}

void ComboBox::choose(int index) {
    close();
    setSelectedIndex(index);
    m_chosen("choice of " + name(), index);
}

}  // namespace eng
