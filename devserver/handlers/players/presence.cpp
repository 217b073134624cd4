// Who is there.
#include "devserver/handlers/push.h"

namespace dev {

void push::system_online(World& world, Player& player, const Value& body) {
    const Player* asked = world.player(body.integer("uid"));
    // An unknown uid counts as offline; `asked` is tested first because isPlayed needs a real
    // player.
    const bool online = asked && world.isPlayed(*asked);
    world.push(player, "System__online__s2c", Value::map({{"uid", body["uid"]}, {"status", online ? 1 : 0}}));
}

}  // namespace dev
