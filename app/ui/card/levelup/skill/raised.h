#pragma once

#include <memory>

#include "app/ui/card/skills.h"
#include "engine/scene/node.h"

namespace app::ui::card::levelup::skill {

// Proclaims a raised skill over the screen, until the next touch.
std::weak_ptr<eng::Node> showRaised(eng::Component& screen, const SkillEntry& skill);

}  // namespace app::ui::card::levelup::skill
