/*
 * Sets up a player's buildings, raises them level by level and describes them for the client.
 * startBuilding gives a record status 1 and an end time, then leaves a happening in the world's
 * timeline; when that runs, finishBuilding raises the level and refreshes the red dots. Needs,
 * effects and times come from the table "build_lv", whose rows are keyed by kind and level.
 */
#include "devserver/world/town/buildings.h"

#include <algorithm>
#include <cmath>

#include "app/rules/building_kinds.h"
#include "devserver/world/players/bonuses.h"
#include "devserver/world/players/red_dots.h"
#include "devserver/world/players/tasks.h"
#include "devserver/world/town/farm.h"
#include "engine/base/text.h"

namespace dev {

namespace {

constexpr int FARM_PLOTS = 4;

const Value& levelRow(World& world, std::int64_t kind, std::int64_t level) {
    return world.table("build_lv")[std::to_string(kind) + "-" + std::to_string(level)];
}

void addBuilding(World& world, Player& player, int kind, int sort) {
    // Kind 12 with sort 3 gives 123. Ids stay unique only while sort is below 10.
    const int id = kind * 10 + sort;  // a player's own, and the same in every town
    // A row for level 0 marks a kind that must first be built; the others start at level 1.
    const bool mustBeBuilt = levelRow(world, kind, 0).isMap();
    player.buildings.set(std::to_string(id), Value::map({{"id", id},
                                                         {"config_id", std::to_string(kind)},
                                                         {"sort", sort},
                                                         {"level", mustBeBuilt ? 0 : 1},
                                                         {"status", 0},
                                                         {"end_time", 0},
                                                         {"can_help", Value::list()}}));
}

// Checks anew whether the building is due, since happenings are not taken back. If an end at 100
// is hastened to 60, the happening at 60 raises the level and the one at 100 finds status 0 and
// does nothing.
void finishBuilding(World& world, Player& player, Value record) {
    const bool due = record.integer("status") == 1 && record.num("end_time") <= world.now();
    if (!due) return;
    record.set("status", 0);
    record.set("level", record.integer("level") + 1);
    allowHelp(record, HELP_BUILDING, false);
    // Follows the new level, which may be just what another building was waiting for.
    setRedDot(world, player, "builds", buildableKinds(world, player));
    updateTaskRedDots(world, player);
}

// World and player are held by reference, so both must outlive the happening.
void awaitBuilding(World& world, Player& player, const Value& record) {
    world.time.at(record.num("end_time"),
                  [&world, &player, record] { finishBuilding(world, player, record); });
}

}  // namespace

void addBuildings(World& world, Player& player) {
    for (int kind = 1; kind <= app::buildings::KINDS; ++kind)
        for (int sort = 1; sort <= (kind == app::buildings::KIND_FARM ? FARM_PLOTS : 1); ++sort)
            addBuilding(world, player, kind, sort);
}

// Sort 0 takes the first building of the kind; the result is none if nothing matches.
Value buildingOf(const Player& player, std::int64_t kind, std::int64_t sort) {
    for (const auto& [id, record] : player.buildings.entries())
        if (record.integer("config_id") == kind && (sort == 0 || record.integer("sort") == sort))
            return record;
    return {};
}

// The highest level among buildings of the kind, such as the farm plots; 0 if there is none.
std::int64_t levelOf(const Player& player, std::int64_t kind) {
    std::int64_t level = 0;
    for (const auto& [id, record] : player.buildings.entries())
        if (record.integer("config_id") == kind) level = std::max(level, record.integer("level"));
    return level;
}

const Value& levelEffects(World& world, const Value& record) {
    return levelRow(world, record.integer("config_id"), record.integer("level"))["effect"];
}

// Starts from 0, so the result is what the effects of the kind's highest level give by themselves.
double givenBy(World& world, const Player& player, std::int64_t kind, app::rules::Measure measure,
               app::rules::Scope scope) {
    return changed(measure, 0, levelRow(world, kind, levelOf(player, kind))["effect"], scope);
}

// The row of the next level names them as "kind-level,kind-level"; "0" is none.
bool mayRise(World& world, const Player& player, const Value& record) {
    const Value& row = levelRow(world, record.integer("config_id"), record.integer("level") + 1);
    const std::string needs = row.text("build_id");
    for (const std::string_view needed : eng::split(needs, ",")) {
        // "3-5,7-2" asks for kind 3 at level 5 and kind 7 at level 2. "0" has a single part and is
        // passed over.
        const std::vector<std::string_view> parts = eng::split(needed, "-");
        if (parts.size() == 2 && levelOf(player, Value(parts[0]).integer()) < Value(parts[1]).integer())
            return false;
    }
    // Without a row for the next level, the building is at its top and cannot rise.
    return row.isMap();
}

void startBuilding(World& world, Player& player, Value record, double seconds) {
    record.set("status", 1);
    record.set("end_time", world.now() + seconds);
    record.set("totaltime", seconds);
    allowHelp(record, HELP_BUILDING, true);
    // With no time to wait, the end is already now, so it finishes at once and needs no happening.
    if (seconds <= 0)
        finishBuilding(world, player, record);
    else
        awaitBuilding(world, player, record);
}

void hastenBuilding(World& world, Player& player, Value record, double seconds) {
    record.set("end_time", record.num("end_time") - seconds);
    finishBuilding(world, player, record);
    // Still under construction, so it needs a happening at the new end; the old one stays and will
    // find nothing due.
    if (record.integer("status") == 1) awaitBuilding(world, player, record);
}

// A building may rise while something else goes on in it.
void allowHelp(Value building, int kind, bool allowed) {
    // The kind is left out first and added again if allowed, so it is listed once at most and
    // other kinds are kept.
    Value kinds = Value::list();
    for (const Value& known : building["can_help"].items())
        if (known.integer() != kind) kinds.push(known);
    if (allowed) kinds.push(kind);
    building.set("can_help", kinds);
}

bool allowsHelp(const Value& building, std::int64_t kind) {
    return std::ranges::any_of(building["can_help"].items(),
                               [kind](const Value& known) { return known.integer() == kind; });
}

// One entry for each unbuilt, idle building that may rise, so a kind with several of them repeats.
Value buildableKinds(World& world, const Player& player) {
    Value kinds = Value::list();
    for (const auto& [id, record] : player.buildings.entries())
        if (record.integer("level") == 0 && record.integer("status") == 0 && mayRise(world, player, record))
            kinds.push(record["config_id"]);
    return kinds;
}

namespace {

Value toldRecord(World& world, Player& player, const Value& record, const Value& bonuses) {
    Value told = record.clone();
    const bool busy = record.integer("status") == 1;
    // Rounded up, so 0.2 seconds left are told as 1; an end that has passed gives 0, not a
    // negative time.
    told.set("lefttime", busy ? std::max(0.0, std::ceil(record.num("end_time") - world.now())) : 0);
    if (Value material = told["material"]; material.isMap())
        material.set("lefttime", std::max(0.0, std::ceil(material.num("endtime") - world.now())));
    const Value& row = levelRow(world, record.integer("config_id"), record.integer("level"));
    // The time is read from the row of the present level, whereas mayRise takes the needs from the
    // next one.
    told.set("nexttime", std::ceil(changed(Measure::BuildSeconds, row.num("need_time"), bonuses)));
    tellCrop(world, player, record, told);
    return told;
}

}  // namespace

Value buildingForClient(World& world, Player& player, const Value& record) {
    return toldRecord(world, player, record, allBonuses(world, player));
}

Value buildingsForClient(World& world, Player& player) {
    // Gathered once and shared by all records of the list.
    const Value bonuses = allBonuses(world, player);
    Value list = Value::list();
    for (const auto& [id, record] : player.buildings.entries())
        list.push(toldRecord(world, player, record, bonuses));
    return list;
}

}  // namespace dev
