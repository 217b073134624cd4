/*
 * Equips fighters for a simulated battle and holds what their skills do when cast. `arm` is the
 * way in: it settles the attributes, then learnSkills turns table rows into skill items, listed by
 * what triggers them and pointing at their entry in SCRIPTS. A cast runs the function of that
 * entry, which picks targets from the cast's sides, lays buffs through the toolkit and returns
 * hits. Hit points are left to the caller: a positive amount hurts, a negative one heals, and 0
 * stands for a miss or a mere effect.
 */
#include "app/rules/battle/skill_book.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "app/rules/battle/skill_toolkit.h"

namespace app::rules {

using namespace BATTLE_CONST;
using eng::Value;

namespace {

using Result = SkillScript::Result;

constexpr int EVERYBODY = 5;  // `target_num`

// What the text of a skill promises in per cent.
double rateOf(const SkillCast& cast) { return cast.skill.skillcfg.num("rate", 100) / 100; }
int targetsOf(const SkillCast& cast) { return cast.skill.skillcfg.integer("target_num", 1); }

// Battles grow fiercer with every round, so that those between equals come to an end.
double furyOf(const SkillCast& cast) { return 1 + 0.3 * (cast.round - 1); }

// Rate, roll and fury multiply what hurt_cal gives: 100 at a rate of 150 per cent in round 11,
// where fury is 4, makes 600 if roll.times is 1.
SkillHit blow(BSkillFunc& toolkit, const SkillCast& cast, const RolePtr& target) {
    const auto roll = toolkit.hit_and_crit_times(*cast.caster, *target);
    if (!roll.lands) return {target, 0, HTP_MISS};
    const double hurt =
        toolkit.hurt_cal(*cast.caster, *target, cast.skill) * rateOf(cast) * roll.times * furyOf(cast);
    // At least 1, so a blow that lands differs from the 0 of a miss.
    return {target, std::max(1., std::floor(hurt)), roll.critical() ? HTP_CRIT : HTP_NOR};
}

Result strike(BSkillFunc& toolkit, const SkillCast& cast) {
    Result result;
    for (const RolePtr& target : PickTarget::frontRowFirst(cast.sides.enemy_team, *cast.caster))
        result.hits.push_back(blow(toolkit, cast, target));
    return result;
}

Result scatter(BSkillFunc& toolkit, const SkillCast& cast) {
    Result result;
    for (const RolePtr& target :
         PickTarget::random(cast.sides.enemy_team, targetsOf(cast), *cast.caster, toolkit.random()))
        result.hits.push_back(blow(toolkit, cast, target));
    return result;
}

// Healing needs no roll and knows no fury: an attack of 251 at 50 per cent gives -125. With a
// target_num below five it asks for a single friend, be the number 1 or 4.
Result heal(BSkillFunc&, const SkillCast& cast) {
    Result result;
    const Team& team = cast.sides.self_team;
    for (const RolePtr& target :
         targetsOf(cast) < EVERYBODY ? PickTarget::minHp(team, 1) : PickTarget::alive(team))
        result.hits.push_back({target, -std::floor(cast.caster->get_atk() * rateOf(cast))});
    return result;
}

// The condition beside `heal` in SCRIPTS. Below 80 per cent counts as hurt: 799 of 1000 does, 800
// doesn't.
bool someoneIsHurt(BSkillFunc&, const SkillCast& cast) {
    constexpr double hurt = 0.8;
    return std::ranges::any_of(PickTarget::alive(cast.sides.self_team),
                               [](const RolePtr& role) { return role->hp < role->max_hp * hurt; });
}

// An entry of the skill's effects tells the attribute, how many per cent and for how many rounds.
struct Change {
    Measure measure;
    const char *attribute, *more, *less;  // and how it shows
};
constexpr std::array<Change, 3> CHANGES{{{Measure::Attack, "atk", "11001", "11002"},
                                         {Measure::Defence, "def", "11003", "11004"},
                                         {Measure::Speed, "speed", "11007", "11008"}}};

// The per cent are of what get_attr_base gives: 10 of 333 makes 34 by ceil, laid as 34 or, with a
// sign of -1, as -34.
Result change(BSkillFunc& toolkit, const SkillCast& cast, const Team& team, int sign) {
    constexpr int effectId = 2, value = 4, duration = 5;
    Result result;
    for (const RolePtr& target : PickTarget::alive(team)) {
        for (const Value& entry : cast.skill.skillcfg["attart"].items()) {
            const BonusKind* kind = bonusKind(static_cast<int>(entry[effectId].integer()));
            // The end of CHANGES stands for an unknown kind as well as for one that isn't listed,
            // so a single test skips both.
            auto change = kind ? std::ranges::find(CHANGES, kind->measure, &Change::measure) : CHANGES.end();
            if (change == CHANGES.end()) continue;
            const double amount =
                std::ceil(target->get_attr_base(change->attribute) * entry[value].num() / 100);
            // The change is a map by attribute name, since addRecordAddBuff goes through params
            // that way.
            toolkit.addBuff(cast.caster, {target},
                            {.name = BUFFER_CHANGE_ATTR,
                             .instId = cast.skill.skillid,
                             .rounds = static_cast<int>(entry[duration].integer()),
                             .effectId = sign > 0 ? change->more : change->less,
                             .params = Value::map({{change->attribute, sign * amount}})});
        }
        result.hits.push_back({target});
    }
    return result;
}

Result encourage(BSkillFunc& toolkit, const SkillCast& cast) {
    return change(toolkit, cast, cast.sides.self_team, 1);
}
Result weaken(BSkillFunc& toolkit, const SkillCast& cast) {
    return change(toolkit, cast, cast.sides.enemy_team, -1);
}

// Whether a stun and the like works, by what both have learnt about it.
bool takesEffect(BSkillFunc& toolkit, const SkillCast& cast, const RoleModel& target, double chance = 1) {
    chance = cast.caster->withTalents(Measure::EffectChance, chance, SCOPE::LAYS_EFFECT);
    chance = target.withTalents(Measure::EffectChance, chance, SCOPE::BEARS_EFFECT);
    // A chance of 1 or more draws no random number and leaves the generator where it was.
    return chance >= 1 || toolkit.random().unit() < chance;
}

// Costs the target its next turn: a faint of no further rounds ends with the turn that it has taken.
void stun(BSkillFunc& toolkit, const SkillCast& cast, const RolePtr& target) {
    toolkit.addBuff(cast.caster, {target},
                    {.name = BUFFER_FAINT, .instId = "buff_xuanyun", .rounds = 0, .effectId = "12001"});
}

Result freeze(BSkillFunc& toolkit, const SkillCast& cast) {
    Result result = strike(toolkit, cast);
    for (const SkillHit& hit : result.hits)
        if (hit.type != HTP_MISS && takesEffect(toolkit, cast, *hit.target))
            toolkit.addBuff(
                cast.caster, {hit.target},
                {.name = BUFFER_FROZEN, .instId = "buff_bindong", .rounds = 0, .effectId = "12002"});
    return result;
}

// One enemy is hit and stunned, or each of them with some luck.
Result control(BSkillFunc& toolkit, const SkillCast& cast) {
    Result result;
    // In this branch the rate scales the hurt, and the stun is sure unless talents lower its
    // chance.
    if (targetsOf(cast) < EVERYBODY) {
        result = strike(toolkit, cast);
        for (const SkillHit& hit : result.hits)
            if (hit.type != HTP_MISS && takesEffect(toolkit, cast, *hit.target))
                stun(toolkit, cast, hit.target);
        return result;
    }
    for (const RolePtr& target : PickTarget::alive(cast.sides.enemy_team)) {
        // Here the rate is the chance itself, 40 per cent being 0.4, and no hurt is done.
        const bool works = takesEffect(toolkit, cast, *target, rateOf(cast));
        if (works) stun(toolkit, cast, target);
        // Who resists counts as missed, so applyHit treats it like a dodged blow.
        result.hits.push_back({target, 0, works ? HTP_NOR : HTP_MISS});
    }
    return result;
}

Result shield(BSkillFunc& toolkit, const SkillCast& cast) {
    constexpr int rounds = 3;
    const Roles targets = PickTarget::alive(cast.sides.self_team);
    // An attack of 400 at 50 per cent gives a shield of 200. It is laid with Replace, where the
    // talents' shield at the start uses Add.
    toolkit.addBuff(cast.caster, targets,
                    {.name = BUFFER_PROTECT,
                     .instId = cast.skill.skillid,
                     .rounds = rounds,
                     .effectId = "13009",
                     .params = std::floor(cast.caster->get_atk() * rateOf(cast)),
                     .additionType = BufferModel::Replace});
    Result result;
    for (const RolePtr& target : targets) result.hits.push_back({target});
    return result;
}

// Lays a buff of two rounds on all targets.
Result lay(BSkillFunc& toolkit, const SkillCast& cast, const Roles& targets, BSkillFunc::Buff buff) {
    // Overwrites whatever the caller has put there, so callers leave these two fields out.
    buff.instId = cast.skill.skillid;
    buff.rounds = 2;
    toolkit.addBuff(cast.caster, targets, buff);
    Result result;
    for (const RolePtr& target : targets) result.hits.push_back({target});
    return result;
}

Result poison(BSkillFunc& toolkit, const SkillCast& cast) {
    const Roles targets =
        PickTarget::random(cast.sides.enemy_team, targetsOf(cast), *cast.caster, toolkit.random());
    // The amount is a plain number, as actionStatusBuffer asks for, and positive because it hurts.
    // It is fixed here, so later changes of the caster's attack don't alter it.
    return lay(toolkit, cast, targets,
               {.name = BUFFER_POSION,
                .effectId = "13001",
                .params = std::floor(cast.caster->get_atk() * rateOf(cast))});
}

Result taunt(BSkillFunc& toolkit, const SkillCast& cast) {
    return lay(toolkit, cast, PickTarget::alive(cast.sides.enemy_team),
               {.name = BUFFER_TAUNT, .effectId = "12003"});
}

Result thorns(BSkillFunc& toolkit, const SkillCast& cast) {
    // Params stand in the order in which fanshang reads them: nothing from defence, a share of the
    // hit, nothing fixed. At 25 per cent a hit of 200 sends 50 back.
    return lay(toolkit, cast, {cast.caster},
               {.name = BUFFER_THORNS, .effectId = "13008", .params = Value::list({0, rateOf(cast), 0})});
}

Result chain(BSkillFunc& toolkit, const SkillCast& cast) {
    // The list ends after two entries, so shareHurtsByChain divides the shared part among the
    // partners; the 0 means that nothing is taken off it.
    return lay(toolkit, cast, PickTarget::alive(cast.sides.self_team),
               {.name = BUFFER_SOUL_CHAIN, .effectId = "13007", .params = Value::list({rateOf(cast), 0})});
}

bool hasFriends(BSkillFunc&, const SkillCast& cast) {
    return PickTarget::alive(cast.sides.self_team).size() > 1;
}

Result answer(BSkillFunc& toolkit, const SkillCast& cast) {
    Result result;
    // Whoever set the answer off may be absent or dead by now; then there are no hits.
    if (cast.trigger && cast.trigger->hp > 0) result.hits.push_back(blow(toolkit, cast, cast.trigger));
    return result;
}

struct Script : SkillScript {
    // Picks the list in skillTypeList that a skill goes to; entries of SCRIPTS that name no
    // trigger are active skills.
    int trigger = SKILL_ACTIVE;
};

// By `skill_type`; 9 are talents.
const std::map<std::int64_t, Script> SCRIPTS{{1, {{"attack", strike}}},
                                             {2, {{"strike", strike}}},
                                             {3, {{"scatter", scatter}}},
                                             {4, {{"heal", heal, someoneIsHurt}}},
                                             {5, {{"encourage", encourage}}},
                                             {6, {{"weaken", weaken}}},
                                             {7, {{"control", control}}},
                                             {8, {{"shield", shield}}},
                                             {10, {{"poison", poison}}},
                                             {11, {{"freeze", freeze}}},
                                             {12, {{"taunt", taunt}}},
                                             {13, {{"thorns", thorns}}},
                                             {14, {{"chain", chain, hasFriends}}},
                                             {15, {{"answer", answer}, SKILL_PASSIVE_AFTER_ATTACKED}}};

// The fighters have no picture for a fifth skill: it looks like the third, which is a lasting bonus.
int indexOf(int place) { return place == 5 ? 3 : place; }

void learnSkills(RoleModel& role, const std::vector<KnownSkill>& skills,
                 const std::function<Value(const std::string&)>& row) {
    constexpr int lasting = 99;  // the cool-down of what works all the time
    role.skillTypeList.clear();
    for (const KnownSkill& known : skills) {
        // Rows go by id and level run together: "120" at level 3 is row "1203".
        const Value config = row(known.id + std::to_string(known.level));
        const auto script = SCRIPTS.find(config.integer("skill_type"));
        // The normal attack is left for the end of the function; lasting bonuses and kinds without
        // a script get no item, as there is nothing to cast.
        if (known.place == SkillItem::NORMAL_ATTACK || script == SCRIPTS.end() ||
            config.integer("cd") == lasting)
            continue;
        role.skillTypeList[script->second.trigger].push_back(
            {.index = indexOf(known.place),
             .level = known.level,
             .skillid = known.id,
             .skillcfg = config,
             .script = &script->second,
             .pre_cd = static_cast<int>(config.integer("pre_cd"))});
    }
    std::vector<SkillItem>& active = role.skillTypeList[SKILL_ACTIVE];
    // Dearest first: costs of 40, 100 and 100 become 100, 100 and 40, the equal ones in their
    // former order.
    std::ranges::stable_sort(active, std::ranges::greater(), &SkillItem::cost);
    auto normal = std::ranges::find(skills, SkillItem::NORMAL_ATTACK, &KnownSkill::place);
    const std::string id = normal == skills.end() ? "" : normal->id;
    // Added after the sorting so that it stays last, behind whatever costs energy. It takes the
    // row of level 1 whatever level is known, and the first script whatever skill_type the row
    // has.
    active.push_back({.level = 1, .skillid = id, .skillcfg = row(id + "1"), .script = &SCRIPTS.at(1)});
}

}  // namespace

// The order matters: dodge is added to defcrit before it is cleared, and raw_info is taken once
// `def` is set. A defcrit of 5 and a dodge of 12 end as 17 and 0.
void arm(RoleModel& role, const std::vector<KnownSkill>& skills,
         const std::function<Value(const std::string&)>& row) {
    constexpr double usual_hit = 95;  // per cent
    role.setAttr("def", role.attr("defend"));
    role.setAttr("hit", usual_hit);
    // What the tables call `dodge` is the strength to bear critical hits.
    role.setAttr("defcrit", role.attr("defcrit") + role.get_dodge());
    role.setAttr("dodge", 0);
    role.raw_info =
        Value::map({{"atk", role.get_atk()}, {"def", role.get_def()}, {"speed", role.get_speed()}});
    learnSkills(role, skills, row);
}

}  // namespace app::rules
