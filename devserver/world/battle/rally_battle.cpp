/*
 * Fights a rally's battle one fightRound at a time, in three stages: the leaders' duel, the
 * winning leader against the other camp's members in turn, then up to three pairs at once. The
 * fighters' records hold hit points and vigour, and m_camps holds them in fighting order; m_minds
 * keeps each one's talents and shield beside them, found by `id`. The fallen go to the back of
 * their queue until their vigour is spent, and the battle ends when a camp is empty. A change of
 * stage takes a round of its own, without blows.
 */
#include "devserver/world/battle/rally_battle.h"

#include <algorithm>
#include <cmath>

#include "app/rules/battle/talents.h"
#include "engine/codec/json.h"

namespace dev {

namespace talents = app::rules::talents;

namespace {

// The sides are each other's negative, so camp(-m_leading) is the camp that lost the leaders'
// duel.
constexpr int ATTACKERS = 1, DEFENDERS = -1, PAIRS = 3;
constexpr double COST_OF_FIGHT = 15, COST_OF_FALL = 45;
constexpr double LEADERS_STRENGTH = 0.35;  // more hit points for each member behind a leader
constexpr double RESTED = 0.7;             // of its hit points has a leader at least who won the duel
constexpr int NORMAL = 0, CRITICAL = 1, CRITICAL_CHANCE = 15;

// How long the client shows a round.
constexpr double LEADERS_ROUND = 1.2, MEMBERS_ROUND = 4, PAIRS_ROUND = 5, STAGE = 4;

bool fallen(const Value& fighter) { return fighter.num("hp") <= 0 || fighter.num("fatigue") <= 0; }

// A leader without its members is a fighter like all others, and rested.
void standAlone(Value& leader) {
    leader.set("maxhp", leader["plain_hp"]);
    leader.set("hp", leader["plain_hp"]);
}

void tire(Value& fighter, Value& entry, double cost) {
    fighter.set("fatigue", std::max(0.0, fighter.num("fatigue") - cost));
    entry.set("fatigue", fighter["fatigue"]);
}

}  // namespace

Value RallyBattle::makeFighter(World& world, const Value& attributes, std::string_view owner, bool attacks) {
    Value fighter = attributes.clone();
    fighter.set("id", std::to_string(world.newId()));
    fighter.set("cid", attributes["config_id"]);
    fighter.set("side", attacks ? ATTACKERS : DEFENDERS);
    fighter.set("owner_name", owner);
    fighter.set("name", owner);
    fighter.set("fatigue", VIGOUR);
    return fighter;
}

RallyBattle::RallyBattle(World& world, std::vector<Value> attackers, std::vector<Value> defenders)
    : m_world(world), m_camps{std::move(attackers), std::move(defenders)} {
    for (std::size_t i = 0; i < m_camps.size(); ++i) {
        // Talents are read before the leader's hit points are raised below, and this also takes
        // them off the records, which lineUp later sends whole.
        for (const Value& fighter : m_camps[i]) beginTalents(fighter);
        m_mostVigour[i] = vigour(m_camps[i]);
        if (m_camps[i].empty()) continue;
        Value& leader = m_camps[i].front();
        leader.set("is_leader", true);
        leader.set("plain_hp", leader["maxhp"]);
        // The size counts the leader too: 1000 hit points in a camp of four become 1000 * (1 +
        // 0.35 * 4) = 2400. `plain_hp` must be saved first, as standAlone and strike go back to
        // it.
        const double hp =
            leader.num("maxhp") * (1 + LEADERS_STRENGTH * static_cast<double>(m_camps[i].size()));
        leader.set("maxhp", std::round(hp));
        leader.set("hp", std::round(hp));
    }
}

double RallyBattle::vigour(const Camp& camp) const {
    double sum = 0;
    for (const Value& fighter : camp) sum += fighter.num("fatigue");
    return sum;
}

Value RallyBattle::lineUp() const {
    auto list = [](const Camp& camp) {
        Value list = Value::list();
        for (const Value& fighter : camp) list.push(fighter);
        return list;
    };
    const Value fatigue = Value::map({{"atk_fatigue", vigour(m_camps[0])},
                                      {"atk_max_fatigue", m_mostVigour[0]},
                                      {"def_fatigue", vigour(m_camps[1])},
                                      {"def_max_fatigue", m_mostVigour[1]}});
    Value state = Value::map(
        {{"team_log", eng::writeJson(Value::map(
                          {{"atk", list(m_camps[0])}, {"def", list(m_camps[1])}, {"fatigue", fatigue}}))},
         {"round", m_round},
         {"stage", m_stage}});
    if (m_leading != 0) state.set("section1wincamp", m_leading);
    return state;
}

// --- rounds

Value RallyBattle::fightRound() {
    // Raised before the round is fought, as the talents are asked with this number. A camp must
    // not be empty here in the first two stages, so don't call this once over() is true.
    ++m_round;
    Value log = m_stage == 1 ? leadersRound() : m_stage == 2 ? membersRound() : pairsRound();
    log.set("atk_fatigue", vigour(m_camps[0]));
    log.set("def_fatigue", vigour(m_camps[1]));
    // 0 means that the attackers won, 1 the defenders. If the last pair empties both camps at
    // once, the attackers win.
    if (m_camps[0].empty() || m_camps[1].empty()) m_win = m_camps[1].empty() ? 0 : 1;
    return Value::map({{"round", m_round}, {"battle_log", eng::writeJson(log)}, {"win", m_win}});
}

Value RallyBattle::nextStage(int stage, int winner) {
    m_stage = stage;
    m_seconds = STAGE;
    return Value::map({{"stage", stage}, {"win_camp", winner}});
}

// --- blows

void RallyBattle::beginTalents(Value fighter) {
    auto role = std::make_shared<app::rules::RoleModel>(fighter.text("id"));
    for (const char* attribute : {"atk", "hurt_add_rate", "hurt_reduce_rate"})
        role->setAttr(attribute, fighter.num(eng::Key(attribute)));
    role->setAttr("def", fighter.num("defend"));
    role->talents = fighter["talents"];
    m_minds[role->index] = {role, talents::shieldOf(*role)};
    for (const char* ofAnotherFight : {"skills", "talents"}) fighter.erase(ofAnotherFight);
}

// The record is what counts; the role model only gets a copy of its hit points before each blow.
// The fighter must have gone through beginTalents, or at() throws.
RallyBattle::Mind& RallyBattle::mindOf(const Value& fighter) {
    Mind& mind = m_minds.at(fighter.text("id"));
    mind.role->hp = fighter.num("hp");
    mind.role->max_hp = fighter.num("maxhp");
    mind.role->forget(m_round);
    return mind;
}

// What one does to another; 1 between equals, whose defence is a fifth of their attack.
double RallyBattle::strengthAgainst(const app::rules::RoleModel& from,
                                    const app::rules::RoleModel& target) const {
    constexpr double ATTACK_PER_DEFENCE = 5;
    // Attack 500 against defence 100 gives 500 / (5 * 100) = 1. Hit points weigh in by their root,
    // so a leader raised to 2400 hits a fighter of 1000 about 1.55 times as hard. Both max() calls
    // guard against dividing by zero.
    const double attack = from.get_atk() / std::max(1.0, ATTACK_PER_DEFENCE * target.get_def());
    return std::sqrt(attack * from.max_hp / std::max(1.0, target.max_hp)) *
           talents::timesOfBlow(from, target, m_round, false) * (1 - target.attr("hurt_reduce_rate"));
}

void RallyBattle::strike(Value& from, Value& target, Value& entry) {
    constexpr double WEAKEST = 0.5, STRONGEST = 2, BLOW = 0.3;  // of the hit points between equals
    Mind &attacker = mindOf(from), &victim = mindOf(target);
    const double strength = std::clamp(strengthAgainst(*attacker.role, *victim.role), WEAKEST, STRONGEST);
    const bool critical = m_world.random.range(1, 100) <= CRITICAL_CHANCE;
    // At strength 1, without a critical hit and with a middle roll, this is 0.3 * 1 * 1 * (0.8 +
    // 0.4 * 0.5) = 0.3 of the target's plain hit points. For a leader raised from 1000 to 2400
    // that is 300, not 720.
    const double blow = BLOW * strength * (critical ? 1.5 : 1) * (0.8 + 0.4 * m_world.random.unit());
    // A leader's hit points are those of its camp: a blow takes its share of a plain fighter's.
    const double plain = target.num("plain_hp", target.num("maxhp"));
    double hurt = std::max(1.0, std::round(plain * blow));
    // The shield lasts over the whole battle and is used up by blows. Only what gets through is
    // logged, so a blow it holds entirely shows as 0.
    const double held = std::min(victim.shield, hurt);
    victim.shield -= held;
    hurt -= held;
    target.set("hp", std::max(0.0, target.num("hp") - hurt));
    Value hurts = entry["hurts"], types = entry["htps"];
    hurts.push(hurt);
    types.push(critical ? CRITICAL : NORMAL);

    const bool killed = target.num("hp") <= 0;
    talents::feelAfterAttack(*attacker.role, m_round, killed, m_world.random);
    talents::feelWhenHit(*victim.role, m_round, m_world.random);
    if (killed)
        from.set("hp",
                 std::min(from.num("maxhp"),
                          from.num("hp") + talents::healingAt(*attacker.role, app::rules::SCOPE::KILL)));
}

// What both took: one exchange of blows, or as many as it takes until one falls.
Value RallyBattle::duel(Value& one, Value& other, bool toTheEnd) {
    auto entryOf = [](const Value& fighter) {
        return Value::map({{"maxhp", fighter["maxhp"]}, {"hurts", Value::list()}, {"htps", Value::list()}});
    };
    Value first = entryOf(one), second = entryOf(other);
    // The faster one strikes first, and `one` does at equal speed. Whoever falls no longer strikes
    // back, so the two can't both fall in one exchange.
    const bool isSlower = one.num("speed") < other.num("speed");
    do {
        if (isSlower) strike(other, one, first);
        if (one.num("hp") > 0) strike(one, other, second);
        if (!isSlower && other.num("hp") > 0) strike(other, one, first);
    } while (toTheEnd && one.num("hp") > 0 && other.num("hp") > 0);
    for (auto [fighter, entry] : {std::pair(&one, &first), std::pair(&other, &second)}) {
        entry->set("hp", fighter->num("hp"));
        // The leaders' duel costs no vigour. Later, a fighter who falls again and again goes from
        // 100 to 55, 10 and 0, and so can fall three times before leaving.
        if (m_stage > 1) tire(*fighter, *entry, fighter->num("hp") > 0 ? COST_OF_FIGHT : COST_OF_FALL);
        entry->set("fatigue", fighter->num("fatigue"));
    }
    return Value::map({{eng::Key(one.text("id")), first}, {eng::Key(other.text("id")), second}});
}

Value RallyBattle::leadersRound() {
    Value &attacker = camp(ATTACKERS).front(), &defender = camp(DEFENDERS).front();
    if (attacker.num("hp") > 0 && defender.num("hp") > 0) {
        m_seconds = LEADERS_ROUND;
        return duel(attacker, defender, false);
    }
    m_leading = attacker.num("hp") > 0 ? ATTACKERS : DEFENDERS;
    // The beaten leader stays at the front of its camp with full plain hit points, so it is the
    // first that the winner meets in the next stage.
    standAlone(camp(-m_leading).front());
    Value& winner = camp(m_leading).front();
    winner.set("hp", std::max(winner.num("hp"), std::round(winner.num("maxhp") * RESTED)));
    return nextStage(2, m_leading);
}

Value RallyBattle::membersRound() {
    Value& leader = camp(m_leading).front();
    Camp& members = camp(-m_leading);
    // The leader fell in the round before; this one only restores it and moves on to the pairs. If
    // the members run out first, the battle ends without a third stage.
    if (leader.num("hp") <= 0) {
        standAlone(leader);
        return nextStage(3, -m_leading);
    }
    // A handle of its own to the member's record: the duel changes that record, so the hit points
    // read below are those after the fight, and it outlives the erasing from the queue.
    const Value member = members.front();
    Value fighting = member;
    const Value log = duel(fighting, leader, true);
    m_seconds = leader.num("hp") > 0 ? MEMBERS_ROUND : LEADERS_ROUND;  // nobody else comes
    if (member.num("hp") <= 0) leaveOrQueue(members, member);
    return log;
}

Value RallyBattle::pairsRound() {
    m_seconds = PAIRS_ROUND;
    Value pairs = Value::list();
    std::vector<std::pair<Camp*, Value>> gone;
    // The smaller camp sets the number of pairs: two against five makes two.
    const std::size_t count = std::min({m_camps[0].size(), m_camps[1].size(), std::size_t{PAIRS}});
    for (std::size_t i = 0; i < count; ++i) {
        pairs.push(duel(m_camps[0][i], m_camps[1][i], false));
        for (Camp& camp : m_camps)
            if (fallen(camp[i])) gone.emplace_back(&camp, camp[i]);
    }
    // Only now, as taking someone out while the pairs still fight would shift the places of those
    // behind and match them wrongly.
    for (auto& [camp, fighter] : gone) leaveOrQueue(*camp, fighter);
    return Value::map({{"logs", pairs}});
}

// Who has vigour left rests and fights again after all others.
void RallyBattle::leaveOrQueue(Camp& camp, const Value& fallen) {
    Value fighter = fallen;
    // Compared by record, not by content, so that just this fighter leaves. Whoever has no vigour
    // left is not queued again, even with hit points remaining.
    std::erase_if(camp, [&](const Value& one) { return one.sameRecord(fighter); });
    if (fighter.num("fatigue") <= 0) return;
    fighter.set("hp", fighter["maxhp"]);
    camp.push_back(fighter);
}

}  // namespace dev
