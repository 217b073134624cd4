#pragma once

#include <string>
#include <vector>

#include "app/game_context.h"

namespace app {

// Leads the player from a task to where it is done, and points at what to press there.
namespace game_skip_mng {

// A goal is [kind, type, number], as the server's task records hold it; the kind is a row of "task_type".
// First the screens in `views` close, or else the top pop-up: the one in which the player has asked.
void skipTo(const Value& goal, const std::vector<std::string>& views = {});

// The player's building may take the next level now; what that costs doesn't count.
bool buildCanLvup(const Value& building);

}  // namespace game_skip_mng

}  // namespace app
