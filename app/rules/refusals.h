#pragma once

// Statuses of refused requests on which the client acts; with any other it only shows the server's words.
namespace app::rules::REFUSAL {

inline constexpr int NO_BUILDER = 187;
inline constexpr int DEARER = 189;           // than the price that the player has confirmed
inline constexpr int UNKNOWN_ACCOUNT = 311;  // is registered then
inline constexpr int NO_ALLIANCE = 606;
inline constexpr int RETRY = 1001;

}  // namespace app::rules::REFUSAL

namespace app::rules {

// The HTTP status of whatever is asked with a token that the server doesn't know any more.
inline constexpr int SESSION_ENDED = 401;

}  // namespace app::rules
