// Members of an alliance help each other to finish sooner.
#include "devserver/world/alliance/help.h"
#include "app/rules/building_kinds.h"
#include "devserver/handlers/api.h"
#include "devserver/world/town/buildings.h"

namespace dev {

Answer api::guild_help_request(World& world, Player& player, const Value& args) {
    if (player.alliance() == 0) return noAlliance();
    const std::int64_t target = args.integer("target_type");
    // Research is helped by way of the science building, whatever target the request names. Other
    // kinds of work name their building in "target_id".
    Value building = target == HELP_RESEARCH ? buildingOf(player, app::buildings::KIND_SCIENCE)
                                             : player.buildings[args.text("target_id")];
    if (!allowsHelp(building, target)) return wrongArguments();
    // Turning the permission off before asking makes the check above refuse a second request for
    // the same work.
    allowHelp(building, static_cast<int>(target), false);
    askForHelp(world, player, target, building);
    awaitHelpers(world, player);
    return {};
}

Answer api::guild_help_list(World& world, Player& player, const Value&) {
    if (player.alliance() == 0) return noAlliance();
    // Two things share this answer: the points that the player has from helping, and the requests
    // that are open to view.
    return Value::map(
        {{"daily_role_help", pointsFromHelping(world, player)}, {"role_help", helpRequests(world, player)}});
}

Answer api::guild_help_all(World& world, Player& player, const Value&) {
    if (player.alliance() == 0) return noAlliance();
    // The answer is empty, so the points and the remaining requests have to be fetched through
    // guild_help_list().
    helpAll(world, player);
    return {};
}

}  // namespace dev
