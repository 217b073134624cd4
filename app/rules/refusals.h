#pragma once

// Statuses of refused requests on which the client acts; with any other it only shows the server's words.
namespace app::rules::REFUSAL {

inline constexpr int SIGNED_OUT = 103;
inline constexpr int NO_BUILDER = 187;
inline constexpr int UNKNOWN_ACCOUNT = 311;  // is registered then
inline constexpr int NO_ALLIANCE = 606;
inline constexpr int RETRY = 1001;

}  // namespace app::rules::REFUSAL
