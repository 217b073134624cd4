// What a skill does to those it hits.
#include <cmath>

#include "app/rules/battle/sim_battle.h"
#include "app/rules/battle/talents.h"

namespace app::rules {

using namespace BATTLE_CONST;
using eng::Value;

namespace {

constexpr double ENERGY_OF_HIT = 20;

// Bars, numbers and hit points of the replay are whole: with whole amounts nobody falls before its bar is
// empty.
double whole(double amount) { return std::trunc(amount); }

// Points into the buff itself, so it holds good only as long as that buff does; null when the role
// has none of the name.
const Value* firstParams(const RoleModel& role, std::string_view buff) {
    const RoleModel::Buffers* held = role.getBufferByName(buff);
    return held && !held->empty() ? &held->front()->params : nullptr;
}

}  // namespace

// `isAnswer`: those who are hit don't answer again.
void SimBattle::attacking(const RolePtr& caster, SkillItem& skill, const RolePtr& trigger, When when,
                          bool isAnswer) {
    const Value step = Value::map();  // stands before all that follows from it
    write(when, "skl", step);
    auto [hits, repeats] =
        skill.script->action(m_toolkit, {caster, sidesOf(*caster), skill, m_round, trigger});
    appendFurtherHits(hits);
    adjust(hits, caster, !skill.isNormalAttack(), when);

    std::vector<Entry> extra;
    bool killed = false;
    // `|=` doesn't stop at the first kill, so the remaining hits are still applied.
    for (SkillHit& hit : hits) killed |= applyHit(hit, caster, isAnswer, extra);

    // Built once all hits are applied, so hps and eng show the final state: a target with 100 that
    // is hit twice for 30 has 40 in both entries.
    std::vector<Entry> entries;
    for (const SkillHit& hit : hits) entries.push_back({hit.target, hit.amount, hit.type});
    entries.insert(entries.end(), extra.begin(), extra.end());
    Value des = Value::list(), hurt = Value::list(), htp = Value::list(), hps = Value::list(),
          eng = Value::map();
    for (const Entry& entry : entries) {
        des.push(entry.role->index);
        hurt.push(entry.hurt);
        htp.push(entry.type);
        hps.push(entry.role->hp);
        eng.set(eng::Key(entry.role->index), entry.role->getEnergy());
    }
    // Copies of a Value share one map, so what is merged here reaches the step that was written
    // empty at the top.
    Value filled = step;
    filled.merge(Value::map({{"src", caster->index},
                             {"des", des},
                             {"hurt", hurt},
                             {"htp", htp},
                             {"hps", hps},
                             {"eng", eng},
                             {"name", skill.script->name},
                             {"skillid", skill.skillid},
                             {"skill_index", skill.isNormalAttack() ? 0 : skill.index},
                             {"skill_name", skill.skillcfg["skill_name"]}}));
    // A kill lets a repeating skill strike again in a new group, and again as long as it kills.
    // The repeats pass isAnswer, so those they hit don't answer.
    if (!killed || !repeats) return;
    write(when, "rls", Value::map({{"src", caster->index}}));
    write(when, "lck", Value::map({{"src", caster->index}}));
    attacking(caster, skill, trigger, when, true);
}

// Kind 3 becomes type 103. The new hits are gathered apart, since growing `hits` inside the loop
// would invalidate its iterators.
void SimBattle::appendFurtherHits(std::vector<SkillHit>& hits) {
    constexpr int firstKind = 100;
    std::vector<SkillHit> further;
    for (const SkillHit& hit : hits)
        for (const auto& [kind, amount] : hit.further)
            further.push_back({hit.target, amount, firstKind + kind});
    hits.insert(hits.end(), further.begin(), further.end());
}

// Talents, weakness and artifacts come first, critical rates after: 100 left alone by talents is
// 120 with a weakness of 0.2, and a crit_add_rate of 0.5 makes that 180 if the hit is critical.
// The artifacts thus see amounts without that rate. Healing and misses skip the first loop.
void SimBattle::adjust(std::vector<SkillHit>& hits, const RolePtr& attacker, bool isSkill, When when) {
    for (SkillHit& hit : hits) {
        if (hit.amount <= 0) continue;
        hit.amount *= talents::timesOfBlow(*attacker, *hit.target, m_round, isSkill);
        if (const Value* weakness = firstParams(*hit.target, BUFFER_WEAKNESS))
            hit.amount *= 1 + (*weakness)[0].num();
        artifactAttacked(hit, attacker, when);
        artifactAttacking(hit, attacker);
    }
    for (SkillHit& hit : hits) {
        const double rate = hit.target->attr("crit_add_rate");
        if (hit.type != HTP_CRIT || rate == 0) continue;
        hit.amount *= 1 + rate;
        if (rate < 0) hit.type = HTP_CRIT_DANG;
    }
}

// Whether it has killed.
bool SimBattle::applyHit(SkillHit& hit, const RolePtr& caster, bool isAnswer, std::vector<Entry>& extra) {
    const RolePtr& target = hit.target;
    // Taken before reductions and shields. `total` decides the thorns, energy and feelings below,
    // while the hit points go by `hit.amount`.
    const double total = shareHurtsByChain(hit, extra);
    hit.amount = makeHurt2Role(target, hit.amount);
    if (hit.amount > 0 && target != caster && target->hasBufferByName(BUFFER_THORNS))
        extra.push_back({caster, makeHurt2Role(caster, fanshang(*target, total)), HTP_NOR});
    if (hit.type == HTP_MISS) actionSkillForOther(target, SKILL_PASSIVE_AFTER_MISS, caster);
    const bool dead = checkDead(target);
    // An answer needs hurt that came through: a blow wholly absorbed is not answered.
    if (!dead && !isAnswer && hit.amount > 0)
        actionSkillForOther(target, SKILL_PASSIVE_AFTER_ATTACKED, caster);
    // Goes by `total`, so a target whose shield took everything still gains energy.
    if (total > 0) target->addEnergy(target->withTalents(Measure::Energy, ENERGY_OF_HIT, SCOPE::HIT));
    if (total > 0 && !dead) talents::feelWhenHit(*target, m_round, m_toolkit.random());
    if (total < 0) target->feel(SCOPE::REFRESHED, m_round + 2);
    return dead;
}

// What chained friends take of a hit or of a healing; gives what counts as the target's own part.
double SimBattle::shareHurtsByChain(const SkillHit& hit, std::vector<Entry>& extra) {
    if (hit.amount == 0) return 0;
    const Value* chain = firstParams(*hit.target, hit.amount > 0 ? BUFFER_SOUL_CHAIN : BUFFER_SOUL_CHAIN2);
    if (!chain) return hit.amount;
    const Value params = *chain;
    // Params are the shared part and the reduction: of a hit of 100 with 0.4 and 0.25, two
    // partners take floor(20 * 0.75) = 15 each and 60 is returned. With a third entry set, the 40
    // isn't divided and each takes 30.
    const double shared = hit.amount * params[0].num();
    Roles partners;
    for (const RolePtr& friendly : sidesOf(*hit.target).self_team)
        if (friendly && friendly != hit.target && !checkDead(friendly) &&
            (friendly->hasBufferByName(BUFFER_SOUL_CHAIN) || friendly->hasBufferByName(BUFFER_SOUL_CHAIN2)))
            partners.push_back(friendly);
    if (partners.empty()) return hit.amount;
    const double parts = params[2].isNone() ? static_cast<double>(partners.size()) : 1;
    const double each = std::floor(shared / parts * (1 - params[1].num()));
    // Partners go through makeHurt2Role, not applyHit, so no answer, thorns or further sharing
    // follows from their part.
    for (const RolePtr& partner : partners) extra.push_back({partner, makeHurt2Role(partner, each), HTP_NOR});
    return hit.amount - shared;
}

// The caller must have made sure that the buff is there. With params of 0, 0.25 and 0, a total of
// 200 gives 50 back.
double SimBattle::fanshang(const RoleModel& role, double total) {
    const Value& params = role.getBufferByName(BUFFER_THORNS)->back()->params;
    return std::floor(params[0].num() * role.get_def() + params[1].num() * total + params[2].num());
}

// Gives what has really been done.
double SimBattle::makeHurt2Role(const RolePtr& role, double amount) {
    // Hurt is reduced first and then meets the plain shield before the bomb shield: 100 at a
    // hurt_reduce_rate of 0.25 leaves 75, and a shield of 50 lets 25 through.
    if (amount > 0) {
        amount = whole(amount * (1 - role->attr("hurt_reduce_rate")));
        for (const char* shield : {BUFFER_PROTECT, BUFFER_BOMB_PROTECT})
            amount = absorb(role, shield, amount);
    } else {
        // Healing is negative: -50 at a heal_rate of 0.5 becomes -75. A negative rate counts as 0.
        amount = whole(amount * (1 + std::max(0., role->attr("heal_rate"))));
    }
    role->set_hp(role->hp - amount);
    if (role->hp <= 0 && role->hasBufferByName(BUFFER_IMMORTAL)) role->hp = 1;
    return amount;
}

// What gets through a shield.
double SimBattle::absorb(const RolePtr& role, std::string_view name, double amount) {
    const RoleModel::Buffers* held = role->getBufferByName(name);
    if (amount <= 0 || !held || held->empty()) return amount;
    const BufferPtr shield = held->front();
    const double left = shield->params.num();
    // Set before the removal, because explode works out from it what the shield has taken.
    shield->params = std::max(0., left - amount);
    // With 50 left, a hurt of 30 is swallowed whole; exactly 50 uses the shield up and lets 0
    // through; 80 lets 30 through.
    if (amount < left) return 0;
    removeBuffer(role, shield);
    return amount - left;
}

}  // namespace app::rules
