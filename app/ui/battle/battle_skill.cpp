/*
 * Plays back one recorded step and knows by a counter when it is over. playSkill and playBuff open
 * it, awaited effects and bullets open it further, and the last close sends the caster home and
 * leads to finish. Meanwhile the events of the caster's skeleton arrive in onAnchor, which lands
 * the hurts and starts effects, jumps and bullets. m_action holds the awaited action and is
 * emptied once its end is counted, so that no end closes twice. tick stands in for ends that would
 * not come.
 */
#include "app/ui/battle/battle_skill.h"

#include <algorithm>
#include <cmath>

#include "app/ui/battle/bullet.h"
#include "app/ui/battle/control.h"
#include "app/utils/game_const.h"
#include "app/utils/log.h"
#include "engine/base/context.h"
#include "engine/base/text.h"
#include "engine/scene/action.h"
#include "engine/skeleton/skeleton_cache.h"

namespace app::ui::battle {

using namespace BATTLE_CONST;

namespace {

// In seconds: how long a buff step stays open, and the wait that replaces an action which can't be
// played.
constexpr double BUFF_PAUSE = 0.1, MISSING_ACTION = 0.5;
constexpr float JUMP_TIME = 0.25f, JUMP_HEIGHT = 100, WAY_HOME = 0.2f, NEAR_TARGET = 200;

// A single value stands for a list of one.
Value listed(const Value& value) { return value.isNone() || value.isList() ? value : Value::list({value}); }

// Reads the skeleton's data and not the fighter on screen, so the blows are known before the
// action starts. A missing file or action counts as 0.
int countEvents(const RoleModel& role, std::string_view action, std::string_view name) {
    const std::string path = Animation::retriveAnimationPath(role.jsonName);
    const auto rig = path.empty() ? nullptr : eng::context().skeletons->load(path);
    const auto* animation = rig ? rig->animation(action) : nullptr;
    return animation
               ? static_cast<int>(std::ranges::count(animation->events, name, &eng::SkeletonEvent::name))
               : 0;
}

// A number takes precedence; the text is used when it is 0 and may hold several ids with commas
// between them.
std::string idsOf(const eng::SkeletonEvent& event) {
    return event.integer != 0 ? std::to_string(event.integer) : event.text;
}

}  // namespace

BattleSkill::BattleSkill(battleControl& control, RolePtr caster, const Value& step)
    : m_control(control),
      m_caster(std::move(caster)),
      m_energies(step["eng"_k]),
      m_skillIndex(step.integer("skill_index"_k)) {
    readTargets(step);
}

// The three lists belong together by position. If the first of two roles is unknown to the
// control, the second still gets its own hurt, since i counts the entries and not the targets
// kept.
void BattleSkill::readTargets(const Value& step) {
    const Value des = listed(step["des"_k]), hurt = listed(step["hurt"_k]), htp = listed(step["htp"_k]);
    for (int i = 0; i < static_cast<int>(des.size()); ++i)
        if (RolePtr role = m_control.getRoleModelByIndex(des[i].text()))
            m_targets.push_back({role, hurt[i].num(), static_cast<int>(htp[i].integer())});
}

void BattleSkill::playBuff(const std::string& name, const std::string& instId) {
    open();
    for (const Target& target : m_targets) {
        m_control.buffActs(target.role, name, instId);
        if (target.hurt > 0) target.role->changeState(UNDER, false);
        // The sign turns round for display: a hurt of 30 shows as -30, and -20 as a gain of 20. A
        // miss is shown though its hurt is 0.
        if (target.hurt != 0 || target.type == HTP_MISS) showChange(*target.role, -target.hurt, target.type);
    }
    after(BUFF_PAUSE, &BattleSkill::close);
}

void BattleSkill::playSkill() {
    open();
    const std::string action = skillAction(m_skillIndex);
    // Even without an action the step runs through close, so the control still hears skillOver.
    if (!view() || !view()->hasAction(action)) return after(MISSING_ACTION, &BattleSkill::close);
    split(countEvents(*m_caster, action, "blood"));
    // Must be set before startAction is called, which does nothing without it.
    m_focusing = true;
    // A plain attack, or an action that jumps by itself, doesn't wait for the camera; the others
    // start once it has arrived.
    if (m_skillIndex == 0 || countEvents(*m_caster, action, "move") > 0)
        startAction();
    else
        m_control.view().camera().cameraFocus(*m_caster, roles(), m_life.bind([this] { startAction(); }));
    if (m_skillIndex > 0) m_control.view().field().addSkillGrayBg(involved());
}

void BattleSkill::startAction() {
    // Both the camera's callback and tick may call this; whoever comes first clears the flag and
    // the other does nothing.
    if (!std::exchange(m_focusing, false)) return;
    m_action = skillAction(m_skillIndex);
    bool started = m_caster->changeState(m_action, false);
    // A stance can hold the caster back. If one was cleared, the action gets a second try.
    if (!started && !m_caster->clearBuffByInstantID(STANCE_BUFFER).empty())
        started = m_caster->changeState(m_action, false);
    if (started) {
        // Otherwise the first blow sets them, but an action without a "blood" event has none.
        if (m_blows == 0) setEnergies();
        return;
    }
    // Frozen or fallen: the record knows better, so its numbers are shown all the same.
    m_action.clear();
    // No event will come from an action that did not start, so everything lands now.
    landAll();
    after(MISSING_ACTION, &BattleSkill::close);
}

bool BattleSkill::onActionEnd(const std::string& action) {
    if (m_action.empty() || action != m_action) return false;
    m_action.clear();  // the way back to its stand tells the same end once more
    if (m_caster->canAttack()) m_caster->changeState(STAND);
    close();
    return true;
}

void BattleSkill::tick() {
    // Another skill may have taken the camera, and who waits for it would wait for ever.
    if (m_focusing && !m_control.view().field().acting()) startAction();
    // A fighter that is taken off the field or freezes tells no end.
    if (!m_action.empty() && (!view() || m_caster->hasBufferByName(BUFFER_FROZEN))) {
        // Cleared first, so that an end which does arrive later is refused by onActionEnd and
        // doesn't close a second time.
        m_action.clear();
        landAll();
        close();
    }
    const auto over = [](const EffectPtr& effect) {
        return effect->actionEnd || effect->state != effect->action;
    };
    // One close for each effect that waitFor opened. An effect also counts as ended when its state
    // has moved on from its action.
    for (auto ended = std::erase_if(m_effects, over); ended > 0; --ended) close();
}

void BattleSkill::close() {
    // An action with two effects opens three times, and only the third close goes on. The way home
    // takes as long as the wait, so finish runs on arrival.
    if (--m_open > 0) return;
    jumpBack();
    after(WAY_HOME, &BattleSkill::finish);
}

void BattleSkill::finish() {
    if (m_caster->canAttack()) m_caster->changeState(STAND);
    for (const Target& target : m_targets) {
        RoleModel& role = *target.role;
        // Who has no hp left falls only now, after all blows and effects have been shown; with
        // BUFFER_IMMORTAL a fighter is kept at 1 instead.
        if (role.hp > 0) continue;
        if (role.getBufferByName(BUFFER_IMMORTAL))
            role.hp = 1;
        else
            role.changeState(DEAD, false, true);
    }
    // A jump gave the caster the depth of its landing place; at home it needs its own again.
    if (RoleAnimation* caster = view()) m_control.view().field().setDepth(*caster, m_caster->origin_y);
    if (m_skillIndex > 0) m_control.view().field().removeSkillGrayBg();
    m_control.view().camera().resetCamera();
    m_control.skillOver(m_caster->index);  // the end of this playback
}

// --- blows

// Normal hurts are spread over the blows of the action, the rest comes with the last one.
void BattleSkill::split(int blows) {
    m_blows = m_blowsLeft = blows;
    // A hurt of 100 over 3 blows gives a share of 33, and the last blow shows the remaining 34.
    // Without blows nothing is divided.
    for (Target& target : m_targets)
        target.share = target.type == HTP_NOR && blows > 0 ? std::trunc(target.hurt / blows) : 0;
}

void BattleSkill::blood() {
    // Compared before the count goes down, so it is true for the first blow only.
    const bool first = m_blowsLeft-- == m_blows;
    for (Target& target : m_targets) showPart(target);
    if (first) setEnergies();
}

// Making the rest a single blow shows what is left: 67 if 33 of 100 were shown. Blows that come
// later find a hurt of 0 and show no more numbers.
void BattleSkill::landAll() {
    split(1);
    blood();
}

void BattleSkill::showPart(Target& target) {
    if (target.type == HTP_MISS) return showChange(*target.role, 0, HTP_MISS);
    // The caster may be its own target, and UNDER would break off the action it is playing.
    if (target.hurt > 0 && target.role != m_caster) target.role->changeState(UNDER, false);
    // Types other than HTP_NOR wait for the last blow with their whole number, though the target
    // flinches at each one.
    const double part = target.type == HTP_NOR && m_blowsLeft > 0 ? target.share : target.hurt;
    target.hurt -= part;
    if (part != 0) showChange(*target.role, -part, target.type);
}

void BattleSkill::showChange(RoleModel& role, double value, int type) {
    RoleAnimation* target = m_control.view().getRoleAnimation(role);
    if (!target) return log::error("role:%s has no animation", {role.index});
    if (value < 0) target->updateWidthAndHeight();
    target->changedCurrentHp(value, type);
}

void BattleSkill::setEnergies() {
    for (const auto& [id, energy] : m_energies.entries()) m_control._setEnergy(id.toText(), energy.num());
}

// --- what the skeleton asks for

void BattleSkill::onAnchor(const eng::SkeletonEvent& event) {
    if (event.name == "blood") return blood();
    if (event.name == "shock") return shake();
    if (event.name == "oadd") return addEffects(idsOf(event), roles());
    if (event.name == "add") {
        const std::string id = idsOf(event);
        return id.empty() ? log::error("onAnchorAdd 动画帧事件没有配置特效") : addEffect(id, {m_caster});
    }
    if (event.name == "move") return jump(event.integer);
    if (event.name == "back") {
        jumpBack();
        return after(WAY_HOME, &BattleSkill::standAgain);
    }
    if (event.name == "bullet") return throwBullet(event);
    // These two are known but need nothing here; only other names are reported.
    if (event.name != "attacked" && event.name != "buff") log::error("unsupport anchor:%s!", {event.name});
}

void BattleSkill::addEffects(const std::string& ids, const std::vector<RolePtr>& roles) {
    for (std::string_view id : eng::split(ids, ",")) addEffect(std::string(id), roles);
}

void BattleSkill::addEffect(const std::string& id, const std::vector<RolePtr>& roles) {
    EffectPtr effect = BattleUtils::createEffect(id);
    if (effect->error() || roles.empty()) return log::info("effectId:%s not in skill_show config!", {id});
    const bool mirrored = roles.front()->facesLeft();
    // Effects that don't sit on a target are shown once on the field, however many roles there
    // are.
    if (effect->posType != EffectModel::OnTarget) {
        effect->flipx = mirrored;
        // Waited for only if it was really shown; otherwise its end would never come and the step
        // would stay open.
        if (m_control.view().field().addFieldEffect(effect, roles)) waitFor(effect);
        return;
    }
    for (const RolePtr& role : roles) {
        RoleAnimation* target = role == m_caster ? nullptr : m_control.view().getRoleAnimation(*role);
        if (!target) continue;
        // Each target needs a model of its own, because state and end are kept in it and awaited
        // one by one.
        effect = BattleUtils::createEffect(id);
        effect->flipx = mirrored;
        if (target->addEffect(effect)) waitFor(effect);
    }
}

void BattleSkill::waitFor(const EffectPtr& effect) {
    m_effects.push_back(effect);
    open();
}

void BattleSkill::jump(std::int64_t where) {
    constexpr std::int64_t TO_TARGET = 0, TO_CENTRE = 1;
    RoleAnimation* caster = view();
    // A jump to a target needs one, and other numbers than the two above are ignored.
    if (!caster || (where == TO_TARGET ? m_targets.empty() : where != TO_CENTRE)) return;
    eng::Vec2 to = BattleField::centre();
    if (where == TO_TARGET) {
        // Stops 200 short on the caster's own side: facing left, it lands at 555 before a target
        // at 355.
        to = m_targets.front().role->getPosition() +
             eng::Vec2{m_caster->facesLeft() ? NEAR_TARGET : -NEAR_TARGET, 0};
    } else if (!m_targets.empty()) {
        // Keeps the x of the centre and takes the mean height: targets at 223 and 113 give 168.
        to.y = 0;
        for (const Target& target : m_targets) to.y += target.role->y / static_cast<float>(m_targets.size());
    }
    m_control.view().field().setDepth(*caster, to.y);
    // Holds the skeleton still in the air, so the events that follow "move" wait until the caster
    // has landed.
    caster->setTimeScale(0);
    caster->run(eng::sequence(eng::jumpTo(JUMP_TIME, to, JUMP_HEIGHT, 1),
                              eng::call([caster] { caster->setTimeScale(); })));
    if (m_skillIndex > 0)
        m_control.view().camera().cameraFollowNearAttackJump(
            JUMP_TIME, m_life.bind([this] { m_control.view().camera().cameraFocus(*m_caster, roles()); }));
}

void BattleSkill::jumpBack() {
    // With a height of 0 the jump is a straight slide to the place the fighter came from.
    if (RoleAnimation* caster = view())
        caster->run(eng::jumpTo(WAY_HOME, {m_caster->origin_x, m_caster->origin_y}, 0, 1));
}

// Ends the action, if it has not ended by itself.
void BattleSkill::standAgain() {
    // m_action is left as it is, so that the end brought about by this change still counts in
    // onActionEnd.
    if (!m_action.empty() && m_caster->canAttack()) m_caster->changeState(STAND);
}

void BattleSkill::throwBullet(const eng::SkeletonEvent& event) {
    // Targets are numbered from 1, and 0 also means the first: 0 and 1 give index 0, 2 gives index
    // 1. A number beyond the last target throws nothing.
    const auto place = static_cast<std::size_t>(std::max<std::int64_t>(event.integer, 1)) - 1;
    if (event.text.empty()) return log::error("bullet without an effect of %s", {m_caster->jsonName});
    const RoleAnimation* caster = view();
    const RoleAnimation* target =
        place < m_targets.size() ? m_control.view().getRoleAnimation(*m_targets[place].role) : nullptr;
    if (!caster || !target) return;
    open();
    // The effects of the hit are opened before the bullet is closed, so the counter can't reach
    // zero in between. The first bullet to arrive lands the rest on all targets, not just on its
    // own.
    shoot(m_control.view().field(), event.text, *caster, *target, m_life.bind([this](const std::string& hit) {
        if (!hit.empty()) addEffects(hit, roles());
        landAll();
        close();
    }));
}

void BattleSkill::shake() {
    constexpr float frame = 1.f / 60, down = 25;
    BattleField& field = m_control.view().field();
    // Skipped while the field is already moving, so a shake neither disturbs the camera nor
    // overlaps another. The two moves cancel out and leave the field where it was.
    if (!field.acting())
        field.run(eng::sequence(eng::moveBy(frame, {0, -down}), eng::moveBy(2 * frame, {0, down})));
}

// --- whom it is about

RoleAnimation* BattleSkill::view() const { return m_control.view().getRoleAnimation(*m_caster); }

void BattleSkill::after(double seconds, void (BattleSkill::*next)()) {
    // Bound to m_life, so that a call still waiting doesn't reach a skill that is gone.
    m_control.after(seconds, m_life.bind([this, next] { (this->*next)(); }));
}

std::vector<RolePtr> BattleSkill::roles() const {
    std::vector<RolePtr> roles;
    for (const Target& target : m_targets) roles.push_back(target.role);
    return roles;
}

std::vector<std::string> BattleSkill::involved() const {
    std::vector<std::string> ids{m_caster->index};
    for (const Target& target : m_targets) ids.push_back(target.role->index);
    return ids;
}

}  // namespace app::ui::battle
