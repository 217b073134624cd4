/*
 * Moves the battle layer instead of a real camera: cameraFocus frames a fight, resetCamera leads
 * back, and tick shifts the layer along with a followed fighter. The layer and that fighter are
 * held weakly and locked before each use. init has to come first, since the finder it stores is
 * called unchecked.
 */
#include "app/ui/battle/camera.h"

#include "engine/base/context.h"
#include "engine/scene/action.h"
#include "engine/scene/director.h"

namespace app::ui::battle {

namespace {

constexpr float SIDE = 260 * 0.8f, ABOVE = 230 * 1.2f, BELOW = 230 * 0.5f;  // room around the fighters
constexpr float CLOSEST = 1.25f, SPEED = 200;
constexpr float FOCUS_PAUSE = 0.2f, RESET_TIME = 0.5f, RESET_PAUSE = 0.1f;

eng::Size screen() { return eng::context().director->size(); }
eng::Vec2 screenCentre() { return {screen().width / 2, screen().height / 2}; }

// The pause after a move, and what is to follow it.
eng::ActionPtr pauseAnd(float seconds, std::function<void()> then) {
    // An empty std::function throws when called, so a missing callback is tested for here.
    return eng::sequence(eng::delay(seconds), eng::call([then = std::move(then)] {
                             if (then) then();
                         }));
}

}  // namespace

void Camera::init(const eng::Ref<eng::Node>& battleLayer, FindView getRoleAnimation) {
    m_layer = battleLayer;
    m_getRoleAnimation = std::move(getRoleAnimation);
}

void Camera::resetCamera(std::function<void()> then) {
    // Following must end first, or tick would overwrite the position during the way back.
    cameraUnFollow();
    auto layer = m_layer.lock();
    if (!layer) {
        if (then) then();
        return;
    }
    layer->run(eng::sequence(eng::together(eng::moveTo(RESET_TIME, screenCentre(), eng::ease::sineInOut),
                                           eng::scaleTo(RESET_TIME, 1, eng::ease::sineInOut)),
                             pauseAnd(RESET_PAUSE, std::move(then))));
}

void Camera::cameraFocus(const RoleModel& caster, const std::vector<RolePtr>& targets,
                         std::function<void()> then) {
    auto layer = m_layer.lock();
    if (layer) layer->stopActions();
    // If the first target faces the same way as the caster, the layer doesn't move and `then` runs
    // at once.
    const bool across = !targets.empty() && targets.front()->faceto != caster.faceto;
    if (!layer || !across || !m_getRoleAnimation(caster) || !m_getRoleAnimation(*targets.front())) {
        if (then) then();
        return;
    }
    const auto [box, scale] = getFightMinBoundingBox(caster, targets);
    const eng::Vec2 way = screenCentre() - box.centre();
    // The time grows with the distance, and the scale caps it: a way of 100 takes 0.5 seconds,
    // while one of 400 would take 2 and is cut to at most 1.25.
    const float seconds = std::min(way.length() / SPEED, scale);
    // The offset grows with the scale, because scaling also widens the box's distance from the
    // layer's middle: 100 at scale 1.25 needs a shift of 125.
    layer->run(eng::sequence(
        eng::together(eng::moveTo(seconds, screenCentre() + way * scale), eng::scaleTo(seconds, scale)),
        pauseAnd(FOCUS_PAUSE, std::move(then))));
}

Camera::Frame Camera::getFightMinBoundingBox(const RoleModel& caster,
                                             const std::vector<RolePtr>& targets) const {
    const RoleAnimation* view = m_getRoleAnimation(caster);
    eng::Vec2 low = view ? view->position() : caster.getPosition(), high = low;
    for (const RolePtr& target : targets) {
        const RoleAnimation* other = m_getRoleAnimation(*target);
        if (!other) continue;
        const eng::Vec2 at = other->position();
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    const eng::Rect box{low.x - SIDE, low.y - BELOW, high.x - low.x + 2 * SIDE,
                        high.y - low.y + ABOVE + BELOW};
    // The tighter side decides. On a screen of 1280 by 720, two fighters 800 apart at one height
    // need a box of 1216 by 391, which gives about 1.05.
    return {box, std::min({screen().width / box.width, screen().height / box.height, CLOSEST})};
}

// The wait runs on the layer: whatever stops the layer's moves drops what was to follow the jump.
void Camera::cameraFollowNearAttackJump(float seconds, std::function<void()> then) {
    auto layer = m_layer.lock();
    if (layer && then) layer->run(eng::sequence(eng::delay(seconds), eng::call(std::move(then))));
}

void Camera::cameraFollow(const eng::Ref<RoleAnimation>& target) {
    m_trackTarget = target;
    m_trackOriX = target->position().x;
}

void Camera::tick() {
    auto target = m_trackTarget.lock();
    auto layer = m_layer.lock();
    // Only the sideways way counts, so a jump doesn't lift the picture: a fighter gone from 300 to
    // 450 puts the layer 150 left of the centre.
    if (target && layer)
        layer->setPosition(screenCentre() - eng::Vec2{target->position().x - m_trackOriX, 0});
}

}  // namespace app::ui::battle
