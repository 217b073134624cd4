// The server's history: milestones that all players reach together, one after another.
#include <algorithm>
#include <set>

#include "devserver/handlers/api.h"
#include "devserver/world/alliances.h"
#include "devserver/world/buildings.h"
#include "devserver/world/goods.h"
#include "devserver/world/scouts.h"

namespace dev {

namespace {

// Keeps a chain of timed milestones shared by the whole server and lets a player claim the reward
// of those that were reached. The handlers that read the chain go through historyOf(), which seeds
// it on first use and closes milestones whose time is up, so reading is also what moves it on. The
// chain lives in the world, while claims and skips live in the player's own HistoryRewards.
// milestoneFor() joins the two into the status on which both the list and the claim rest.
struct Milestone {
    double start = 0, end = 0;  // end: 0 while it runs
    double progress = 0;        // once it has ended
};

struct History {
    // Without gaps: the milestone with id n is begun[n - 1]. The last entry is the one still
    // running, or the final row of the table once that has ended too.
    std::vector<Milestone> begun;
    Value scores;  // of the alliances, by milestone
};

struct HistoryRewards {
    std::set<std::int64_t> claimed;
    std::set<std::int64_t> skipped;  // by a developer: they count as reached, for this player alone
};

enum Status { MISSED = 0, TO_CLAIM = 1, CLAIMED = 2 };

// The goal is the third entry of the condition, else the second, else 1. A condition of [1073, 5,
// 20] gives 20, and [1082, 300] gives 300.
double goalOf(const Value& row) {
    const Value& goal = row["condition"][0];
    return goal[2].numOr(goal[1].numOr(1));
}

// What all players have come to by now.
double reached(World& world, std::int64_t milestone) {
    enum { STONES = 1071, HALLS = 1073, TEMPLES = 1075, BLOCKS = 1082 };
    constexpr int mainBuilding = 1;
    // Reads the History part directly rather than through historyOf(), which calls this while it
    // closes a milestone and would otherwise call itself without end.
    const Value& goal = world.table("history")[milestone]["condition"][0];
    double sum = 0;
    switch (goal[0].integer()) {
        case STONES:
        case TEMPLES:
            for (const auto& [alliance, score] :
                 world.part<History>().scores[std::to_string(milestone)].entries())
                sum += score.num();
            break;
        case HALLS:
            // Counts players, not levels: with [1073, 5, 20] each player whose main building is at
            // level 5 or higher adds 1, and the sum is measured against 20.
            for (const auto& [id, player] : world.players())
                sum += levelOf(*player, mainBuilding) >= goal[1].integer();
            break;
        case BLOCKS:
            for (const auto& [id, player] : world.players())
                sum += static_cast<double>(player->part<Scouts>().explored);
            break;
    }
    // A kind of goal without a case above leaves the sum at 0.
    return sum;
}

// The place counts from 0 and the rows of the table from 1, hence the added 1. The entry must
// already be in begun.
double finishOf(World& world, std::size_t place) {
    return world.part<History>().begun[place].start +
           world.table("history")[static_cast<std::int64_t>(place + 1)].num("duration_time");
}

// The server is some days old when the world begins.
void beginHistory(World& world, History& history) {
    const Value seed = world.seed("history");
    const Table& rows = world.table("history");
    history.scores = seed["scores"];
    double start = world.now() - seed.num("running_for");
    // Walks back from the start of the running milestone, since only the durations are known. With
    // running_for 100 and two ended milestones lasting 50 and 30, the second ran from now - 130 to
    // now - 100 and the first from now - 180 to now - 130. Inserting at the front keeps them in
    // order of id.
    for (std::int64_t id = static_cast<std::int64_t>(seed["ended"].size()); id > 0; --id) {
        const double end = start;
        start -= rows[id].num("duration_time");
        history.begun.insert(history.begun.begin(),
                             {start, end, seed["ended"][static_cast<int>(id - 1)].num()});
    }
    history.begun.push_back({world.now() - seed.num("running_for")});
}

// As it stands now.
History& historyOf(World& world) {
    History& history = world.part<History>();
    if (history.begun.empty()) beginHistory(world, history);
    // A loop, because several milestones may have run out since the last call. It stops at one
    // that still has time left, or at the final one, whose end is then no longer 0.
    while (history.begun.back().end == 0 && finishOf(world, history.begun.size() - 1) <= world.now()) {
        Milestone& last = history.begun.back();
        last.progress = reached(world, static_cast<std::int64_t>(history.begun.size()));
        last.end = finishOf(world, history.begun.size() - 1);
        // The next milestone starts where this one ended, not now, so late calls don't shift the
        // schedule. The reference last must not be used after push_back, which may move the
        // entries.
        if (history.begun.size() < world.table("history").keys().size()) history.begun.push_back({last.end});
    }
    return history;
}

// The id must have begun, as hasBegun() tells, or the index falls outside begun. An ended
// milestone shows its stored progress, a running one is measured afresh and can be claimed as soon
// as it meets the goal. A skip lifts progress to the goal: 12 of 20 becomes 20, thus TO_CLAIM. A
// claim outranks both.
Value milestoneFor(World& world, Player& player, std::int64_t id) {
    const Milestone& milestone = historyOf(world).begun[id - 1];
    const HistoryRewards& own = player.part<HistoryRewards>();
    const double goal = goalOf(world.table("history")[id]);
    double progress = milestone.end > 0 ? milestone.progress : reached(world, id);
    if (own.skipped.contains(id)) progress = std::max(progress, goal);
    const Status status = own.claimed.contains(id) ? CLAIMED : progress >= goal ? TO_CLAIM : MISSED;
    return Value::map({{"status", status},
                       {"progress", progress},
                       {"start_time", static_cast<std::int64_t>(milestone.start)},
                       {"end_time", static_cast<std::int64_t>(milestone.end)}});
}

// Brings the history up to date first, so an id may become valid through this very call.
bool hasBegun(World& world, std::int64_t id) {
    return id > 0 && id <= static_cast<std::int64_t>(historyOf(world).begun.size());
}

}  // namespace

Answer api::history_list(World& world, Player& player, const Value&) {
    Value list = Value::map();
    for (std::int64_t id = 1; hasBegun(world, id); ++id)
        list.set(std::to_string(id), milestoneFor(world, player, id));
    return list;
}

Answer api::history_get_reward(World& world, Player& player, const Value& args) {
    constexpr int mainBuilding = 1;
    const std::int64_t id = args.integer("id");
    if (!hasBegun(world, id)) return wrongArguments();
    const Value& row = world.table("history")[id];
    // The level is checked before the status, so a player who falls short on both gets 130. MISSED
    // and CLAIMED both end in 131.
    if (levelOf(player, mainBuilding) < row.integer("need_level")) return refuse(130, "仙府等级不足");
    if (milestoneFor(world, player, id).integer("status") != TO_CLAIM) return refuse(131, "奖励无法领取");
    // This mark makes a second request for the same id fail with 131.
    player.part<HistoryRewards>().claimed.insert(id);
    give(world, player, row["reward"]);
    return Value::map({{"reward", row["reward"]}});
}

Answer api::history_skip(World& world, Player& player, const Value&) {
    // The number of begun milestones is also the id of the latest one, so that is the one skipped.
    // Skipping it twice changes nothing, as the ids are a set.
    player.part<HistoryRewards>().skipped.insert(std::ssize(historyOf(world).begun));
    return {};
}

Answer api::history_clean(World&, Player& player, const Value&) {
    // Forgets both claims and skips of this player, so reached milestones can be claimed again.
    // The shared history stays as it is.
    player.part<HistoryRewards>() = {};
    return {};
}

Answer api::history_guild_list(World& world, Player&, const Value& args) {
    std::vector<Value> ranking;
    for (const auto& [id, score] : historyOf(world).scores[args.text("id")].entries()) {
        // The scores are keyed by the alliance's id as text, which has to become a number for the
        // lookup.
        const Value alliance = allianceOf(world, Value(id.toText()).integer());
        ranking.push_back(Value::map({{"icon", alliance["icon"]},
                                      {"short_name", alliance["short_name"]},
                                      {"guild_name", alliance["name"]},
                                      {"num", score}}));
    }
    // Highest score first. The sort is stable, so equal scores keep the order of the entries: 50,
    // 80, 50 becomes 80, then the first 50, then the second.
    std::ranges::stable_sort(ranking, std::greater(), [](const Value& entry) { return entry.num("num"); });
    Value list = Value::list();
    for (const Value& entry : ranking) list.push(entry);
    return Value::map({{"guild_info", list}});
}

}  // namespace dev
