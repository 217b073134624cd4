// Rallies: an alliance's members gather their teams on one target.
#include "devserver/handlers/push.h"
#include "devserver/world/alliances.h"
#include "devserver/world/status.h"
#include "devserver/world/teams.h"

namespace dev {

namespace {

// Rallies live in one map that belongs to the world, from ga_create until endRally erases them.
// Requests find their rally through findRally, which hides it from outsiders, change the stored
// record and then tell it to the players who may see it. Teams go out through sendTeam on creating
// and joining, and come back through sendHome on leaving and at the end. A rally ends when its
// leader cancels it or when the timer set by ga_create runs out, and both ways meet in endRally.
constexpr int kMostCards = 30, kLongestStep = 5;

struct Rallies {
    Value byId = Value::map();  // `ga_info` by `ga_id`
};

// The leader is no field of its own but the first member. ga_create puts the creator there, and
// ga_leave never erases index 0, so the place stays his as long as the rally lasts.
std::int64_t leaderOf(const Value& rally) { return rally["members"][0]["usr"].integer("uid"); }

// An alliance sees its own rallies; a player without one sees the own ones.
bool visible(World& world, const Player& player, const Value& rally) {
    // A leader who can't be found makes the rally visible to nobody. Alliance 0 stands for none,
    // so two players without an alliance don't see each other's rallies.
    const Player* leader = world.player(leaderOf(rally));
    return leader == &player || (leader && player.alliance() != 0 && leader->alliance() == player.alliance());
}

void tell(World& world, const Value& rally, std::string_view message, const Value& body) {
    // Who may see the rally is worked out anew for each message, so a change of alliance counts
    // from the next message on.
    for (const auto& [id, player] : world.players())
        if (visible(world, *player, rally)) world.push(*player, message, body);
}

Value findRally(World& world, const Player& player, const Value& body) {
    // An unknown id and a rally hidden from the player give the same empty Value, so callers need
    // one check and the answer doesn't tell the two apart.
    const Value rally = world.part<Rallies>().byId[body.text("ga_id")];
    return rally.isMap() && visible(world, player, rally) ? rally : Value();
}

// Null stands for a wrong number, a team that is out and a team without cards alike, so ga_create
// and ga_join test just the pointer.
Team* idleTeam(Player& player, std::int64_t number) {
    Team* team = teamOf(player, number);
    return team && team->status == TeamStatus::Idle && !team->cards.empty() ? team : nullptr;
}

// The uid within usr and the team_index are what sendHome later uses to find the team again.
Value memberOf(World& world, Player& player, std::int64_t team) {
    return Value::map({{"usr", userOf(world, player)},
                       {"cards", teamCards(player, team)},
                       {"team_index", team},
                       {"area_id", player.status["area"]}});
}

void sendHome(World& world, const Value& member) {
    Player* player = world.player(member["usr"].integer("uid"));
    // A member whose player or team can't be found is passed over, so the others still get home.
    if (Team* team = player ? teamOf(*player, member.integer("team_index")) : nullptr)
        recallTeam(world, *player, *team);
}

enum class End { Cancelled = 0, Conditions = 1 };

void endRally(World& world, const Value& rally, End reason) {
    const Value id = rally["ga_id"];
    tell(world, rally, "Ga__cancel__s2c",
         Value::map({{"ga_id", id}, {"can_type", static_cast<int>(reason)}}));
    // Once the id is gone, the timer that ga_create set finds nothing to end.
    world.part<Rallies>().byId.erase(id.text());
    for (const Value& member : rally["members"].items()) sendHome(world, member);
}

// Nothing fights rallies out yet: one that gathered goes home again.
void gathered(World& world, const Value& rally) {
    // The timer isn't taken back when a rally is cancelled. Without this check it would call home
    // teams that may have left on something else since.
    if (world.part<Rallies>().byId.has(rally.text("ga_id"))) endRally(world, rally, End::Conditions);
}

}  // namespace

void push::ga_create(World& world, Player& player, const Value& body) {
    const Value& wish = body["ga_info"];
    const std::int64_t number = wish["members"][0].integer("team_index");
    Team* team = idleTeam(player, number);
    if (!team) return pushError(world, player, "3001", "队伍不可用");

    const std::int64_t step = std::clamp<std::int64_t>(wish.integer("duration_index", 1), 1, kLongestStep);
    // Each step doubles the time: step 1 gives 60 seconds, step 3 gives 240 and step 5 gives 960.
    // The clamp above turns a request for 9 into 5, and keeps the shift from going negative.
    const std::int64_t duration = 60 << (step - 1);
    const std::string id = std::to_string(world.newId());
    // The aim is cloned so that the stored rally doesn't hang on the request's own body.
    const Value rally = Value::map({{"ga_id", id},
                                    {"aim_info", wish["aim_info"].clone()},
                                    {"members", Value::list({memberOf(world, player, number)})},
                                    {"battle_id", ""},
                                    {"suggest_cnt", wish.text("suggest_cnt")},
                                    {"duration_index", step},
                                    {"duration", duration},
                                    {"end_time", world.second() + duration},
                                    {"limit_card_num", kMostCards}});
    world.part<Rallies>().byId.set(id, rally);
    // The rally is captured by value because it must outlive this call. The world is captured by
    // reference and so has to outlive its timers.
    world.time.at(rally.num("end_time"), [&world, rally] { gathered(world, rally); });
    const Value& aim = rally["aim_info"];
    sendTeam(world, player, *team, TeamStatus::GatheringRally, static_cast<int>(aim.integer("aim_type")),
             aim.text("aim_id"), rally);
    tell(world, rally, "Ga__create__s2c", Value::map({{"ga_info", rally}}));
}

void push::ga_join(World& world, Player& player, const Value& body) {
    const Value rally = findRally(world, player, body);
    const std::int64_t number = body["joiner"].integer("team_index");
    Team* team = idleTeam(player, number);
    if (rally.isNone() || !team) return pushError(world, player, "3005", "无法加入集结");
    // Nothing writes the list back, so this relies on the Value sharing its members with the
    // stored rally.
    Value members = rally["members"];
    members.push(memberOf(world, player, number));
    const Value& aim = rally["aim_info"];
    sendTeam(world, player, *team, TeamStatus::JoinedRally, static_cast<int>(aim.integer("aim_type")),
             aim.text("aim_id"), rally);
    tell(world, rally, "Ga__join__s2c", Value::map({{"ga_info", rally}}));
}

// A member leaves, or its leader sends one away. Without a team index all teams of the member go.
void push::ga_leave(World& world, Player& player, const Value& body) {
    const Value rally = findRally(world, player, body);
    const std::int64_t leaving = body.integer("uid");
    // The leader can't leave, he has to cancel. With leader 7 and member 9, a request about uid 9
    // passes from 9 or from 7, and one about uid 7 is refused whoever sends it.
    if (rally.isNone() || leaving == leaderOf(rally) ||
        (leaving != player.id && leaderOf(rally) != player.id))
        return pushError(world, player, "3007", "无法离开集结");
    Value members = rally["members"];
    // Going backwards keeps the indexes still to be visited valid after an erase, and stopping
    // above 0 keeps the leader in place.
    for (auto i = static_cast<int>(members.size()) - 1; i > 0; --i) {
        // Held in a Value of its own, since sendHome needs the member after it has left the list.
        const Value member = members[i];
        const bool otherTeam = body.has("team_index") && body["team_index"] != member["team_index"];
        if (member["usr"].integer("uid") != leaving || otherTeam) continue;
        members.erase(i);
        sendHome(world, member);
    }
    tell(world, rally, "Ga__leave__s2c", Value::map({{"ga_info", rally}}));
}

void push::ga_cancel(World& world, Player& player, const Value& body) {
    const Value rally = findRally(world, player, body);
    if (rally.isNone() || leaderOf(rally) != player.id)
        return pushError(world, player, "3003", "只有发起人可以取消集结");
    endRally(world, rally, End::Cancelled);
}

void push::ga_sync_list(World& world, Player& player, const Value&) {
    Value list = Value::list();
    // Filtered by the same rule as the pushed messages, so the list shows no rally that tell would
    // keep from this player.
    for (const auto& [id, rally] : world.part<Rallies>().byId.entries())
        if (visible(world, player, rally)) list.push(rally);
    world.push(player, "Ga__sync_list__s2c", Value::map({{"ga_info_list", list}}));
}

void push::ga_suggest_country(World& world, Player& player, const Value& body) {
    Value rally = findRally(world, player, body);
    // Unlike the other requests, a wrong one is dropped here without an error push.
    if (rally.isNone() || leaderOf(rally) != player.id) return;
    // Kept in the rally so that a later sync list carries it too. The message below passes on the
    // request body, not the whole rally.
    rally.set("suggest_cnt", body["suggest_cnt"]);
    tell(world, rally, "Ga__suggest_country__s2c", body);
}

}  // namespace dev
