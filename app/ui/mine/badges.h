#pragma once

#include "app/game_context.h"
#include "engine/scene/sprite.h"

// The round badges of the player's teams and scouts on the map and inside its blocks: a portrait in a frame
// whose point stands on the place, and what they do there.
namespace app::ui::mine {

eng::Ref<eng::Node> teamBadge(const Value& team);    // {leaderCId, status}
eng::Ref<eng::Node> scoutBadge(const Value& scout);  // {id, status}

// The same badge for another team or another status.
void updateTeamBadge(eng::Node& badge, const Value& team);

}  // namespace app::ui::mine
