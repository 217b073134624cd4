#include "app/ui/ui_tableview_mul.h"

#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/base/scheduler.h"

namespace app {

namespace {

constexpr double LONG_PRESS = 0.15;
constexpr int ROUNDS = 100;  // that nobody scrolls through
constexpr float TURNS_IN = 0.2f;

}  // namespace

ui_tableview_mul::ui_tableview_mul(Options options)
    : TableView(
          options.viewSize, options.direction,
          {.count = [this] { return lines() * (m_options.isCycle ? ROUNDS : 1); },
           .size =
               [this](int) {
                   return down() ? eng::Size{m_options.viewSize.width, cellSize().height}
                                 : eng::Size{cellSize().width, m_options.viewSize.height};
               },
           .cell = [this](int index) { return line(index); }},
          {.touched = [this](int index, const auto& cells,
                             const auto& touch) { report(Event::Clicked, index, cells, touch); },
           .highlight = [this](int index, const auto& cells,
                               const auto& touch) { report(Event::Highlight, index, cells, touch); },
           .unhighlight = [this](int index, const auto& cells,
                                 const auto& touch) { report(Event::Unhighlight, index, cells, touch); }}),
      m_options(std::move(options)) {
    reload();
    if (m_options.isCycle) setOffset(range() * 0.5f);
}

eng::Size ui_tableview_mul::cellSize() const {
    return {m_options.viewSize.width / static_cast<float>(m_options.column),
            m_options.viewSize.height / m_options.row};
}

eng::Vec2 ui_tableview_mul::placeInLine(int number) const {
    const eng::Size cell = cellSize();
    return down() ? eng::Vec2{static_cast<float>(number) * cell.width, 0}
                  : eng::Vec2{0, m_options.viewSize.height - static_cast<float>(number + 1) * cell.height};
}

eng::Ref<eng::Node> ui_tableview_mul::line(int index) {
    auto cells = reusable();
    if (!cells) cells = eng::make<eng::Node>();
    auto used = cells->children();
    for (const auto& cell : used) cell->removeFromParent();
    const int first = index % lines() * perLine();
    for (int number = 0; number < perLine() && first + number < m_options.totalItem; ++number) {
        const auto place = static_cast<std::size_t>(number);
        auto cell = m_options.newCell(first + number, place < used.size() ? used[place] : nullptr);
        cell->setPosition(placeInLine(number));
        cells->add(cell);
    }
    return cells;
}

void ui_tableview_mul::report(Event event, int line, const eng::Ref<eng::Node>& cells,
                              const eng::Touch& touch) {
    const eng::Vec2 point = cells->localPoint(touch.point);
    const eng::Size size = cellSize();
    const auto number = static_cast<std::size_t>(
        down() ? point.x / size.width : (m_options.viewSize.height - point.y) / size.height);
    if (number >= cells->children().size()) return;
    auto tell = [this, index = line % lines() * perLine() + static_cast<int>(number), point,
                 cell = cells->children()[number]](Event told) {
        if (m_options.itemOnClick) m_options.itemOnClick(told, index, point, cell);
    };

    const double now = eng::context().clock->monotonic();
    eng::Scheduler& timers = *eng::context().scheduler;
    if (event == Event::Clicked && now - m_pressedAt > LONG_PRESS) return;
    timers.stop(m_longPress);
    if (event == Event::Highlight) {
        m_pressedAt = now;
        m_longPress = timers.after(
            LONG_PRESS, [tell] { tell(Event::LongClicked); }, life().alive());
    }
    tell(event);
}

void ui_tableview_mul::touchEnded(const eng::Touch& touch) {
    TableView::touchEnded(touch);
    if (!m_options.isPageTurn) return;
    const eng::Size page = m_options.viewSize;
    scrollTo({std::round(offset().x / page.width) * page.width,
              std::round(offset().y / page.height) * page.height},
             TURNS_IN);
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
