#pragma once

#include <functional>

#include "app/frame/control_base.h"
#include "app/vo/formation_params.h"

// Sending teams and scouts out from the screens of the world map.
namespace app::ui::mine {

// Lets the player pick a team. The screen `from_view` of the parameters hears "Team_Created" with its number,
// unless the formation screen founds a rally itself.
void openFormation(controlBase& screen, FormationParams params);

// Places are conquered and built on for an alliance: who has none is led to them, and this is false.
bool actsForAlliance(controlBase& screen);

// Lets the player pick a scout; `chosen` gets its number.
void chooseScout(controlBase& screen, std::function<void(const Value& scout)> chosen);

// The alliance that holds a place.
void showHolder(controlBase& screen, const Value& alliance);

}  // namespace app::ui::mine
