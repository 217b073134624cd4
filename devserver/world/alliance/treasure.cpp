/*
 * Takes each alliance's mine through two phases: a crew builds it up to its durability, then a
 * crew digs out its reserves until they are gone or its time is up. Progress isn't ticked but kept
 * as an amount done at a moment, to which the crew's speed adds the rest. Joining and leaving
 * therefore settle that amount with count, change the workers, and call plan, which works out the
 * new end, sets a timer and tells those who look. The timer leads to finish, which opens a built
 * mine or ends a mined one. Workers are paid as they go home.
 */
#include "devserver/world/alliance/treasure.h"

#include <cmath>

#include "app/rules/currencies.h"
#include "app/rules/treasure.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/alliance/building_points.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/goods/rewards.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/players/red_dots.h"

namespace dev {

namespace {

using namespace app::rules::TREASURE_STATUS;

// A std::map keeps references to its elements valid while others are added, so the functions here
// may hold a Treasure& across calls that look up another alliance.
struct Treasures {
    std::map<std::int64_t, Treasure> byAlliance;
};

const Value& rowOf(World& world, const Treasure& treasure) { return world.table("guild_mine")[treasure.id]; }

std::int64_t cardsOf(const Team& team) {
    return std::ranges::count_if(team.cards, [](const std::string& card) { return !card.empty(); });
}

// A full crew empties a mine in just the time that it stays open.
double speedOf(World& world, const Treasure& treasure, const Treasure::Worker& worker) {
    // Speed per card and second. With reserves 36000, duration_time 3600 and build_num 10, each
    // card digs 36000 / 3600 / 10 = 1 a second, so ten cards need the whole 3600 seconds. While
    // building, the row gives the speed of a card directly. A worker whose player isn't found adds
    // nothing.
    const Value& row = rowOf(world, treasure);
    const double each = treasure.stands
                            ? row.num("reserves") / row.num("duration_time") / row.num("build_num")
                            : row.num("build");
    Player* player = world.player(worker.player);
    return player ? each * static_cast<double>(cardsOf(*teamOf(*player, worker.team))) : 0;
}

double speedOf(World& world, const Treasure& treasure) {
    double speed = 0;
    for (const auto& worker : treasure.workers) speed += speedOf(world, treasure, worker);
    return speed;
}

double wholeOf(World& world, const Treasure& treasure) {
    return rowOf(world, treasure).num(treasure.stands ? "reserves" : "durability");
}

double doneBy(World& world, const Treasure& treasure, double moment) {
    // Capped, as a record may be asked for when the amount is already reached but the timer hasn't
    // run yet.
    return std::min(wholeOf(world, treasure),
                    treasure.done + speedOf(world, treasure) * (moment - treasure.counted));
}

// To be called before the crew changes.
void count(World& world, Treasure& treasure) {
    // Both fields move together: done at 100 with speed 2 after 30 seconds becomes 160, counted
    // now. If the crew changed first, its new speed would be applied to those 30 seconds as well.
    treasure.done = doneBy(world, treasure, world.now());
    treasure.counted = world.now();
}

Value timesOf(const Treasure& treasure) {
    const auto since = static_cast<std::int64_t>(treasure.since);
    // Rounded up, so that the whole second shown as the finish is never before the real end.
    const auto until = static_cast<std::int64_t>(std::ceil(treasure.until));
    return treasure.stands ? Value::map({{"mining_start_time", since}, {"mining_finish_time", until}})
                           : Value::map({{"building_start_time", since}, {"building_finish_time", until}});
}

Value workerRecord(World& world, const Treasure& treasure, const Treasure::Worker& worker) {
    Player& player = *world.player(worker.player);
    const Team& team = *teamOf(player, worker.team);
    const Value filled = teamCards(player, worker.team);
    Value queue = Value::list();
    double combat = 0;
    int next = 0;
    for (const std::string& card : team.cards) {
        // The queue keeps the empty slots as empty maps, while teamCards is read as a list of the
        // filled ones only, so next moves on just for a filled slot: of the cards "", a, b the
        // second takes filled[0] and the third filled[1].
        queue.push(card.empty() ? Value::map() : filled[next++]);
        combat += queue[static_cast<int>(queue.size()) - 1].num("combat");
    }
    Value record = Value::map({{"role_id", player.id},
                               {"role_name", player.status["nickname"]},
                               {"avatar", player.status.text("avatar")},
                               {"icon_frame", player.status.text("icon_frame")},
                               {"team_fight", combat},
                               {"queue", queue},
                               {"queue_li", team.leader}});
    const auto since = static_cast<std::int64_t>(worker.since);
    record.set(treasure.stands ? "mining_start_time" : "building_join_time", since);
    if (treasure.stands) record.set("mining_speed", speedOf(world, treasure, worker));
    return record;
}

Value recordOf(World& world, std::int64_t alliance, int id) {
    const Treasure& treasure = treasureOf(world, alliance);
    const Value& row = world.table("guild_mine")[id];
    const bool open = canBuildTreasure(world, alliance, id);
    Value record = Value::map({{"config_id", id},
                               {"status", open ? IDLE : LOCKED},
                               {"is_unlock", open ? 1 : 0},
                               {"resource", Value(row.text("resource")).integer()},
                               {"resource_amount", row["reserves"]}});
    // The other mines of the alliance have nothing going on, so the basic fields are all there is
    // to say of them.
    if (treasure.id != id) return record;
    record.merge(timesOf(treasure));
    record.set("status", treasure.stands ? MINING : BUILDING);
    // Worked out for this moment without being stored, so reading a record leaves the mine as it
    // was.
    record.set(treasure.stands ? "resource_mined" : "durability", doneBy(world, treasure, world.now()));
    record.set(treasure.stands ? "mining_speed" : "building_speed", speedOf(world, treasure));
    if (treasure.stands)
        record.set("mining_duration_time", static_cast<std::int64_t>(treasure.until - world.now()));
    Value members = Value::list();
    for (const auto& worker : treasure.workers) members.push(workerRecord(world, treasure, worker));
    record.set("members", members);
    return record;
}

void tell(World& world, std::int64_t alliance, int id) {
    for (Player* member : membersOf(world, alliance))
        if (member->part<TreasureVisit>().looks)
            world.push(*member, "GuildMine__data__s2c",
                       Value::map({{"guild_mine_data", recordOf(world, alliance, id)}}));
}

void notify(World& world, std::int64_t alliance, eng::Key redDot) {
    // The counterpart of tell: members who look get the data itself, the others a red dot.
    for (Player* member : membersOf(world, alliance))
        if (!member->part<TreasureVisit>().looks) setRedDot(world, *member, redDot, 1);
}

void sendWorker(World& world, Player& player, int team, Treasure& treasure) {
    // Goes in as the last worker, on which addSeeded relies. Neither count nor plan is called
    // here; the callers do that around it.
    treasure.workers.push_back({player.id, team, world.now()});
    sendTeam(world, player, *teamOf(player, team),
             treasure.stands ? TEAM_STATUS::PICK_GUILD_RES : TEAM_STATUS::BUILD_GUILD_RES,
             treasure.stands ? app::rules::yieldOf(treasure.id) : TEAM_EVENT::MINE_BUILD_FLAG, {}, {},
             [&world, &player] { leaveTreasure(world, player); });
}

void sendHome(World& world, const Treasure& treasure, const Treasure::Worker& worker) {
    Player* player = world.player(worker.player);
    if (!player) return;
    // A miner earns its own speed times its stay, rounded down and ending at the close of the
    // mine: 2.5 a second over 101 seconds gives 252. This needs the stands and until of the phase
    // just worked in, so it has to run before the mine is reset or planned anew.
    const double earned = treasure.stands ? std::floor(speedOf(world, treasure, worker) *
                                                       (std::min(world.now(), treasure.until) - worker.since))
                                          : payForBuilding(world, *player, worker.since);
    recallTeam(world, *player, *teamOf(*player, worker.team));
    const int kind = treasure.stands ? app::rules::yieldOf(treasure.id) : app::rules::PERSONAL_POINTS;
    if (earned > 0) sendRewards(world, *player, listOf(Goods::Currency, kind, earned));
}

void dismiss(World& world, Treasure& treasure) {
    // The list is emptied before the first one goes home, so a call of leaveTreasure for one of
    // them meanwhile finds no worker and can't pay twice.
    for (const auto& worker : std::exchange(treasure.workers, {})) sendHome(world, treasure, worker);
}

void finish(World& world, std::int64_t alliance);

// When it ends, now that its crew has changed.
void plan(World& world, std::int64_t alliance) {
    Treasure& treasure = treasureOf(world, alliance);
    // What is left is measured from now, so done must have been counted up to now, or the time
    // since then would be worked twice.
    const double speed = speedOf(world, treasure), left = wholeOf(world, treasure) - treasure.done;
    const double closes = treasure.since + rowOf(world, treasure).num("duration_time");
    // The lower bound of 1 avoids a division by zero when nobody works.
    treasure.until = world.now() + left / std::max(speed, 1.0);
    // An open mine closes on time even without a crew. With 6000 left at speed 2 it would be empty
    // in 3000 seconds; if it closes in 2000, that comes first.
    if (treasure.stands) treasure.until = speed > 0 ? std::min(closes, treasure.until) : closes;
    for (const auto& worker : treasure.workers)
        if (Player* player = world.player(worker.player))
            teamOf(*player, worker.team)->target = timesOf(treasure);
    // A building site without a crew gets no timer, since it can't be completed until somebody
    // joins and plan runs again.
    if (speed > 0 || treasure.stands)
        world.time.at(treasure.until, [&world, alliance, until = treasure.until] {
            // Timers of earlier plans aren't cancelled. Each remembers the end it was set for, and
            // does nothing if the mine is gone or its end has moved since.
            const Treasure& now = treasureOf(world, alliance);
            if (now.id != 0 && now.until == until) finish(world, alliance);
        });
    tell(world, alliance, treasure.id);
}

void finish(World& world, std::int64_t alliance) {
    Treasure& treasure = treasureOf(world, alliance);
    if (treasure.stands) return endTreasure(world, alliance);
    // Before the reset below, because the builders are paid by the phase that is still set.
    dismiss(world, treasure);
    // Leaving out done sets it back to 0: what was counted as durability now counts as mined
    // reserves. The new mine starts without workers, so plan sets its end to the closing time.
    treasure = {.id = treasure.id, .stands = true, .since = world.now(), .counted = world.now()};
    notify(world, alliance, "guild_mine_mining");
    plan(world, alliance);
}

void addSeeded(World& world, std::int64_t alliance, const Value& seed) {
    if (!seed.isMap()) return;
    Treasure& treasure = treasureOf(world, alliance);
    // The seeded amount counts as reached now, whatever the builders' speed, though the
    // construction began earlier.
    treasure = {.id = static_cast<int>(seed.integer("id")),
                .since = world.now() - seed.num("seconds"),
                .done = seed.num("done"),
                .counted = world.now()};
    for (const Value& name : seed["builders"].items())
        if (Player* player = world.playerNamed(name.text()); player && idleTeam(*player, 1)) {
            sendWorker(world, *player, 1, treasure);
            // sendWorker notes the present moment; the seeded builders are to be paid from the
            // beginning of the construction.
            treasure.workers.back().since = treasure.since;
        }
    plan(world, alliance);
}

}  // namespace

const Treasure::Worker* Treasure::find(std::int64_t player) const {
    // The pointer leads into the vector and is good only until the workers change.
    const auto found = std::ranges::find(workers, player, &Worker::player);
    return found == workers.end() ? nullptr : &*found;
}

Treasure& treasureOf(World& world, std::int64_t alliance) {
    auto& all = world.part<Treasures>().byAlliance;
    if (const auto known = all.find(alliance); known != all.end()) return known->second;
    // The entry must exist before the seeding, which itself calls treasureOf; otherwise each of
    // these calls would find nothing and seed again without end.
    Treasure& treasure = all[alliance];
    addSeeded(world, alliance, world.seed("treasures")[std::to_string(alliance)]);
    return treasure;
}

bool canBuildTreasure(World& world, std::int64_t alliance, std::int64_t id) {
    // A pair: blocks of land first, members second.
    const Value& needed = world.table("guild_mine")[id]["unlock"];
    return countBlocksOf(world, alliance) >= needed[0].integer() &&
           std::ssize(membersOf(world, alliance)) >= needed[1].integer();
}

bool hasRoomFor(World& world, const Treasure& treasure, const Team& team) {
    // Counts cards, not teams: with build_num 10 and 7 cards at work, a team of 3 fits and one of
    // 4 doesn't.
    std::int64_t cards = cardsOf(team);
    for (const auto& worker : treasure.workers)
        if (Player* player = world.player(worker.player)) cards += cardsOf(*teamOf(*player, worker.team));
    return cards <= rowOf(world, treasure).integer("build_num");
}

void startTreasure(World& world, Player& player, int team, int id) {
    // Replaces whatever the alliance had without sending a crew home, so it is meant for when no
    // mine is under way. Whether the mine may be built is for the caller to ask.
    treasureOf(world, player.alliance()) = {.id = id, .since = world.now(), .counted = world.now()};
    joinTreasure(world, player, team);
}

void joinTreasure(World& world, Player& player, int team) {
    Treasure& treasure = treasureOf(world, player.alliance());
    // The time so far belongs to the old crew; only then may the newcomer raise the speed.
    count(world, treasure);
    sendWorker(world, player, team, treasure);
    plan(world, player.alliance());
}

void leaveTreasure(World& world, Player& player) {
    Treasure& treasure = treasureOf(world, player.alliance());
    const Treasure::Worker* found = treasure.find(player.id);
    if (!found) return;
    // A copy, since the erasing below would leave the pointer dangling while sendHome still needs
    // the worker.
    const Treasure::Worker worker = *found;
    count(world, treasure);
    // Gone from the list before going home, so a repeated call for this player ends at the check
    // above.
    std::erase_if(treasure.workers, [&](const auto& other) { return other.player == player.id; });
    sendHome(world, treasure, worker);
    plan(world, player.alliance());
}

void endTreasure(World& world, std::int64_t alliance) {
    Treasure& treasure = treasureOf(world, alliance);
    // Kept for tell, as the reset clears it. With the mine reset, the record sent is the basic
    // one.
    const int id = treasure.id;
    dismiss(world, treasure);
    treasure = {};
    notify(world, alliance, "guild_mine_unlock");
    tell(world, alliance, id);
}

double builtToday(World& world, Player& player) {
    const double paid = paidForBuilding(world, player);
    // Returns early so that no mine gets created for the id that means no alliance.
    if (player.alliance() == 0) return paid;
    const Treasure& treasure = treasureOf(world, player.alliance());
    // Only building earns these points, so a miner has no present work to add.
    const Treasure::Worker* worker = treasure.stands ? nullptr : treasure.find(player.id);
    return paid + (worker ? earnedByBuilding(world, player, worker->since) : 0);
}

Value treasureRecords(World& world, std::int64_t alliance) {
    Value records = Value::list();
    // Rows count from 1, as 0 stands for no mine.
    for (int id = 1; id <= app::rules::TREASURES; ++id) records.push(recordOf(world, alliance, id));
    return records;
}

}  // namespace dev
