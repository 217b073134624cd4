#pragma once

#include <functional>
#include <string>

#include "app/ui/battle/role_animation.h"

namespace app::ui::battle {

// Lets something fly from one fighter's hand to another fighter; `effect` is its row in "skill_show". The
// fighters stand in `layer`. `landed` gets the effects that are then to be shown, "" for none.
struct Flight {
    float arc = 0.5f, straight = 0.3f;  // seconds at the plain speed
};
void shoot(eng::Node& layer, const std::string& effect, const RoleAnimation& from, const RoleAnimation& to,
           std::function<void(const std::string& hit)> landed, Flight flight = {});

}  // namespace app::ui::battle
