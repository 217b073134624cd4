#pragma once

#include <functional>
#include <string>

#include "tools/play/player.h"

namespace play {

// Plays the days and tells of each; gives how many days the longest wait for a main task has taken.
int playDays(Player& player, int days, const std::function<void(const std::string& text)>& tell);

}  // namespace play
