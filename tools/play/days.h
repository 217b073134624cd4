#pragma once

#include <functional>
#include <string>

#include "tools/play/player.h"

namespace play {

// Plays up to that day and tells of each; gives for how many days nothing has moved at most.
int playDays(Player& player, int lastDay, const std::function<void(const std::string& text)>& tell);

}  // namespace play
