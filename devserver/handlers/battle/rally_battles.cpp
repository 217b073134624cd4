// The battles of rallies: who fights, and what those who watch are told round by round.
#include "devserver/handlers/battle/rally_battles.h"

#include <cmath>
#include <set>

#include "devserver/handlers/push.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/alliance/gifts.h"
#include "devserver/world/battle/battles.h"
#include "devserver/world/battle/fight_reports.h"
#include "devserver/world/battle/rally_battle.h"
#include "devserver/world/battle/seals.h"
#include "devserver/world/battle/sieges.h"
#include "devserver/world/chronicle.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/goods/rewards.h"
#include "devserver/world/map/temples.h"
#include "devserver/world/players/tasks.h"
#include "engine/codec/json.h"

namespace dev {

namespace {

using app::rules::Scope;

// Builds the two sides of a rally's battle, plays it out on the world's clock and hands the result
// to the `ended` callback of whoever started it. Battles for places and kings run round by round
// in `byId`, each round setting the timer for the next and going to all watchers. Those against a
// temple's guardians are fought in one go after a delay, with just their id in `unseen`. Removing
// the id from either stops the battle: a timer that finds nothing does nothing, and `ended` isn't
// called. Reports go out before `ended`.
constexpr double FIRST_ROUND = 8;  // after the start, so that people can come
constexpr int FEWEST_DEFENDERS = 4, MOST_DEFENDERS = 15;

struct Fight {
    std::vector<Value> attackers, defenders;  // all who came, also those who have fallen
    Value rally;
};

// One battle in progress. `ended` is called once, after the last round.
struct Running : Fight {
    RallyBattle battle;
    std::function<void(bool won)> ended;
    // True while no round is scheduled because nobody has looked yet.
    bool waits = false;
    std::set<std::int64_t> watchers = {};
};

struct RallyBattles {
    // Shared pointers, so that the last round can take its battle out of the map and still use it
    // for the reports.
    std::map<std::string, std::shared_ptr<Running>> byId;
    std::set<std::string> unseen;  // those against a temple's guardians
};

std::vector<std::string> cardIds(const Value& cards) {
    std::vector<std::string> ids;
    for (const Value& card : cards.items()) ids.push_back(card.text("cid"));
    return ids;
}

// `errand`: see fightersOf.
void addTeam(World& world, std::vector<Value>& camp, Player& player, const Value& cards, Scope errand) {
    // The errand decides the side: whoever comes with the rally scope attacks, all others defend.
    const bool attacks = (errand & SCOPE::RALLY) != 0;
    for (const Value& fighter : fightersOf(world, player, cardIds(cards), errand))
        camp.push_back(RallyBattle::makeFighter(world, fighter, player.status.text("nickname"), attacks));
}

// The monsters that a seal holds or a temple has for its guard.
Value guardsOf(World& world, const Value& aim) {
    if (aim.integer("aim_type") == TEAM_EVENT::SEAL_2)
        return world.table("seal")[aim.text("aim_id")]["enemy_id"];
    Value guards = Value::list();
    const std::string boss = world.table("temple")[aim.text("aim_id")].text("boss", "310801");
    // Splits at the commas: for "11,12" it takes "11" from 0, goes on at 3 with "12", and ends
    // since no further comma puts `from` past the end.
    for (std::size_t from = 0; from < boss.size(); from = std::min(boss.find(',', from), boss.size()) + 1)
        guards.push(boss.substr(from, boss.find(',', from) - from));
    return guards;
}

// The owner's teams, and as many of the place's guards as it takes to stand against the attackers.
std::vector<Value> defendersOf(World& world, const Value& aim, std::size_t attackers) {
    std::vector<Value> camp;
    // The garrison comes first, and if it has any fighters they stand alone.
    for (const Guard& guard : garrisonOf(world, aim.text("aim_id")).guards)
        if (Player* player = world.player(guard.player))
            addTeam(world, camp, *player, teamCards(*player, guard.team), SCOPE::GARRISON);
    if (!camp.empty()) return camp;
    // Without a garrison the first team of each member of the owning alliance defends. Places
    // without an owner go straight on to the guards.
    for (Player* player : membersOf(world, aim["owner"].integer("id")))
        if (aim["owner"].integer("id") != 0)
            addTeam(world, camp, *player, teamCards(*player, 1), SCOPE::GARRISON);
    const bool single =
        aim.integer("aim_type") == TEAM_EVENT::SEAL_2;  // a king has its few followers and no more
    // Counted in fighters: 2 attackers meet at least 4 defenders, 10 meet 10, and 40 meet 15. For
    // a king, 1 is enough to let its group in once.
    const std::size_t wanted =
        single ? 1 : std::clamp<std::size_t>(attackers, FEWEST_DEFENDERS, MOST_DEFENDERS);
    const Value guards = guardsOf(world, aim);
    // The group is added as a whole until there are enough, so the number may be exceeded: groups
    // of 3 make 6 where 4 are wanted. An empty list of guards would never fill the camp and is
    // ruled out.
    while (camp.size() < wanted && !guards.empty())
        for (const Value& guard : enemyFighters(world, guards))
            camp.push_back(RallyBattle::makeFighter(world, guard, guard.text("name"), false));
    return camp;
}

std::vector<Value> attackersOf(World& world, const Value& rally) {
    const Value& aim = rally["aim_info"];
    // The bonuses against monsters count only if no player can stand on the other side: no owner
    // and no garrison.
    const bool monsters =
        aim["owner"].integer("id") == 0 && garrisonOf(world, aim.text("aim_id")).guards.empty();
    std::vector<Value> camp;
    for (const Value& member : rally["members"].items())
        if (Player* player = world.player(member["usr"].integer("uid")))
            addTeam(world, camp, *player, member["cards"],
                    SCOPE::RALLY | (monsters ? SCOPE::MONSTERS : SCOPE::EVERYWHERE));
    return camp;
}

Value leaderRecord(World& world, const Player& player) {
    const Value alliance = allianceOf(world, player.alliance());
    return Value::map({{"role_name", player.status["nickname"]},
                       {"role_avatar", player.status["avatar"]},
                       {"role_frame", player.status["icon_frame"]},
                       {"guild_short_name", alliance["short_name"]},
                       {"guild_id", player.alliance()}});
}

Value leadersOf(World& world, const Value& rally) {
    Value leaders = Value::map();
    if (const Player* player = world.player(rally["members"][0]["usr"].integer("uid")))
        leaders.set("atk", leaderRecord(world, *player));
    const std::int64_t owner = rally["aim_info"]["owner"].integer("id");
    // The first of the owner's members stands for the whole defence; without an owner there is no
    // `def`.
    const std::vector<Player*> members = owner != 0 ? membersOf(world, owner) : std::vector<Player*>();
    if (!members.empty()) leaders.set("def", leaderRecord(world, *members.front()));
    return leaders;
}

Value teamsIn(const Value& rally, const Player& player) {
    Value teams = Value::list();
    for (const Value& member : rally["members"].items())
        if (member["usr"].integer("uid") == player.id) teams.push(member["cards"]);
    return teams;
}

// --- reports

std::vector<Value> fightersOf(const std::vector<Value>& camp, const Player& owner) {
    std::vector<Value> own;
    for (const Value& fighter : camp)
        if (fighter.integer("owner") == owner.id) own.push_back(fighter);
    return own;
}

// Each player once, however many teams came; none for monsters.
std::vector<Player*> playersIn(const World& world, const std::vector<Value>& camp) {
    std::vector<Player*> players;
    for (const Value& fighter : camp) {
        Player* player = world.player(fighter.integer("owner"));
        if (player && std::ranges::count(players, player) == 0) players.push_back(player);
    }
    return players;
}

Value rewardOf(World& world, const Value& aim) {
    if (aim.integer("aim_type") != TEAM_EVENT::SEAL_2) return {};  // the place itself is the prize
    return world.table("seal")[aim.text("aim_id")]["show_reward"];
}

// A king that has been defeated counts for all who came, and brings a gift to the whole alliance.
void celebrateKing(World& world, const Value& rally, const std::vector<Value>& attackers) {
    constexpr int king = 2;
    const Value& seal = world.table("seal")[rally["aim_info"].text("aim_id")];
    // Not every seal counts, only those whose type is that of a king.
    if (rally["aim_info"].integer("aim_type") != TEAM_EVENT::SEAL_2 || seal.integer("type") != king) return;
    for (Player* victor : playersIn(world, attackers)) countDeed(*victor, Deed::DefeatKing);
    if (const Player* leader = world.player(rally["members"][0]["usr"].integer("uid"))) {
        countFeat(world, Feat::DEFEAT_KING, leader->alliance(), seal.integer("level"));
        presentGifts(world, *leader, seal.text("level"));
    }
}

// Everybody who fought reads how it went; the winners get what the place holds.
void sendReports(World& world, const Fight& one, bool won, FightReport report = {}) {
    // Both camps tire, whoever won.
    for (const auto* camp : {&one.attackers, &one.defenders}) tire(world, *camp);
    const std::vector<Player*> attackers = playersIn(world, one.attackers),
                               defenders = playersIn(world, one.defenders);
    Player* leader = world.player(one.rally["members"][0]["usr"].integer("uid"));
    report.attacker = leader;
    report.monsters = defenders.empty();
    report.defenders = sideOf(world, one.defenders, defenders.empty() ? nullptr : defenders.front(), !won);
    if (const Value& aim = one.rally["aim_info"]; aim.integer("aim_type") == TEAM_EVENT::SEAL_2)
        showSealLevel(report.defenders, world.table("seal")[aim.text("aim_id")]);
    const Value reward = won ? rewardOf(world, one.rally["aim_info"]) : Value();
    for (Player* player : attackers) {
        // Attackers each get a report with their own fighters against the whole defence. For the
        // defenders below it is the reverse, so the same report is filled anew on both sides.
        report.attackers = sideOf(world, fightersOf(one.attackers, *player), player, won);
        // Rewards go to the attackers alone; a successful defence brings only the report.
        if (!reward.empty()) sendRewards(world, *player, reward);
        sendFightReport(world, *player, report, true, reward);
    }
    report.attackers = sideOf(world, one.attackers, leader, won);
    for (Player* player : defenders) {
        report.defenders = sideOf(world, fightersOf(one.defenders, *player), player, !won);
        sendFightReport(world, *player, report, false);
    }
}

void fightOn(World& world, const std::string& id, double seconds) {
    world.time.at(world.now() + seconds, [&world, id] {
        auto& running = world.part<RallyBattles>().byId;
        const auto found = running.find(id);
        // The battle was stopped while this round was waiting.
        if (found == running.end()) return;
        // Holds the battle beyond the `erase` below.
        const std::shared_ptr<Running> one = found->second;
        Value message = one->battle.fightRound();
        message.set("battle_id", id);
        for (std::int64_t watcher : one->watchers)
            if (const Player* player = world.player(watcher))
                world.push(*player, "Battle__sync_info__s2c", message);
        // The next round waits for as long as the client needs to show this one.
        if (!one->battle.over()) return fightOn(world, id, one->battle.secondsToShow());
        // Out of the map before the reports and `ended`, so that nobody can open a battle that is
        // over.
        running.erase(found);
        sendReports(world, *one, one->battle.attackersWon());
        if (one->battle.attackersWon()) celebrateKing(world, one->rally, one->attackers);
        one->ended(one->battle.attackersWon());
    });
}

// --- guardians

// The row of "temple_fight" whose monsters wander in a slot of the temple, "" for none.
std::string guardianOf(World& world, const Value& aim) {
    const auto& slots = templeAt(world, aim.text("aim_id")).slots;
    // Slots count from 1. A 0 becomes -1, which as an unsigned number is larger than any size and
    // so gives "".
    const auto slot = static_cast<std::size_t>(Value(aim.text("sub_id")).integer() - 1);
    return slot < slots.size() ? std::to_string(slots[slot].config) : "";
}

std::vector<Value> everybody(const std::vector<Fighters>& groups) {
    std::vector<Value> all;
    for (const Fighters& group : groups) all.insert(all.end(), group.begin(), group.end());
    return all;
}

// They come in waves, and one team after the other meets them. Nobody sees it, so the reports bring it.
void fightGuardians(World& world, const Value& rally, const std::function<void(bool won)>& ended) {
    constexpr double TAKES = 10;
    const std::string id = rally.text("battle_id");
    world.part<RallyBattles>().unseen.insert(id);
    world.time.at(world.now() + TAKES, [&world, rally, ended, id] {
        // Taking the id out also tells whether it was still there; `stopRallyBattle` removes it to
        // call the fight off.
        if (world.part<RallyBattles>().unseen.erase(id) == 0) return;  // it was stopped
        // Looked up when the fight takes place, not when the teams set out.
        const std::string guardian = guardianOf(world, rally["aim_info"]);
        std::vector<Fighters> teams, waves;
        for (const Value& member : rally["members"].items())
            if (Player* player = world.player(member["usr"].integer("uid")))
                teams.push_back(fightersOf(world, *player, cardIds(member["cards"]), SCOPE::MONSTERS));
        for (const Value& wave : world.table("temple_fight")[guardian]["enemy"].items())
            waves.push_back(enemyFighters(world, wave));
        // No monsters to meet is a victory, without reports or experience.
        if (waves.empty()) return ended(true);
        Value battles = Value::list();
        const bool won = fightWaves(world, teams, waves, [&](const Value& battle) { battles.push(battle); });
        const double experience = world.table("temple_fight")[guardian].num("exp");
        for (const Fighters& team : teams)
            if (won) teach(world, team, experience);
        // Sent before `ended`, which may remove the monsters and sends the teams home.
        sendReports(world, {everybody(teams), everybody(waves), rally}, won,
                    {.record = keepBattles(world, battles), .guardian = guardian});
        ended(won);
    });
}

}  // namespace

// `ended` may be called before this returns, so callers must have finished their preparations. The
// battle id is set on the rally passed in, and `gathered` reads it from its own afterwards.
void startRallyBattle(World& world, Value rally, std::function<void(bool won)> ended, bool waits) {
    // An id that the rally already has is kept.
    if (rally.text("battle_id").empty()) rally.set("battle_id", std::to_string(world.newId()));
    if (attacksMonster(rally["aim_info"])) return fightGuardians(world, rally, ended);
    std::vector<Value> attackers = attackersOf(world, rally);
    std::vector<Value> defenders = defendersOf(world, rally["aim_info"], attackers.size());
    // Without attackers the rally is lost, even if nobody defends; without defenders alone it is
    // won.
    if (attackers.empty() || defenders.empty()) return ended(!attackers.empty());
    const std::string id = rally.text("battle_id");
    world.part<RallyBattles>().byId[id] = std::make_shared<Running>(
        Running{{attackers, defenders, rally}, {world, attackers, defenders}, std::move(ended), waits});
    if (!waits) fightOn(world, id, FIRST_ROUND);
}

// Looks in both places, as the caller doesn't know which kind of battle it was. An unknown or
// empty id changes nothing.
void stopRallyBattle(World& world, const std::string& battle) {
    world.part<RallyBattles>().byId.erase(battle);
    world.part<RallyBattles>().unseen.erase(battle);
}

void push::battle_team_list(World& world, Player& player, const Value& body) {
    const std::string id = body.text("battle_id");
    const auto& running = world.part<RallyBattles>().byId;
    const auto found = running.find(id);
    if (found == running.end()) return pushError(world, player, "3021", "战斗已经结束");
    Running& one = *found->second;
    // From now on the player gets every round. A set, so opening the battle twice doesn't double
    // the messages.
    one.watchers.insert(player.id);
    Value lineUp = one.battle.lineUp();
    lineUp.set("battle_id", id);
    // This and the teams travel as JSON text inside the message, not as nested values.
    lineUp.set("leader_info", eng::writeJson(leadersOf(world, one.rally)));
    lineUp.set("teams_input", eng::writeJson(teamsIn(one.rally, player)));
    world.push(player, "Battle__team_list__s2c", lineUp);
    // The first to look starts a waiting battle. The flag is cleared in the same step, or each
    // further watcher would start another chain of rounds.
    if (std::exchange(one.waits, false)) fightOn(world, id, FIRST_ROUND);
}

}  // namespace dev
