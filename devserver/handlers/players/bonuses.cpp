// What the overview of the player's bonuses lists.
#include "devserver/world/players/bonuses.h"

#include "devserver/handlers/api.h"

namespace dev {

Answer api::get_buff_list(World& world, Player& player, const Value&) { return allBonuses(world, player); }

}  // namespace dev
