#pragma once

#include "engine/scene/node.h"

namespace app::ui::battle {

// What a change of hit points looks like: a number, negative for a hurt, that rises and fades at a point of
// the fighter; for a miss a word. Some hit types have an effect of their own before it.
void showHitNumber(eng::Node& fighter, eng::Vec2 at, double value, int hitType);

}  // namespace app::ui::battle
