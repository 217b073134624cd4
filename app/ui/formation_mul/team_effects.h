#pragma once

#include "app/game_context.h"
#include "engine/ui/ui.h"

namespace app::ui::formation_mul {

// What the characters of a team add to its errand: the two bonuses that count most for it, and all of them
// behind a button.
void showTeamEffects(eng::Component& layout, int team_event, const Value& effects);
void explainTeamEffects(const eng::Widget& button, const Value& effects);

}  // namespace app::ui::formation_mul
