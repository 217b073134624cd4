/*
 * Tells an alliance of a march on a place that it holds, and takes the warning back. `warn` stores
 * one record with each member and pushes it to them; `endWarning` finds it again by the march's
 * `ga_id`, which serves as the warning's id. `marchOf` builds a record of the shape that `warn`
 * reads, for a player who comes alone.
 */
#include "devserver/world/warnings.h"

#include <algorithm>
#include <cmath>

#include "app/rules/effects.h"
#include "devserver/world/alliances.h"
#include "devserver/world/status.h"
#include "devserver/world/teams.h"
#include "devserver/world/world_map.h"

namespace dev {

namespace {

// How many of the attackers stand on each of the twenty steps of cultivation.
Value strata(const Value& march) {
    constexpr int STEPS = 5, LEVELS = 20;
    std::vector<int> counts(app::rules::RACES * STEPS);
    for (const Value& member : march["members"].items())
        for (const Value& card : member["cards"].items()) {
            // Twenty levels to a step: level 45 falls on step 2, and everything from 80 up on step
            // 4.
            const std::int64_t step = std::min<std::int64_t>(card.integer("lv") / LEVELS, STEPS - 1);
            // The first character of the card's id gives the country, '1' being 0. The clamp keeps
            // any other character within the table.
            const std::int64_t country =
                std::clamp<std::int64_t>(card.text("cid")[0] - '1', 0, app::rules::RACES - 1);
            // One row of five steps after another: country 1 at step 2 is counted at index 7.
            ++counts[country * STEPS + step];
        }
    Value strata = Value::list();
    for (const int count : counts) strata.push(count);
    return strata;
}

}  // namespace

void warn(World& world, March kind, const Value& march) {
    const std::int64_t alliance = holderOf(worldMap(world).at(march["aim_info"].text("aim_id")));
    const Player* leader = world.player(march["members"][0]["usr"].integer("uid"));
    // A place that no alliance holds has nobody to warn, and a march by the alliance's own member
    // is no threat. If the leader is not among the world's players, the warning still goes out.
    if (alliance == 0 || (leader && leader->alliance() == alliance)) return;
    const std::vector<Player*> members = membersOf(world, alliance);
    Value uids = Value::list();
    for (const Player* member : members) uids.push(std::to_string(member->id));
    const Value warning = Value::map({{"warning_id", march["ga_id"]},
                                      {"guard_type", static_cast<int>(kind)},
                                      {"aim_uids", uids},
                                      {"fatigue", 12 * march["members"].size()},
                                      {"stratum", strata(march)},
                                      {"ga_info", march}});
    for (Player* member : members) {
        member->warnings.push(warning);
        world.push(*member, "Wild__guard_warning__s2c", warning);
    }
}

void endWarning(World& world, const Value& march) {
    const Value ended = Value::map({{"warning_id", Value::list({march["ga_id"]})}});
    // Goes through all players rather than the alliance, so that somebody who has left it since
    // the warning loses it too.
    for (const auto& [id, player] : world.players()) {
        const auto warnings = player->warnings.items();
        const auto known = std::ranges::find_if(
            warnings, [&](const Value& warning) { return warning["warning_id"] == march["ga_id"]; });
        if (known == warnings.end()) continue;
        // The position found in the list of items is also the index to erase; players without this
        // warning were skipped and are sent nothing.
        player->warnings.erase(static_cast<int>(known - warnings.begin()));
        world.push(*player, "Wild__cancel_guard_warning__s2c", ended);
    }
}

Value marchOf(World& world, Player& player, const std::string& block, double seconds) {
    const Value leader = Value::map({{"usr", userOf(world, player)}, {"cards", teamCards(player, 1)}});
    return Value::map({{"ga_id", std::to_string(world.newId())},
                       {"members", Value::list({leader})},
                       {"aim_info", Value::map({{"aim_id", block}, {"area_id", areaOf(world, block)}})},
                       {"end_time", std::ceil(world.now() + seconds)},
                       {"duration", std::ceil(seconds)}});
}

}  // namespace dev
