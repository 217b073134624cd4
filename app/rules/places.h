#pragma once

#include <string_view>
#include <vector>

// What a player can do at the places of the world map that alliances fight over.
namespace app::rules {

enum class Side { Owner, Attacker, Other };

// How such a place stands. Until the rally against it has gathered, its battle has not begun.
struct PlaceState {
    int status = 0;  // BUILD_STATUS or TEMPLE_STATUS
    bool conflict = false, gathering = false;

    bool battle() const { return conflict && !gathering; }
};

// The page that tells of it, and the buttons from left to right.
struct PlaceActions {
    int page = 0;
    std::vector<std::string_view> buttons;
    bool operator==(const PlaceActions&) const = default;
};
PlaceActions strongholdActions(const PlaceState& state, Side side);  // flags and forts
PlaceActions templeActions(const PlaceState& state, Side side);      // temples and gates

}  // namespace app::rules
