/*
 * Brings the builders' places in line with the buildings under construction whenever they are
 * asked for.
 */
#include "devserver/world/town/builders.h"

#include <algorithm>

namespace dev {

Builders& buildersOf(World&, Player& player) {
    Builders& builders = player.part<Builders>();
    // Finished buildings give up their places first, so that the loop below can fill them.
    for (std::int64_t& building : builders.buildings)
        if (player.buildings[std::to_string(building)].integer("status") != 1) building = 0;
    for (const auto& [key, record] : player.buildings.entries()) {
        const std::int64_t id = record.integer("id");
        if (record.integer("status") != 1 ||
            std::ranges::find(builders.buildings, id) != builders.buildings.end())
            continue;
        if (auto idle = std::ranges::find(builders.buildings, 0); idle != builders.buildings.end())
            *idle = id;
    }
    return builders;
}

bool hasFreeBuilder(World& world, Player& player) {
    const Builders& builders = buildersOf(world, player);
    // The second place is free only while owned or hired, though work already in it stays when the
    // hire ends.
    return builders.buildings[0] == 0 || (builders.buildings[1] == 0 && builders.hasSecond(world.now()));
}

}  // namespace dev
