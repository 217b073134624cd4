/*
 * Runs the baths from start to fetching. `startBath` notes the gain and the end, marks the
 * character and sets a timer that tells the client when the bath is over. The entry then stays in
 * `baths` until `fetchBathers` credits the vigour and erases it, so whether a bath is running or
 * done is read from its end against the present time. The building's record is derived from the
 * baths, which is why `tellBuilding` follows every change to them.
 */
#include "devserver/world/town/hot_spring.h"

#include <cmath>

#include "app/rules/building_kinds.h"
#include "app/rules/hot_spring.h"
#include "devserver/world/players/bonuses.h"
#include "devserver/world/players/characters.h"
#include "devserver/world/town/buildings.h"

namespace dev {

namespace {

constexpr int IDLE = 0;  // `status` of a character

void setStatus(Player& player, const std::string& character, int status) {
    Value record = player.characters[character];
    record.set("status", status);
    player.changed("characters", character, record);
}

// The building shows what goes on in it.
void tellBuilding(World& world, Player& player) {
    bool bathing = false, over = false;
    // Both flags can become true, when some characters are done while others still bathe.
    for (const auto& [character, bath] : player.part<HotSpring>().baths)
        (bath.end > world.now() ? bathing : over) = true;
    Value building = buildingOf(player, app::buildings::KIND_HOT_SPRING);
    building.set("soak_over", over);
    // Help is only withdrawn here, once nobody bathes any more; granting it is left to
    // `startBath`.
    if (!bathing) allowHelp(building, HELP_BATHERS, false);
}

void awaitEnd(World& world, Player& player, const std::string& character) {
    const double end = player.part<HotSpring>().baths[character].end;
    // Hastening leaves the earlier timer in place and adds another, so each one remembers the end
    // it was set for. If an end of 500 is moved to 400, the timer for 500 finds a different end
    // and does nothing. A bath that was fetched meanwhile is no longer found. World and player are
    // captured by reference and must outlive the timer.
    world.time.at(end, [&world, &player, character, end] {
        const auto& baths = player.part<HotSpring>().baths;
        const auto bath = baths.find(character);
        if (bath == baths.end() || bath->second.end != end) return;  // it was hastened
        tellBuilding(world, player);
        world.push(player, "Command__sync_data__s2c", Value::map({{"cmd", "build_list"}}));
    });
}

}  // namespace

Treatment treatmentOf(World& world, Player& player, const std::string& character) {
    const Value& record = player.characters[character];
    const std::string country = world.table("character_detail")[character].text("country");
    const Value& row = world.table("hot_springs")[country + "_" + record.text("stratum_level")];
    // The bonuses of a team of just this character change the time; the costs are those of the
    // table.
    return {row["cost"],
            changed(Measure::BathSeconds, row.num("time"), teamBonuses(world, player, {character}))};
}

std::int64_t missingVigour(const Player& player, const std::string& character) {
    const Value& properties = player.characters[character]["propertys"];
    return properties.integer("maxfatigue") - properties.integer("fatigueVule");
}

std::int64_t poolSize(World& world, const Player& player) {
    return static_cast<std::int64_t>(
        givenBy(world, player, app::buildings::KIND_HOT_SPRING, Measure::BathPlaces));
}

double bathLeft(World& world, Player& player, const std::string& character) {
    const auto& baths = player.part<HotSpring>().baths;
    const auto bath = baths.find(character);
    // Rounded up, so 0.2 seconds still show as 1, and 0 means that `fetchBathers` will take the
    // character out.
    return bath == baths.end() ? 0 : std::max(0.0, std::ceil(bath->second.end - world.now()));
}

void startBath(World& world, Player& player, const std::string& character, double amount, double seconds) {
    // Replaces any bath that the character already has. This must come before `tellBuilding`,
    // which would otherwise not count the new bather and could withdraw the help just allowed.
    player.part<HotSpring>().baths[character] = {amount, seconds, world.now(), world.now() + seconds};
    setStatus(player, character, app::rules::IN_TREATMENT);
    allowHelp(buildingOf(player, app::buildings::KIND_HOT_SPRING), HELP_BATHERS, true);
    tellBuilding(world, player);
    awaitEnd(world, player, character);
}

void hastenBath(World& world, Player& player, const std::string& character, double seconds) {
    // The character must have a bath, since the lookup would create an empty one. `seconds` of the
    // bath keeps its first value, so `batherRecord` shows the time saved as progress.
    player.part<HotSpring>().baths[character].end -= seconds;
    tellBuilding(world, player);
    awaitEnd(world, player, character);
}

void hastenBaths(World& world, Player& player, double seconds) {
    // Finished baths keep their end. `hastenBath` alters an existing entry without adding or
    // erasing any, so the loop's iterator stays valid.
    for (const auto& [character, bath] : player.part<HotSpring>().baths)
        if (bath.end > world.now()) hastenBath(world, player, character, seconds);
}

Value fetchBathers(World& world, Player& player) {
    HotSpring& spring = player.part<HotSpring>();
    Value fetched = Value::map();
    for (auto bath = spring.baths.begin(); bath != spring.baths.end();) {
        // `character` refers to the key inside the map's entry, so everything that needs it must
        // happen before the erase below.
        const auto& [character, treated] = *bath;
        if (treated.end > world.now()) {
            ++bath;
            continue;
        }
        changeVigour(player, character, treated.amount);
        setStatus(player, character, IDLE);
        fetched.set(character, player.characters[character]);
        bath = spring.baths.erase(bath);
    }
    tellBuilding(world, player);
    return fetched;
}

Value batherRecord(World& world, Player& player, const std::string& character) {
    HotSpring& spring = player.part<HotSpring>();
    const Value& properties = player.characters[character]["propertys"];
    const double left = bathLeft(world, player, character);
    const auto found = spring.baths.find(character);
    const HotSpring::Bath bath = found == spring.baths.end() ? HotSpring::Bath{} : found->second;
    // Progress follows the time left: 40 points over 100 seconds with 25 left give 30. As `left`
    // is rounded up, it can exceed `seconds` (10 against 9.5); dividing by the larger keeps the
    // result from going below 0. Without a bath, both amount and result are 0.
    const double recovered =
        bath.seconds > 0 ? bath.amount * (1 - left / std::max(left, bath.seconds)) : bath.amount;
    return Value::map({{"fatigue_max", properties["maxfatigue"]},
                       {"fatigue_value", properties.num("fatigueVule") + std::floor(recovered)},
                       {"fatigue_mid", bath.amount},
                       {"lefttime", left},
                       {"needtime", std::ceil(bath.seconds)},
                       {"position", spring.places[character]}});
}

}  // namespace dev
