/*
 * Keeps nodes only for the cells in view. reload() measures every cell into the running sums of
 * m_starts; showCells(), after a reload and on each move, finds the range in view, recycles what
 * lies outside and asks the source for what is missing. Recycled cells wait in m_spare until
 * reusable() hands them out. Touches pass through ScrollView first, and m_pressed holds the
 * pressed index until release().
 */
#include "engine/scene/table_view.h"

#include "engine/base/errors.h"

namespace eng {

TableView::TableView(Size view, Direction direction, Source source, Events events)
    : ScrollView(view, direction),
      m_source(std::move(source)),
      m_events(std::move(events)),
      m_down(direction == Direction::Vertical) {}

void TableView::reload() {
    while (!m_cells.empty()) recycle(m_cells.begin()->first);
    // One entry more than there are cells: sizes 40, 60 and 50 give 0, 40, 100, 150.
    m_starts = {0};
    float across = 0;
    for (int i = 0, count = m_source.count(); i < count; ++i) {
        Size cell = m_source.size(i);
        m_starts.push_back(m_starts.back() + (m_down ? cell.height : cell.width));
        across = std::max(across, m_down ? cell.width : cell.height);
    }
    setContentSize(m_down ? Size{across, m_starts.back()} : Size{m_starts.back(), across});
    showCells();
}

void TableView::moved() {
    showCells();
    ScrollView::moved();
}

void TableView::showCells() {
    float from = m_down ? offset().y : offset().x;
    float to = from + (m_down ? size().height : size().width);
    // The range excludes its end. With those starts, a view from 50 to 110 gives begin 1 and end
    // 3, so cells 1 and 2.
    int begin = std::max(indexAt(from), 0),
        end = std::min(indexAt(to) + 1, static_cast<int>(m_starts.size()) - 1);

    for (auto cell = m_cells.begin(); cell != m_cells.end();) {
        // Steps on before recycle() erases the entry, which would invalidate the iterator.
        int index = (cell++)->first;
        if (index < begin || index >= end) recycle(index);
    }
    for (int index = begin; index < end; ++index) {
        if (m_cells.contains(index)) continue;
        Ref<Node> cell = m_source.cell(index);
        if (!cell) continue;
        m_cells[index] = cell;
        if (!cell->parent()) content()->add(cell);
        place(index, *cell);
    }
}

// Before the first cell -1, behind the last one the number of cells.
int TableView::indexAt(float along) const {
    // A cell owns its start but not its end: 40 gives cell 1, and 150 gives 3, the count.
    return static_cast<int>(std::upper_bound(m_starts.begin(), m_starts.end(), along) - m_starts.begin()) - 1;
}

void TableView::place(int index, Node& cell) const {
    auto at = static_cast<std::size_t>(index);
    cell.setAnchor({0, 0});
    // Cells run down while y runs up: the first, 40 high in a content of 150, stands at 110.
    cell.setPosition(m_down ? Vec2{0, m_starts.back() - m_starts[at + 1]} : Vec2{m_starts[at], 0});
}

void TableView::recycle(int index) {
    auto found = m_cells.find(index);
    Ref<Node> cell = found->second;
    m_cells.erase(found);
    if (m_events.willRecycle) m_events.willRecycle(cell);
    cell->removeFromParent();
    m_spare.push_back(cell);
}

Ref<Node> TableView::reusable() {
    if (m_spare.empty()) return nullptr;
    Ref<Node> cell = std::move(m_spare.back());
    m_spare.pop_back();
    return cell;
}

Ref<Node> TableView::cellAt(int index) const {
    auto found = m_cells.find(index);
    return found == m_cells.end() ? nullptr : found->second;
}

// --- touches: a cell is highlighted while it is pressed, and touched when the finger leaves it without a
// drag

Claim TableView::touchBegan(const Touch& touch) {
    Claim claim = ScrollView::touchBegan(touch);
    if (claim == Claim::None) return claim;
    Vec2 point = content()->localPoint(touch.point);
    // Turns y into the distance from the top, which is what m_starts measures.
    m_pressed = indexAt(m_down ? m_starts.back() - point.y : point.x);
    if (Ref<Node> cell = cellAt(m_pressed); cell && m_events.highlight)
        m_events.highlight(m_pressed, cell, touch);
    return claim;
}

void TableView::touchMoved(const Touch& touch) {
    ScrollView::touchMoved(touch);
    // This forgets the pressed cell, so the end of a drag reports no touch on it.
    if (dragged()) release(touch);
}

void TableView::touchEnded(const Touch& touch) {
    ScrollView::touchEnded(touch);
    // Index and cell are read before release() resets them; unhighlight thus comes before touched.
    int index = m_pressed;
    Ref<Node> cell = cellAt(index);
    release(touch);
    if (cell && m_events.touched) m_events.touched(index, cell, touch);
}

void TableView::touchCancelled(const Touch& touch) {
    ScrollView::touchCancelled(touch);
    release(touch);
}

void TableView::release(const Touch& touch) {
    // Resetting first makes a second call harmless, as no cell has index -1.
    int index = std::exchange(m_pressed, -1);
    Ref<Node> cell = cellAt(index);
    if (cell && m_events.unhighlight) m_events.unhighlight(index, cell, touch);
}

}  // namespace eng
