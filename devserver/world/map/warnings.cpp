/*
 * Tells an alliance about marches against the places it holds. warn notes a march and pushes it to
 * the members, endWarning takes it back by its `ga_id`, and warningsFor lists the present ones for
 * a single player. marchOf builds a march in the form that the others read.
 */
#include "devserver/world/map/warnings.h"

#include <algorithm>
#include <cmath>

#include "app/rules/effects.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/battle/sieges.h"
#include "devserver/world/battle/teams.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/players/status.h"

namespace dev {

namespace {

// The alliance is kept as it was when the march set out, so the cancellation reaches those who
// were warned even if the place has changed hands since.
struct Warning {
    March kind;
    Value march;
    std::int64_t alliance = 0;  // which holds the target
};

struct Warnings {
    std::vector<Warning> present;
};

// How many of the attackers stand on each of the twenty steps of cultivation.
Value strata(World& world, const Value& march) {
    constexpr int STEPS = 5, LEVELS = 20;
    std::vector<int> counts(app::rules::RACES * STEPS);
    for (const Value& member : march["members"].items())
        for (const Value& card : member["cards"].items()) {
            // Levels 0 to 19 are step 0, level 45 is step 2, and from 80 on it stays at 4.
            const std::int64_t step = std::min<std::int64_t>(card.integer("lv") / LEVELS, STEPS - 1);
            const Value& character = world.table("character_detail")[card.text("cid")];
            // Countries count from 1, five steps each: country 3 at step 2 falls on index 2 * 5 +
            // 2 = 12.
            ++counts[(character.integer("country", 1) - 1) * STEPS + step];
        }
    Value strata = Value::list();
    for (const int count : counts) strata.push(count);
    return strata;
}

// Members are read at each call, so those who join later are among `aim_uids` too. The fatigue is
// twelve for each member of the march, 36 for three.
Value recordOf(World& world, const Warning& warning) {
    const Value& march = warning.march;
    Value uids = Value::list();
    for (const Player* member : membersOf(world, warning.alliance)) uids.push(std::to_string(member->id));
    return Value::map({{"warning_id", march["ga_id"]},
                       {"guard_type", static_cast<int>(warning.kind)},
                       {"aim_uids", uids},
                       {"fatigue", 12 * march["members"].size()},
                       {"stratum", strata(world, march)},
                       {"ga_info", march}});
}

}  // namespace

void warn(World& world, March kind, const Value& march) {
    const Value& aim = march["aim_info"];
    if (attacksMonster(aim)) return;
    const std::int64_t alliance = holderOf(worldMap(world).at(aim.text("aim_id")));
    // The first member leads the march. If no player is found for it, the march counts as foreign
    // and the warning goes out.
    const Player* leader = world.player(march["members"][0]["usr"].integer("uid"));
    if (alliance == 0 || (leader && leader->alliance() == alliance)) return;
    const Warning& warning = world.part<Warnings>().present.emplace_back(Warning{kind, march, alliance});
    world.pushToAlliance(alliance, "Wild__guard_warning__s2c", recordOf(world, warning));
}

void endWarning(World& world, const Value& march) {
    auto& present = world.part<Warnings>().present;
    const auto known = std::ranges::find_if(
        present, [&](const Warning& warning) { return warning.march["ga_id"] == march["ga_id"]; });
    // Marches that warn passed over were never noted, so ending them does nothing.
    if (known == present.end()) return;
    // Copied first, because erasing makes `known` invalid.
    const std::int64_t alliance = known->alliance;
    present.erase(known);
    world.pushToAlliance(alliance, "Wild__cancel_guard_warning__s2c",
                         Value::map({{"warning_id", Value::list({march["ga_id"]})}}));
}

Value warningsFor(World& world, const Player& player) {
    Value warnings = Value::list();
    for (const Warning& warning : world.part<Warnings>().present)
        if (warning.alliance == player.alliance()) warnings.push(recordOf(world, warning));
    return warnings;
}

// A march of one player alone with team 1. Each call gives a new id, so the same value has to go
// to warn and later to endWarning. Both times are rounded up: at 100.4 with 10.3 seconds to go,
// the end is 111 and the duration 11.
Value marchOf(World& world, Player& player, const std::string& block, double seconds) {
    const Value leader = Value::map({{"usr", userOf(world, player)}, {"cards", teamCards(player, 1)}});
    return Value::map({{"ga_id", std::to_string(world.newId())},
                       {"members", Value::list({leader})},
                       {"aim_info", Value::map({{"aim_id", block}, {"area_id", areaOf(world, block)}})},
                       {"end_time", std::ceil(world.now() + seconds)},
                       {"duration", std::ceil(seconds)}});
}

}  // namespace dev
