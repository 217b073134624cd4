// The server's history: milestones that all players reach together, one after another.
#include <algorithm>
#include <set>

#include "app/rules/building_kinds.h"
#include "devserver/handlers/api.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/chronicle.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/town/buildings.h"

namespace dev {

namespace {

// Kept for each player, while the milestones and their progress belong to the world. Both sets
// hold milestone ids, which count from 1.
struct HistoryRewards {
    std::set<std::int64_t> claimed;
    std::set<std::int64_t> skipped;  // by a developer: they count as reached, for this player alone
};

// These numbers go to the client as "status", so they mustn't be renumbered.
enum Status { MISSED = 0, TO_CLAIM = 1, CLAIMED = 2 };

// The id must have passed hasBegun, because it indexes the milestones directly: id 1 is element 0.
Value milestoneFor(World& world, Player& player, std::int64_t id) {
    const Milestone& milestone = milestones(world)[id - 1];
    const HistoryRewards& own = player.part<HistoryRewards>();
    const bool skipped = own.skipped.contains(id), reached = skipped || isReached(world, id);
    // A skipped milestone shows at least its goal: progress 30 of 100 is sent as 100, but 120 of
    // 100 stays 120. In the status, claimed is tested before reached, so a reward already taken
    // isn't offered again.
    const double progress = progressOf(world, id), goal = goalOf(world, id);
    return Value::map({{"status", own.claimed.contains(id) ? CLAIMED
                                  : reached                ? TO_CLAIM
                                                           : MISSED},
                       {"progress", skipped ? std::max(progress, goal) : progress},
                       {"start_time", static_cast<std::int64_t>(milestone.start)},
                       {"end_time", static_cast<std::int64_t>(milestone.end)}});
}

// Valid ids run from 1 to the number of milestones, both included. With three milestones, 0 and 4
// are turned away.
bool hasBegun(World& world, std::int64_t id) { return id > 0 && id <= std::ssize(milestones(world)); }

}  // namespace

Answer api::history_list(World& world, Player& player, const Value&) {
    Value list = Value::map();
    for (std::int64_t id = 1; hasBegun(world, id); ++id)
        list.set(std::to_string(id), milestoneFor(world, player, id));
    return list;
}

Answer api::history_get_reward(World& world, Player& player, const Value& args) {
    const std::int64_t id = args.integer("id");
    // This comes first, since both the table row and milestoneFor rely on a valid id.
    if (!hasBegun(world, id)) return wrongArguments();
    const Value& row = world.table("history")[id];
    if (levelOf(player, app::buildings::KIND_MAIN) < row.integer("need_level"))
        return refuse(130, "仙府等级不足");
    // One test covers two cases: a milestone not yet reached and a reward already claimed both
    // differ from TO_CLAIM.
    if (milestoneFor(world, player, id).integer("status") != TO_CLAIM) return refuse(131, "奖励无法领取");
    // The claim is recorded before the goods are given, so a second request finds CLAIMED.
    player.part<HistoryRewards>().claimed.insert(id);
    give(world, player, row["reward"]);
    return Value::map({{"reward", row["reward"]}});
}

Answer api::history_skip(World& world, Player& player, const Value&) {
    // The count of milestones is also the id of the last one, so just that one is marked. Earlier
    // milestones keep their real state.
    player.part<HistoryRewards>().skipped.insert(std::ssize(milestones(world)));
    return {};
}

Answer api::history_clean(World&, Player& player, const Value&) {
    // Claims are forgotten along with the skips, so a milestone that is really reached can be
    // claimed once more.
    player.part<HistoryRewards>() = {};
    return {};
}

Answer api::history_guild_list(World& world, Player&, const Value& args) {
    Value list = Value::list();
    // The rows keep the order in which rankingOf yields them. The score comes from the ranking,
    // the icon and names from the alliance itself.
    for (const Ranked& ranked : rankingOf(world, args.integer("id"))) {
        const Value alliance = allianceOf(world, ranked.alliance);
        list.push(Value::map({{"icon", alliance["icon"]},
                              {"short_name", alliance["short_name"]},
                              {"guild_name", alliance["name"]},
                              {"num", ranked.score}}));
    }
    return Value::map({{"guild_info", list}});
}

}  // namespace dev
