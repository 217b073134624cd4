#pragma once

#include <map>
#include <string>

namespace app {

class NetParams;

// An order whose answer was lost may have been carried out all the same. What it costs and brings tells: a
// request remembers how much of everything the player had when it went out, and that is compared with what
// the server says afterwards.
enum class Ending { Done, NotDone, Unknown };

using Holdings = std::map<std::string, double>;
Holdings holdings();  // as far as the client knows

Ending endingOf(const NetParams& order);  // once the player's state has been asked for anew

}  // namespace app
