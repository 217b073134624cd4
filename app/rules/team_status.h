#pragma once

// Teams and scouts, as client and server number them.
namespace app::rules {

inline constexpr int MOST_TEAMS = 5;

// What a team is doing.
namespace TEAM_STATUS {
inline constexpr int IDLE = 0;
inline constexpr int FIGHT = 1;
inline constexpr int PICK = 2;
inline constexpr int GUARD = 3;
inline constexpr int GA = 4;
inline constexpr int BUILD_FLAG = 5;
inline constexpr int MINE_DEFEND = 6;
inline constexpr int BUILD_GUILD_RES = 7;
inline constexpr int PICK_GUILD_RES = 8;
inline constexpr int PICK_RUNE = 9;
inline constexpr int GA_JOIN = 10;
inline constexpr int GA_HEJI = 11;
}  // namespace TEAM_STATUS

// What a team is sent for; rallies carry it as their aim type.
namespace TEAM_EVENT {
inline constexpr int GA_FOOD = 3;
inline constexpr int GA_WOOD = 4;
inline constexpr int GA_ORE = 5;
inline constexpr int GA_COIN = 6;
inline constexpr int GA_CRYSTAL = 7;
inline constexpr int PVE_MISSION = 8;
inline constexpr int PVE_MINE = 9;
inline constexpr int GA_TEMPLE_BOSS = 11;
inline constexpr int MASS_DEFEND_STATUE = 12;
inline constexpr int ATTACK_PLAYER = 13;
inline constexpr int SEAL_1 = 14;
inline constexpr int SEAL_2 = 15;
inline constexpr int MINE_PVP = 16;
inline constexpr int MINE_BUILD_FLAG = 17;
inline constexpr int MINE_BUILD_DEFEND = 18;
inline constexpr int TEMPLE_MONSTER = 19;
}  // namespace TEAM_EVENT

// What a scout is doing, which is also the kind of its task.
namespace SCOUT_STATUS {
inline constexpr int IDLE = 0;
inline constexpr int EXPLORING = 1;
inline constexpr int SCOUTING = 2;
}  // namespace SCOUT_STATUS

}  // namespace app::rules
