#pragma once

#include "app/game_context.h"

namespace app {

// Whether a record speaks of the player himself; `id` is its `uid` or `role_id`.
bool isMe(const Value& id);

}  // namespace app
