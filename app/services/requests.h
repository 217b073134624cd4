#pragma once

#include <string_view>

#include "app/game_context.h"

namespace app {

// A row of the one table of all requests of the game's API.
struct RequestEntry {
    enum class Does {
        Ask,    // changes nothing that belongs to the player; may be sent as often as one likes
        Order,  // what is ordered again while it is under way is the same order, whoever gives it
        Each,   // an order that goes out each time it is given
    };
    // What a good answer changes in the player's state. It happens whether or not the screen that asked still
    // stands; screens only show it.
    using Taker = void (*)(const Value& data, const Value& arguments);

    std::string_view api;
    Does does = Does::Order;
    Taker take = nullptr;
};

const RequestEntry* findRequest(std::string_view api);  // none for a name that is not in the table
bool onlyAsks(std::string_view api);

}  // namespace app
