// Red dots.
#include "devserver/world/players/red_dots.h"

#include "devserver/handlers/api.h"
#include "devserver/world/players/privileges.h"
#include "devserver/world/town/buildings.h"

namespace dev {

Answer api::check_main_town_badge(World& world, Player& player, const Value&) {
    // These two dots are worked out anew at each check; the others are sent as they were last set.
    player.redDots.set("builds", buildableKinds(world, player));
    player.redDots.set("vip", hasPrivilegeGift(player) ? 1 : 0);
    return player.redDots;
}

Answer api::close_badge(World&, Player& player, const Value& args) {
    const std::string key = args.text("key");
    // The client's "mission" is stored as "missions"; other keys are used unchanged.
    const eng::Key redDot = key == "mission" ? "missions" : key;
    // Only a dot that already holds a number can be closed, so a client can't add keys of its own.
    if (!player.redDots[redDot].isNumber()) return wrongArguments();
    player.redDots.set(redDot, 0);
    return player.redDots;
}

}  // namespace dev
