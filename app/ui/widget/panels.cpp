/*
 * Slides the HUD's panels in and out as screens ask for them. want() only notes the wishes and
 * starts a short countdown; when step() reaches its end, change() moves the panels whose state
 * differs from the wish.
 */
#include "app/ui/widget/panels.h"

#include <algorithm>

#include "app/ui/widget/hud_guide.h"
#include "app/utils/timer_service.h"

namespace app::ui::widget {

namespace {

constexpr const char* NAMES[] = {"l", "lt", "lb", "rt", "rb", "r1", "r2", "r3"};
constexpr int STEPS_TO_CHANGE = 4;
constexpr double STEP = 0.01;  // at most one a frame

}  // namespace

Panels::Panels(const eng::Ref<eng::Component>& main, std::function<bool()> hasTeams)
    : m_main(main), m_hasTeams(std::move(hasTeams)) {
    for (std::size_t i = 0; i < m_panels.size(); ++i) {
        m_panels[i].name = NAMES[i];
        // For a panel "l" the component is "pfb_l", the transition "l" brings it in and "l2" takes
        // it out.
        m_panels[i].component = main->get<eng::Component>(std::string("pfb_") + NAMES[i]);
        // All begin outside the screen.
        eng::Transition& out = main->transition(std::string(NAMES[i]) + "2");
        out.play();
        out.finish();
    }
}

void Panels::want(const Value& names) {
    for (Panel& panel : m_panels)
        panel.wanted =
            std::ranges::any_of(names.items(), [&](const Value& name) { return name.text() == panel.name; });
    // A running countdown is not started again, so a stream of wishes cannot put the change off.
    // It ends at the fourth step and takes what is wanted by then.
    if (m_stepsLeft > 0) return;
    m_stepsLeft = STEPS_TO_CHANGE;
    m_timer = scheduler->registerSchedule([this](double) { step(); }, STEP, m_life.alive());
}

void Panels::step() {
    if (--m_stepsLeft > 0) return;
    scheduler->unschedule(m_timer);
    for (Panel& panel : m_panels) change(panel);
}

void Panels::change(Panel& panel) {
    // The tutorial can hold back opening but not closing. A panel held back stays marked as
    // closed, so a later want() tries it again.
    if (panel.open == panel.wanted || (panel.wanted && !tutorialAllows(panel.name))) return;
    panel.open = panel.wanted;
    eng::Transition &in = m_main->transition(panel.name), &out = m_main->transition(panel.name + "2");
    // Either transition may still be running, and both move the same panel.
    in.stop();
    out.stop();
    if (!panel.open) return out.play();
    if (panel.name != "r2")
        panel.component->setVisible(true);
    else if (!m_hasTeams())
        panel.component->setVisible(false);
    in.play();
}

void Panels::setVisible(bool visible) {
    for (Panel& panel : m_panels) panel.component->setVisible(visible);
}

eng::Vec2 Panels::away(std::string_view name) const {
    auto panel = std::ranges::find(m_panels, name, &Panel::name);
    if (panel == m_panels.end()) return {};
    const eng::Vec2 shift = panel->component->shift();
    // The y changes its sign between the component's shift and the world.
    return {shift.x, -shift.y};
}

}  // namespace app::ui::widget
