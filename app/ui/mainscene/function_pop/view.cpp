#include "app/ui/mainscene/function_pop/view.h"

#include <algorithm>

#include "app/ui/ui_const.h"
#include "app/ui/ui_effect.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"
#include "engine/base/context.h"
#include "engine/draw/textures.h"
#include "engine/scene/sprite.h"

namespace app::ui::mainscene::function_pop {

using namespace eng;

namespace {

constexpr std::size_t PLACES = 4;
constexpr Vec2 ARC_AT{100, 0};

// Around the building's anchor, by the number of buttons.
const std::vector<Vec2>& placesFor(std::size_t buttons) {
    static const std::vector<Vec2> two{{95, 60}, {95, -60}};
    static const std::vector<Vec2> three{{65, 80}, {115, 0}, {65, -80}};
    static const std::vector<Vec2> four{{50, 100}, {110, 42}, {110, -42}, {50, -100}};
    return buttons <= 2 ? two : buttons == 3 ? three : four;
}

bool hasRedDot(Action action) { return action == Action::Enter || action == Action::MysteryShop; }

}  // namespace

void View::onCreate() {
    context().textures->addSheet("res/textures/main_scene.plist");
    consumeTouch(false);
    m_ring = make<Node>();
    const Vec2 place = model().place();
    m_ring->setPosition(atXY(place.x, place.y));
    u_view->add(m_ring);

    auto beside = make<Node>();
    beside->setTouchListener({.began = [this](const Touch& touch) {
        if (atRest(touch.point)) return Claim::Swallow;
        post(Key(MSG_CLOSE));
        return Claim::None;
    }});
    u_view->add(beside, -1);
}

void View::refreshBtnPop() {
    m_ring->removeChildren();
    m_buttons.clear();
    auto arc = make<Sprite>("#mainscene_build_btn_bg_line.png");
    arc->setPosition(ARC_AT);
    m_ring->add(arc);
    const Building building = model().building();
    const std::vector<Action> actions = actionsOf(building);
    for (std::size_t i = 0; i < actions.size(); ++i) {
        auto button = makeButton(actions[i], building.kind);
        button->setPosition(placesFor(actions.size())[i]);
        m_ring->add(button);
        m_buttons.push_back(button);
    }
}

std::shared_ptr<Node> View::makeButton(Action action, int kind) {
    auto button = make<Sprite>("#mainscene_build_btn_bg.png");
    auto icon = make<Sprite>("#" + iconOf(action, kind));
    icon->setPosition(button->size().width / 2, button->size().height / 2);
    button->add(icon);
    addButtonTouchEffect(
        button, [this, number = m_buttons.size() + 1](Node&) { post("press"_k, static_cast<int>(number)); });
    if (hasRedDot(action))
        game_data->reddotData->registerButtonWithKey(button, ui_const::redDotOfBuilding(kind), {},
                                                     {.right = 25});
    return button;
}

std::shared_ptr<Node> View::button(int number) const {
    return number > 0 && number <= static_cast<int>(m_buttons.size())
               ? m_buttons[static_cast<std::size_t>(number - 1)]
               : nullptr;
}

// Where the places without a button rest, on the building's anchor, a touch does nothing at all.
bool View::atRest(Vec2 world) const {
    constexpr float reach = 0.8f * 84 / 2;
    const Vec2 from = m_ring->localPoint(world);
    return m_buttons.size() < PLACES && std::abs(from.x) <= reach && std::abs(from.y) <= reach;
}

}  // namespace app::ui::mainscene::function_pop
