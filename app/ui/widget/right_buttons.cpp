/*
 * Builds the button row at the screen's lower right and folds it into its toggle and out again.
 * The constructor makes ground, toggle and buttons in the open state and records that state in
 * game_data. Taps go through pressed(): the toggle leads to open() or close(), other names to the
 * owner's callback. Both directions run three movements side by side, of the buttons, the toggle's
 * two looks and the ground. m_moving drops taps until the toggle has turned, and only then does
 * the state in game_data change.
 */
#include "app/ui/widget/right_buttons.h"

#include "app/ui/ui_effect.h"
#include "app/utils/string_config.h"
#include "app/utils/timer_service.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"
#include "engine/base/context.h"
#include "engine/draw/textures.h"
#include "engine/scene/action.h"
#include "engine/scene/label.h"

namespace app::ui::widget {

using namespace eng;

namespace {

struct ButtonKind {
    const char* icon;
    const char* name;
    const char* title;
    const char* redDot;
};
// From the far end of the row to the toggle.
constexpr ButtonKind BUTTONS[] = {
    {"#mainscene_right_btn_1.png", "backpack", "main_scene_right_title_1", ""},
    {"#mainscene_right_btn_3.png", "alliance", "main_scene_right_title_3", ui_const::RD_WIDGET_ALLIANCE},
    {"#mainscene_right_btn_4.png", "card", "main_scene_right_title_4", ""},
    {"#mainscene_right_btn_5.png", "story", "main_scene_right_title_5", ui_const::RD_WIDGET_STORY},
};
const char* const TOGGLE = "right_main";

// Places count from the screen's lower right corner.
constexpr Vec2 TOGGLE_AT{-50, 50};
// With four buttons the gap also sets the ground's width: 240 closed, 240 + 4 * 100 = 640 open.
constexpr float BUTTON_GAP = 100, BUTTON_SIZE = 80, DISC_SCALE = 0.5f;
// The ground is anchored at its right end, 100 beyond the screen's edge. It thus reaches from -540
// when open and from -140 when closed, and only its left end moves.
constexpr float GROUND_BEYOND = 100, GROUND_CLOSED = 240, GROUND_HEIGHT = 89;
constexpr Rect GROUND_MIDDLE{60, 0, 470, 89};

constexpr float MOVE_SECONDS = 0.2f;
constexpr int STRETCH_STEPS = 10;
constexpr double STRETCH_STEP = 0.01;  // at most one a frame

constexpr Color TITLE_COLOR{255, 239, 214};

Vec2 openPlace(std::size_t index) {
    // The first button is the farthest: index 0 has slot 4 and x = -50 - 400 = -450, index 3 has
    // slot 1 and x = -150.
    const auto slot = static_cast<float>(std::size(BUTTONS) - index);
    return {TOGGLE_AT.x - slot * BUTTON_GAP, TOGGLE_AT.y};
}

float groundWidth(float openPart) {
    return GROUND_CLOSED + BUTTON_GAP * static_cast<float>(std::size(BUTTONS)) * openPart;
}

}  // namespace

RightButtons::RightButtons(const Ref<Widget>& base, std::function<void(const std::string&)> tapped)
    : m_tapped(std::move(tapped)), m_column(make<Node>()) {
    // The pictures named with "#" below come from this sheet, so it is added before anything is
    // built.
    context().textures->addSheet("res/textures/main_scene.plist");
    base->add(m_column);
    addGround();
    addToggle();
    addButtons();
    // The row has just been built open; pressed() reads this state to choose the direction.
    game_data->setRightBtnOpen(true);
}

// --- building

void RightButtons::addGround() {
    m_ground = make<Sprite>("#mainscene_right_bg.png");
    m_ground->setMiddle(GROUND_MIDDLE);
    m_ground->setAnchor({1, 0});
    m_ground->setPosition(GROUND_BEYOND, 0);
    m_ground->setSize({groundWidth(1), GROUND_HEIGHT});
    m_column->add(m_ground);
}

// A round button of the size of what shows, with its icon in the middle.
Ref<Node> RightButtons::disc(const char* icon) const {
    auto button = make<Node>();
    button->setAnchor({0.5f, 0.5f});
    button->setSize({BUTTON_SIZE, BUTTON_SIZE});
    button->setPosition(TOGGLE_AT);
    // The icon has to be added last: addToggle() takes the last child as the toggle's open look.
    for (const char* picture : {"#mainscene_right_btn_bg.png", icon}) {
        auto sprite = make<Sprite>(picture);
        sprite->setScale(DISC_SCALE);
        sprite->setPosition(BUTTON_SIZE / 2, BUTTON_SIZE / 2);
        button->add(sprite);
    }
    return button;
}

void RightButtons::addToggle() {
    // The buttons take the orders 1 to 4, so they slide in beneath the toggle.
    constexpr int ABOVE_BUTTONS = 10;
    auto toggle = disc("#mainscene_right_btn_open.png");
    toggle->setName(TOGGLE);
    m_openLook = std::static_pointer_cast<Sprite>(toggle->children().back());
    m_closedLook = make<Sprite>("#mainscene_right_btn_close.png");
    m_closedLook->setScale(DISC_SCALE);
    m_closedLook->setPosition(m_openLook->position());
    // Both looks lie on the same spot, and the row begins open, so the closed look starts
    // transparent.
    m_closedLook->setOpacity(0);
    toggle->add(m_closedLook);
    addButtonTouchEffect(toggle, [this](Node&) { pressed(TOGGLE); });
    m_column->add(toggle, ABOVE_BUTTONS);
}

void RightButtons::addButtons() {
    for (std::size_t i = 0; i < std::size(BUTTONS); ++i) {
        const ButtonKind& kind = BUTTONS[i];
        auto button = disc(kind.icon);
        button->setName(kind.name);
        // Overrides the place by the toggle that disc() gives.
        button->setPosition(openPlace(i));

        auto plate = make<Sprite>("#mainscene_right_namebg.png");
        plate->setPosition(BUTTON_SIZE / 2, 5);
        button->add(plate);
        auto title = make<Label>(_(kind.title), 20, "common_fnt_title_label");
        title->setColor(TITLE_COLOR);
        title->setPosition(plate->position());
        button->add(title);

        if (*kind.redDot)
            game_data->reddotData->registerButtonWithKey(button, kind.redDot, {}, {.right = 15, .top = 15});
        addButtonTouchEffect(button, [this, name = kind.name](Node&) { pressed(name); });
        m_column->add(button, static_cast<int>(i) + 1);
        m_buttons.push_back(button);
    }
}

Ref<Node> RightButtons::button(int index) const {
    // Indexes count from 1, so 0 and 5 both give null with four buttons.
    const bool exists = index >= 1 && index <= static_cast<int>(m_buttons.size());
    return exists ? m_buttons[index - 1] : nullptr;
}

// --- folding

void RightButtons::pressed(const std::string& name) {
    // This holds for the buttons as well as the toggle: while the row moves, no tap counts.
    if (m_moving) return;
    if (name != TOGGLE) return m_tapped(name);
    game_data->getRightBtnOpen() ? close() : open();
}

void RightButtons::open() {
    turnToggle(true);
    stretchGround(true);
    for (std::size_t i = 0; i < m_buttons.size(); ++i) {
        // close() has hidden the buttons, so they must be visible again before they fade in.
        m_buttons[i]->setVisible(true);
        m_buttons[i]->run(together(moveTo(MOVE_SECONDS, openPlace(i)), fadeIn(MOVE_SECONDS)));
    }
}

void RightButtons::close() {
    turnToggle(false);
    stretchGround(false);
    for (const Ref<Node>& button : m_buttons)
        button->run(sequence(together(moveTo(MOVE_SECONDS, TOGGLE_AT), fadeOut(MOVE_SECONDS)),
                             call([button = button.get()] { button->setVisible(false); })));
}

void RightButtons::turnToggle(bool opening) {
    m_moving = true;
    // Opening and closing turn by opposite angles, and both looks turn each time, so a full round
    // brings them back to where they began.
    const float turn = opening ? -90 : 90;
    const auto& [leaves, comes] =
        opening ? std::tie(m_closedLook, m_openLook) : std::tie(m_openLook, m_closedLook);
    leaves->run(sequence(together(rotateBy(MOVE_SECONDS, turn), fadeOut(MOVE_SECONDS)), call([this, opening] {
                             // The leaving look ends the movement for the whole row: taps count
                             // again, and the new state is the one the next tap on the toggle
                             // turns round.
                             m_moving = false;
                             game_data->setRightBtnOpen(opening);
                         })));
    comes->run(together(rotateBy(MOVE_SECONDS, turn), fadeIn(MOVE_SECONDS)));
}

void RightButtons::stretchGround(bool opening) {
    // Ten steps at no more than one a frame can outlast MOVE_SECONDS: at 30 frames a second they
    // take a third of a second. The next tap may then find the old stretching still at work, and
    // two would pull the ground both ways.
    scheduler->unschedule(m_stretching);
    m_stretching = scheduler->registerSchedule(
        [this, opening, step = 0](double) mutable {
            const float done = static_cast<float>(++step) / STRETCH_STEPS;
            // At step 3 the width is 240 + 400 * 0.3 = 360 when opening, and 240 + 400 * 0.7 = 520
            // when closing.
            m_ground->setSize({groundWidth(opening ? done : 1 - done), GROUND_HEIGHT});
            if (step == STRETCH_STEPS) scheduler->unschedule(m_stretching);
        },
        STRETCH_STEP, m_life.alive());
}

}  // namespace app::ui::widget
