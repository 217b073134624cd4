#pragma once

#include <map>
#include <vector>

#include "app/rules/alliance.h"
#include "devserver/world/world.h"

namespace dev {

// What the server keeps of an alliance: `id`, `name`, `short_name`, `icon`, its notice `desc`, `cond` (how
// one joins it), `max_num`, how far its gifts are (`gift_level`, `gift_points`, `key_points`), what it owns
// (`res`, by the server's name of a currency) and, once its leader has dismissed it, `fire_time`. None for id
// 0.
Value allianceOf(World& world, std::int64_t id);
std::vector<Value> alliances(World& world);
std::int64_t foundAlliance(World& world, Player& leader, Value record);

enum JoinCondition { JOINS_AT_ONCE = 1, ASKS_THE_OFFICIALS = 2 };

// A member's place in its alliance.
struct Office {
    int level = app::rules::OFFICIAL_LEVEL::PLAIN;
    std::int64_t title = 0;   // a row of "guild_position", or 0
    std::int64_t former = 0;  // the alliance that the player has left last
};
inline Office& officeOf(Player& member) { return member.part<Office>(); }

// What a player has done for alliances, for their ranking.
struct Merits {
    std::int64_t helps = 0;
    double building = 0;  // seconds
};

// What the levels may do, by the rows of "guild_member_power".
enum class Right {
    MailToAll = 4,
    ReviewApplicants = 8,
    RemoveMembers = 9,
    ChangeLevels = 10,
    EditProfile = 11,
    Appoint = 12,
    Dismiss = 13,
    Build = 14
};
bool mayDo(World& world, Player& member, Right right);

std::vector<Player*> membersOf(const World& world, std::int64_t alliance);
bool isFull(const World& world, const Value& alliance);
Player* leaderOf(const World& world, std::int64_t alliance);

// Players by id, with the time at which they applied.
std::map<std::int64_t, double>& applicantsOf(World& world, std::int64_t alliance);

// The player's applications elsewhere end.
void joinAlliance(World& world, Player& player, std::int64_t alliance);
void leaveAlliance(World& world, Player& player);
void dissolveAlliance(World& world, std::int64_t alliance);

// Has the client of a player ask for something: every answer carries the player's status, which somebody else
// has changed.
void tellStatus(World& world, const Player& player);

}  // namespace dev
