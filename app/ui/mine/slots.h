#pragma once

#include "app/game_context.h"
#include "app/ui/mine/tiles.h"

namespace app::ui::mine {

// Shows on the map who holds a block, temple or gate and what happens there: the land in the holder's colour,
// forts, buildings, people. May be called again at every change.
void updateBlock(const Tiles& tiles, Block block, const Value& record);

// All blocks with an alliance or a building, all temples and gates.
void loadSlotDataOnScreen(const Tiles& tiles);

}  // namespace app::ui::mine
