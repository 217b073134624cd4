#pragma once

#include <cstdint>

// Statuses of refused requests on which the client acts; with any other it only shows the server's words.
namespace app::rules::REFUSAL {

inline constexpr int NO_BUILDER = 187;
inline constexpr int DEARER = 189;           // than the price that the player has confirmed
inline constexpr int UNKNOWN_ACCOUNT = 311;  // is registered then
inline constexpr int REQUEST_GONE = 604;     // to join an alliance
inline constexpr int NO_ALLIANCE = 606;
inline constexpr int MEMBER_GONE = 609;  // from the alliance
inline constexpr int DONATED = 620;      // the alliance's technology or skill has gone on
inline constexpr int SOLD_OUT = 630;     // in the alliance's shop
inline constexpr int RETRY = 1001;

}  // namespace app::rules::REFUSAL

namespace app::rules {

// Somebody else was quicker: what the player pressed stands on the screen no longer with right.
inline constexpr bool isOutdated(std::int64_t refusal) {
    return refusal == REFUSAL::REQUEST_GONE || refusal == REFUSAL::MEMBER_GONE ||
           refusal == REFUSAL::DONATED || refusal == REFUSAL::SOLD_OUT;
}

// The HTTP status of whatever is asked with a token that the server doesn't know any more.
inline constexpr int SESSION_ENDED = 401;

}  // namespace app::rules
