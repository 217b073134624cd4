#pragma once

#include <string_view>

#include "app/game_context.h"

namespace app {

// A row of the one table of all requests of the game's API.
struct RequestEntry {
    enum class Does {
        Ask,    // changes nothing that belongs to the player; may be sent as often as one likes
        Order,  // what is ordered again while it is under way is the same order, whoever gives it
        Once,   // an order that does nothing more the second time: a reward that waits, or a save
        Each,   // an order that goes out each time it is given
    };
    // What a good answer changes in the player's state. It happens whether or not the screen that asked still
    // stands; screens only show it.
    using Taker = void (*)(const Value& data, const Value& arguments);

    std::string_view api;
    Does does = Does::Order;
    Taker take = nullptr;
    // By what the client sees that an order was carried out when its answer was lost, see lost_orders.h: a
    // currency, or the argument that names an item, of which it takes some each time. Without a word all
    // counts that the player has. NOTHING of that shows a letter, say.
    std::string_view seenBy = {};
    static constexpr std::string_view NOTHING = "nothing";
};

const RequestEntry* findRequest(std::string_view api);  // none for a name that is not in the table
bool onlyAsks(std::string_view api);
bool isDoneOnce(std::string_view api);

}  // namespace app
