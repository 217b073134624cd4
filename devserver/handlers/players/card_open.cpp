// All that the client needs to know of its player when the game opens.
#include "devserver/handlers/api.h"
#include "devserver/world/map/warnings.h"
#include "devserver/world/town/buildings.h"

namespace dev {

Answer api::card_open(World& world, Player& player, const Value&) {
    // The badge for buildings is worked out anew before the answer is put together, since "badge"
    // below sends redDots as they stand.
    player.redDots.set("builds", buildableKinds(world, player));
    // Changes still waiting to be sent are dropped, because the answer carries the player's
    // present state and they would only repeat it.
    player.unsent.clear();
    return Value::map({{"chat_ws_url", world.pushAddress},
                       {"characters", player.characters},
                       {"packages", player.packages},
                       {"equips", player.equips},
                       {"builds", buildingsForClient(world, player)},
                       {"buff_list", player.buffs},
                       {"warning", warningsFor(world, player)},
                       {"guide", player.guide},
                       {"fashion", player.fashion},
                       {"badge", player.redDots}});
}

}  // namespace dev
