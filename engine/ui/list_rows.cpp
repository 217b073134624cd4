#include "engine/ui/list.h"

#include "engine/base/raised_flag.h"

// Which rows a list has built and where they lie.
namespace eng {

namespace {

constexpr float AHEAD = 100;  // points beyond the view that are built too, for what scrolls in within a frame

}  // namespace

int List::perLine() const {
    if (m_lines == Lines::Column || m_lines == Lines::Row) return 1;
    if (m_perLine > 0) return m_perLine;
    const Rect& first = m_slots.front().frame;
    float room =
        vertical() ? width() - m_padding.x - m_padding.width : height() - m_padding.y - m_padding.height;
    float each = vertical() ? first.width + m_gap.x : first.height + m_gap.y;
    return each > 0 ? std::max(1, static_cast<int>((room + (vertical() ? m_gap.x : m_gap.y) + 0.5f) / each))
                    : 1;
}

// Lines follow one another along the way of scrolling; each is as thick as its thickest row. In a grid a row
// as wide as the list, such as a heading, has a line to itself.
void List::place() {
    Size content;
    std::vector<std::pair<std::size_t, float>> lines;  // the row behind each, and where its last one ends
    float along = vertical() ? m_padding.y : m_padding.x;
    std::size_t each = m_slots.empty() ? 1 : static_cast<std::size_t>(perLine());
    auto alone = [this](const Slot& slot) {
        return vertical() ? slot.frame.width >= width() - m_padding.x - m_padding.width
                          : slot.frame.height >= height() - m_padding.y - m_padding.height;
    };
    for (std::size_t line = 0, next; line < m_slots.size(); line = next) {
        for (next = line + 1; next < std::min(line + each, m_slots.size()); ++next)
            if (alone(m_slots[next - 1]) || alone(m_slots[next])) break;
        float across = vertical() ? m_padding.x : m_padding.y, thick = 0;
        for (std::size_t i = line; i < next; ++i) {
            Rect& frame = m_slots[i].frame;
            frame.x = vertical() ? across : along;
            frame.y = vertical() ? along : across;
            across += vertical() ? frame.width + m_gap.x : frame.height + m_gap.y;
            thick = std::max(thick, vertical() ? frame.height : frame.width);
            content.width = std::max(content.width, frame.x + frame.width + m_padding.width);
            content.height = std::max(content.height, frame.y + frame.height + m_padding.height);
        }
        along += thick + (vertical() ? m_gap.y : m_gap.x);
        lines.emplace_back(next, across - (vertical() ? m_gap.x : m_gap.y));
    }
    if (each > 1) alignLines(lines);
    m_contentSize = content;
    scroll().setItemsSize(content);
    m_aside = {std::max(0.f, width() - content.width) * m_align.x,
               std::max(0.f, height() - content.height) * m_align.y};
}

// Those that are shorter than the longest one.
void List::alignLines(const std::vector<std::pair<std::size_t, float>>& lines) {
    const float share = vertical() ? m_align.x : m_align.y;
    float longest = 0;
    for (const auto& [next, end] : lines) longest = std::max(longest, end);
    std::size_t i = 0;
    for (const auto& [next, end] : lines)
        for (; i < next; ++i)
            (vertical() ? m_slots[i].frame.x : m_slots[i].frame.y) += (longest - end) * share;
}

// Along the way of scrolling, from where the content begins.
std::pair<float, float> List::stretchInView() const {
    auto way = [this](Vec2 point) { return vertical() ? point.y : point.x; };
    const float offset = way(scroll().offset()), length = way({width(), height()});
    const Node* outer = m_virtual ? parent() : nullptr;
    while (outer && !dynamic_cast<const List*>(outer)) outer = outer->parent();
    if (!outer) return {offset, offset + length};
    const Rect window = static_cast<const List*>(outer)->screenFrame();
    const float from = way(fromScreen({window.x, window.y})),
                to = way(fromScreen({window.x + window.width, window.y + window.height}));
    return {offset + std::clamp(from, 0.f, length), offset + std::clamp(to, 0.f, length)};
}

std::pair<int, int> List::rangeInView() const {
    if (!m_virtual || m_slots.empty()) return {0, count()};
    const auto [from, to] = stretchInView();
    auto before = [this](float limit) {
        return
            [this, limit](const Slot& slot) { return (vertical() ? slot.frame.y : slot.frame.x) <= limit; };
    };
    // All rows of a line begin together, so the line that reaches into the view is the one before.
    auto first = std::partition_point(m_slots.begin(), m_slots.end(), before(from - AHEAD));
    auto last = std::partition_point(first, m_slots.end(), before(to + AHEAD));
    return {std::max(0, static_cast<int>(first - m_slots.begin()) - perLine()),
            static_cast<int>(last - m_slots.begin())};
}

// Builds what has come into view, from rows that have left it. A renderer may change the size of its row,
// which moves all behind it, so this goes on until nothing changes.
void List::showRows() {
    if (m_showing) return;
    if (count() > 0 && !has(count() - 1)) return refresh();
    const RaisedFlag showing(m_showing);
    int first = firstWhole();
    float before = along(first);
    for (bool settled = false; !settled;) {
        auto [from, to] = rangeInView();
        for (int index : std::exchange(m_built, {}))
            if (index >= from && index < to)
                m_built.push_back(index);
            else if (index < count())
                release(at(index));
        settled = buildRows(from, to);
    }
    // What the player reads stays where it is when rows above it turn out to be longer.
    if (float way = along(first) - before; way != 0)
        scroll().shiftOffset(vertical() ? Vec2{0, way} : Vec2{way, 0});
    for (Kind& kind : m_kinds)
        for (Ref<Component>& spare : kind.spare) spare->removeFromParent();
    for (int index : m_built) {
        const Slot& slot = at(index);
        slot.row->setXY(slot.frame.x + m_aside.x, slot.frame.y + m_aside.y);
    }
    m_shown = stretchInView();
    m_showing = false;
}

// The first row that begins in the view.
int List::firstWhole() const {
    Vec2 offset = scroll().offset();
    auto found = std::partition_point(m_slots.begin(), m_slots.end(), [&](const Slot& slot) {
        return vertical() ? slot.frame.y < offset.y : slot.frame.x < offset.x;
    });
    return static_cast<int>(found - m_slots.begin());
}

float List::along(int index) const {
    if (index >= count()) return 0;
    const Rect& frame = at(index).frame;
    return vertical() ? frame.y : frame.x;
}

// False when a row turned out to be of another size than was thought.
bool List::buildRows(int first, int last) {
    std::vector<int> built;
    for (int index = first; index < std::min(last, count()); ++index) {
        if (!row(index)) {
            Slot& slot = at(index);
            slot.row = take(m_kinds[slot.kind]);
            if (slot.row->parent() != scroll().items().get()) scroll().items()->add(slot.row);
            render(index);
        }
        built.push_back(index);
    }
    std::erase_if(built, [this](int index) { return !row(index); });  // a renderer may set another count
    m_built = std::move(built);
    return !measureRows();
}

bool List::rowsGrew() const {
    return std::any_of(m_built.begin(), m_built.end(), [this](int index) {
        const Slot& slot = at(index);
        return slot.row->size() != Size{slot.frame.width, slot.frame.height};
    });
}

bool List::measureRows() {
    bool changed = false;
    for (int index : m_built) {
        Slot& slot = at(index);
        Size size = slot.row->size();
        if (size == Size{slot.frame.width, slot.frame.height}) continue;
        slot.frame.width = size.width;
        slot.frame.height = size.height;
        changed = true;
    }
    if (changed) place();
    return changed;
}

// The width of a column is the list's, the height each row's own.
void List::stretchRows() {
    for (Slot& slot : m_slots) {
        Size size = rowSize(m_kinds[slot.kind]);
        (m_lines == Lines::Column ? slot.frame.width : slot.frame.height) =
            m_lines == Lines::Column ? size.width : size.height;
        if (slot.row) slot.row->setSize(slot.frame.width, slot.frame.height);
    }
}

}  // namespace eng
