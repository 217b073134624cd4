#pragma once

// More kinds of mail: what becomes of the places that an alliance holds on the world map.
namespace app::rules::PLACE_MAIL {

inline constexpr int DEMOLISHED = 314;
inline constexpr int OCCUPIED = 315;
inline constexpr int LOST = 319;
// While it was being built.
inline constexpr int UNFINISHED_LEFT = 316;
inline constexpr int UNFINISHED_DESTROYED = 317;
inline constexpr int UNFINISHED_DEMOLISHED = 318;

}  // namespace app::rules::PLACE_MAIL
