/*
 * Shows a ring of action buttons beside a building and reports what the player does as messages.
 * Creation places an empty ring and, under it, a listener for touches that miss the buttons.
 * refreshBtnPop then fills the ring from the building's present state, so it needs onCreate to
 * have run, while button() and atRest() read the buttons that it last put there.
 */
#include "app/ui/mainscene/function_pop/view.h"

#include <algorithm>

#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"
#include "engine/base/context.h"
#include "engine/draw/textures.h"

namespace app::ui::mainscene::function_pop {

using namespace eng;

namespace {

constexpr std::size_t PLACES = 4;

bool hasRedDot(Action action) { return action == Action::Enter || action == Action::MysteryShop; }

}  // namespace

void View::onCreate() {
    context().textures->addSheet("res/textures/main_scene.plist");
    consumeTouch(false);
    m_ring = make<building::BuildingRing>();
    const Vec2 place = model().place();
    m_ring->setPosition(atXY(place.x, place.y));
    u_view->add(m_ring);

    auto beside = make<Node>();
    beside->setTouchListener({.began =
                                  [this](const Touch& touch) {
                                      // Swallowing keeps both the menu open and the touch from the
                                      // town. For any other touch beside the buttons the claim is
                                      // None, so it travels on after the close message.
                                      if (atRest(touch.point)) return Claim::Swallow;
                                      post(MSG_CLOSE);
                                      return Claim::None;
                                  },
                              .leave = [this] { post(MSG_CLOSE); }});
    u_view->add(beside, -1);
}

void View::refreshBtnPop() {
    const Building building = model().building();
    const std::vector<Action> actions = actionsOf(building);
    std::vector<std::string> icons;
    for (Action action : actions) icons.push_back(iconOf(action, building.kind));
    // The ring counts from 0 and the message from 1, as button() does: the first icon posts 1.
    m_ring->show(icons, [this](int index) { post("press"_k, index + 1); });
    for (std::size_t i = 0; i < actions.size(); ++i)
        if (hasRedDot(actions[i]))
            game_data->reddotData->registerButtonWithKey(
                m_ring->buttons()[i], ui_const::redDotOfBuilding(building.kind), {}, {.right = 25});
}

eng::Ref<Node> View::button(int number) const {
    const auto& buttons = m_ring->buttons();
    return number > 0 && number <= static_cast<int>(buttons.size()) ? buttons[number - 1] : nullptr;
}

// Where the places without a button rest, on the building's anchor, a touch does nothing at all.
bool View::atRest(Vec2 world) const {
    // This gives 33.6 to each side of the ring's own origin. With all four places filled the test
    // fails at once, and the touch closes the menu.
    constexpr float reach = 0.8f * 84 / 2;
    const Vec2 from = m_ring->localPoint(world);
    return m_ring->buttons().size() < PLACES && std::abs(from.x) <= reach && std::abs(from.y) <= reach;
}

}  // namespace app::ui::mainscene::function_pop
