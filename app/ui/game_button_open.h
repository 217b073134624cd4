#pragma once

#include "app/game_context.h"

// Which features the player has reached. Each one is a go-to link of the table "skip" and waits for a
// building.
namespace app::game_btn_open {

// `btnId` is the link's id, a text or a number. A feature that isn't open yet tells the player what it waits
// for.
bool checkButtonOpen(const Value& btnId, bool notTip = false);

}  // namespace app::game_btn_open
