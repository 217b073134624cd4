/*
 * Fills the blocks of the map with mines, lets teams gather them and shows them to visitors.
 * minesOf creates a block's mines when they are first asked for, from the seed or by chance.
 * startMining ties a team to a mine and sets a timer; endMining settles what was gathered, frees
 * or removes the mine and sends goods and a report. While a team works, `left` keeps its starting
 * amount and progress is derived from the clock, so it must be settled before the miner is
 * cleared.
 */
#include "devserver/world/map/mines.h"

#include <cmath>

#include "app/rules/currencies.h"
#include "app/rules/duration.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/chronicle.h"
#include "devserver/world/goods/rewards.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/players/bonuses.h"
#include "devserver/world/players/mailbox.h"
#include "devserver/world/players/tasks.h"
#include "engine/base/text.h"

namespace dev {

namespace {

using app::rules::CRYSTAL;
using app::rules::FOOD;

constexpr int POSITIONS = 10;
constexpr double SMALLEST_MINE = 3 * app::rules::HOUR;  // seconds to gather a mine of the first level
constexpr double UNTIL_NEXT = 600;  // seconds until a new mine takes the place of an empty one

// A block's entry here means that its mines were already made, even if none are left. Removing the
// entry would bring the first mines back.
struct Blocks {
    std::map<std::string, std::map<int, Mine>, std::less<>> mines;
};

// A block always begins with the same mines. They are richer towards the middle of the map.
eng::Random chanceOf(const std::string& block) { return eng::Random(std::hash<std::string>()(block)); }

// The row is the last part of the block's name. Row 53 gives 9, row 40 gives 1 + int(8 * (1 -
// 13/53)) = 7, and row 0 gives 1. Rows beyond 106 stay at 1.
int levelOf(const std::string& block) {
    constexpr double MIDDLE = 53, RICHEST = 8;
    const double row = Value(eng::split(block, "-").back()).num();
    return 1 + static_cast<int>(RICHEST * (1 - std::min(1.0, std::abs(row - MIDDLE) / MIDDLE)));
}

// Draws first the kind, then the level. Both draws come from `chance`, so another order or an
// additional draw changes the mines of every block that begins by chance.
Mine newMine(World& world, const std::string& block, eng::Random& chance) {
    constexpr std::int64_t ALWAYS = 5;  // the levels that are there from the beginning
    const std::int64_t richest = std::max(ALWAYS, strongestOpen(world, Opens::MINE));
    // Repeated entries are weights: kinds 3 and 4 come up three times in ten each, 5 twice, 6 and
    // crystal once.
    constexpr int KINDS[] = {3, 3, 3, 4, 4, 4, 5, 5, 6, CRYSTAL};
    const int kind = KINDS[chance.range(0, std::ssize(KINDS) - 1)];
    const std::int64_t level = levelOf(block) + chance.range(-1, 1);
    // The row is the kind times 100 plus the level. Kind 3 in a block of level 7 with a draw of +1
    // wants 308, but becomes 305 while `richest` is 5.
    const std::int64_t id = kind * 100 + std::clamp<std::int64_t>(level, 1, kind == CRYSTAL ? 5 : richest);
    return {.id = std::to_string(id), .left = world.table("mine")[id].num("reserves")};
}

// Some blocks are described by the seed, with those who gather there.
void addSeeded(World& world, const std::string& block, const Value& seeds) {
    for (const Value& seed : seeds.items()) {
        const MineSpot spot{block, static_cast<int>(seed.integer("position"))};
        const std::string id = seed.text("id");
        // The mine must be stored before startMining, which looks it up by its spot.
        world.part<Blocks>().mines[block][spot.position] = {.id = id,
                                                            .left = world.table("mine")[id].num("reserves")};
        Player* miner = world.playerNamed(seed.text("miner"));
        // The mine stays free if the named player does not exist or his team 1 is busy.
        if (!miner || !idleTeam(*miner, 1)) continue;
        startMining(world, spot, *miner, 1);
    }
}

// Time grows with what is left, measured against a full first-level mine of the same kind. If that
// one holds 1000, a mine with 2500 left takes 2.5 times three hours, so 7.5 hours before bonuses.
// A mine that was partly gathered takes correspondingly less.
double secondsFor(World& world, const Mine& mine, const Value& bonuses) {
    const Value& row = world.table("mine")[mine.id];
    const int kind = row.integer("resource");
    const double smallest = world.table("mine")[std::to_string(kind * 100 + 1)].num("reserves");
    return changed(Measure::GatherSeconds, SMALLEST_MINE * mine.left / smallest, bonuses, SCOPE::of(kind));
}

// `extra`: what the team's bonuses have added.
void report(World& world, Player& miner, const std::string& mine, double amount, double extra) {
    const Value entry = Value::map({{"mine_type", "wild_mine"},
                                    {"mine_id", mine},
                                    {"mine_amount", std::floor(amount)},
                                    {"mine_buff", extra},
                                    {"finish_time", world.second()}});
    sendMail(world, miner,
             Value::map({{"subcategory", EMSG_SUB_CAT::REPORT_MINE},
                         {"title", "采集报告"},
                         {"subject", world.table("mine")[mine].text("name") + "采集完成"},
                         {"body_j", Value::list({entry})}}));
}

void countGathered(World& world, Player& miner, const Value& goods) {
    const int kind = goods[1].integer();
    // The deeds for single resources must follow GatherFood in the same order as the currencies
    // follow FOOD. Crystal has no deed of its own here and counts only for the general one.
    if (kind < CRYSTAL) countDeed(miner, Deed::Kind(Deed::GatherFood + kind - FOOD), goods[2].num());
    countDeed(miner, Deed::Gather, goods[2].num());
    updateTaskRedDots(world, miner);
}

int freePosition(World& world, const std::string& block) {  // 0: none
    const auto& mines = minesOf(world, block);
    for (int position = 1; position <= POSITIONS; ++position)
        if (!mines.contains(position)) return position;
    return 0;
}

// A new mine takes the place of an empty one, once no summoned one is in its way.
void renewLater(World& world, const std::string& block) {
    // If summoned mines fill the block by then, it waits another round: a mine emptied at 1000 is
    // replaced at 1600, or at 2200 if no position was free. `block` is captured by copy because
    // the caller's string may be gone when the timer runs.
    world.time.at(world.now() + UNTIL_NEXT, [&world, block] {
        const int position = freePosition(world, block);
        if (position == 0) return renewLater(world, block);
        minesOf(world, block)[position] = newMine(world, block, world.random);
        tellVisitors(world, block);
    });
}

Value recordOf(World& world, const std::string& block, int position, const Mine& mine) {
    Value record = Value::map({{"id", Value(mine.id).integer()},
                               {"position", position},
                               {"amount", mine.left},
                               {"block_guild_name", worldMap(world).at(block).text("guild_name")}});
    Player* miner = world.player(mine.miner);
    // Without a miner the record ends here, with none of the fields about a team.
    if (!miner) return record;
    const Team& team = *teamOf(*miner, mine.team);
    record.merge(Value::map({{"total_time", std::ceil(mine.until - mine.since)},
                             {"mined_progress", mine.gathered(world.now()) / mine.left},
                             {"queue_li", team.leader},
                             {"miner_role_id", miner->id},
                             {"miner_role_name", miner->status["nickname"]},
                             {"miner_guild_id", miner->alliance()},
                             {"miner_guild_name", allianceOf(world, miner->alliance()).text("name")}}));
    Value queue = Value::list();
    for (const std::string& card : team.cards) queue.push(card);
    record.set("queue", queue);
    return record;
}

}  // namespace

std::map<int, Mine>& minesOf(World& world, const std::string& block) {
    auto& blocks = world.part<Blocks>().mines;
    if (const auto known = blocks.find(block); known != blocks.end()) return known->second;
    // The entry is made before it is filled. addSeeded reaches minesOf again through startMining,
    // and without the entry that call would begin seeding anew, without end.
    auto& mines = blocks[block];
    if (const Value seeds = world.seed("mines"); seeds.has(block)) {
        addSeeded(world, block, seeds[block]);
        // A block in the seed has just the mines listed there; none are added by chance.
        return mines;
    }
    eng::Random chance = chanceOf(block);
    for (int position = 1; position <= POSITIONS; ++position)
        if (chance.range(1, 10) <= 7) mines[position] = newMine(world, block, chance);
    return mines;
}

Mine* mineAt(World& world, const MineSpot& spot) {
    // Checked before minesOf, which would otherwise create mines for a block that does not exist.
    // The pointer that is returned is valid only until the mine is erased.
    if (!isOnMap(spot.block)) return nullptr;
    auto& mines = minesOf(world, spot.block);
    const auto found = mines.find(spot.position);
    return found == mines.end() ? nullptr : &found->second;
}

// There must be a mine at the spot, and it should be free: its miner is overwritten without a
// check.
void startMining(World& world, const MineSpot& spot, Player& miner, int team) {
    Mine& mine = *mineAt(world, spot);
    mine.miner = miner.id;
    mine.team = team;
    mine.since = world.now();
    mine.until = mine.since + secondsFor(world, mine, teamBonuses(world, miner, teamOf(miner, team)->cards));
    // The same ending serves the team's errand and the timer at `mine.until`. It holds the spot
    // rather than the mine, which is looked up again when it runs.
    const auto end = [&world, spot] { endMining(world, spot); };
    sendTeam(world, miner, *teamOf(miner, team), TEAM_STATUS::PICK,
             world.table("mine")[mine.id].integer("resource"), spot.block, {}, end);
    world.time.at(mine.until, teamOf(miner, team)->errand.bind(end));
    tellVisitors(world, spot.block);
}

// Rounded down, and an empty list below one whole unit. With 1000 left, half the time gone and a
// share of 0.7, it gives 350.
Value gatheredGoods(World& world, const Mine& mine, double share) {
    const double amount = std::floor(mine.gathered(world.now()) * share);
    const Value& kind = world.table("mine")[mine.id]["resource"];
    return amount > 0 ? Value::list({Value::list({1, Value(kind.text()).integer(), amount})}) : Value::list();
}

// Three tenths, before the bonuses that `changed` applies for this miner.
double plunderOf(World& world, Player& miner) {
    constexpr double PLUNDER = 0.3;
    return changed(world, miner, Measure::PlunderedGoods, PLUNDER);
}

// Needs a mine with a miner. The bonuses, goods and id are taken first, because gathered() is 0
// without a miner and the mine itself may be erased below.
void endMining(World& world, const MineSpot& spot, double share) {
    Mine& mine = *mineAt(world, spot);
    Player& miner = *world.player(mine.miner);
    Team& team = *teamOf(miner, mine.team);
    const Value bonuses = teamBonuses(world, miner, team.cards);
    const Value goods = gatheredGoods(world, mine, 1 - share);
    const std::string id = mine.id;
    // The whole gathered amount leaves the mine, also the part that another one takes. With 1000
    // left, half the time gone and a share of 0.3, the miner's goods are 350 and 500 stay behind.
    mine.left -= mine.gathered(world.now());
    mine.miner = 0;
    recallTeam(world, miner, team);
    const bool summoned = mine.goes > 0;
    // Less than one unit counts as empty. A summoned mine whose time ran out under a working team
    // is removed here, since the timer of summonMines spares it, and nothing replaces it.
    if (mine.left < 1 || (summoned && mine.goes <= world.now())) {
        minesOf(world, spot.block).erase(spot.position);
        if (!summoned) renewLater(world, spot.block);
    }
    if (!goods.empty()) {
        Value gained = goods[0];
        // Read before the bonus is applied, so that the report can name both parts: 350 raised to
        // 385 is told as 350 with 35 extra.
        const double amount = gained[2].num();
        gained.set(2, std::floor(changed(Measure::GatheredGoods, amount, bonuses)));
        sendRewards(world, miner, goods);
        report(world, miner, id, amount, gained[2].num() - amount);
        countGathered(world, miner, gained);
    }
    tellVisitors(world, spot.block);
}

// `count` is the total for all the alliance's blocks, not for each. They are filled one after the
// other: with 5 to place and 3 positions free in the first block, 2 go to the next. What finds no
// free position is dropped.
void summonMines(World& world, std::int64_t alliance, double count, double seconds) {
    const double end = world.now() + seconds;
    for (const auto& [id, record] : worldMap(world).blocks.entries()) {
        // Alliance 0 would match land that nobody holds, so it gets nothing.
        if (alliance == 0 || holderOf(record) != alliance) continue;
        const std::string block = id.toText();
        for (int position = freePosition(world, block); count >= 1 && position != 0; --count) {
            Mine mine = newMine(world, block, world.random);
            mine.goes = end;
            minesOf(world, block)[position] = mine;
            position = freePosition(world, block);
        }
        world.time.at(end, [&world, block] {
            // Only free mines whose own time is over go. Those being worked wait for endMining,
            // and those of a later summons have a later `goes`.
            std::erase_if(minesOf(world, block), [&](const auto& entry) {
                const Mine& mine = entry.second;
                return mine.miner == 0 && mine.goes > 0 && mine.goes <= world.now();
            });
            tellVisitors(world, block);
        });
        tellVisitors(world, block);
        if (count < 1) return;
    }
}

// --- who looks

Value blockInside(World& world, const Player& player, const std::string& block) {
    Value record = Value::map({{"id", block}, {"type", "block"}, {"status", 0}});
    record.merge(seenBy(player, worldMap(world).at(block)));
    Value mines = Value::list();
    // Looking into a block for the first time also creates its mines, through minesOf.
    for (const auto& [position, mine] : minesOf(world, block))
        mines.push(recordOf(world, block, position, mine));
    record.set("wild_mine_data", mines);
    return record;
}

// The block is put together anew for each visitor, because seenBy depends on who looks. Call it
// after the change is complete, as the push carries the state of that moment.
void tellVisitors(World& world, const std::string& block) {
    for (const auto& [id, player] : world.players())
        if (player->part<BlockVisit>().block == block)
            world.push(*player, "Wild__block_data__s2c",
                       Value::map({{"wild_block_data", blockInside(world, *player, block)}}));
}

}  // namespace dev
