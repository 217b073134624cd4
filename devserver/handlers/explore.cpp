// The two scouting birds that uncover the world map.
#include "devserver/handlers/api.h"
#include "devserver/world/scouts.h"

namespace dev {

Answer api::get_explore_teams(World& world, Player& player, const Value&) {
    const Scouts& scouts = player.part<Scouts>();
    return Value::map({{"explore_teams", scouts.birds},
                       {"explore_num", scouts.explored},
                       {"total_block_num", world.table("block").keys().size()}});
}

}  // namespace dev
