#include "devserver/world/warnings.h"

#include <cmath>

#include "devserver/world/alliances.h"
#include "devserver/world/status.h"
#include "devserver/world/teams.h"
#include "devserver/world/world_map.h"

namespace dev {

namespace {

// How many of the attackers stand on each of the twenty steps of cultivation.
Value strata(const Value& march) {
    constexpr int kCountries = 4, kSteps = 5, kLevels = 20;
    std::vector<int> counts(kCountries * kSteps);
    for (const Value& member : march["members"].items())
        for (const Value& card : member["cards"].items()) {
            const std::int64_t step = std::min<std::int64_t>(card.integer("lv") / kLevels, kSteps - 1);
            const std::int64_t country =
                std::clamp<std::int64_t>(card.text("cid")[0] - '1', 0, kCountries - 1);
            ++counts[static_cast<std::size_t>(country * kSteps + step)];
        }
    Value strata = Value::list();
    for (const int count : counts) strata.push(count);
    return strata;
}

}  // namespace

std::string warn(World& world, std::int64_t alliance, March kind, const Value& march) {
    const std::string id = std::to_string(world.newId());
    Value uids = Value::list();
    for (const Player* member : membersOf(world, alliance)) uids.push(std::to_string(member->id));
    const Value warning = Value::map({{"warning_id", id},
                                      {"guard_type", static_cast<int>(kind)},
                                      {"aim_uids", uids},
                                      {"fatigue", 12 * march["members"].size()},
                                      {"stratum", strata(march)},
                                      {"ga_info", march}});
    for (Player* member : membersOf(world, alliance)) {
        member->warnings.push(warning);
        world.push(*member, "Wild__guard_warning__s2c", warning);
    }
    return id;
}

void endWarning(World& world, const std::string& id) {
    for (const auto& [playerId, player] : world.players())
        for (int i = 0; i < std::ssize(player->warnings.items()); ++i)
            if (player->warnings[i].text("warning_id") == id) {
                player->warnings.erase(i);
                world.push(*player, "Wild__cancel_guard_warning__s2c",
                           Value::map({{"warning_id", Value::list({id})}}));
                break;
            }
}

Value marchOf(World& world, Player& player, const std::string& block, double seconds) {
    const Value leader = Value::map({{"usr", userOf(world, player)}, {"cards", teamCards(player, 1)}});
    return Value::map({{"members", Value::list({leader})},
                       {"aim_info", Value::map({{"aim_id", block}, {"area_id", areaOf(world, block)}})},
                       {"end_time", std::ceil(world.now() + seconds)},
                       {"duration", std::ceil(seconds)}});
}

}  // namespace dev
