// Inside a block of the map: gathering at its mines, and driving others away from them.
#include "devserver/handlers/api.h"
#include "devserver/handlers/map/strongholds.h"
#include "devserver/handlers/push.h"
#include "devserver/world/battle/battles.h"
#include "devserver/world/battle/fight_reports.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/map/mines.h"
#include "devserver/world/map/world_map.h"

namespace dev {

namespace {

// Lets players look into a block, gather at its mines and fight over them. The refusalTo functions
// give a reason as text, empty when the action is allowed, and serve both the client's question
// beforehand and the action itself. A mine is addressed by its block and position, and is looked
// up anew where needed because gathering may use it up. An attack runs from the checks through the
// fight to the plunder, the change of miner and a report for both sides.
constexpr int REFUSED = 401;

// The position arrives as text, so it passes through a Value to become a number.
MineSpot spotOf(const Value& args) {
    return {args.text("block_id"), static_cast<int>(Value(args.text("position")).integer())};
}

// Why the player cannot gather or fight there; "" when he can.
std::string refusalToMine(World& world, const Value& args) {
    const Mine* mine = mineAt(world, spotOf(args));
    if (!mine) return "该矿已经采空";
    return mine->miner == 0 ? "" : "该矿已有人在采集";
}

std::string refusalToAttack(World& world, const Player& player, const Value& args) {
    const Mine* mine = mineAt(world, spotOf(args));
    // A mine that is gone and one without a miner come to the same answer, that the miner has
    // left.
    const Player* miner = mine ? world.player(mine->miner) : nullptr;
    if (!miner) return "采集者已经离开";
    // Two players without an alliance both have 0 there and must not count as allies, hence the
    // first test.
    const bool ally = player.alliance() != 0 && miner->alliance() == player.alliance();
    return miner == &player || ally ? "不能攻击同门" : "";
}

}  // namespace

void push::wild_enter_block(World& world, Player& player, const Value& body) {
    const std::string block = body.text("block_id");
    if (!isOnMap(block)) return pushError(world, player, "4002", "找不到该地块");
    // Remembers which block the player is looking into; wild_leave_block() ends the visit.
    player.part<BlockVisit>().block = block;
    world.push(player, "Wild__block_data__s2c",
               Value::map({{"wild_block_data", blockInside(world, player, block)}}));
}

void push::wild_leave_block(World&, Player& player, const Value& body) {
    BlockVisit& visit = player.part<BlockVisit>();
    // The id is compared because the player may be in another block by now: entering A, then B,
    // and leaving A afterwards keeps the visit to B.
    if (visit.block == body.text("block_id")) visit.block.clear();
}

void push::wild_start_mining(World& world, Player& player, const Value& body) {
    const std::int64_t team = body.integer("team_index");
    std::string refusal = refusalToMine(world, body);
    // The mine is judged before the team, so a spent or occupied mine is the reason given even if
    // the team is busy as well.
    if (refusal.empty() && !idleTeam(player, team)) refusal = "队伍不可用";
    if (!refusal.empty()) return pushError(world, player, "4003", refusal);
    startMining(world, spotOf(body), player, static_cast<int>(team));
}

void push::wild_stop_mining(World& world, Player& player, const Value& body) {
    const Mine* mine = mineAt(world, spotOf(body));
    // Just the player's own gathering can be stopped; otherwise the request passes without an
    // answer.
    if (mine && mine->miner == player.id) endMining(world, spotOf(body));
}

// Tells in advance whether an action would be refused and changes nothing. The team isn't looked
// at here, so the action itself can still fail for want of an idle one.
Answer api::wild_block_action_check(World& world, Player& player, const Value& args) {
    const std::string action = args.text("action");
    std::string refusal;
    if (action == "start_mining")
        refusal = refusalToMine(world, args);
    else if (action == "attack_miner")
        refusal = refusalToAttack(world, player, args);
    else if (action == "block_building" || action == "join_building" || action == "join_temple")
        refusal = refusalOfPlace(world, player, args);
    else
        return wrongArguments();
    return refusal.empty() ? Answer() : refuse(REFUSED, refusal);
}

// The winner takes the place and a part of what was gathered.
Answer api::attack_miner(World& world, Player& player, const Value& args) {
    const std::int64_t number = args.integer("team_index");
    const Team* team = idleTeam(player, number);
    if (!team) return refuse(REFUSED, "队伍不可用");
    // An empty refusal also means that the mine exists and its miner is known, which the two
    // dereferences below rely on.
    if (const std::string refusal = refusalToAttack(world, player, args); !refusal.empty())
        return refuse(REFUSED, refusal);

    const MineSpot spot = spotOf(args);
    const Mine& mine = *mineAt(world, spot);
    Player& miner = *world.player(mine.miner);
    Fighters attackers = fightersOf(world, player, team->cards, SCOPE::EVERYWHERE);
    Fighters defenders = fightersOf(world, miner, teamOf(miner, mine.team)->cards, SCOPE::GATHERING);
    Value battle = fight(world, attackers, defenders);
    const bool won = battle["win"].boolean();
    const FightReport report{.attackers = sideOf(world, attackers, &player, won),
                             .defenders = sideOf(world, defenders, &miner, !won),
                             .attacker = &player,
                             .record = keepBattles(world, Value::list({battle}))};
    Value plunder;
    // The leader counts from 1 and the cards from 0: leader 3 is cards[2]. A leader of 0 would
    // give -1, so it is raised to the first card.
    battle.set("leader_id", team->cards[std::max(0, team->leader - 1)]);
    if (won) {
        const double share = plunderOf(world, miner);
        // Has to come before endMining(), as the goods are worked out from the mine while the
        // loser still gathers there. The same share goes to both calls.
        plunder = gatheredGoods(world, mine, share);
        endMining(world, spot, share);
        give(world, player, plunder);
        battle.set("rewards", plunder);
        // The mine may be gone once the loser's gathering has ended, so it is looked up again
        // before the winner's team moves in.
        if (mineAt(world, spot)) startMining(world, spot, player, static_cast<int>(number));
    }
    // The attacker's report carries the plunder, which is empty after a defeat. The defender's is
    // sent without it.
    sendFightReport(world, player, report, true, plunder);
    sendFightReport(world, miner, report, false);
    return battle;
}

}  // namespace dev
