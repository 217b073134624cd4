#include "engine/ui/list.h"

#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/ui/button.h"
#include "engine/ui/packages.h"

namespace eng {

namespace {

constexpr float ahead = 100;  // points beyond the view that are built too, for what scrolls in within a frame

}  // namespace

List::List() { startScrolling(Scroll::Direction::Vertical); }
List::~List() = default;

// --- content

int List::kindOf(int index) {
    std::string url = m_kindOf ? m_kindOf(index) : m_row;
    auto known =
        std::find_if(m_kinds.begin(), m_kinds.end(), [&](const Kind& kind) { return kind.url == url; });
    if (known != m_kinds.end()) return static_cast<int>(known - m_kinds.begin());
    // The first row of its kind tells the size of those that are not built yet.
    Ref<Component> first = context().packages->createUrl(url);
    m_kinds.push_back({std::move(url), first->size(), {first}});
    return static_cast<int>(m_kinds.size()) - 1;
}

Size List::rowSize(const Kind& kind) const {
    Size size = kind.size;
    if (m_stretches && m_lines == Lines::Column) size.width = width() - m_padding.x - m_padding.width;
    if (m_stretches && m_lines == Lines::Row) size.height = height() - m_padding.y - m_padding.height;
    return size;
}

Ref<Component> List::take(Kind& kind) {
    Ref<Component> row;
    if (kind.spare.empty()) {
        row = context().packages->createUrl(kind.url);
    } else {
        row = std::move(kind.spare.back());
        kind.spare.pop_back();
    }
    return row;
}

void List::release(Slot& slot) {
    if (!slot.row) return;
    m_kinds[static_cast<std::size_t>(slot.kind)].spare.push_back(std::move(slot.row));
    slot.row = nullptr;
}

void List::setCount(std::ptrdiff_t wanted) {
    auto count = static_cast<std::size_t>(std::max<std::ptrdiff_t>(0, wanted));
    for (std::size_t i = count; i < m_slots.size(); ++i) release(m_slots[i]);
    m_slots.resize(count);
    for (std::size_t i = 0; i < count; ++i) {
        Slot& slot = m_slots[i];
        int kind = kindOf(static_cast<int>(i));
        if (kind == slot.kind) continue;
        release(slot);
        slot.kind = kind;
        Size size = rowSize(m_kinds[static_cast<std::size_t>(kind)]);
        slot.frame = {0, 0, size.width, size.height};
    }
    std::erase_if(m_built, [&](int index) { return !row(index); });
    if (m_selected >= this->count()) m_selected = -1;
    place();
    for (int index : std::vector(m_built)) render(index);
    showRows();
}

void List::refresh(int index) {
    if (!row(index)) return;
    render(index);
    showRows();
}

void List::render(int index) {
    Ref<Component> row = this->row(index);
    if (!row) return;
    row->setSize(rowSize(m_kinds[static_cast<std::size_t>(m_slots[static_cast<std::size_t>(index)].kind)]));
    showSelected(index);
    if (auto render = m_render) guarded("row of list " + name(), [&] { render(index, *row); });
}

Ref<Component> List::row(int index) const {
    return index >= 0 && index < count() ? m_slots[static_cast<std::size_t>(index)].row : nullptr;
}

void List::eachRow(const std::function<void(int, Component&)>& visit) const {
    for (int index : std::vector(m_built))
        if (Ref<Component> built = row(index)) visit(index, *built);
}

int List::indexAt(Vec2 world) const {
    if (!hit(world)) return -1;
    for (int index : m_built)
        if (row(index)->hit(world)) return index;
    return -1;
}

// --- choice

void List::clicked(UiEvent& event) {
    int index = indexAt(event.touch.point);
    if (index < 0) return;
    if (m_selects) select(index);
    if (auto handler = m_clicked) handler(index, *row(index));
}

void List::select(int index) {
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
    if (vertical() == wasVertical) return;
    for (Slot& slot : m_slots) release(slot);
    m_built.clear();
    startScrolling(vertical() ? Scroll::Direction::Vertical : Scroll::Direction::Horizontal);
}

void List::setGap(Vec2 gap) { m_gap = gap; }
void List::setPerLine(int count) { m_perLine = count; }
void List::setPadding(Rect sides) { m_padding = sides; }
void List::setAlign(Vec2 align) { m_align = align; }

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

// Lines follow one another along the way of scrolling; each is as thick as its thickest row.
void List::place() {
    Size content;
    float along = vertical() ? m_padding.y : m_padding.x;
    std::size_t each = m_slots.empty() ? 1 : static_cast<std::size_t>(perLine());
    for (std::size_t line = 0; line < m_slots.size(); line += each) {
        float across = vertical() ? m_padding.x : m_padding.y, thick = 0;
        for (std::size_t i = line; i < std::min(line + each, m_slots.size()); ++i) {
            Rect& frame = m_slots[i].frame;
            frame.x = vertical() ? across : along;
            frame.y = vertical() ? along : across;
            across += vertical() ? frame.width + m_gap.x : frame.height + m_gap.y;
            thick = std::max(thick, vertical() ? frame.height : frame.width);
            content.width = std::max(content.width, frame.x + frame.width + m_padding.width);
            content.height = std::max(content.height, frame.y + frame.height + m_padding.height);
        }
        along += thick + (vertical() ? m_gap.y : m_gap.x);
    }
    m_contentSize = content;
    scroll().setItemsSize(content);
    m_aside = {std::max(0.f, width() - content.width) * m_align.x,
               std::max(0.f, height() - content.height) * m_align.y};
}

std::pair<int, int> List::rangeInView() const {
    if (!m_virtual || m_slots.empty()) return {0, count()};
    Vec2 offset = scroll().offset();
    float from = vertical() ? offset.y : offset.x;
    float to = from + (vertical() ? height() : width());
    auto before = [this](float limit) {
        return
            [this, limit](const Slot& slot) { return (vertical() ? slot.frame.y : slot.frame.x) <= limit; };
    };
    // All rows of a line begin together, so the line that reaches into the view is the one before.
    auto first = std::partition_point(m_slots.begin(), m_slots.end(), before(from - ahead));
    auto last = std::partition_point(first, m_slots.end(), before(to + ahead));
    return {std::max(0, static_cast<int>(first - m_slots.begin()) - perLine()),
            static_cast<int>(last - m_slots.begin())};
}

// Builds what has come into view, from rows that have left it. A renderer may change the size of its row,
// which moves all behind it, so this goes on until nothing changes.
void List::showRows() {
    if (m_showing) return;
    m_showing = true;
    int first = firstWhole();
    float before = along(first);
    for (bool settled = false; !settled;) {
        auto [from, to] = rangeInView();
        for (int index : std::exchange(m_built, {}))
            if (index >= from && index < to)
                m_built.push_back(index);
            else if (index < count())
                release(m_slots[static_cast<std::size_t>(index)]);
        settled = buildRows(from, to);
    }
    // What the player reads stays where it is when rows above it turn out to be longer.
    if (float way = along(first) - before; way != 0)
        scroll().shiftOffset(vertical() ? Vec2{0, way} : Vec2{way, 0});
    for (Kind& kind : m_kinds)
        for (Ref<Component>& spare : kind.spare) spare->removeFromParent();
    for (int index : m_built) {
        const Slot& slot = m_slots[static_cast<std::size_t>(index)];
        slot.row->setXY(slot.frame.x + m_aside.x, slot.frame.y + m_aside.y);
    }
    m_shownOffset = scroll().offset();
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
    const Rect& frame = m_slots[static_cast<std::size_t>(index)].frame;
    return vertical() ? frame.y : frame.x;
}

// False when a row turned out to be of another size than was thought.
bool List::buildRows(int first, int last) {
    std::vector<int> built;
    for (int index = first; index < std::min(last, count()); ++index) {
        if (!row(index)) {
            Slot& slot = m_slots[static_cast<std::size_t>(index)];
            slot.row = take(m_kinds[static_cast<std::size_t>(slot.kind)]);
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
        const Slot& slot = m_slots[static_cast<std::size_t>(index)];
        return slot.row->size() != Size{slot.frame.width, slot.frame.height};
    });
}

bool List::measureRows() {
    bool changed = false;
    for (int index : m_built) {
        Slot& slot = m_slots[static_cast<std::size_t>(index)];
        Size size = slot.row->size();
        if (size == Size{slot.frame.width, slot.frame.height}) continue;
        slot.frame.width = size.width;
        slot.frame.height = size.height;
        changed = true;
    }
    if (changed) place();
    return changed;
}

void List::scrollTo(int index, float seconds, Place place) {
    // Rows built on the way may move the aimed one.
    for (int tries = 0; tries < 5 && index >= 0 && index < count(); ++tries) {
        Rect frame = m_slots[static_cast<std::size_t>(index)].frame;
        Vec2 now = scroll().offset();
        auto along = [place](float offset, float view, float from, float length) {
            if (place == Place::Start) return from;
            if (place == Place::Middle) return from + (length - view) / 2;
            return std::clamp(offset, std::min(from + length - view, from), from);
        };
        Vec2 aim = vertical() ? Vec2{now.x, along(now.y, height(), frame.y, frame.height)}
                              : Vec2{along(now.x, width(), frame.x, frame.width), now.y};
        if (seconds > 0) return scroll().scrollTo(aim, seconds);
        scroll().setOffset(aim);
        showRows();
        if (m_slots[static_cast<std::size_t>(index)].frame == frame) return;
    }
}

int List::firstInView() const {
    Vec2 offset = scroll().offset();
    for (int index : m_built) {
        const Rect& frame = m_slots[static_cast<std::size_t>(index)].frame;
        if (vertical() ? frame.y + frame.height > offset.y : frame.x + frame.width > offset.x) return index;
    }
    return -1;
}

void List::sizeToContent(int maxLines) {
    Size wanted = m_contentSize;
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
    if (m_stretches) stretchRows();
    place();
    showRows();
}

// The width of a column is the list's, the height each row's own.
void List::stretchRows() {
    for (Slot& slot : m_slots) {
        Size size = rowSize(m_kinds[static_cast<std::size_t>(slot.kind)]);
        (m_lines == Lines::Column ? slot.frame.width : slot.frame.height) =
            m_lines == Lines::Column ? size.width : size.height;
        if (slot.row) slot.row->setSize(slot.frame.width, slot.frame.height);
    }
}

void List::update(double seconds) {
    Component::update(seconds);
    if (rowsGrew() || scroll().offset() != m_shownOffset) showRows();
}

}  // namespace eng
