// Temples and gates: who looks at them, the runes around them, and their guards.
#include "devserver/world/map/temples.h"

#include "devserver/handlers/api.h"
#include "devserver/handlers/push.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/players/status.h"

namespace dev {

namespace {

// Guards are listed in garrison order, and one whose player the world can't find is left out, so
// the list may be shorter than the garrison. With no guards it is an empty list.
Value detailOf(World& world, const std::string& temple) {
    Value guardians = Value::list();
    for (const Guard& guard : garrisonOf(world, temple).guards)
        if (Player* player = world.player(guard.player))
            guardians.push(Value::map({{"usr", userOf(world, *player)},
                                       {"cards", teamCards(*player, guard.team)},
                                       {"team_index", guard.team}}));
    return Value::map({{"guardians", guardians}});
}

}  // namespace

void push::wild_enter_temple_map(World& world, Player& player, const Value& body) {
    // An id that the map doesn't hold is answered with an error and leaves the temple of the last
    // visit as it was.
    const std::string temple = body.text("temple_id");
    if (!worldMap(world).others.has(temple)) return pushError(world, player, "4012", "找不到该圣地");
    player.part<TempleVisit>().temple = temple;
    pushTemple(world, player, temple);
    watchTemple(world, temple);
}

void push::wild_start_mining_runes(World& world, Player& player, const Value& body) {
    const std::string temple = body.text("temple_id");
    // The client counts positions from 1 and the world from 0, so position 3 is slot 2. Position 0
    // wraps round to the largest size_t, and nothing here checks the range before
    // refusalToGatherRune gets it.
    const auto slot = static_cast<std::size_t>(body.integer("position")) - 1;
    const std::int64_t team = body.integer("team_index");
    if (!worldMap(world).others.has(temple)) return;
    std::string refusal = refusalToGatherRune(world, temple, slot);
    // A refusal by the temple comes first; the team is looked at when the temple has none, and
    // both go out under the same code.
    if (refusal.empty() && !idleTeam(player, team)) refusal = "队伍不可用";
    if (!refusal.empty()) return pushError(world, player, "4014", refusal);
    gatherRune(world, player, static_cast<int>(team), temple, slot);
}

Answer api::temple_detail(World& world, Player&, const Value& args) {
    const std::string temple = args.text("temple_id");
    return worldMap(world).others.has(temple) ? Answer(detailOf(world, temple)) : wrongArguments();
}

Answer api::join_temple(World& world, Player& player, const Value& args) {
    // The push handler does the joining. Whether it let the player in or not, the answer is the
    // garrison as it stands afterwards.
    push::wild_join_temple(world, player, args);
    return detailOf(world, args.text("temple_id"));
}

Answer api::leave_temple(World& world, Player& player, const Value& args) {
    // As with joining, the guards are read after the push handler has run, so the answer shows its
    // result.
    push::wild_leave_temple(world, player, args);
    return detailOf(world, args.text("temple_id"));
}

}  // namespace dev
