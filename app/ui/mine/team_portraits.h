#pragma once

#include "app/game_context.h"
#include "engine/scene/sprite.h"

// What stands for the player's teams and scouts on the map and inside its blocks: a round portrait in a frame
// whose point stands on the place, and what they do there.
namespace app::ui::mine {

eng::Ref<eng::Node> teamPortrait(const Value& team);    // {leaderCId, status}
eng::Ref<eng::Node> scoutPortrait(const Value& scout);  // {id, status}

// The same portrait for another team or another status.
void updateTeamPortrait(eng::Node& portrait, const Value& team);

}  // namespace app::ui::mine
