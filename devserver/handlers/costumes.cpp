// What the player wears.
#include "devserver/handlers/api.h"

namespace dev {

Answer api::fashion_list(World&, Player& player, const Value&) { return player.fashion; }

}  // namespace dev
