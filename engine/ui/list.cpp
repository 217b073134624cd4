/*
 * Keeps a slot with a kind and a frame for each index, while row components exist just for the
 * indexes in m_built. A change of count goes through resize(), which gives each slot its kind,
 * places the frames, renders the rows already built and leaves the others to showRows(). Rows that
 * are let go wait in their kind until take() hands them out for another index. step() watches for
 * scrolling and for rows that change their size, and selection and clicks work on the built rows.
 */
#include "engine/ui/list.h"

#include "engine/base/context.h"
#include "engine/ui/button.h"
#include "engine/ui/packages.h"

namespace eng {

List::List() { startScrolling(Scroll::Direction::Vertical); }
List::~List() = default;

// --- content

std::size_t List::kindOf(int index) {
    std::string url = m_kindOf ? m_kindOf(index) : m_row;
    auto known =
        std::find_if(m_kinds.begin(), m_kinds.end(), [&](const Kind& kind) { return kind.url == url; });
    if (known != m_kinds.end()) return static_cast<std::size_t>(known - m_kinds.begin());
    // The first row of its kind tells the size of those that are not built yet.
    Ref<Component> first = makeRow(url);
    // The row made for measuring goes straight to the spares, so the first take() of this kind
    // uses it instead of making a second one.
    m_kinds.push_back({std::move(url), first->size(), {first}});
    return m_kinds.size() - 1;
}

Ref<Component> List::makeRow(const std::string& url) const {
    if (!url.empty() || m_blank == Size{}) return context().packages->createUrl(url);
    auto row = make<Component>();
    row->setSize(m_blank);
    return row;
}

Size List::rowSize(const Kind& kind) const {
    Size size = kind.size;
    // The padding holds four sides, not a rectangle: x is the left and width the right one. A list
    // 300 wide with sides 10 and 20 gives rows of 270.
    if (m_stretches && m_lines == Lines::Column) size.width = width() - m_padding.x - m_padding.width;
    if (m_stretches && m_lines == Lines::Row) size.height = height() - m_padding.y - m_padding.height;
    return size;
}

Ref<Component> List::take(Kind& kind) {
    if (kind.spare.empty()) return makeRow(kind.url);
    Ref<Component> row = std::move(kind.spare.back());
    kind.spare.pop_back();
    return row;
}

void List::release(Slot& slot) {
    if (!slot.row) return;
    // The row stays among the scrolled items for now. showRows() takes out just those still spare
    // at its end, so one that is used again in between need not be added anew.
    m_kinds[slot.kind].spare.push_back(std::move(slot.row));
    slot.row = nullptr;
}

void List::setCount(std::ptrdiff_t count) {
    m_counts = nullptr;
    resize(count);
}

void List::setCount(std::function<std::ptrdiff_t()> counts) {
    m_counts = std::move(counts);
    refresh();
}

void List::refresh() { resize(m_counts ? m_counts() : count()); }

bool List::has(int index) const { return index >= 0 && index < (m_counts ? m_counts() : count()); }

void List::resize(std::ptrdiff_t wanted) {
    auto count = static_cast<std::size_t>(std::max<std::ptrdiff_t>(0, wanted));
    // Where rows have come or gone, others lie under the finger.
    if (count != m_slots.size()) setSubject(subject().number() + 1);
    // Must come before the slots shrink, or these rows would go with their slots instead of into
    // the spares.
    for (std::size_t i = count; i < m_slots.size(); ++i) release(m_slots[i]);
    m_slots.resize(count);
    for (std::size_t i = 0; i < count; ++i) {
        Slot& slot = m_slots[i];
        std::size_t kind = kindOf(static_cast<int>(i));
        // A slot of the same kind keeps its row and its measured frame, so a refresh does not fall
        // back to the size first assumed.
        if (kind == slot.kind) continue;
        release(slot);
        slot.kind = kind;
        Size size = rowSize(m_kinds[kind]);
        slot.frame = {0, 0, size.width, size.height};
    }
    // Slots that changed their kind have just lost their row, and later steps use the rows of
    // m_built without a null check.
    std::erase_if(m_built, [&](int index) { return !row(index); });
    if (m_selected >= this->count()) m_selected = -1;
    place();
    // Goes through a copy, because a renderer may set another count and so change m_built;
    // render() skips an index whose row has gone meanwhile.
    for (int index : std::vector(m_built)) render(index);
    showRows();
}

void List::refresh(int index) {
    if (!row(index) || !has(index)) return;
    render(index);
    showRows();
}

void List::render(int index) {
    Ref<Component> row = this->row(index);
    if (!row) return;
    // A row used before may still have the size it got for another index, so it starts from that
    // of its kind before the renderer may change it.
    row->setSize(rowSize(kindAt(index)));
    showSelected(index);
    m_render("row of list " + name(), index, *row);
}

Ref<Component> List::row(int index) const { return index >= 0 && index < count() ? at(index).row : nullptr; }

void List::eachRow(const std::function<void(int, Component&)>& visit) const {
    for (int index : std::vector(m_built))
        if (Ref<Component> built = row(index); built && has(index)) visit(index, *built);
}

int List::indexAt(Vec2 world) const {
    // Rows can be built beyond the view, so a point outside the list is refused before they are
    // asked.
    if (!hit(world)) return -1;
    for (int index : m_built)
        if (row(index)->hit(world)) return index;
    return -1;
}

// --- choice

void List::clicked(UiEvent& event) {
    int index = indexAt(event.touch.point);
    // Also ends a tap between rows, where the index is -1.
    if (!has(index)) return;
    if (m_selects) select(index);
    m_clicked("click on list " + name(), index, *row(index));
}

void List::select(int index) {
    // The new choice is stored before either row is shown, since showSelected() compares with it.
    // An index out of range becomes -1.
    int before = std::exchange(m_selected, index >= 0 && index < count() ? index : -1);
    showSelected(before);
    showSelected(m_selected);
}

void List::showSelected(int index) {
    Ref<Component> row = this->row(index);
    if (!row || !m_selects) return;
    if (auto* button = dynamic_cast<Button*>(row.get()))
        button->setSelected(index == m_selected);
    else
        row->controller("selected").select(index == m_selected);
}

// --- place

void List::setLines(Lines lines) {
    bool wasVertical = vertical();
    m_lines = lines;
    // Column and Grid both scroll down, so a change between them keeps the built rows.
    if (vertical() == wasVertical) return;
    for (Slot& slot : m_slots) release(slot);
    m_built.clear();
    startScrolling(vertical() ? Scroll::Direction::Vertical : Scroll::Direction::Horizontal);
}

void List::setGap(Vec2 gap) { m_gap = gap; }
void List::setPerLine(int count) { m_perLine = count; }
void List::setPadding(Rect sides) { m_padding = sides; }
void List::setAlign(Vec2 align) { m_align = align; }

void List::scrollTo(int index, float seconds, Place place) {
    // Rows built on the way may move the aimed one.
    for (int tries = 0; tries < 5 && index >= 0 && index < count(); ++tries) {
        Rect frame = at(index).frame;
        Vec2 now = scroll().offset();
        auto along = [place](float offset, float view, float from, float length) {
            if (place == Place::Start) return from;
            if (place == Place::Middle) return from + (length - view) / 2;
            // Moves no further than needed: in a view of 100, a row from 250 to 290 allows offsets
            // 190 to 250, so 0 becomes 190 and 300 becomes 250. For a row longer than the view
            // both limits are its beginning.
            return std::clamp(offset, std::min(from + length - view, from), from);
        };
        Vec2 aim = vertical() ? Vec2{now.x, along(now.y, height(), frame.y, frame.height)}
                              : Vec2{along(now.x, width(), frame.x, frame.width), now.y};
        if (seconds > 0) return scroll().scrollTo(aim, seconds);
        scroll().setOffset(aim);
        showRows();
        // The row stayed where it was aimed at, so the offset is right; otherwise the next try
        // aims at its new frame.
        if (at(index).frame == frame) return;
    }
}

void List::sizeToContent(int maxLines) {
    Size wanted = m_contentSize;
    // The first slot beyond the wanted lines. In a column of rows 40 high with gap 10 and no
    // padding, two lines give slot 2, which begins at 100, so the height is 90.
    std::size_t end = static_cast<std::size_t>(maxLines * (m_slots.empty() ? 1 : perLine()));
    if (end > 0 && end < m_slots.size()) {
        const Rect& next = m_slots[end].frame;
        wanted = {next.x - m_gap.x + m_padding.width, next.y - m_gap.y + m_padding.height};
    }
    vertical() ? setHeight(wanted.height) : setWidth(wanted.width);
}

void List::sizeChanged(Size before) {
    Component::sizeChanged(before);
    if (m_slots.empty()) return;
    // Has to precede place(), which lays the rows out by the sizes in their frames.
    if (m_stretches) stretchRows();
    place();
    showRows();
}

void List::step(double seconds) {
    Component::step(seconds);
    if (rowsGrew() || stretchInView() != m_shown) showRows();
}

}  // namespace eng
