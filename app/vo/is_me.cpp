/*
 * Compares an id with the stored uid; `game_data->player` must already exist.
 */
#include "app/vo/is_me.h"

#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app {

bool isMe(const Value& id) { return eng::sameId(id, game_data->player->getUid()); }

}  // namespace app
