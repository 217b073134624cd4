/*
 * Hands out a player's ties, filling everybody's from the seed "friends" the first time anyone in
 * a world asks.
 */
#include "devserver/world/players/ties.h"

#include <utility>

#include "app/rules/duration.h"

namespace dev {

namespace {

struct Seeded {
    bool done = false;
};

void seedTies(World& world) {
    const Value seeds = world.seed("friends");
    for (const Value& seed : seeds.items()) {
        Player* player = world.playerNamed(seed.text("player"));
        if (!player) continue;
        Ties& ties = player->part<Ties>();
        auto each = [&](const char* list, auto&& meet) {
            for (const Value& name : seed[list].items())
                if (Player* other = world.playerNamed(name.text())) meet(*other);
        };
        // Friendship is entered on both sides, so it is enough for one of the two to name the
        // other; blocking stays one-sided.
        each("friends", [&](Player& other) {
            ties.friends.insert(other.id);
            other.part<Ties>().friends.insert(player->id);
        });
        each("blocked", [&](Player& other) { ties.blocked.insert(other.id); });
        constexpr std::int64_t PAUSE = app::rules::HOUR;
        std::int64_t time = world.second();
        // Each name steps an hour further back: the first request is one hour old, the second two.
        each("requests", [&](Player& other) { ties.requests[other.id] = time -= PAUSE; });
    }
}

}  // namespace

Ties& tiesOf(World& world, Player& player) {
    if (!std::exchange(world.part<Seeded>().done, true)) seedTies(world);
    return player.part<Ties>();
}

}  // namespace dev
