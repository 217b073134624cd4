// The two scouting birds that uncover the world map.
#include "devserver/handlers/api.h"

namespace dev {

namespace {

Value birdAtHome(int id) {
    return Value::map(
        {{"id", id}, {"status", 0}, {"target_id", ""}, {"start_time", 0}, {"complete_time", 0}});
}

struct Scouts {
    Value birds = Value::list({birdAtHome(1), birdAtHome(2)});
    std::int64_t explored = 0;
};

}  // namespace

Answer api::get_explore_teams(World& world, Player& player, const Value&) {
    const Scouts& scouts = player.part<Scouts>();
    return Value::map({{"explore_teams", scouts.birds},
                       {"explore_num", scouts.explored},
                       {"total_block_num", world.table("block").keys().size()}});
}

}  // namespace dev
