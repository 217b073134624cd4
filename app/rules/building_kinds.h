#pragma once

// The kinds of buildings, by which server, tables and client name them.
namespace app::buildings {

inline constexpr int KIND_MAIN = 1;  // the hall that gates most of the game
inline constexpr int KIND_RALLIES = 2;
inline constexpr int KIND_SCIENCE = 3;
inline constexpr int KIND_HELP = 4;  // the alliance may be asked for help
inline constexpr int KIND_SCOUTS = 5;
inline constexpr int KIND_HOT_SPRING = 6;
inline constexpr int KIND_FARM = 7;  // the one kind with several buildings
inline constexpr int KIND_WOOD = 8;
inline constexpr int KIND_JADE = 9;
inline constexpr int KIND_DEW = 10;
inline constexpr int KIND_BARRIER = 11;
inline constexpr int KIND_CRANE = 12;
inline constexpr int KIND_STORE = 13;
inline constexpr int KIND_SUMMON = 14;
inline constexpr int KIND_HISTORY = 15;
inline constexpr int KIND_SHOP = 16;
inline constexpr int KIND_WORKSHOP = 17;
inline constexpr int KIND_PAINTINGS = 18;
inline constexpr int KIND_COSTUMES = 19;
inline constexpr int KIND_MAP = 20;  // the gate to the world map
inline constexpr int KIND_ARENA = 21;
inline constexpr int KIND_ALLIANCE = 22;
inline constexpr int KIND_SEALS = 23;
inline constexpr int KIND_FIELD = 24;
inline constexpr int KIND_BUILDERS = 25;
inline constexpr int KINDS = 25;

}  // namespace app::buildings
