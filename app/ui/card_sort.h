#pragma once

#include <string>
#include <vector>

#include "app/config_utils/table.h"
#include "app/game_context.h"

namespace eng {
class ComboBox;
}

// The order of the player's characters. Screens that list them share the choice, which the device keeps.
namespace app {

struct CardEntry {
    std::string id;
    Value data;  // the character's record
    Row conf;    // its row of "character_detail"
};

enum class CardSort { Quality = 1, Star, Level, Look, Combat };

CardSort getCardSort();
bool comesBefore(const CardEntry& one, const CardEntry& other, CardSort sort);

// Lets the player choose; the choice is kept before `chosen` is called.
void setCardSortMenu(eng::ComboBox& menu, std::function<void()> chosen);

}  // namespace app
