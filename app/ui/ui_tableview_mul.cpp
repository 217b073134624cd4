/*
 * Shows numbered cells in a virtual list whose rows are reused while scrolling. A place in the
 * list is mapped to a cell index by its remainder within one round; a cyclic field is many such
 * rounds laid end to end. fill() puts the cell on a row and ties the row's touches to that index,
 * and report() turns these touches into events, timing the long press on the way. m_pressedAt and
 * m_longPress are shared by all cells, so one press is followed at a time.
 */
#include "app/ui/ui_tableview_mul.h"

#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/base/scheduler.h"
#include "engine/scene/shapes.h"

namespace app {

namespace {

// Serves both as the delay of the long click and as the longest press that still counts as a
// click, so the two must stay equal.
constexpr double LONG_PRESS = 0.15;
constexpr int ROUNDS = 100;  // that nobody scrolls through

// What a cell stands on: its origin is the lower left corner, as nodes of the scene have it.
struct Ground {
    explicit Ground(eng::Component& row) : node(eng::make<eng::Node>()) {
        node->setPosition(0, -row.height());
        row.add(node);
    }
    eng::Ref<eng::Node> node;
};

}  // namespace

ui_tableview_mul::ui_tableview_mul(Options options) : m_options(std::move(options)) {
    const bool down = m_options.direction == eng::Scroll::Direction::Vertical;
    setSize(m_options.viewSize);
    setVirtual(true);
    setLines(down ? Lines::Grid : Lines::GridDown);
    setPerLine(perLine());
    // A fractional `row` makes cells that don't fit evenly: a height of 200 with 4.5 rows gives
    // cells about 44.4 high.
    setBlankRows({width() / static_cast<float>(m_options.column), height() / m_options.row});
    onRender([this](int index, eng::Component& row) { fill(index, row); });
    setCount(round() * (m_options.isCycle ? ROUNDS : 1));
    scroll().setPaged(m_options.isPageTurn);
    // Starts in the middle of the rounds, so the field can be scrolled both ways. The range is
    // read after the count is set.
    if (m_options.isCycle) scroll().setOffset(scroll().range() * 0.5f);
}

int ui_tableview_mul::perLine() const {
    return m_options.direction == eng::Scroll::Direction::Vertical ? m_options.column
                                                                   : static_cast<int>(m_options.row);
}

// Rounds the number of cells up to whole lines, so that each round starts on a fresh line: 33
// cells at 4 to a line take 36 places, the last 3 blank. perLine() must be at least 1, as it
// divides.
int ui_tableview_mul::round() const { return (m_options.totalItem + perLine() - 1) / perLine() * perLine(); }

void ui_tableview_mul::fill(int place, eng::Component& row) {
    // With 36 places to a round, place 37 shows cell 1 again.
    const int index = place % round();
    eng::Node& ground = *row.parts<Ground>().node;
    // Taken before the children are removed: this reference keeps the old cell alive so that
    // newCell can use it again.
    eng::Ref<eng::Node> used = ground.children().empty() ? nullptr : ground.children().front();
    ground.removeChildren();
    if (index < m_options.totalItem) ground.add(m_options.newCell(index, std::move(used)));

    // Set anew at every fill, since a reused row stands for another index. The cell is looked up
    // at the time of the touch, and blank places report nothing.
    auto tells = [this, index, &ground](Event event) {
        return [this, index, &ground, event](eng::UiEvent& touch) {
            if (!ground.children().empty()) report(event, index, touch.xy(), ground.children().front());
        };
    };
    row.onTouchBegin(tells(Event::Highlight));
    row.onTouchEnd(tells(Event::Unhighlight));
    row.onTouchCancel(tells(Event::Unhighlight));
    row.onClick(tells(Event::Clicked));
}

void ui_tableview_mul::report(Event event, int index, eng::Vec2 point, const eng::Ref<eng::Node>& cell) {
    auto tell = [this, index, point, cell](Event told) {
        if (m_options.itemOnClick) m_options.itemOnClick(told, index, point, cell);
    };
    const double now = eng::context().clock->monotonic();
    eng::Scheduler& timers = *eng::context().scheduler;
    // A press of 0.1 s ends as Clicked. After 0.3 s the long click has been told already, so the
    // click that follows is dropped.
    if (event == Event::Clicked && now - m_pressedAt > LONG_PRESS) return;
    // Whatever comes next ends the wait for a long click: a release, a cancel or a new press.
    timers.stop(m_longPress);
    if (event == Event::Highlight) {
        m_pressedAt = now;
        // `tell` holds the cell itself, so the long click names the cell that was pressed even if
        // its row is filled anew meanwhile. The list's life token goes along because `tell` uses
        // `this`.
        m_longPress = timers.after(
            LONG_PRESS, [tell] { tell(Event::LongClicked); }, life().alive());
    }
    tell(event);
}

eng::Ref<eng::Node> ui_tableview_mul::plainCell(int, eng::Ref<eng::Node> used) {
    if (used) return used;
    auto cell = eng::make<eng::Node>();
    auto layer = eng::make<eng::ColorLayer>(eng::Color{255, 255, 255, 255}, eng::Size{103, 129});
    layer->setPosition({5, 5});
    cell->add(layer);
    return cell;
}

}  // namespace app
