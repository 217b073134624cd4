/*
 * Holds the records of the alliances and who has applied to them. The records are copied from the
 * seeds at the first access, and the functions here that read them go through records for that
 * reason. Membership isn't stored here: it is the guild_id in each player's status, which
 * membersOf searches for.
 */
#include "devserver/world/alliances.h"

namespace dev {

namespace {

struct Alliances {
    Value byId;
    std::map<std::int64_t, std::set<std::int64_t>> applicants;
};

const Value& records(World& world) {
    Value& alliances = world.part<Alliances>().byId;
    // None means not loaded yet. It becomes a map before the seeds are read, so a world without
    // seeded alliances isn't loaded again each time.
    if (alliances.isNone()) {
        alliances = Value::map();
        const Value seeds = world.seed("alliances");
        for (const Value& alliance : seeds.items()) alliances.set(alliance.integer("id"), alliance);
    }
    return alliances;
}

}  // namespace

Value allianceOf(World& world, std::int64_t id) { return records(world)[id]; }

std::vector<Value> alliances(World& world) {
    std::vector<Value> all;
    for (const auto& [id, alliance] : records(world).entries()) all.push_back(alliance);
    return all;
}

std::vector<Player*> membersOf(const World& world, std::int64_t alliance) {
    std::vector<Player*> members;
    for (const auto& [id, player] : world.players())
        if (player->alliance() == alliance) members.push_back(player.get());
    return members;
}

std::set<std::int64_t>& applicantsOf(World& world, std::int64_t alliance) {
    // Creates an empty set for an alliance that nobody has applied to.
    return world.part<Alliances>().applicants[alliance];
}

void joinAlliance(World& world, Player& player, std::int64_t alliance) {
    for (auto& [id, applicants] : world.part<Alliances>().applicants) applicants.erase(player.id);
    player.status.set("guild_id", alliance);
}

}  // namespace dev
