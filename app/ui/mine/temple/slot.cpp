/*
 * Shows one place around a temple and follows the position record it was given. The constructor
 * builds the figure and the rally sign, then ends in refresh(), which later calls repeat when the
 * record may have changed. m_isRune remembers which kind of figure was built, so a new one is made
 * just when the place turns from monster to rune or back. tick() moves the whole component, and
 * figure and sign travel with it.
 */
#include "app/ui/mine/temple/slot.h"

#include "app/ui/ui_effect.h"
#include "app/utils/res_utils.h"
#include "engine/base/context.h"
#include "engine/base/scheduler.h"
#include "engine/scene/director.h"
#include "engine/scene/sprite.h"

namespace app::ui::mine::temple {

namespace {

constexpr const char* FIGURE = "figure";

// Takes y as a height above the widget's lower edge, while the children count from its upper edge:
// in a widget 100 high, 120 becomes 20 and 10 becomes -90.
eng::Vec2 fromFoot(const eng::Widget& widget, float x, float y) { return {x, y - widget.height()}; }

}  // namespace

eng::Ref<eng::Skeleton> runeFigure(const Row& rune) {
    if (!rune) return nullptr;
    auto figure =
        createAnimation("fuwen", {.action = "action" + rune["quality"_k].text(), .folder = "anim_effect"});
    if (!figure) return nullptr;
    auto icon = eng::make<eng::Sprite>("res/" + res_utils::getIcon(rune["icon"_k].text()));
    icon->setScale(0.7f);
    figure->slot("fuwen")->add(icon);
    return figure;
}

Slot::Slot(eng::Ref<eng::Component> component, PositionRef position, std::function<void()> clicked)
    : m_component(std::move(component)),
      m_position(std::move(position)),
      m_wanderer({m_component->x(), m_component->y()}) {
    m_component->setVisible(true);
    m_component->onClick([this, clicked = std::move(clicked)] {
        if (!m_position->isRune()) m_wanderer.freeze();
        if (m_figure && !m_position->isRune()) {
            // Running plays at half speed, so full speed must come back before the waiting pose.
            m_figure->setTimeScale(1);
            m_figure->play("wait", true);
        }
        clicked();
    });
    m_rally = createAnim("zhuangtai");
    if (m_rally) {
        m_rally->setScale(0.5f);
        m_rally->setPosition(fromFoot(*m_component, 50, 120));
        m_rally->play("zhandou", true);
        m_component->add(m_rally, 2);
    }
    makeFigure();
    refresh();
}

void Slot::makeFigure() {
    constexpr float MONSTER = 0.4f;
    if (m_figure) m_figure->dispose();
    // Set before the figure is made and kept even if that fails, so refresh() doesn't try again
    // for the same kind.
    m_isRune = m_position->isRune();
    m_figure = m_isRune ? runeFigure(m_position->config)
                        : createAnimation(m_position->animation, {.action = "wait", .scale = MONSTER});
    if (!m_figure) return;
    m_figure->setName(FIGURE);
    m_figure->setPosition(fromFoot(*m_component, 50, m_isRune ? 50 : 10));
    m_component->add(m_figure, -1);
}

void Slot::refresh() {
    if (m_isRune != m_position->isRune()) makeFigure();
    if (m_rally) m_rally->setVisible(m_position->data["ga_info"_k].isMap());
    setGathering(false);
}

void Slot::setGathering(bool gathers) {
    auto bar = m_component->get<eng::Component>("comCaiji");
    bar->setVisible(gathers);
    // The old timer goes first and its id becomes 0, so a repeated call can't leave two timers
    // filling one bar.
    eng::context().scheduler->stop(std::exchange(m_gathering, 0));
    if (!gathers) return;
    m_component->transition("t0").play();
    auto progress = bar->get<eng::Picture>("prog");
    const float total = std::max(1.f, static_cast<float>(m_position->config["plucktime"_k].num()));
    progress->setFillAmount(0);
    // With a plucktime of 4 the bar gains 0.25 a second and is full after four; total is at least
    // 1, so nothing divides by zero.
    m_gathering = m_component->every(1, [progress, total](double) {
        progress->setFillAmount(std::min(1.f, progress->fillAmount() + 1 / total));
    });
}

void Slot::settle() { m_wanderer = rules::Wanderer({m_component->x(), m_component->y()}); }

void Slot::tick() {
    if (m_isRune) return;
    const bool ran = m_wanderer.runs();
    m_wanderer.tick(*eng::context().random, eng::context().director->size());
    m_component->setXY(m_wanderer.place().x, m_wanderer.place().y);
    // Pose and direction change just when a run starts or ends, so the animation isn't restarted
    // on each tick.
    if (!m_figure || m_wanderer.runs() == ran) return;
    m_figure->setScale(m_wanderer.facesRight() ? -1 : 1, 1);
    m_figure->setTimeScale(m_wanderer.runs() ? 0.5f : 1);
    m_figure->play(m_wanderer.runs() ? "run" : "wait", true);
}

}  // namespace app::ui::mine::temple
