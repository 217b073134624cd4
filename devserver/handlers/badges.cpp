// Red dots.
#include "devserver/world/badges.h"

#include "devserver/handlers/api.h"
#include "devserver/world/buildings.h"
#include "devserver/world/privileges.h"

namespace dev {

// Counts what deserves a dot, keeps the counts in the player's own record and answers with that
// whole record; closing a dot sets its count to 0.
Answer api::check_main_town_badge(World& world, Player& player, const Value&) {
    player.badge.set("builds", buildableKinds(world, player));
    player.badge.set("vip", hasPrivilegeGift(player) ? 1 : 0);
    return player.badge;
}

Answer api::close_badge(World&, Player& player, const Value& args) {
    const std::string key = args.text("key");
    const eng::Key badge = key == "mission" ? "missions" : key;
    // A key that has no count yet is refused, not created.
    if (!player.badge[badge].isNumber()) return wrongArguments();
    player.badge.set(badge, 0);
    return player.badge;
}

}  // namespace dev
