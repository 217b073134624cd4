#pragma once

// How places of the world map stand: the `status` of their records.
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

}  // namespace app::rules
