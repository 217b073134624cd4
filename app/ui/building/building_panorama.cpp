/*
 * Scrolls a wide picture of layers, hands entries to the buildings on it and turns their touches
 * into taps. A derived class is left to fill m_buildings and to move the layers in placeLayers(),
 * which runs on each move and resize. A menu opens in steps: percentFor() measures how far to
 * scroll, lockViewPort() scrolls, and a timer calls back at the end.
 */
#include "app/ui/building/building_panorama.h"

#include <algorithm>

#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "engine/base/context.h"
#include "engine/base/scheduler.h"
#include "engine/scene/director.h"

namespace app::ui::building {

using namespace eng;

namespace {

// Menus need this much room at the sides of the screen, to be clear of the interface, too.
constexpr float MENU_LEFT = 240;
constexpr float MENU_RIGHT = 400;

}  // namespace

BuildingPanorama::BuildingPanorama(Size screen, float width)
    : ScrollView(screen, Direction::Horizontal), m_width(width) {
    setClipping(false);
    setBounce(false);
    setContentSize({width, HEIGHT});
    // Set last: placeLayers() is pure virtual here and must not be called before the derived class
    // is built.
    onMove([this] { placeLayers(); });
}

// The 1 keeps the divisor above 0 when the picture is no wider than the screen.
float BuildingPanorama::scrolled() const { return offset().x / std::max(1.f, m_width - size().width); }

void BuildingPanorama::setSize(Size screen) {
    ScrollView::setSize(screen);
    placeLayers();
}

eng::Ref<BuildingNode> BuildingPanorama::building(int kind) const {
    auto found = std::ranges::find_if(m_buildings, [&](const auto& b) { return b->place().kind == kind; });
    return found == m_buildings.end() ? nullptr : *found;
}

eng::Ref<BuildingNode> BuildingPanorama::building(std::string_view skeleton) const {
    auto found = std::ranges::find_if(m_buildings, [&](const auto& b) { return b->name() == skeleton; });
    return found == m_buildings.end() ? nullptr : *found;
}

void BuildingPanorama::refreshMarks(const BuildingEntry& entry, bool marks) {
    auto node = building(entry.config_id);
    node->refreshLevel(entry, marks);
    node->refreshPgb(entry, game_data->getServerTime());
    node->refreshLock(entry, marks);
}

void BuildingPanorama::refreshHelp(const BuildingEntry& entry) {
    building(entry.config_id)->refreshHelp(entry, buildings::hasHelpers());
}

void BuildingPanorama::hearTaps(const eng::Ref<BuildingNode>& building,
                                std::function<void(const BuildingNode&)> tapped) {
    building->onTap([this, at = building.get(), tapped = std::move(tapped)](Vec2 world) {
        // Buildings that overlap can each hear the same touch; the first sets the flag, the others
        // stop here, and the timer of 0 seconds clears it for the next touch.
        if (std::exchange(m_tapTaken, true)) return;
        after(0, [this] { m_tapTaken = false; });
        const auto named = std::find_if(m_buildings.rbegin(), m_buildings.rend(), [world](const auto& other) {
            return other->visible() && other->parent()->visible() && other->isNameUnder(world);
        });
        tapped(named == m_buildings.rend() ? *at : **named);
    });
}

void BuildingPanorama::lockViewPort(const BuildingNode& building, const BuildingRef& entry, Value callback,
                                    Value taskId, std::function<void(const Value& menu)> report) {
    lockViewPort(building, [&building, entry, callback, taskId, report = std::move(report)] {
        // Worked out only now, after the scroll, because that moves the building on the screen.
        const Vec2 menu = context().director->worldToScreen(building.menuInWorld());
        report(Value::map({{"x", menu.x},
                           {"y", menu.y},
                           {"callback", callback},
                           {"task_id", taskId},
                           {"build_info", Value::object(entry)}}));
    });
}

void BuildingPanorama::lockViewPort(const BuildingNode& building, std::function<void()> inView) {
    context().scheduler->stop(m_locking);  // of two taps the later one counts
    const auto percent = percentFor([&building] { return building.menuInWorld().x; });
    if (!percent) return inView();
    scrollToPercent(*percent, 0.3f);
    m_locking = after(0.3, std::move(inView));
}

void BuildingPanorama::bringIntoView(const BuildingNode& building) {
    // Needs a building that onTap() has given its hit node.
    const auto percent = percentFor(
        [&area = *building.hitNode()] { return area.parent()->toWorld().frame(area.box()).centre().x; });
    if (percent) scrollToPercent(*percent, 0);
}

// How far to scroll for a point to have a menu's room. Each layer has a way of its own: a look at the far end
// tells it.
std::optional<float> BuildingPanorama::percentFor(const std::function<float()>& x) {
    const float at = scrolled(), now = x();
    // The inner max keeps the bounds in order, as clamp demands: a screen 600 wide would give 200
    // on the right, below 240.
    const float wanted = std::clamp(now, MENU_LEFT, std::max(MENU_LEFT, size().width - MENU_RIGHT));
    if (now == wanted || m_width <= size().width) return std::nullopt;
    const Vec2 from = offset();
    // Looks at the farther end, so that at least half the range lies between the two readings.
    // With a screen of 1200, a scroll of 0.2 and the point at 1400, wanted is 800; if the far end
    // shows the point at -200, way is -1600 / 0.8 = -2000, and 0.2 + 600 / 2000 gives 50 percent.
    setOffset({at < 0.5f ? m_width : 0, 0});
    const float way = (x() - now) / (scrolled() - at);
    setOffset(from);
    // On a layer that does not move, no scrolling brings the point nearer.
    if (way == 0) return std::nullopt;
    return std::clamp((at + (wanted - now) / way) * 100, 0.f, 100.f);
}

void BuildingPanorama::scrollToPercent(float percent, float seconds, Easing easing) {
    ScrollView::scrollToPercent({percent, 0}, seconds, std::move(easing));
}

}  // namespace app::ui::building
