/*
 * Gathers a player's bonuses from their sources, sums them by effect, and runs those that last for
 * a time. The timed ones are stored in player.buffs, while allBonuses works out the rest anew at
 * each call. startBonus stores one and sets a clock that calls endBonuses when its time is up.
 */
#include "devserver/world/bonuses.h"

#include <cmath>

#include "app/rules/effects.h"
#include "devserver/world/alliance_science.h"
#include "devserver/world/buildings.h"
#include "devserver/world/research.h"
#include "engine/codec/json.h"

namespace dev {

namespace {

// Where a bonus comes from; the client has a word for each.
constexpr int FROM_BUILDING = 1, FROM_RESEARCH = 2, FROM_ALLIANCE = 3, FROM_PRIVILEGE = 5, FROM_TITLE = 7;

void addBonuses(Value& list, const Value& effects, int origin) {
    for (const Value& effect : effects.items()) {
        if (!effect.isList()) continue;
        Value bonus = effect.clone();
        // Goes behind the effect's own fields: after six of them, 0 to 5, the origin is field 6,
        // as in startBonus.
        bonus.push(origin);
        list.push(bonus);
    }
}

void endBonuses(World& world, Player& player) {
    constexpr int endTime = 7;
    Value running = Value::list();
    // Looks at the end of each bonus, not just the one whose clock rang. The clock of a replaced
    // bonus thus leaves its successor in place if that runs longer.
    for (const Value& bonus : player.buffs.items())
        if (bonus[endTime].num() > world.now()) running.push(bonus);
    player.buffs = running;
    tellBonuses(world, player);
}

}  // namespace

Value allBonuses(World& world, Player& player) {
    // Cloned, or the bonuses added below would end up among the player's stored ones.
    Value list = player.buffs.clone();
    for (const auto& [id, record] : player.buildings.entries())
        addBonuses(list, levelEffects(world, record), FROM_BUILDING);
    for (const auto& [technology, level] : player.part<Research>().levels)
        addBonuses(list, technologyRow(world, technology, level)["effect"], FROM_RESEARCH);
    addBonuses(list, technologyBonuses(world, player.alliance()), FROM_ALLIANCE);
    addBonuses(list, world.table("guild_position")[officeOf(player).title]["effect"], FROM_TITLE);
    addBonuses(list, world.table("vip")[player.status["vip"].text("level")]["effect"], FROM_PRIVILEGE);
    return list;
}

double bonusOf(World& world, Player& player, std::int64_t effect) {
    double sum = 0;
    const Value bonuses = allBonuses(world, player);
    // Field 2 is the effect and 4 the value. The race isn't looked at, so a bonus for a single
    // race counts in full.
    for (const Value& bonus : bonuses.items())
        if (bonus[2].integer() == effect) sum += bonus[4].num();
    return sum;
}

double bonusForRace(const Value& bonuses, int effect, int race) {
    return app::rules::effectSum(bonuses, effect) + app::rules::effectSum(bonuses, effect, race);
}

double secondsWith(World& world, Player& player, int speed, double seconds) {
    return secondsAt(bonusOf(world, player, speed), seconds);
}

double secondsAt(double percentFaster, double seconds) {
    // 50 per cent faster turns 100 seconds into 66.7, rounded up to 67. percentFaster has to stay
    // above -100, where the divisor would be 0.
    return std::ceil(seconds * 100 / (100 + percentFaster));
}

void startBonus(World& world, Player& player, const Value& effect, const Value& from, int origin) {
    constexpr int duration = 5;
    Value bonus = effect.clone();
    const double end = std::ceil(world.now() + bonus[duration].num());
    // The order matters: behind an effect of six fields, the end lands in field 7, where
    // endBonuses reads it.
    bonus.push(origin);
    bonus.push(end);
    bonus.push(from);
    Value others = Value::list({bonus});
    // A new bonus takes the place of a running one with the same fields 1 and 2 instead of adding
    // to it.
    for (const Value& running : player.buffs.items())
        if (running[1] != bonus[1] || running[2] != bonus[2]) others.push(running);
    player.buffs = others;
    // The clock holds the world and the player by reference, so both have to outlive it.
    world.time.at(end, [&world, &player] { endBonuses(world, player); });
}

void tellBonuses(World& world, const Player& player) {
    world.push(player, "Role__sync_buff__s2c", Value::map({{"buff_list", eng::writeJson(player.buffs)}}));
}

}  // namespace dev
