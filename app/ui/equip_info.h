#pragma once

#include "app/config_utils/table.h"
#include "app/game_context.h"

namespace eng {
class Component;
class List;
}  // namespace eng

// What a piece of equipment is and does. `piece` is the player's record of it, or none for the kind alone.
namespace app {

// The component "equip_info" of the common package; the screen holds the package "Equip".
void showEquipInfo(eng::Component& info, const Row& equip, const Value& piece = {});

// Grade, level, slot, attributes and set, in a layout that names them as that component does.
void showEquipTraits(eng::Component& info, const Row& equip, const Value& piece = {});

// A list of rows with "icon", "title" and "lb_value".
void showEquipAttributes(eng::List& list, const Row& equip, const Value& piece = {});

std::string equipPosition(const Row& equip);  // the name of the slot that it goes into

}  // namespace app
