/*
 * Slides card figures in and out, and lets a fighter run through its actions. A swipe does not
 * change the figure in Art by itself: it reports a step, and show() makes the change, with
 * m_switching set so that touches leave the figures alone until the former one is out. Fighter
 * keeps itself going, as the end of each animation starts the next.
 */
#include "app/ui/card/art.h"

#include <cmath>
#include <numbers>

#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/ui/ui_effect.h"
#include "engine/scene/action.h"
#include "engine/ui/ui_root.h"

namespace app::ui::card {

namespace {

constexpr const char* WAIT = "wait";
constexpr const char* ACTIONS[] = {"run", "victory", "attack"};

// Level means within 15 degrees of either side: (100, 20) is at 11 and (-100, 20) at 169, so both
// pass if long enough, while (100, 40) at 22 does not.
bool isLevel(eng::Vec2 drag, float length) {
    constexpr double most = 15;
    const double angle = std::abs(std::atan2(drag.y, drag.x)) * 180 / std::numbers::pi;
    return std::hypot(drag.x, drag.y) >= length && (angle <= most || angle > 180 - most);
}

}  // namespace

// A swipe to the right steps back, one to the left forward; 0 stands for no swipe.
int stepOfSwipe(eng::Vec2 drag) { return !isLevel(drag, 150) ? 0 : drag.x > 0 ? -1 : 1; }
bool followsFinger(eng::Vec2 drag) { return isLevel(drag, 20); }

Art::Art(const eng::Ref<eng::Component>& area, std::function<void(int)> swiped)
    : m_area(area), m_holder(area->get<eng::Component>("figure")), m_swiped(std::move(swiped)) {
    listen();
}

void Art::listen() {
    m_area->onTouchBegin([](eng::UiEvent& event) { event.capture(); });
    m_area->onTouchMove([this](eng::UiEvent& event) {
        const eng::Vec2 drag = event.touch.point - event.touch.start;
        if (m_figure && !m_switching) m_figure->setPosition(followsFinger(drag) ? drag.x : 0, 0);
    });
    m_area->onTouchEnd([this](eng::UiEvent& event) {
        if (m_switching || !m_figure) return;
        if (const int step = stepOfSwipe(event.touch.point - event.touch.start)) m_swiped(step);
        // m_swiped may have called show(), whose new figure is on its way in and must not be put
        // in the middle.
        if (!m_switching) m_figure->setPosition(0, 0);
    });
    m_area->onTouchCancel([this] {
        if (m_figure && !m_switching) m_figure->setPosition(0, 0);
    });
}

void Art::show(const std::string& animation, int step) {
    constexpr float seconds = 0.3f;
    if (animation == m_animation) return;
    m_animation = animation;
    const auto former = std::exchange(m_figure, createAnimation(animation, {.action = "action1"}));
    if (m_figure) m_holder->add(m_figure);
    if (!former) return;

    const float screen = m_holder->root() ? m_holder->root()->width() : m_area->width();
    // For a step of -1 on a screen 1000 wide the former goes to 1000 and the new one comes from
    // -1000.
    const float way = step < 0 ? screen : -screen;
    if (m_figure) {
        m_figure->setPosition(-way, 0);
        m_figure->run(eng::moveTo(seconds, {0, 0}, eng::ease::quadOut));
    }
    m_switching = true;
    former->run(sequence(eng::moveTo(seconds, {way, 0}, eng::ease::quadOut), eng::call([this, former] {
                             m_switching = false;
                             former->dispose();
                             rootController->freeMemory();
                         })));
}

void Fighter::show(const std::string& animation) {
    if (animation == m_animation) return;
    m_animation = animation;
    m_action = 0;
    if (m_figure) m_figure->dispose();
    // The rounds go wait, run, wait, victory, wait, attack; here m_action moves on only after an
    // action, not after a wait.
    auto done = [this](const eng::SkeletonReport& round) {
        if (round.animation == WAIT) return play(ACTIONS[m_action]);
        m_action = (m_action + 1) % std::ssize(ACTIONS);
        play(WAIT);
    };
    m_figure = createAnimation(animation, {.scale = 1.5f, .onComplete = done});
    if (!m_figure) return showFault("战斗小人资源不存在");
    m_holder->add(m_figure);
    play(WAIT);
}

void Fighter::next() {
    m_action = (m_action + 1) % std::ssize(ACTIONS);
    play(ACTIONS[m_action]);
}

void Fighter::play(const char* action) {
    if (m_figure) m_figure->play(action);
}

}  // namespace app::ui::card
