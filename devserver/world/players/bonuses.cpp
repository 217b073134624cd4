/*
 * Gathers whatever strengthens a player into one list of effects and applies it to times, amounts
 * and teams. Lasting effects are collected afresh from their sources at each call, so they need no
 * upkeep here. Timed ones are stored in the player's `buffs`: startBonus enters them with their
 * end and sets a timer, and endBonuses takes out those that are over and tells the client.
 */
#include "devserver/world/players/bonuses.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "devserver/world/alliance/science.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/town/buildings.h"
#include "devserver/world/town/research.h"
#include "engine/codec/json.h"

namespace dev {

namespace {

namespace BONUS = app::rules::BONUS;
namespace ORIGIN = app::rules::ORIGIN;

// The origin is appended, so an effect must have just the fields that come before BONUS::ORIGIN.
// It is added to a clone because the effects belong to table rows and records that others read
// too. Entries that aren't lists are skipped.
void addBonuses(Value& list, const Value& effects, int origin) {
    for (const Value& effect : effects.items()) {
        if (!effect.isList()) continue;
        Value bonus = effect.clone();
        bonus.push(origin);
        list.push(bonus);
    }
}

// The temples that the player's alliance holds.
void addTemples(World& world, std::int64_t alliance, Value& list) {
    // Unheld temples have 0 as `own`, so without this line a player without an alliance would gain
    // from all of them.
    if (alliance == 0) return;
    for (const auto& [id, place] : worldMap(world).others.entries())
        if (place.integer("own") == alliance)
            addBonuses(list, world.table("temple")[id.toText()]["buff"], ORIGIN::TEMPLE);
}

// The sets of costumes that the player wears whole.
void addCostumes(World& world, const Player& player, Value& list) {
    std::set<std::string> worn;
    for (const auto& [id, costume] : player.fashion.entries())
        if (costume.integer("status") == 1) worn.insert(costume.text("config_id"));
    if (worn.empty()) return;
    const Table& suits = world.table("fashion_suit");
    // A suit counts only as a whole: two worn costumes out of three give nothing.
    for (const std::string& suit : suits.keys())
        if (std::ranges::all_of(suits[suit]["fashion_list"].items(),
                                [&](const Value& costume) { return worn.contains(costume.text()); }))
            addBonuses(list, suits[suit]["attr"], ORIGIN::COSTUME);
}

void endBonuses(World& world, Player& player) {
    Value running = Value::list();
    // Goes by the end times, not by which timer called. When a bonus was prolonged, its earlier
    // timer finds a later end and leaves it running.
    for (const Value& bonus : player.buffs.items())
        if (bonus[BONUS::END].num() > world.now()) running.push(bonus);
    player.buffs = running;
    tellBonuses(world, player);
}

}  // namespace

Value allBonuses(World& world, Player& player) {
    // The clone keeps the lasting effects pushed below out of the player's stored `buffs`.
    Value list = player.buffs.clone();
    for (const auto& [id, record] : player.buildings.entries())
        addBonuses(list, levelEffects(world, record), ORIGIN::BUILDING);
    for (const auto& [technology, level] : player.part<Research>().levels)
        addBonuses(list, technologyRow(world, technology, level)["effect"], ORIGIN::RESEARCH);
    addBonuses(list, technologyBonuses(world, player.alliance()), ORIGIN::ALLIANCE);
    addBonuses(list, world.table("guild_position")[officeOf(player).title]["effect"], ORIGIN::TITLE);
    addBonuses(list, world.table("vip")[player.status["vip"].text("level")]["effect"], ORIGIN::PRIVILEGE);
    addTemples(world, player.alliance(), list);
    addCostumes(world, player, list);
    return list;
}

// Each call gathers the whole list again. For several amounts at once, take allBonuses once and
// use the overload that accepts a list.
double changed(World& world, Player& player, Measure measure, double base, app::rules::Scope scope) {
    return changed(measure, base, allBonuses(world, player), scope);
}

Value teamBonuses(World& world, Player& player, const std::vector<std::string>& cards) {
    std::vector<Value> brought;
    // A character brings the `buff_effect` that refreshCharacter last stored in its record.
    for (const std::string& card : cards) brought.push_back(player.characters[card]["buff_effect"]);
    return app::rules::teamBonuses(allBonuses(world, player), brought);
}

// A bonus like one already running prolongs it instead of standing beside it. At time 1000, one of
// 600 seconds meets its like with 100 left: the end is 1700 and the duration 700. The client isn't
// told here; tellBonuses does that.
void startBonus(World& world, Player& player, const Value& effect, const Value& from, int origin) {
    Value bonus = effect.clone();
    bonus.push(origin);
    double end = world.now() + bonus[BONUS::DURATION].num();
    Value others = Value::list();
    for (const Value& running : player.buffs.items())
        if (std::ranges::all_of(std::array{BONUS::EFFECT, BONUS::RACE, BONUS::VALUE, BONUS::ORIGIN},
                                [&](int field) { return running[field] == bonus[field]; }))
            end += std::max(0.0, running[BONUS::END].num() - world.now());
        else
            others.push(running);
    // Rounded up to a full second: 600 seconds from 1000.4 end at 1601, with a duration of 601.
    end = std::ceil(end);
    bonus.set(BONUS::DURATION, std::ceil(end - world.now()));
    // The order of these two matters, since BONUS::END is read by position, right behind the
    // origin.
    bonus.push(end);
    bonus.push(from);
    others.insert(0, bonus);
    player.buffs = others;
    // The timer holds a reference, so the player has to stay in place until then.
    world.time.at(end, [&world, &player] { endBonuses(world, player); });
}

void tellBonuses(World& world, const Player& player) {
    // The list travels as JSON text inside the message, and only the timed bonuses are in it.
    world.push(player, "Role__sync_buff__s2c", Value::map({{"buff_list", eng::writeJson(player.buffs)}}));
}

}  // namespace dev
