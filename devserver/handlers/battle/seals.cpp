// Seal monsters: five places near the town, which are filled anew when the player asks.
#include <algorithm>
#include <cmath>

#include "app/rules/building_kinds.h"
#include "app/rules/currencies.h"
#include "devserver/handlers/api.h"
#include "devserver/world/battle/battles.h"
#include "devserver/world/battle/fight_reports.h"
#include "devserver/world/battle/seals.h"
#include "devserver/world/chronicle.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/bonuses.h"
#include "devserver/world/players/characters.h"
#include "devserver/world/players/status.h"
#include "devserver/world/players/tasks.h"
#include "devserver/world/town/buildings.h"

namespace dev {

namespace {

// Draws monsters for the player's seal places by the level of the main building, and fights the
// ordinary ones. Listing refills the places only when that level has passed the one stored at the
// last filling, while a refresh draws again at once. Both work on the player's `Seals` part, from
// which a battle takes the monster's id. A won battle empties its place, which stays empty until
// the next filling.
constexpr int ORDINARY = 1, BOSS = 2, BOSS_IN = 5;
const char* const RESOURCE_PACK = "701";

std::int64_t levelFor(const Player& player) {
    return std::clamp<std::int64_t>(levelOf(player, app::buildings::KIND_MAIN), 1, 25);
}

std::string anyOf(World& world, std::int64_t type, std::int64_t from, std::int64_t to) {
    const Table& seals = world.table("seal");
    std::vector<std::string> fitting;
    for (const std::string& id : seals.keys())
        if (seals[id].integer("type") == type && seals[id].integer("level") >= from &&
            seals[id].integer("level") <= to)
            fitting.push_back(id);
    // With nothing fitting the place gets an empty id, which the list shows as 0.
    if (fitting.empty()) return "";
    return fitting[world.random.range(0, std::ssize(fitting) - 1)];
}

// Some are easy, the second place holds the strongest that the player may meet, and the first one sometimes a
// boss, which stays while the player's rally against it lasts.
void fill(World& world, Player& player, Seals& seals) {
    const std::int64_t level = levelFor(player);
    // Level 7 draws from levels 4 to 7, level 1 only from level 1. The second place is drawn again
    // below.
    for (std::string& place : seals.places) place = anyOf(world, ORDINARY, (level + 1) / 2, level);
    seals.places[1] = anyOf(world, ORDINARY, level, level);
    if (world.random.range(1, BOSS_IN) == 1) {
        // The boss's level is capped twice: level 13 allows up to 1 + 13 / 6 = 3, but if the
        // strongest open one has level 2, only levels 1 and 2 are drawn.
        const Value& strongest = world.table("seal")[std::to_string(strongestOpen(world, Opens::KING))];
        seals.places[0] = anyOf(world, BOSS, 1, std::min(1 + level / 6, strongest.integer("level")));
    }
    // Must come after the draw, so that the rally's target replaces whatever the first place has
    // just received; otherwise a refresh would take the boss away during the rally.
    for (int number = 1; number <= MOST_TEAMS; ++number)
        if (const Team& team = *teamOf(player, number);
            team.status == TEAM_STATUS::GA_HEJI && team.event == TEAM_EVENT::SEAL_2)
            seals.places[0] = team.target["aim_info"].text("aim_id");
    seals.level = static_cast<double>(level);
}

Value listOf(World& world, const Player& player, const Seals& seals) {
    Value places = Value::list();
    // An empty place is sent as 0 and not left out, because a battle names its place by position.
    for (const std::string& id : seals.places) places.push(id.empty() ? Value(0) : Value(id));
    const std::int64_t level = levelFor(player);
    return Value::map({{"seal_id_list", places},
                       {"next_seal_lv", level + 1},
                       {"next_seal_refresh", 0}});  // they grow with the town, not with time
}

}  // namespace

Answer api::seals_list(World& world, Player& player, const Value&) {
    Seals& seals = player.part<Seals>();
    // Since levelFor stops at 25, places filled at that level are no longer refilled by listing
    // them, only by a refresh.
    if (seals.level < static_cast<double>(levelFor(player))) fill(world, player, seals);
    return listOf(world, player, seals);
}

Answer api::refresh_seal_enemy(World& world, Player& player, const Value&) {
    Seals& seals = player.part<Seals>();
    fill(world, player, seals);
    return listOf(world, player, seals);
}

Answer api::seal_battle(World& world, Player& player, const Value& args) {
    Seals& seals = player.part<Seals>();
    const std::int64_t place = args.integer("seal_index");
    const Team* team = idleTeam(player, args.integer("team_index"));
    if (place < 1 || place > std::ssize(seals.places)) return wrongArguments();
    if (!team) return refuse(301, "队伍不可用");
    // A reference into the player's places, so that clearing it after a win empties the place
    // itself.
    std::string& id = seals.places[place - 1];
    const Value& seal = world.table("seal")[id];
    // A boss in the first place is turned away here as well, by its type.
    if (!seal.isMap() || seal.integer("type") != ORDINARY) return refuse(330, "妖怪已经离开");
    statusOf(world, player);  // what has recovered until now counts
    const double cost = sealCost(world, player, *team, id);
    // The last check that can refuse. From here on the stamina is spent, whether the battle is won
    // or lost.
    if (!pay(world, player, listOf(Goods::Currency, app::rules::STAMINA, cost)))
        return refuse(331, "体力不足");

    Fighters own = fightersOf(world, player, team->cards, SCOPE::MONSTERS),
             foes = enemyFighters(world, seal["enemy_id"]);
    Value battle = fight(world, own, foes);
    tire(world, own);
    // `leader` counts from 1, so leader 2 is cards[1].
    battle.set("leader_id", team->cards[team->leader - 1]);
    const bool won = battle["win"].boolean();
    if (won) teach(world, own, seal.num("reward_exp"));
    FightReport report{.attackers = sideOf(world, own, &player, won),
                       .defenders = sideOf(world, foes, nullptr, !won),
                       .attacker = &player,
                       .monsters = true};
    showSealLevel(report.defenders, seal);
    // Cloned, because the packs pushed below would otherwise be added to the table's own row.
    Value rewards = won ? seal["show_reward"].clone() : Value::list();
    // Counting starts at 0, so packs come only from the team's bonuses.
    const double packs = changed(Measure::SealPacks, 0, teamBonuses(world, player, team->cards));
    if (won && packs > 0) rewards.push(listOf(Goods::Item, RESOURCE_PACK, packs)[0]);
    battle.set("rewards", rewards);
    // Sent before the return for a lost battle, so that defeats are reported too, with an empty
    // list of rewards.
    sendFightReport(world, player, report, true, battle["rewards"]);
    if (!won) return battle;
    give(world, player, battle["rewards"]);
    countDeed(player, Deed::DefeatMonster);
    countFeat(world, Feat::DEFEAT_MONSTER, player.alliance());
    countDeed(player, Deed::DefeatMonsterOfLevel, 1, seal.text("level"));
    updateTaskRedDots(world, player);
    id.clear();
    return battle;
}

}  // namespace dev
