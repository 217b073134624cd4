#pragma once

// Places of the world map: their kinds, and how they stand, the `status` of their records.
namespace app::rules {

// A block, or the alliance's building on it.
namespace BUILD_STATUS {
inline constexpr int Monster = 0;
inline constexpr int None = 1;
inline constexpr int Building = 2;
inline constexpr int Guild = 3;
inline constexpr int Burning = 4;
inline constexpr int Repairing = 5;
inline constexpr int Upgrading = 6;
}  // namespace BUILD_STATUS

// A temple.
namespace TEMPLE_STATUS {
inline constexpr int FIGHTING = 1;
inline constexpr int PROTECT = 2;
inline constexpr int NOT_OPEN = 3;
inline constexpr int OPEN_CD = 4;
inline constexpr int IDLE = 5;
}  // namespace TEMPLE_STATUS

// Temples and what alliances build: keys of the table "temple_type".
namespace IDOL_TYPE {
inline constexpr int Temple_1 = 1;
inline constexpr int Holy_2 = 2;
inline constexpr int CheckPoint3 = 3;
inline constexpr int Altar_4 = 4;
inline constexpr int CheckPoint2 = 5;
inline constexpr int Sanctuary = 6;
inline constexpr int CheckPoint1 = 7;
inline constexpr int NormalStatue_8 = 8;
inline constexpr int Fortress_9 = 9;
constexpr bool isHighLevel(int kind) {
    return kind == Temple_1 || kind == Holy_2 || kind == Altar_4 || kind == Sanctuary;
}
constexpr bool isCheckPoint(int kind) {
    return kind == CheckPoint1 || kind == CheckPoint2 || kind == CheckPoint3;
}
}  // namespace IDOL_TYPE

}  // namespace app::rules
