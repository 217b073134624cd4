/*
 * Records the rallies that stand against places of the map and passes each change on to those who
 * look. besiege and liftSiege find the same entry through the key of the rally's aim, and both end
 * in siegeChanged. That reads the siege back from the store, so the store has to change first.
 */
#include "devserver/world/battle/sieges.h"

#include "devserver/world/map/strongholds.h"
#include "devserver/world/map/temples.h"
#include "devserver/world/map/world_map.h"

namespace dev {

namespace {

// The map shows it, too, unless only a monster is attacked.
void siegeChanged(World& world, const Value& aim) {
    const std::string place = aim.text("aim_id");
    if (!attacksMonster(aim))
        changeBlock(world, place,
                    Value::map({{"is_guild_conflict", siegeOf(world, place).isNone() ? 0 : 1}}));
    tellPlace(world, place);
}

}  // namespace

Value siegeFields(World& world, const std::string& place) {
    const Value rally = siegeOf(world, place);
    // Asked for without a slot, so a rally against a temple's monster doesn't count as a siege of
    // the temple.
    if (rally.isNone()) return Value::map({{"is_guild_conflict", 0}, {"ga_complete", 0}});
    const bool fights = !rally.text("battle_id").empty();
    // At least 1 for an overdue rally, since 0 stands for no siege or a running fight.
    const std::int64_t left = std::max<std::int64_t>(1, rally.integer("end_time") - world.second());
    return Value::map({{"is_guild_conflict", 1},
                       {"ga_complete", fights ? 0 : left},
                       {"ga_id", rally["ga_id"]},
                       {"ga_guild_id", rally["members"][0]["usr"]["guild_base"].integer("id")}});
}

void besiege(World& world, const Value& rally) {
    const Value& aim = rally["aim_info"];
    if (!isOnMap(aim.text("aim_id"))) return;  // a seal
    world.part<Sieges>().rallies[Sieges::key(aim)] = rally;
    siegeChanged(world, aim);
}

void liftSiege(World& world, const Value& rally) {
    const Value& aim = rally["aim_info"];
    // A rally that is already gone, or was never recorded, erases nothing, and nobody is told.
    if (world.part<Sieges>().rallies.erase(Sieges::key(aim)) > 0) siegeChanged(world, aim);
}

void tellPlace(World& world, const std::string& place) {
    if (worldMap(world).others.has(place))
        tellTempleVisitors(world, place);
    else
        guardsChanged(world, place);
}

}  // namespace dev
