// Alliances as others see them, and the way into one: the list, the search, and applications.
#include <algorithm>

#include "app/rules/combat_power.h"
#include "devserver/handlers/api.h"
#include "devserver/handlers/battle/rallies.h"
#include "devserver/world/alliance/store.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/players/accounts.h"
#include "devserver/world/players/status.h"

namespace dev {

namespace {

// Reads the computed status, not the stored one, and converts to a double so that callers can add
// up whole alliances.
double combatOf(World& world, Player& player) {
    return static_cast<double>(app::rules::combatPower(statusOf(world, player)["fight_combat"]));
}

// Used for the leader in the list and for each member in guild_info(), which reads "fight" back to
// build its sum.
Value memberRecord(World& world, Player& member) {
    Value record = Value::map({{"role_id", member.id}, {"fight", combatOf(world, member)}});
    for (const char* field : {"nickname", "icon_frame", "avatar"}) record.set(field, member.status[field]);
    return record;
}

// An alliance as the list shows it to a player.
Value rowFor(World& world, const Player& player, const Value& alliance) {
    const std::int64_t id = alliance.integer("id");
    const auto members = membersOf(world, id);
    double combat = 0;
    // Strength is added up afresh from the members at every call, so no stored total can go stale,
    // at the cost of a status per member.
    for (Player* member : members) combat += combatOf(world, *member);
    Value row = Value::map({{"id", id},
                            {"name", alliance["name"]},
                            {"sname", alliance["short_name"]},
                            {"icon", alliance["icon"]},
                            {"combat", combat},
                            {"num", members.size()},
                            {"max_num", alliance["max_num"]},
                            {"cond", alliance["cond"]},
                            {"desc", alliance["desc"]},
                            {"request", applicantsOf(world, id).contains(player.id)}});
    // The key is missing altogether when the alliance has no leader.
    if (Player* leader = leaderOf(world, id)) row.set("leader", memberRecord(world, *leader));
    return row;
}

// The strongest first.
std::vector<Value> rowsFor(World& world, const Player& player) {
    std::vector<Value> rows;
    for (const Value& alliance : alliances(world)) rows.push_back(rowFor(world, player, alliance));
    // Sorted downwards by combat. Being stable, it leaves alliances of equal strength in the order
    // in which alliances() lists them, so places don't jump between requests.
    std::ranges::stable_sort(rows, std::greater(), [](const Value& row) { return row.num("combat"); });
    return rows;
}

Answer noSuchAlliance() { return refuse(601, "仙门不存在"); }

// A leader whom nobody plays lets everybody in after a while.
void reviewLater(World& world, const Player& applicant, std::int64_t alliance) {
    constexpr double THINKS = 60;
    // The timer keeps ids and looks up the leader when it fires, because leadership may have
    // changed in the meantime. If the leader has an account by then, the application simply waits.
    // If it was withdrawn or the alliance has filled up, guild_commit_request() refuses and the
    // answer is dropped.
    world.time.at(world.now() + THINKS, [&world, id = applicant.id, alliance] {
        Player* leader = leaderOf(world, alliance);
        if (leader && !hasAccount(world, *leader))
            api::guild_commit_request(world, *leader, Value::map({{"role_id", id}}));
    });
}

}  // namespace

// The places `p1` to `p2` of the ranking.
Answer api::guild_all_list(World& world, Player& player, const Value& args) {
    Value list = Value::list();
    std::int64_t place = 0;
    for (const Value& row : rowsFor(world, player))
        if (++place >= args.integer("p1") && place <= args.integer("p2")) list.push(row);
    return list;
}

// What the alliance owns and plans is for its members alone.
Answer api::guild_info(World& world, Player& player, const Value& args) {
    const std::int64_t id = args.integer("guild_id");
    const Value alliance = allianceOf(world, id);
    // A player who asks for the alliance last belonged to hears of having none, anyone else that
    // it doesn't exist. An id of 0 gets the second answer.
    if (!alliance.isMap())  // whose own one it was may not have heard of it
        return id != 0 && id == officeOf(player).former ? noAlliance() : noSuchAlliance();
    Value members = Value::list(), official = Value::map(), titles = Value::list(), leader;
    double combat = 0;
    for (Player* member : membersOf(world, id)) {
        const Office& office = officeOf(*member);
        // Stays an empty value if no member has the leader's level.
        if (office.level == app::rules::OFFICIAL_LEVEL::LEADER) leader = member->id;
        const Value record = memberRecord(world, *member);
        members.push(record);
        combat += record.num("fight");
        // Levels are keyed by the member's id as text, and every member has an entry, while the
        // list of titles names only those who bear one.
        official.set(std::to_string(member->id), office.level);
        if (office.title) titles.push(Value::map({{"role_id", member->id}, {"title_id", office.title}}));
    }
    Value record = Value::map({{"id", id},
                               {"name", alliance["name"]},
                               {"sname", alliance["short_name"]},
                               {"icon", alliance["icon"]},
                               {"desc", alliance["desc"]},
                               {"cond", alliance["cond"]},
                               {"fight", combat},
                               {"leader", leader},
                               {"members", members},
                               {"official", official},
                               {"guild_titles", titles},
                               {"blocks_num", countBlocksOf(world, id)},
                               {"guild_gift_level", alliance.integer("gift_level", 1)},
                               {"max_num", alliance["max_num"]}});
    // Outsiders get the record up to this point, and so does a member who has just left through
    // guild_fire().
    if (player.alliance() != id) return record;
    // Income is received before the stock is read, so that the figures include it. The clone keeps
    // the answer apart from the stored resources, which go on changing.
    receiveIncome(world, id);
    record.set("guild_res", alliance["res"].clone());
    record.set("fire_time", alliance.integer("fire_time"));
    return record;
}

Answer api::guild_search(World& world, Player& player, const Value& args) {
    const std::string wanted = args.text("name");
    // An empty text is found in every name, so without this test the search would return the whole
    // list.
    if (wanted.empty()) return wrongArguments();
    Value list = Value::list();
    // Part of the long name is enough, but the short name must match in full: "ab" finds an
    // alliance named "cabin", yet not one whose short name is "abc". The order by strength is
    // kept.
    for (const Value& row : rowsFor(world, player))
        if (row.text("name").find(wanted) != std::string::npos || row.text("sname") == wanted) list.push(row);
    return list;
}

Answer api::guild_add_request(World& world, Player& player, const Value& args) {
    const std::int64_t id = args.integer("guild_id");
    const Value alliance = allianceOf(world, id);
    if (!alliance.isMap()) return noSuchAlliance();
    if (player.alliance() != 0) return refuse(602, "你已加入仙门");
    if (isFull(world, alliance)) return allianceFull();
    // The membership and room tests above serve both ways in. Joining directly returns an empty
    // answer, while an application returns the alliance's id.
    if (alliance.integer("cond") == JOINS_AT_ONCE) {
        joinAlliance(world, player, id);
        shareRallies(world, player);
        return {};
    }
    // Applying again doesn't add a second entry but renews the time, and it starts another timer.
    // Once one timer has settled the application, a later one finds nothing to accept.
    applicantsOf(world, id)[player.id] = world.now();
    reviewLater(world, player, id);
    return Value::list({Value::map({{"guild", id}})});
}

Answer api::guild_cancel_request(World& world, Player& player, const Value& args) {
    // Only the player's own entry can go, as the key is the asking player's id and not an
    // argument.
    const bool pending = applicantsOf(world, args.integer("guild_id")).erase(player.id) > 0;
    return pending ? Answer() : refuse(REFUSAL::REQUEST_GONE, "申请已失效");
}

// The strongest alliance that has room and hasn't been asked yet.
Answer api::guild_suggest(World& world, Player& player, const Value&) {
    if (player.alliance() != 0) return {};
    // The rows come strongest first, so the first that fits is the answer. If the strongest has 50
    // of 50 members and the second was already asked, the third is suggested. The joining
    // condition plays no part.
    for (const Value& row : rowsFor(world, player))
        if (row.integer("num") < row.integer("max_num") && !row.boolean("request"))
            return Value::map({{"guild_id", row["id"]},
                               {"icon", row["icon"]},
                               {"short_name", row["sname"]},
                               {"name", row["name"]},
                               {"desc", row["desc"]}});
    return {};
}

Answer api::guild_my_office(World&, Player& player, const Value&) {
    // Without an alliance the answer is 0, whatever level the office holds.
    return Value::map({{"official", player.alliance() == 0 ? 0 : officeOf(player).level}});
}

}  // namespace dev
