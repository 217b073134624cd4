// What each step of a battle's record does.
#include "app/rules/contains.h"
#include "app/ui/battle/control.h"
#include "app/utils/build_settings.h"
#include "app/utils/log.h"
#include "engine/codec/json.h"

namespace app::ui::battle {

using namespace BATTLE_CONST;

namespace {

// Counted from the "winer" step to the cheering in _fightEnd.
constexpr double BEFORE_CHEERS = 1;

// The instance id comes under either of two keys. When both are there, "insid" wins.
std::string instanceOf(const Value& params) {
    return params.text(params.has("insid"_k) ? "insid"_k : "instId"_k);
}

// A buff without a name is called like its instance.
std::string buffNameOf(const Value& params) {
    const std::string name = params.text("name"_k);
    return name.empty() ? instanceOf(params) : name;
}

}  // namespace

// These handlers get only the step's params. "skl" and "bck" are absent because skillCreate needs
// the whole step to tell them apart. The keys are views of string literals, which live as long as
// the program; a key built at run time would dangle.
const std::map<std::string_view, battleControl::Step> battleControl::flagFuncs{
    {"mkb", &battleControl::_addBuff},      {"rmb", &battleControl::_clearBuff},
    {"dth", &battleControl::_dead},         {"eng", &battleControl::_energy},
    {"rst", &battleControl::_roundChange},  {"attrs", &battleControl::_attrSync},
    {"cond", &battleControl::_condChanged}, {"winer", &battleControl::_fightEnd}};

// Takes at most one step per call. The reader is told whether the battle is busy and may answer
// with none, which leaves everything as it is. A flag that is neither an attack nor in flagFuncs
// passes without effect, as "lck" and "rls" do here.
void battleControl::battleDataStepByStep() {
    const Value step = m_reader.next(busy());
    if (step.isNone()) return;
    const std::string flag = step.text("flag"_k);
    if (build_settings().DEBUG > 0 && flag != "lck" && flag != "rls")
        log::BLog("STEP", "%s:%s", {m_reader.position() - 1, eng::writeJson(step)});
    if (flag == "skl" || flag == "bck") return _startAttack(step);
    if (auto handler = flagFuncs.find(flag); handler != flagFuncs.end())
        (this->*handler->second)(step["params"_k]);
}

// Gives null without a word, for callers that can do without the role, such as _addBuff with its
// giver. roleOf is the variant that logs the miss.
RolePtr battleControl::getRoleModelByIndex(std::string_view index) const {
    auto found = m_roles.find(std::string(index));
    return found == m_roles.end() ? nullptr : found->second;
}

RolePtr battleControl::roleOf(const Value& index) const {
    RolePtr role = getRoleModelByIndex(index.text());
    if (!role) log::error("params.des:%s, not exist!", {index});
    return role;
}

// --- skills

void battleControl::_startAttack(const Value& step) {
    const std::string src = step["params"_k].text("src"_k);
    const RolePtr caster = getRoleModelByIndex(src);
    // The caster is checked first, so that an unknown one never opens a queue. A step that begin
    // turns down is not played here; skillOver plays what finish hands out later.
    if (caster && m_queues.begin(src, step)) skillCreate(caster, step);
}

void battleControl::skillCreate(const RolePtr& caster, const Value& step) {
    const Value& params = step["params"_k];
    auto skill = std::make_shared<BattleSkill>(*this, caster, params);
    // Stored before it plays, since the animation callbacks find the skill only through m_skills.
    // There is one entry per caster, so a new skill takes the place of the old.
    m_skills[caster->index] = skill;
    if (step.text("flag"_k) == "bck")
        skill->playBuff(buffNameOf(params), instanceOf(params));
    else
        skill->playSkill();
}

void battleControl::skillOver(const std::string& caster) {
    const auto over = m_skills.extract(caster);  // until this returns: the playback is calling
    // The finished skill has already left the map here, so the entry that skillCreate makes under
    // the same key is not removed with it.
    if (const Value next = m_queues.finish(caster); !next.isNone())
        skillCreate(getRoleModelByIndex(caster), next);
}

bool battleControl::handleRoleAnimationComplete(const RoleModel& role, const std::string& action) {
    auto skill = m_skills.find(role.index);
    // The copied pointer keeps the skill alive during the call, even if onActionEnd leads to
    // skillOver and its entry goes. Without a running skill the answer is false.
    return skill != m_skills.end() && std::shared_ptr(skill->second)->onActionEnd(action);
}

void battleControl::handleRoleAnimationEnd(const RoleModel& role, const std::string& action) {
    handleRoleAnimationComplete(role, action);
}

void battleControl::handleRoleAnimationEvent(const RoleModel& role, const eng::SkeletonEvent& event) {
    if (playBattleSound(event)) return;  // also of one who falls or cheers
    if (auto skill = m_skills.find(role.index); skill != m_skills.end())
        std::shared_ptr(skill->second)->onAnchor(event);
}

void battleControl::_setEnergy(const std::string& index, double value) {
    const RolePtr role = roleOf(index);
    if (!role) return;
    role->setEnergy(value);
    if (RoleAnimation* animation = view().getRoleAnimation(*role)) animation->updateEnergy();
}

// --- buffs

void battleControl::_addBuff(const Value& params) {
    // Only the bearer must exist. The giver may be null, in which case the buff has no attacker
    // and no stance follows.
    const RolePtr role = roleOf(params["des"_k]), giver = getRoleModelByIndex(params.text("src"_k));
    if (!role) return;
    auto buff = std::make_shared<BufferModel>();
    buff->name = buffNameOf(params);
    buff->instantID = instanceOf(params);
    buff->effectID = params.text("effid"_k);
    buff->attacker = giver;
    const bool added = role->addBuff(buff).added;
    // "hp" is read only together with "max_hp"; a step that brings "hp" alone leaves the health
    // untouched.
    if (params.has("max_hp"_k)) {
        role->set_max_hp(params.num("max_hp"_k));
        role->set_hp(params.num("hp"_k));
        role->hp_dirty = true;
    }
    // The stance shows on the giver, not on the bearer.
    if (giver && buff->instantID == STANCE_BUFFER) giver->changeState(STANCE, true);

    const RoleModel::Buffers* held = role->getBufferByName(buff->name);
    // addBuff need not keep this very object, so the list is asked again. Only a buff that is held
    // can later hand its looping effect to takeBuffOff.
    const bool stays = held && rules::contains(*held, buff);
    if (const EffectPtr effect = playBuffEffect(buff->effectID, *role, stays)) buff->setEffect(effect);
    RoleAnimation* animation = view().getRoleAnimation(*role);
    if (added && animation) animation->buffStateChange(true, buff->name, buff);
}

// Both an empty id and "0" mean that there is nothing to show. The effect is returned even when
// the role has no figure to carry it.
EffectPtr battleControl::playBuffEffect(const std::string& effectID, const RoleModel& role, bool stays) {
    if (effectID.empty() || effectID == "0") return nullptr;
    EffectPtr effect = BattleUtils::createEffect(effectID);
    if (effect->error()) {
        log::BLog("BUFF", "Error Buff Effect ID:%s", {effectID});
        return nullptr;
    }
    if (effect->loop && !stays) return nullptr;  // nobody would ever take it off
    RoleAnimation* animation = view().getRoleAnimation(role);
    // Only effects that run out by themselves go into m_effects, and only if the figure took them.
    // Looping ones are ended through their buff.
    if (animation && animation->addEffect(effect) && !effect->loop) m_effects.push_back(effect);
    return effect;
}

void battleControl::_clearBuff(const Value& params) {
    if (const RolePtr role = roleOf(params["des"_k]))
        takeBuffOff(*role, buffNameOf(params), instanceOf(params));
}

void battleControl::takeBuffOff(RoleModel& role, const std::string& name, const std::string& instId) {
    RoleAnimation* animation = view().getRoleAnimation(role);
    // detachBuff has already taken these buffs from the role, so the loop doesn't walk a list that
    // is being changed.
    for (const BufferPtr& buff : role.detachBuff(name, instId)) {
        const EffectPtr& effect = buff->effect;
        // A looping effect is first asked to go into its removal state. If it refuses, it is
        // marked dirty instead. Effects that don't loop are left to run out.
        if (effect && effect->loop && !effect->changeState(BF_ACT_REMOVE, false)) effect->dirty = true;
        if (animation) animation->buffStateChange(false, name, buff);
    }
}

void battleControl::buffActs(const RolePtr& role, const std::string& name, const std::string& instId) {
    const RoleModel::Buffers* held = role->getBufferByName(name);
    if (!held || held->empty()) return;
    // Copied because takeBuffOff may remove this buff from the list that held points to. The first
    // buff of the name decides for all: type 2 shows the effect once more, type 4 takes the buff
    // off, other types do nothing.
    const BufferPtr first = held->front();
    if (first->playType == BFEF_PLAY_TYPE_2) playBuffEffect(first->effectID, *role);
    if (first->playType == BFEF_PLAY_TYPE_4) takeBuffOff(*role, name, instId);
}

// --- the others

void battleControl::_dead(const Value& params) {
    // The one who dies stands under "src" here, not under "des" as with the buffs.
    const RolePtr role = roleOf(params["src"_k]);
    if (!role) return;
    if (RoleAnimation* animation = view().getRoleAnimation(*role))
        animation->buffStateChange(false, BUFFER_FROZEN);
    role->changeState(DEAD, false);
    role->isDead = true;
    // _fightEnd relies on both marks: without enable a role doesn't cheer, and with isDead its
    // figure is set to be deleted.
    role->enable = false;
    m_queues.drop(role->index);
}

void battleControl::_roundChange(const Value& params) { view().setRound(params.integer("no"_k), round_max); }

void battleControl::_attrSync(const Value& params) {
    // "des" and "attrs" run side by side: attrs[1] belongs to des[1]. An unknown role is logged
    // and skipped without shifting the others.
    for (int i = 0; i < static_cast<int>(params["des"_k].size()); ++i)
        if (const RolePtr role = roleOf(params["des"_k][i]))
            for (const auto& [name, value] : params["attrs"_k][i].entries())
                role->setAttr(name.toText(), value.num());
}

void battleControl::_fightEnd(const Value& params) {
    // Only the first result counts; a repeated one would start the ending twice.
    if (std::exchange(m_decided, true)) return;
    // win is copied out, as params need not exist any more when the callback runs. True lets CAMP1
    // cheer, false CAMP2.
    after(BEFORE_CHEERS, [this, win = params.boolean("win"_k)] {
        for (const auto& [index, role] : m_roles) {
            if (role->enable && role->camp == (win ? CAMP1 : CAMP2)) role->changeState(VICTORY, true);
            RoleAnimation* animation = view().getRoleAnimation(*role);
            if (animation && role->isDead) animation->setWaitDelete(true);
        }
        view().field().stopActions();
        view().camera().resetCamera();
        exitFight(win);
    });
}

}  // namespace app::ui::battle
