/*
 * Shows a hierarchy as a flat list: the items are kept as a tree, and the lines open folders
 * reveal are written out depth first, so that a row's index is an index into those lines. Whatever
 * changes the items or opens a folder must end in relist(), which rebuilds the lines before it
 * gives the list its new count.
 */
#include "engine/ui/tree.h"

namespace eng {

void Tree::setRows(std::string folderUrl, std::string leafUrl) {
    onRowKind([this, folderUrl, leafUrl](int index) { return m_lines[index]->folder ? folderUrl : leafUrl; });
}

void Tree::onRenderItem(OnItem render) {
    onRender(
        [this, render](int index, Component& row) { render("row of tree " + name(), m_lines[index], row); });
    onClickItem([this](int index, Component&) { clickedLine(index); });
}

void Tree::clickedLine(int index) {
    // A copy of the pointer, since setOpen() clears and refills m_lines.
    ItemRef item = m_lines[index];
    if (item->folder) setOpen(item, !item->open);
    auto line = std::find(m_lines.begin(), m_lines.end(), item);
    Ref<Component> row = this->row(static_cast<int>(line - m_lines.begin()));
    if (row) m_itemClicked("click on tree " + name(), item, *row);
}

void Tree::setItems(std::vector<ItemRef> items) {
    m_items = std::move(items);
    relist();
}

void Tree::setOpen(const ItemRef& folder, bool open) {
    folder->open = open;
    relist();
}

void Tree::relist() {
    m_lines.clear();
    listOpen(m_items, 0);
    setCount(m_lines.size());
}

void Tree::listOpen(const std::vector<ItemRef>& items, int depth) {
    for (const ItemRef& item : items) {
        item->depth = depth;
        m_lines.push_back(item);
        if (!item->folder || !item->open) continue;
        // Runs before the recursion, so new children are listed in the same pass. A folder left
        // empty is asked again at the next relist.
        if (item->items.empty() && m_fill) m_fill(*item);
        listOpen(item->items, depth + 1);
    }
}

}  // namespace eng
