/*
 * Keeps the levels of a player's technologies and the one research that can be under way.
 * `startResearch` sets it going, `hastenResearch` brings its end closer, and `endResearch` adds
 * the level, if it was learned, and frees the place. No timer is set: research is over once its
 * end has passed, but `running` stays set until `endResearch`. Each of these steps also renews the
 * copy of the state in the science building's record.
 */
#include "devserver/world/town/research.h"

#include <cmath>

#include "app/rules/building_kinds.h"
#include "devserver/world/players/characters.h"
#include "devserver/world/town/buildings.h"
#include "engine/base/format.h"

namespace dev {

namespace {

// The building shows what goes on in it.
Value tellBuilding(World& world, Player& player) {
    const std::string& running = player.part<Research>().running;
    Value building = buildingOf(player, app::buildings::KIND_SCIENCE);
    // A snapshot, not a live view, so this has to run after the change to the research that it
    // shows.
    building.set("pti", running.empty() ? Value() : technologyRecord(world, player, running));
    return building;
}

}  // namespace

void addTechnologies(World& world, Player& player, const Value& learned) {
    auto& levels = player.part<Research>().levels;
    // Row keys are three characters of technology followed by the level, so "10201" and "10202"
    // both lead to the one entry "102". The zeros come first, for `learned` to overwrite.
    for (const std::string& key : world.table("personal_tech").keys()) levels[key.substr(0, 3)] = 0;
    for (const auto& [technology, level] : learned.entries())
        levels[std::string(technology.text())] = level.integer();
    refreshRealms(world, player);
}

void learn(World& world, Player& player, const std::string& technology) {
    ++player.part<Research>().levels[technology];
    refreshRealms(world, player);
}

bool knows(Player& player, const std::string& row) {
    const auto& levels = player.part<Research>().levels;
    // "10203" asks for technology "102" at level 3 or higher. A key of three characters or fewer
    // names no level and counts as not known.
    const auto known = row.size() > 3 ? levels.find(row.substr(0, 3)) : levels.end();
    return known != levels.end() && known->second >= Value(row.substr(3)).integer();
}

const Value& technologyRow(World& world, const std::string& technology, std::int64_t level) {
    // The level is padded to two digits, as `knows` and the prerequisites expect: "102" at level 3
    // is "10203".
    return world.table("personal_tech")[eng::formatText("%s%02d", {technology, level})];
}

Value technologyRecord(World& world, Player& player, const std::string& technology) {
    constexpr int idle = 0, running = 1, over = 2;
    const Research& research = player.part<Research>();
    const auto level = research.levels.find(technology);
    const bool busy = research.running == technology;
    // Research with no time left is still busy and is told as `over` until `endResearch` is
    // called.
    const double left = busy ? researchLeft(world, player) : 0;
    return Value::map({{"config_id", technology},
                       {"level", level == research.levels.end() ? 0 : level->second},
                       {"is_upgrading", !busy      ? idle
                                        : left > 0 ? running
                                                   : over},
                       {"research_complete_time", busy ? std::ceil(research.endTime) : 0},
                       {"totaltime", busy ? research.seconds : 0},
                       {"lefttime", left}});
}

Value allTechnologies(World& world, Player& player) {
    const Research& research = player.part<Research>();
    Value records = Value::map(), running = Value::map();
    for (const auto& [technology, level] : research.levels)
        records.set(technology, technologyRecord(world, player, technology));
    if (!research.running.empty()) running.set(research.running, records[research.running]);
    return Value::map({{"tech_res", records}, {"upgrading", running}});
}

double researchLeft(World& world, Player& player) {
    const Research& research = player.part<Research>();
    return research.running.empty() ? 0 : std::max(0.0, std::ceil(research.endTime - world.now()));
}

// Does not look at whether other research is running; that is for the caller to check.
bool mayResearch(World& world, Player& player, const std::string& technology) {
    const Research& research = player.part<Research>();
    const auto known = research.levels.find(technology);
    if (known == research.levels.end()) return false;
    // Beyond the last level there is no row, and the check for a map below then refuses.
    const Value& row = technologyRow(world, technology, known->second + 1);
    if (!row.isMap() || row.integer("need_build_level") > levelOf(player, app::buildings::KIND_SCIENCE))
        return false;
    for (const Value& needed : row["pre_id"].items()) {
        // A prerequisite packs technology and level into one number: 20305 means "203" at level 5,
        // from 20305 / 100 and 20305 % 100. A 0 stands for no prerequisite.
        const auto other = research.levels.find(std::to_string(needed.integer() / 100));
        if (needed.integer() && (other == research.levels.end() || other->second < needed.integer() % 100))
            return false;
    }
    return true;
}

// Takes the place of whatever was running, without learning it.
void startResearch(World& world, Player& player, const std::string& technology, double seconds) {
    auto& research = player.part<Research>();
    research.running = technology;
    research.endTime = world.now() + seconds;
    research.seconds = seconds;
    allowHelp(tellBuilding(world, player), HELP_RESEARCH, true);
}

void hastenResearch(World& world, Player& player, double seconds) {
    // `seconds` stays as it was at the start, so `totaltime` still tells the full length while
    // `lefttime` shrinks.
    player.part<Research>().endTime -= seconds;
    tellBuilding(world, player);
}

void endResearch(World& world, Player& player, bool learned) {
    auto& research = player.part<Research>();
    // Learning needs the name in `running`, so it comes before the clearing. With `learned` set,
    // research must be under way, or a level would be added under an empty name.
    if (learned) learn(world, player, research.running);
    research.running.clear();
    allowHelp(tellBuilding(world, player), HELP_RESEARCH, false);
}

}  // namespace dev
