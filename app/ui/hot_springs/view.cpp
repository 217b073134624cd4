/*
 * Draws the pool and the row of those who wait, and turns touches into messages. refresh() matches
 * the figures to the model's bathers by id: a new one is placed by its saved position, the others
 * stay where they are. Places are kept in world coordinates, and m_figures runs from back to
 * front, which drawing and hit tests rely on. A touch goes through touchBegan(), touchMoved() and
 * touchEnded(), which may post "xizao", "change_pos" or "show_detail".
 */
#include "app/ui/hot_springs/view.h"

#include <algorithm>
#include <cmath>

#include "app/ui/ui_effect.h"
#include "app/utils/time_util.h"
#include "engine/base/context.h"
#include "engine/base/text.h"
#include "engine/scene/director.h"

namespace app::ui::hot_springs {

using namespace eng;

namespace {

constexpr Size POOL{1200, 500};
constexpr float BELOW_ANCHOR = 80;
constexpr float BAND = 160;  // of the pool's height, from its lower edge: there they sit

// A figure's box about its place on the water.
constexpr float HALF_WIDTH = 65, ABOVE = 100, BELOW = 50;

constexpr float LIFTED = 50;  // points that a finger has gone

// Rounded down to whole numbers, in the form that readPlace() takes: {412.7, 96.2} becomes
// "412_96".
std::string textOf(Vec2 place) {
    return std::to_string(static_cast<int>(std::floor(place.x))) + "_" +
           std::to_string(static_cast<int>(std::floor(place.y)));
}

// Without exactly two parts `otherwise` counts as a whole; a part that is no number takes just its
// own coordinate from there, so "300_x" gives x 300 and the other y.
Vec2 readPlace(const std::string& text, Vec2 otherwise) {
    const std::vector<std::string_view> parts = split(text, "_");
    if (parts.size() != 2) return otherwise;
    return {static_cast<float>(Value(parts[0]).numOr(otherwise.x)),
            static_cast<float>(Value(parts[1]).numOr(otherwise.y))};
}

}  // namespace

void View::onCreate() {
    addLayer("back", "wenquan");
    for (const char* picture : {"wenquan_qian", "wenquan_wu", "wenquan_yezi"}) addLayer("front", picture);
    m_pool = get<Component>("pool");
    m_waiting = get<List>("list_waiting");
    m_waiting->onRender([this](int index, Component& cell) { fillCell(index, cell); });
    postOnClick(backButton(), MSG_CLOSE);

    // One node takes the touches for the whole screen, because a drag starts in the row and ends
    // in the pool, across two widgets.
    auto touches = make<Node>();
    touches->setTouchListener({.began = [this](const Touch& touch) { return touchBegan(touch); },
                               .moved = [this](const Touch& touch) { touchMoved(touch); },
                               .ended = [this](const Touch& touch) { touchEnded(touch, false); },
                               .cancelled = [this](const Touch& touch) { touchEnded(touch, true); }});
    u_view->add(touches);
}

void View::addLayer(const char* holder, const char* picture) {
    auto layer = createAnim(picture);
    if (!layer) return;
    layer->play("action", true);
    get<Component>(holder)->add(layer);
}

// --- what shows

void View::refresh() {
    u_view->controller("c1").select(model().waiting().empty() ? "empty" : "list");
    m_waiting->setCount([this] { return std::ssize(model().waiting()); });
    get<Text>("lb_count")
        ->setText(std::to_string(model().bathing().size()) + "/" + std::to_string(model().getMaxHoles()));

    // Figures whose bather has left the pool go first. The widget is disposed of here, since
    // erasing the entry wouldn't take it out of m_pool.
    std::erase_if(m_figures, [this](const Figure& figure) {
        if (model().bather(figure.id)) return false;
        figure.widget->dispose();
        return true;
    });
    for (const Bather& bather : model().bathing()) {
        if (std::ranges::find(m_figures, bather.config_id, &Figure::id) == m_figures.end()) addFigure(bather);
        // New figures need this too: addFigure() sets neither the bar nor the countdown.
        refresh(bather);
    }
}

// A bath ends once, whether by its time, by items or by the alliance.
void View::refresh(const Bather& bather) {
    const auto figure = std::ranges::find(m_figures, bather.config_id, &Figure::id);
    if (figure == m_figures.end()) return;
    Component& widget = *figure->widget;
    const bool bathes = bather.left() > 0;
    widget.controller("c1").select(bathes ? "bathes" : "done");
    // exchange() stores the new state and gives the old one, so the message goes out at the change
    // from bathing to done, and a further refresh sends nothing.
    if (std::exchange(figure->bathes, bathes) && !bathes) post("soakOver"_k);
    if (!bathes) return m_countdowns.stop(widget);
    auto bar = widget.get<ProgressBar>("progress");
    bar->setMax(static_cast<double>(bather.totaltime));
    // At the end of the time the countdown calls refresh() for the whole pool, which comes back
    // here with nothing left and shows the bather as done.
    m_countdowns.start(
        figure->widget, bather.ends,
        [bar, total = bather.totaltime](std::int64_t left) {
            bar->setValue(static_cast<double>(total - left));
            bar->setTitle(time_util::calcLastHMS(static_cast<double>(left)));
        },
        [this] { refresh(); });
}

void View::fillCell(int index, Component& cell) const {
    const Bather& bather = model().waiting()[index];
    cell.get<Picture>("figure")->setContent(bather.standing());
    auto vigour = cell.get<ProgressBar>("progress");
    vigour->setMax(static_cast<double>(bather.fatigue_max));
    vigour->setValue(bather.vigour());
}

// --- the pool

Rect View::poolArea() const {
    const Vec2 anchor = get<Widget>("node_rolebase")->worldMiddle();
    // With the anchor at {640, 200} the pool reaches from x 40 to 1240 and from y 120 to 620.
    return {anchor.x - POOL.width / 2, anchor.y - BELOW_ANCHOR, POOL.width, POOL.height};
}

Vec2 View::poolFoot() const { return {poolArea().centre().x, poolArea().y}; }

// Within the pool, and on the screen.
Vec2 View::placeFor(Vec2 point) const {
    const Rect area = poolArea();
    const float left = std::max(area.x, HALF_WIDTH);
    const float right = std::min(area.x + area.width, context().director->size().width - HALF_WIDTH);
    // Figures stay in the lowest 160 of the pool's 500: with its edge at y 120, a point at 400
    // comes down to 280.
    return {std::clamp(point.x, left, right), std::clamp(point.y, area.y, area.y + BAND)};
}

void View::addFigure(const Bather& bather) {
    Figure figure{
        .id = bather.config_id, .widget = createObject("Spring", "pfb_spring_item_card"), .place = {}};
    figure.widget->setName("bather_" + bather.config_id);
    figure.widget->get<Component>("holder")->add(bather.bathing());
    m_pool->add(figure.widget);
    // Without a readable position the bather starts from the pool's centre, 250 above the lower
    // edge, which placeFor() brings down to 160.
    moveTo(figure, readPlace(bather.position, poolArea().centre()));
    m_figures.push_back(std::move(figure));
    sortFigures();
}

void View::moveTo(Figure& figure, Vec2 place) {
    figure.place = placeFor(place);
    // The widget is set by its upper left corner in the pool's own coordinates, while the place is
    // a point in the world, where y grows upwards: {600, 200} has its corner at {535, 300}.
    const Vec2 corner = context().director->worldToScreen(figure.place + Vec2{-HALF_WIDTH, ABOVE});
    const Vec2 at = m_pool->fromScreen(corner);
    figure.widget->setXY(at.x, at.y);
}

// Who sits higher on the water is drawn behind: y 250, 180 and 130 get the orders 1, 2 and 3. The
// stable sort keeps figures of equal height from swapping. Entries move, so an iterator found
// before may lead to another figure afterwards.
void View::sortFigures() {
    std::ranges::stable_sort(m_figures, std::greater(), [](const Figure& figure) { return figure.place.y; });
    int order = 0;
    for (const Figure& figure : m_figures) figure.widget->setOrder(++order);
}

eng::Ref<Component> View::frontFigure() const {
    return m_figures.empty() ? nullptr : m_figures.back().widget;
}

// --- touches: of one finger at a time

Claim View::touchBegan(const Touch& touch) {
    // m_touched also marks a touch under way, so a second finger is refused until touchEnded()
    // clears it.
    if (!m_touched.empty()) return Claim::None;
    const Figure* figure = figureAt(touch.point);
    const int index = figure ? -1 : waitingAt(touch.point);
    if (!figure && index < 0) return Claim::None;
    m_fromPool = figure;
    m_moved = false;
    // The id is kept and not a pointer, because a drag sorts m_figures and a refresh may change
    // the lists before the touch ends.
    m_touched = figure ? figure->id : model().waiting()[index].config_id;
    return Claim::Follow;
}

// The one in front, by its body or by the heart over one who is done.
View::Figure* View::figureAt(Vec2 world) {
    // Searched from the end, where the front figure is, so that of two that overlap the visible
    // one is taken.
    for (auto figure = m_figures.rbegin(); figure != m_figures.rend(); ++figure) {
        const Vec2 from = world - figure->place;
        const auto heart = figure->widget->get<Widget>("done");
        if ((std::abs(from.x) < HALF_WIDTH && from.y > -BELOW && from.y < ABOVE) ||
            (heart->visible() && heart->hit(world)))
            return &*figure;
    }
    return nullptr;
}

// Only where somebody stands: the upper part of a cell is water.
int View::waitingAt(Vec2 world) const {
    const int index = m_waiting->indexAt(world);
    return index >= 0 && m_waiting->row(index)->get<Widget>("body")->hit(world) ? index : -1;
}

eng::Ref<Widget> View::firstWaiting() const {
    const auto first = m_waiting->row(0);
    return first ? first->get<Widget>("body") : nullptr;
}

void View::touchMoved(const Touch& touch) {
    const Vec2 way = touch.point - touch.start;
    // Once set it stays set, so a drag back to the start doesn't become a tap. In the pool any
    // direction counts; from the row only the way up does: {80, 20} lifts nobody, {10, 60} does.
    m_moved = m_moved || (m_fromPool ? way.length() > eng::HELD_STILL : way.y > LIFTED);
    if (!m_moved) return;
    if (!m_fromPool) return carry(touch.point);
    const auto figure = std::ranges::find(m_figures, m_touched, &Figure::id);
    // The bather may have left the pool during the drag.
    if (figure == m_figures.end()) return;
    moveTo(*figure, touch.point);
    sortFigures();
}

// Lifted out of the row, a character follows the finger, and the row stands still.
void View::carry(Vec2 world) {
    constexpr float held = 90;  // by the middle
    // Made at the first call of a drag; later ones just move it. touchEnded() lets the row scroll
    // again.
    if (!m_carried) {
        m_carried = make<Node>();
        m_carried->add(Bather{.config_id = m_touched}.standing());
        u_view->add(m_carried);
        m_waiting->scroll().setDraggable(false);
    }
    m_carried->setPosition(u_view->localPoint(world) - Vec2{0, held});
}

void View::touchEnded(const Touch& touch, bool cancelled) {
    const std::string character = std::exchange(m_touched, {});
    m_waiting->scroll().setDraggable(true);
    if (m_carried) {
        m_carried->dispose();
        m_carried = nullptr;
        // The whole pool takes a drop, and placeFor() brings it into the band. A cancelled touch
        // or a drop elsewhere leaves the character waiting.
        if (!cancelled && poolArea().contains(touch.point))
            post("xizao"_k, Value::list({character, textOf(placeFor(touch.point))}));
    }
    const auto figure = std::ranges::find(m_figures, character, &Figure::id);
    if (!m_fromPool || figure == m_figures.end()) return;
    // Even a cancelled drag is sent, because the figure already stands at its new place; a
    // cancelled tap opens nothing.
    if (m_moved)
        post("change_pos"_k, Value::list({character, textOf(figure->place)}));
    else if (!cancelled)
        post("show_detail"_k, character);
}

}  // namespace app::ui::hot_springs
