#pragma once

#include <optional>
#include <string_view>

#include "app/config_utils/table.h"
#include "app/game_context.h"

namespace eng {
class Component;
}

// Players, characters and enemies as small pictures; their layouts are components of the common package.
namespace app {

// Component "avatar": a player's portrait in its frame, from a record that names both; without one, the
// player's own.
void updateAvatar(eng::Component& avatar, const Value& record = {});

// Component "pfb_head": a character or an enemy by its id. Gives its design row; an id that this client
// doesn't know shows a silhouette and gives none.
Row setPfbHead(eng::Component& head, std::string_view id, std::optional<int> level = {});
void setPfbHead(eng::Component& head, Row row);  // of "character_detail" or "enemy_show"

// Component "card_head", also inside "com_ga_queue_card", which writes name, race and stars beside it. `card`
// is a record with `cid`, or any record when the character's design row is given.
void updateCardItemNode(eng::Component& cell, const Value& card, Row character = {});

}  // namespace app
