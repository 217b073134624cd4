/*
 * Ties a fighter's model to its skeleton, title and effects. Actions that complete in the skeleton
 * come back through completed(), which asks the owner's listener and otherwise returns the fighter
 * to its stand. Effects lie in the fighter's own layer or in one shared above the fighters, and
 * m_effects keeps track of both kinds. tick() applies what the model has queued or flagged since
 * the last step, clears finished effects and decides when the view may go.
 */
#include "app/ui/battle/role_animation.h"

#include <cmath>

#include "app/ui/battle/hit_number.h"
#include "app/ui/ui_effect.h"
#include "app/utils/game_const.h"
#include "app/utils/log.h"
#include "engine/base/context.h"
#include "engine/base/random.h"

namespace app::ui::battle {

using namespace BATTLE_CONST;

namespace {

constexpr float TALL = 250, TITLE_ABOVE = 206;
constexpr float NUMBER_ABOVE = 0.7f;  // of the skeleton's height
constexpr int NUMBER_STRAYS = 10;

struct NameColors {
    eng::Color text, outline;
};
constexpr NameColors OWN{{192, 239, 255}, {22, 74, 118}}, ALLY{{200, 255, 217}, {0, 102, 0}},
    ENEMY{{255, 112, 112}, {83, 3, 4}};

// A look that stays appears once, then holds until it is told to go.
void effectCompleted(EffectModel& effect, const std::string& action) {
    effect.actionEnd = true;
    if (!effect.loop) return;
    if (action == BF_ACT_REMOVE) {
        // Just a mark: the next tick() takes the effect away.
        effect.dirty = true;
    } else if (action == effect.action) {
        effect.substitute_state = BF_ACT_WAIT;
        effect.changeState(BF_ACT_WAIT, true);
    }
}

}  // namespace

RoleAnimation::RoleAnimation(RolePtr model, const eng::Ref<eng::Node>& effectLayerAboveRole)
    : m_model(std::move(model)), m_aboveRoles(effectLayerAboveRole), m_aniLayer(eng::make<eng::Node>()) {
    // The layer has to exist before createSkeleton(), which puts the skeleton into it.
    add(m_aniLayer);
    updatePosition();
    createSkeleton();
    createTitle();
}

void RoleAnimation::createSkeleton() {
    m_roleAni = eng::make<Animation>(m_model);
    m_roleAni->addCompleteListener([this](const std::string& action) { completed(action); });
    m_roleAni->addEndListener([this](const std::string& action) {
        // The listener is looked up when the event comes, so the owner may set or change it after
        // construction.
        if (m_end) m_end(m_model, action);
    });
    m_roleAni->addUserEventListener([this](const eng::SkeletonEvent& event) {
        if (m_event) m_event(m_model, event);
    });
    // The mirror is on the skeleton alone; on the whole node it would turn the title's text round
    // as well.
    if (!m_model->facesLeft()) m_roleAni->setScale(-1, 1);
    m_aniLayer->add(m_roleAni);
    if (m_model->isAddWaterWave)
        if (auto ripple = createAnimation("effect_shuibo", {.action = "action1"})) m_roleAni->add(ripple, -1);
}

void RoleAnimation::createTitle() {
    m_title = eng::make<RoleTitle>(*m_model);
    // A fighter 300 tall at scale 0.8 gets its title at 240. One of 250 or less gets the fixed
    // 206, whatever its scale.
    const float height = m_model->height > TALL ? m_model->height * m_model->scale : TITLE_ABOVE;
    m_title->setPosition(0, height);
    m_title->setScale(m_model->scale);
    m_title->startHp(hpShare());
    updateEnergy();
    add(m_title);
}

void RoleAnimation::addShadow() {
    auto shadow = eng::make<eng::Sprite>("res/ui/battle/battle_shadow.png");
    shadow->setOpacity(0.45f);
    add(shadow, -1);
}

void RoleAnimation::destroy() {
    // Comes first because effects in the shared layer are no children of this node and would
    // outlive it.
    removeEffects([](const EffectModel&) { return true; });
    m_roleAni->destroy();
    dispose();
}

// --- places

void RoleAnimation::updatePosition() {
    setPosition(m_model->getPosition());
    m_model->origin_x = m_model->x;
    m_model->origin_y = m_model->y;
}

eng::Vec2 RoleAnimation::getBulletPos() const { return getSlotPosition("zidan", nullptr, worldPoint({})); }

eng::Vec2 RoleAnimation::getSlotPosition(std::string_view name, const eng::Node* parent,
                                         eng::Vec2 otherwise) const {
    const auto& skeleton = getSkeletonNode();
    if (!skeleton || !skeleton->hasBone(name)) {
        log::warning("not found slotname:%s in %s", {name, m_model->jsonName});
        return otherwise;
    }
    const eng::Vec2 place = skeleton->boneInWorld(name);
    return parent ? parent->localPoint(place) : place;
}

// --- actions

void RoleAnimation::birth(std::function<void()> then) {
    if (hasAction(DEBUT)) {
        // Kept until the debut has completed; completed() then calls it.
        m_born = std::move(then);
        m_model->changeState(DEBUT);
    } else if (then) {
        then();
    }
}

void RoleAnimation::completed(const std::string& action) {
    // Any other action that completes clears this again, so it tells whether the last one to
    // complete was the fall.
    m_hasFallen = action == DEAD;
    if (action == DEAD) {
        // A fighter that falls before its model is marked dead goes to the listener instead;
        // tick() catches up once the mark is there.
        if (m_model->isDead)
            m_waitDelete = true;
        else if (m_complete)
            m_complete(m_model, action);
    } else if (action == DEBUT) {
        // Emptied before the call, so that the callback runs once and may itself start another
        // birth.
        if (auto born = std::exchange(m_born, {})) born();
        m_model->changeState(STAND);
    } else if (action != STAND && action != VICTORY && action != RUN && !m_model->loop) {
        // The listener is asked first and the state looked at afterwards, since the listener may
        // have changed it. Only a fighter that is unlocked and still in the completed action goes
        // back to its stand.
        const bool handled = m_complete && m_complete(m_model, action);
        // Unless the listener has let something else follow, such as the fighter's fall.
        if (!handled && !m_model->lockState && m_model->state == action) m_model->changeState(STAND);
    }
}

void RoleAnimation::updateRythm() {
    setTimeScale();
    for (const Effect& effect : m_effects) effect.node->setTimeScale(game_switches().global_rhythm);
}

void RoleAnimation::setTimeScale(std::optional<double> scale) {
    m_roleAni->setTimeScale(scale.value_or(game_switches().global_rhythm));
}

// --- hit points, title

double RoleAnimation::hpShare() const { return m_model->max_hp > 0 ? m_model->hp / m_model->max_hp : 1; }

void RoleAnimation::changedCurrentHp(double value, int hitType) {
    // The fraction is dropped before anything uses the value, so the number shown and the hit
    // points agree: -12.7 shows 12 and takes 12.
    value = std::trunc(value);
    const auto stray = static_cast<float>(eng::context().random->range(-NUMBER_STRAYS, NUMBER_STRAYS));
    showHitNumber(*this, m_roleAni->position() + eng::Vec2{stray, m_model->height * NUMBER_ABOVE}, value,
                  hitType);
    // Has to precede the title's change, because hpShare() reads the model.
    m_model->set_hp(m_model->hp + value);
    m_title->changeHp(hpShare());
}

void RoleAnimation::setNameLabelColorType(int type) {
    const NameColors& colors = type == Own ? OWN : type == Ally ? ALLY : ENEMY;
    m_title->setNameColors(colors.text, colors.outline);
}

// --- buffs and effects

void RoleAnimation::buffStateChange(bool isAdd, std::string_view buffName, const BufferPtr& buff) {
    // Frozen means a time scale of 0; when the buff goes, the empty value brings back the battle's
    // speed. This works without a buff object, which just the title's icons need.
    if (buffName == BUFFER_FROZEN) setTimeScale(isAdd ? std::optional(0.) : std::nullopt);
    if (!buff) return;
    isAdd ? m_title->buffs().addone(*buff) : m_title->buffs().removeone(*buff);
}

bool RoleAnimation::addEffect(const EffectPtr& effect) {
    // The former effect with this id goes even if the new one then turns out not to be showable.
    removeEffectByEffectId(effect->effect_id);
    if (effect->error()) return false;
    auto node = eng::make<Animation>(effect);
    if (effect->error() || !node->findAnimation(effect->action)) return false;
    node->addCompleteListener([effect](const std::string& action) { effectCompleted(*effect, action); });
    node->addEndListener([effect](const std::string&) { effect->actionEnd = true; });
    node->addUserEventListener(playBattleSound);
    m_effects.push_back({effect, node});
    place(m_effects.back());
    // Comes last, when the listeners are connected and the node has its place, so that nothing the
    // action reports is missed.
    effect->changeState(effect->action, effect->loop);
    return true;
}

void RoleAnimation::place(const Effect& effect) {
    const eng::Vec2 offset{effect.model->x, effect.model->y};
    const auto above = effect.model->zorder > 0 ? m_aboveRoles.lock() : nullptr;
    // The shared layer doesn't move with the fighter, so its position is added there: a fighter at
    // (300, 100) with offset (0, 50) gives (300, 150). In its own layer the offset is enough. The
    // place is worked out once, when the effect is added.
    effect.node->setPosition(above ? position() + offset : offset);
    (above ? above : m_aniLayer)->add(effect.node, effect.model->zorder);
}

template <class Test>
bool RoleAnimation::removeEffects(Test test) {
    // The test and the clearing up share one pass: a matching effect is marked as ended and its
    // node destroyed before the entry is erased. The result tells whether one was found.
    return std::erase_if(m_effects, [&](const Effect& effect) {
               if (!test(*effect.model)) return false;
               effect.model->actionEnd = true;
               effect.node->destroy();
               return true;
           }) > 0;
}

bool RoleAnimation::removeEffect(const EffectPtr& effect) {
    return removeEffects([&](const EffectModel& one) { return &one == effect.get(); });
}

void RoleAnimation::removeEffectByEffectId(const std::string& id) {
    removeEffects([&](const EffectModel& one) { return one.effect_id == id; });
}

void RoleAnimation::tick() {
    // At most one queued action in a step; the rest wait for later ones.
    if (auto action = m_model->popAction()) action(*this);
    if (std::exchange(m_model->hp_dirty, false)) m_title->showHp(hpShare());
    // Looping effects leave when marked dirty, the others also after their first full run.
    removeEffects([](const EffectModel& one) { return one.dirty || (!one.loop && one.loopCount > 0); });
    // It may have fallen before it was told to be dead, and then nothing more completes.
    if (m_model->isDead && (m_hasFallen || !hasAction(DEAD))) m_waitDelete = true;
}

}  // namespace app::ui::battle
