// The town's buildings.
#include "devserver/world/buildings.h"

#include "devserver/handlers/api.h"

namespace dev {

// Lists the town's buildings, renewing the badge's `builds` entry first so that the answer carries
// its current value.
Answer api::build_list(World& world, Player& player, const Value&) {
    player.badge.set("builds", buildableKinds(world, player));
    return Value::map({{"build_list", buildingsForClient(world, player)}, {"badge", player.badge}});
}

}  // namespace dev
