// Rallies: an alliance's members gather their teams on one target.
#include "devserver/handlers/battle/rallies.h"

#include "app/rules/common_rows.h"
#include "devserver/handlers/api.h"
#include "devserver/handlers/battle/rally_battles.h"
#include "devserver/handlers/push.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/battle/seals.h"
#include "devserver/world/battle/sieges.h"
#include "devserver/world/map/place_letters.h"
#include "devserver/world/map/strongholds.h"
#include "devserver/world/map/temples.h"
#include "devserver/world/map/warnings.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/players/accounts.h"
#include "devserver/world/players/bonuses.h"
#include "devserver/world/players/characters.h"
#include "devserver/world/players/red_dots.h"
#include "devserver/world/players/status.h"
#include "engine/base/errors.h"

namespace dev {

namespace {

// Keeps all rallies of the world in one map and leads each from the call through the gathering and
// the battle to the way home. A player's call stores the rally, sends the leader's team and sets a
// timer; until it runs out, others may join or leave. Then `gathered` checks the target again and
// starts the battle, and `fought` settles the result. `endRally` is the other way out, for a
// cancelled rally or a target that is gone. Every change is pushed to those who can see the rally.
// The first member is its leader throughout, so code that removes members must spare index 0.
constexpr int LONGEST_STEP = 5;

struct Rallies {
    Value byId = Value::map();  // `ga_info` by `ga_id`
    // Set once the rallies from the seed have been added, so that this happens a single time.
    bool seeded = false;
};

// Declared ahead: it calls `addSeeded`, which needs functions that themselves use the map.
Value& rallies(World& world);

std::int64_t leaderOf(const Value& rally) { return rally["members"][0]["usr"].integer("uid"); }

bool takesPart(const Value& rally, const Player& player) {
    return std::ranges::any_of(rally["members"].items(), [&](const Value& member) {
        return member["usr"].integer("uid") == player.id;
    });
}

// An alliance sees its own rallies, and everybody those with a team of theirs.
bool visible(World& world, const Player& player, const Value& rally) {
    const Player* leader = world.player(leaderOf(rally));
    // Alliance 0 means none, so two players without an alliance don't count as allies.
    return takesPart(rally, player) ||
           (leader && player.alliance() != 0 && leader->alliance() == player.alliance());
}

// The target with those who hold it. A monster beside a place is nobody's.
Value aimOf(World& world, const Value& wish) {
    // A copy, so that adding the owner doesn't alter the request it came from.
    Value aim = wish.clone();
    const Value& place = worldMap(world).at(aim.text("aim_id"));
    // The owner is noted as of now; `isStillThere` compares it with the holder when the gathering
    // ends. Without a holder there is no `owner`, which reads as 0.
    const std::int64_t holder = attacksMonster(aim) ? 0 : holderOf(place);
    if (holder != 0)
        aim.set("owner", Value::map({{"id", holder}, {"short_name", place["guild_short_name"]}}));
    return aim;
}

// The dot at the list of rallies: one gathers without the player. Those against monsters aren't in the list.
void updateRedDot(World& world, Player& player) {
    const Value all = rallies(world);
    const bool waits = std::ranges::any_of(all.entries(), [&](const auto& entry) {
        const Value& rally = entry.value;
        return !attacksMonster(rally["aim_info"]) && rally.text("battle_id").empty() &&
               !takesPart(rally, player) && visible(world, player, rally);
    });
    setRedDot(world, player, "guild_ga", waits ? 1 : 0);
}

// Tells of a change to all who see the rally.
void tell(World& world, const Value& rally, std::string_view message, const Value& body) {
    // Who sees the rally is decided by its present members, so change the list first and tell
    // afterwards. Each red dot is worked out anew as well.
    for (const auto& [id, player] : world.players()) {
        if (!visible(world, *player, rally)) continue;
        world.push(*player, message, body);
        updateRedDot(world, *player);
    }
}

// None both for a rally that doesn't exist and for one the player may not see; callers needn't
// tell them apart.
Value findRally(World& world, const Player& player, const Value& body) {
    const Value rally = rallies(world)[body.text("ga_id")];
    return rally.isMap() && visible(world, player, rally) ? rally : Value();
}

// How many characters gather at a player's call.
double mostCards(World& world, Player& leader) {
    constexpr double FEWEST = 12;  // as the first level of its building says
    // A bonus that comes to 8 still gives 12, one of 30 gives 30.
    return std::max(FEWEST, changed(world, leader, Measure::RallyCharacters, 0));
}

// The player's id together with `team_index` leads back to the real team, which is how teams are
// later sent home or charged stamina.
Value memberOf(World& world, Player& player, std::int64_t team) {
    return Value::map({{"usr", userOf(world, player)},
                       {"cards", teamCards(player, team)},
                       {"team_index", team},
                       {"area_id", player.status["area"]}});
}

// Against a monster it is the teams that count.
bool hasRoom(World& world, const Value& rally, std::size_t cards) {
    if (attacksMonster(rally["aim_info"]))
        return std::ssize(rally["members"].items()) <
               world.table("role_common")[app::rules::ROLE_COMMON::MOST_TEAMS]["common"][0].integer();
    // `cards` begins with the newcomer's and grows by those already there: with a limit of 12 and
    // 10 present, a team of 2 fits and one of 3 doesn't.
    for (const Value& member : rally["members"].items()) cards += member["cards"].size();
    return cards <= static_cast<std::size_t>(rally.integer("limit_card_num"));
}

void sendHome(World& world, const Value& member) {
    Player* player = world.player(member["usr"].integer("uid"));
    // A member whose player or team can't be found is passed over.
    if (Team* team = player ? teamOf(*player, member.integer("team_index")) : nullptr)
        recallTeam(world, *player, *team);
}

// The numbers go to the client as `can_type`.
enum class End { Cancelled = 0, Conditions = 1 };

// Also in the middle of its battle.
void endRally(World& world, const Value& rally, End reason) {
    // Stopped first, so that no later round can report a result for a rally that is gone.
    stopRallyBattle(world, rally.text("battle_id"));
    const Value id = rally["ga_id"];
    // Erased before the telling, because `tell` counts the remaining rallies for each red dot.
    rallies(world).erase(id.text());
    tell(world, rally, "Ga__cancel__s2c",
         Value::map({{"ga_id", id}, {"can_type", static_cast<int>(reason)}}));
    endWarning(world, rally);
    liftSiege(world, rally);
    for (const Value& member : rally["members"].items()) sendHome(world, member);
}

// Also whoever has left hears it, who may not belong to the alliance.
void tellOfLeaving(World& world, const Value& rally, std::int64_t leaver) {
    const Value left = Value::map({{"ga_info", rally}});
    tell(world, rally, "Ga__leave__s2c", left);
    const Player* player = world.player(leaver);
    // Whoever still sees the rally has been told by the line above and must not hear it twice.
    if (player && !visible(world, *player, rally)) world.push(*player, "Ga__leave__s2c", left);
}

// Without the team that called the others together it is over.
void teamCalledBack(World& world, const Value& rally, std::int64_t player, std::int64_t team) {
    if (player == leaderOf(rally) && team == rally["members"][0].integer("team_index"))
        return endRally(world, rally, End::Cancelled);
    Value members = rally["members"];
    // Runs backwards, so that erasing doesn't move the entries still to be checked, and stops
    // before 0, the leader's place. Nothing writes the list back: this relies on a copied `Value`
    // sharing its contents with the rally.
    for (auto i = static_cast<int>(members.size()) - 1; i > 0; --i)
        if (members[i]["usr"].integer("uid") == player && members[i].integer("team_index") == team)
            members.erase(i);
    tellOfLeaving(world, rally, player);
}

// The team must exist, as its pointer isn't checked; callers take it from an idle team or a member
// of the rally. The callback keeps the player's id and team number, which is what `teamCalledBack`
// searches the members for.
void sendToRally(World& world, Player& player, std::int64_t team, int status, const Value& rally) {
    const Value& aim = rally["aim_info"];
    sendTeam(world, player, *teamOf(player, team), status, aim.integer("aim_type"), aim.text("aim_id"), rally,
             [&world, rally, id = player.id, team] { teamCalledBack(world, rally, id, team); });
}

void tellList(World& world, const Player& player) {
    Value list = Value::list();
    for (const auto& [id, rally] : rallies(world).entries())
        if (visible(world, player, rally)) list.push(rally);
    world.push(player, "Ga__sync_list__s2c", Value::map({{"ga_info_list", list}}));
}

// The rally that changed decides who gets a new list, even if it has just been erased: those who
// saw it need the list without it.
void tellLists(World& world, const Value& changed) {
    for (const auto& [id, player] : world.players())
        if (visible(world, *player, changed)) tellList(world, *player);
}

// A seal's king costs everybody stamina, once the fight begins.
bool isSeal(const Value& aim) { return aim.integer("aim_type") == TEAM_EVENT::SEAL_2; }

// Kings are looked up in the leader's own seals, not on the map of the world.
bool isThere(Player& leader, const std::string& king) {
    return std::ranges::count(leader.part<Seals>().places, king) > 0;
}

// A king may have left, and a place have changed hands, while everybody gathered.
bool isStillThere(World& world, Player& leader, const Value& aim) {
    const std::string id = aim.text("aim_id");
    if (isSeal(aim)) return isThere(leader, id);
    return attacksMonster(aim) ||
           (holderOf(worldMap(world).at(id)) == aim["owner"].integer("id") && !isProtected(world, id));
}

// A place is conquered for an alliance; a monster beside it is anybody's.
std::string refusalToBesiege(World& world, const Player& player, const std::string& place,
                             const std::string& slot) {
    if (!slot.empty() && !hasMonster(world, place, slot)) return "妖怪已经离开";
    // Asked before the holders are compared: a place that nobody holds and a player without an
    // alliance are both 0 and would pass for the player's own.
    if (slot.empty() && player.alliance() == 0) return "请先加入仙门";
    if (slot.empty() && holderOf(worldMap(world).at(place)) == player.alliance()) return "不能攻打本仙门";
    if (slot.empty() && isProtected(world, place)) return "该圣地正处于保护期";
    // One siege at a time for each place and slot, whoever leads it.
    return siegeOf(world, place, slot).isNone() ? "" : "该目标已有集结";
}

std::string refusalToRally(World& world, Player& player, const Value& aim) {
    const std::string id = aim.text("aim_id");
    if (!isSeal(aim)) return refusalToBesiege(world, player, id, aim.text("sub_id"));
    if (!isThere(player, id)) return "妖王已经离开";
    // Kings aren't besieged like places; the limit is one rally per leader and king.
    const bool called = std::ranges::any_of(rallies(world).entries(), [&](const auto& entry) {
        return leaderOf(entry.value) == player.id && isSeal(entry.value["aim_info"]) &&
               entry.value["aim_info"].text("aim_id") == id;
    });
    return called ? "你已对该目标发起集结" : "";
}

// Counts what the player's other teams will need once their rallies set out.
bool tooTired(World& world, Player& player, std::int64_t team, const Value& aim) {
    if (!isSeal(aim)) return false;
    // With 15 stamina, a team that needs 10 is refused if another team in a gathering rally will
    // need 10 too, though 15 would do for either.
    double needed = sealCost(world, player, *teamOf(player, team), aim.text("aim_id"));
    for (int number = 1; number <= MOST_TEAMS; ++number) {
        const Team& other = *teamOf(player, number);
        const Value& rally = other.target;
        // Once the battle has its id, that team has already paid and must not be counted again.
        if (isSeal(rally["aim_info"]) && rally.text("battle_id").empty())
            needed += sealCost(world, player, other, rally["aim_info"].text("aim_id"));
    }
    return statusOf(world, player)["res"].num("power") < needed;
}

// Called when the fight begins, not on joining, so a rally cancelled before costs nobody anything.
void takeStamina(World& world, const Value& rally) {
    for (const Value& member : rally["members"].items()) {
        Player* player = world.player(member["usr"].integer("uid"));
        const Team* team = player ? teamOf(*player, member.integer("team_index")) : nullptr;
        if (!team) continue;
        payForSeal(world, *player, *team, rally["aim_info"].text("aim_id"));
        tellStatus(world, *player);
    }
}

// Its first conquest brings all members its reward; both alliances read of it.
void conquerTemple(World& world, const std::string& temple, const Player& leader) {
    // Read before `takeTemple` changes hands, or the loser could no longer be told.
    const std::int64_t holder = holderOf(worldMap(world).at(temple));
    // Also has to come before the taking, while the temple still shows whether it was ever
    // conquered.
    if (!templeAt(world, temple).taken)
        for (Player* member : membersOf(world, leader.alliance())) sendFirstReward(world, *member, temple);
    takeTemple(world, temple, leader.alliance());
    tellOfPlace(world, holder, PLACE_MAIL::LOST, temple, &leader);
    tellOfPlace(world, leader.alliance(), PLACE_MAIL::OCCUPIED, temple);
}

void conquer(World& world, const Value& aim, Player& leader) {
    const std::string place = aim.text("aim_id");
    // Slots count from 1 here and from 0 in `beatMonster`: `sub_id` 3 is monster 2. Above 0 means
    // that the monster was the target and not the place.
    const std::int64_t slot = Value(aim.text("sub_id")).integer();
    if (isSeal(aim)) return removeSeal(leader, place);
    if (slot > 0) return beatMonster(world, place, static_cast<std::size_t>(slot - 1));
    // Asked after the monster, whose `aim_id` names the place beside it; otherwise beating one
    // would hand over the temple.
    if (worldMap(world).others.has(place)) return conquerTemple(world, place, leader);
    if (isOnMap(place)) takeBlock(world, place, &leader);
}

// The battle is over: the target has a new master, everybody goes home, and the rally is no more. Who watches
// sees it to its end.
void fought(World& world, const Value& rally, bool won) {
    Player* leader = world.player(leaderOf(rally));
    // Erased before the lists are sent, so that they come without it. The captured `rally` still
    // serves for the target, the members and who is to be told.
    rallies(world).erase(rally.text("ga_id"));
    liftSiege(world, rally);
    if (won && leader) conquer(world, rally["aim_info"], *leader);
    tellLists(world, rally);
    for (const Value& member : rally["members"].items()) sendHome(world, member);
}

// From now on nobody leaves; the leader's team alone may call all others off.
void beginFighting(World& world, const Value& rally) {
    // The leader's team is left out: it keeps the errand it got at the call, through which a
    // recall ends the rally. The others are sent again with the new status.
    for (const Value& member : rally["members"].items().subspan(1))
        if (Player* player = world.player(member["usr"].integer("uid")))
            sendToRally(world, *player, member.integer("team_index"), TEAM_STATUS::FIGHT, rally);
}

void gathered(World& world, const Value& rally) {
    Player* leader = world.player(leaderOf(rally));
    // The target is checked before anybody pays. If it is gone, the rally ends with `Conditions`
    // and all teams go home.
    if (!leader || !isStillThere(world, *leader, rally["aim_info"]))
        return endRally(world, rally, End::Conditions);
    endWarning(world, rally);
    if (isSeal(rally["aim_info"])) takeStamina(world, rally);
    // Has to come before the start: if one side has no fighters, `startRallyBattle` reports the
    // result at once and the teams go home. Sent out afterwards, they would be away for a rally
    // that is over.
    beginFighting(world, rally);
    startRallyBattle(world, rally, [&world, rally](bool won) { fought(world, rally, won); });
    // Only after the start does the rally have its `battle_id`, which the message carries.
    tell(world, rally, "Ga__battle_start__s2c",
         Value::map({{"ga_id", rally["ga_id"]}, {"battle_id", rally["battle_id"]}}));
    tellLists(world, rally);
    tellPlace(world, rally["aim_info"].text("aim_id"));
}

// Who is played by nobody has trained as much as the ally at whose side it fights.
void keepUpWith(World& world, Player& player, const Value& leader) {
    // The highest level and the highest star are taken separately and may come from different
    // cards.
    std::int64_t level = 1, star = 1;
    for (const Value& card : leader["cards"].items()) {
        level = std::max(level, card.integer("lv"));
        star = std::max(star, card.integer("star_lv"));
    }
    const Value own = teamCards(player, 1);
    // Only weaker cards grow, and no star is lost: with a leader's best at level 60 and 3 stars, a
    // card of level 20 with 5 stars becomes level 60 and keeps its 5.
    for (const Value& card : own.items())
        if (card.integer("lv") < level)
            growCharacter(world, player, card.text("cid"), level, std::max(star, card.integer("star_lv")));
}

void join(World& world, Player& player, std::int64_t team, const Value& rally) {
    Value members = rally["members"];
    // Added before the message goes out, so that the newcomer sees the rally as a member and is
    // told too.
    members.push(memberOf(world, player, team));
    sendToRally(world, player, team, TEAM_STATUS::GA_JOIN, rally);
    tell(world, rally, "Ga__join__s2c", Value::map({{"ga_info", rally}}));
}

// Members whom nobody plays follow a player's call, one after the other, while there is time and room.
void awaitMembers(World& world, const Value& rally) {
    // Seconds between two followers: a gathering of 30 seconds brings about five at the most.
    constexpr double NEXT = 5;
    world.time.at(world.now() + NEXT, [&world, rally] {
        // The rally may have been cancelled in the meantime, or its time be up.
        if (!rallies(world).has(rally.text("ga_id")) || rally.num("end_time") <= world.now()) return;
        const std::int64_t alliance = world.player(leaderOf(rally))->alliance();
        for (Player* member : membersOf(world, alliance)) {
            // Passed over are those with an account, those already taking part, those whose first
            // team is busy and those whose team no longer fits. A leader without an alliance gets
            // nobody.
            if (alliance == 0 || hasAccount(world, *member) || takesPart(rally, *member) ||
                !idleTeam(*member, 1) || !hasRoom(world, rally, teamCards(*member, 1).size()))
                continue;
            keepUpWith(world, *member, rally["members"][0]);
            join(world, *member, 1, rally);
            // One follower each time, then the next wait. If nobody suits, no new timer is set and
            // the chain ends.
            return awaitMembers(world, rally);
        }
    });
}

// The rallies that fight when the server starts. They wait for somebody who watches.
void addSeeded(World& world) {
    const Value seed = world.seed("rallies");
    for (const Value& one : seed.items()) {
        // A copy, since members, target and end are filled in here and the seed should stay as it
        // was read.
        Value rally = one.clone();
        Value members = Value::list();
        for (const Value& name : one["members"].items()) {
            Player* player = world.playerNamed(name.text());
            if (player) members.push(memberOf(world, *player, 1));
        }
        // Without members there is no leader, and nearly everything here reads the first member.
        if (members.empty()) {
            eng::warnOnce("rallies.json: nobody takes part in the rally " + one.text("ga_id"));
            continue;
        }
        rally.set("aim_info", aimOf(world, one["aim_info"]));
        rally.set("members", members);
        // The gathering counts as over, so nobody is awaited.
        rally.set("end_time", world.second());
        rally.set("limit_card_num", mostCards(world, *world.player(leaderOf(rally))));
        world.part<Rallies>().byId.set(one.text("ga_id"), rally);
        besiege(world, rally);
        // The last argument holds back the first round until somebody opens the battle.
        startRallyBattle(
            world, rally, [&world, rally](bool won) { fought(world, rally, won); }, true);
    }
}

Value& rallies(World& world) {
    Rallies& kept = world.part<Rallies>();
    // The flag is set before the seeding begins: that runs through functions which ask for the
    // rallies again and would otherwise start it anew without end.
    if (!std::exchange(kept.seeded, true)) addSeeded(world);
    return kept.byId;
}

}  // namespace

// Call it once the newcomer belongs to the alliance: the members are found through his own
// alliance, and he gets his list as one of them.
void shareRallies(World& world, const Player& newcomer) {
    for (Player* member : membersOf(world, newcomer.alliance())) {
        tellList(world, *member);
        updateRedDot(world, *member);
    }
}

// For the places on the map that a rally attacks; some look for the record in the answer, some in its
// `ga_info`.
Answer api::get_ga_by_id(World& world, Player&, const Value& args) {
    const Value rally = rallies(world)[args.text("ga_id")];
    if (rally.isNone()) return refuse(301, "集结已经结束");
    Value answer = Value::map({{"ga_info", rally}});
    answer.merge(rally);
    return answer;
}

// Asked before a team is picked for a new rally.
Answer api::ga_create_check(World& world, Player& player, const Value& args) {
    // The arguments are themselves the target here, while `ga_create` finds it under `aim_info`.
    const std::string refusal = refusalToRally(world, player, args);
    return refusal.empty() ? Answer() : refuse(303, refusal);
}

void push::ga_create(World& world, Player& player, const Value& body) {
    const Value& wish = body["ga_info"];
    const std::int64_t number = wish["members"][0].integer("team_index");
    const Value& aim = wish["aim_info"];
    if (!idleTeam(player, number)) return pushError(world, player, "3001", "队伍不可用");
    // Asked again, as the target may have changed since `ga_create_check`.
    if (const std::string refusal = refusalToRally(world, player, aim); !refusal.empty())
        return pushError(world, player, "3001", refusal);
    if (tooTired(world, player, number, aim)) return pushError(world, player, "3001", "体力不足");

    // Without a wish it is step 1; a 9 becomes 5.
    const int step = std::clamp(static_cast<int>(wish.integer("duration_index", 1)), 1, LONGEST_STEP);
    const double duration = app::rules::rallySeconds(step, allBonuses(world, player));
    const std::string id = std::to_string(world.newId());
    const Value rally = Value::map({{"ga_id", id},
                                    {"aim_info", aimOf(world, aim)},
                                    {"members", Value::list({memberOf(world, player, number)})},
                                    {"battle_id", ""},
                                    {"suggest_cnt", wish.text("suggest_cnt")},
                                    {"duration_index", step},
                                    {"duration", duration},
                                    {"end_time", world.second() + duration},
                                    {"limit_card_num", attacksMonster(aim) ? 0 : mostCards(world, player)}});
    // Stored before the team is sent and anybody told, since lists and red dots are made from the
    // map.
    rallies(world).set(id, rally);
    sendToRally(world, player, number, TEAM_STATUS::GA_HEJI, rally);
    // The end of the gathering is bound to the errand of the leader's team, so the team is sent
    // off first.
    world.time.at(rally.num("end_time"),
                  teamOf(player, number)->errand.bind([&world, rally] { gathered(world, rally); }));
    besiege(world, rally);
    tell(world, rally, "Ga__create__s2c", Value::map({{"ga_info", rally}}));
    warn(world, March::Attack, rally);
    tellOfPlace(world, rally["aim_info"]["owner"].integer("id"), EMSG_SUB_CAT::ALLIANCE_BUILD_BE_ATTACKING,
                aim.text("aim_id"), &player);
    // Only the call of somebody with an account draws followers.
    if (hasAccount(world, player)) awaitMembers(world, rally);
}

// Whoever comes by may fight a monster, of whatever alliance.
void push::ga_join(World& world, Player& player, const Value& body) {
    Value rally = rallies(world)[body.text("ga_id")];
    // For anything but a monster the rally is looked up again, this time only among those the
    // player can see.
    if (!attacksMonster(rally["aim_info"])) rally = findRally(world, player, body);
    const std::int64_t number = body["joiner"].integer("team_index");
    if (rally.isNone() || !idleTeam(player, number)) return pushError(world, player, "3005", "无法加入集结");
    // A battle id is what marks a rally as having set out; from then on joining and leaving are
    // refused.
    if (!rally.text("battle_id").empty()) return pushError(world, player, "3005", "集结已经出发");
    if (tooTired(world, player, number, rally["aim_info"]))
        return pushError(world, player, "3005", "体力不足");
    if (!hasRoom(world, rally, teamCards(player, number).size()))
        return pushError(world, player, "3005", "集结人数已满");
    join(world, player, number, rally);
}

// A member leaves, or its leader sends one away. Without a team index all teams of the member go, but never
// the one that called the others together.
void push::ga_leave(World& world, Player& player, const Value& body) {
    const Value rally = findRally(world, player, body);
    const std::int64_t leaving = body.integer("uid");
    // Players may take out themselves; for anybody else they must be the leader.
    if (rally.isNone() || (leaving != player.id && leaderOf(rally) != player.id))
        return pushError(world, player, "3007", "无法离开集结");
    if (!rally.text("battle_id").empty()) return pushError(world, player, "3007", "战斗中的队伍无法召回");
    Value members = rally["members"];
    const std::size_t before = members.size();
    for (auto i = static_cast<int>(members.size()) - 1; i > 0; --i) {
        // Kept apart, because the entry is erased before the team is sent home.
        const Value member = members[i];
        const bool otherTeam = body.has("team_index") && body["team_index"] != member["team_index"];
        if (member["usr"].integer("uid") != leaving || otherTeam) continue;
        members.erase(i);
        sendHome(world, member);
    }
    // Nothing removed means that no team matched, which is also what happens to a leader who names
    // only the team that made the call.
    if (members.size() == before) return pushError(world, player, "3007", "无法离开集结");
    tellOfLeaving(world, rally, leaving);
}

void push::ga_cancel(World& world, Player& player, const Value& body) {
    const Value rally = findRally(world, player, body);
    if (rally.isNone() || leaderOf(rally) != player.id)
        return pushError(world, player, "3003", "只有发起人可以取消集结");
    endRally(world, rally, End::Cancelled);
}

void push::battle_cancel(World& world, Player& player, const Value& body) {
    // Found by the battle instead of `ga_id`. The copy holds the entries while `found` points into
    // them.
    const Value all = rallies(world);
    const auto found = std::ranges::find_if(
        all.entries(), [&](const auto& entry) { return entry.value["battle_id"] == body["battle_id"]; });
    const Value rally = found == all.entries().end() ? Value() : found->value;
    if (rally.isNone() || leaderOf(rally) != player.id)
        return pushError(world, player, "3023", "只有发起人可以撤回集结");
    endRally(world, rally, End::Cancelled);
}

void push::ga_sync_list(World& world, Player& player, const Value&) { tellList(world, player); }

void push::ga_suggest_country(World& world, Player& player, const Value& body) {
    Value rally = findRally(world, player, body);
    const bool official = officeOf(player).level >= app::rules::OFFICIAL_LEVEL::OFFICIAL;
    // Leaders and officials of sufficient rank may change it; others get no answer, not even an
    // error.
    if (rally.isNone() || (leaderOf(rally) != player.id && !official)) return;
    rally.set("suggest_cnt", body["suggest_cnt"]);
    tell(world, rally, "Ga__suggest_country__s2c", body);
}

}  // namespace dev
