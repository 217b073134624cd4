#pragma once

#include <cstddef>
#include <string_view>

#include "engine/base/value.h"

// What client and server hold of alliances alike.
namespace app::rules {

// Official levels, from the plain member to the leader. Officials and the leader manage the others.
namespace OFFICIAL_LEVEL {
inline constexpr int PLAIN = 1, OFFICIAL = 4, LEADER = 5;
}
inline constexpr int SKILL_OF_FOUR = 1007;  // the alliance skill of which an official chooses one effect
inline constexpr int MOST_OFFICIALS = 8;    // of an alliance, the leader not counted
inline constexpr int MOST_DONATIONS = 20;   // of goods that a member may give in a row

inline constexpr int ALLIANCE_PRICE = 500;           // crystals, for a new one and for another name
inline constexpr int LONGEST_ALLIANCE_NOTICE = 150;  // characters

// How an alliance may be called, in characters. Short names are in ASCII.
struct AllianceName {
    int shortest, longest;
    bool ascii;

    bool allows(std::string_view text) const;  // whatever its length
    bool accepts(std::string_view text) const;
};
inline constexpr AllianceName LONG_NAME{3, 6, false}, SHORT_NAME{3, 4, true};

// How long a rally gathers: its creator's choice, numbered from 1, less what the bonuses save.
double rallySeconds(int choice, const eng::Value& bonuses);

inline constexpr int JOIN_CONDITIONS = 2;
inline constexpr int FLAG_GROUNDS = 12, FLAG_EMBLEMS = 18;

}  // namespace app::rules
