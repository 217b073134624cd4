/*
 * Turns seconds of building into points, up to what is left of the day's limit, while the player's
 * merits grow by the whole time, limit or not.
 */
#include "devserver/world/alliance/building_points.h"

#include <algorithm>
#include <cmath>

#include "app/rules/common_rows.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/daily.h"

namespace dev {

namespace {
struct BuildingPoints {
    Daily<double> paid;
};
}  // namespace

double paidForBuilding(const World& world, Player& player) {
    return player.part<BuildingPoints>().paid.today(world);
}

double earnedByBuilding(World& world, Player& player, double since) {
    const double most =
        Value(world.table("guild_common")[app::rules::GUILD_COMMON::BUILDING_A_DAY].text("common")).num();
    // With a limit of 1000 and 940 paid, 100.5 seconds earn 60; with nothing paid they earn 100.
    return std::floor(std::clamp(world.now() - since, 0.0, most - paidForBuilding(world, player)));
}

// The caller has to move `since` on afterwards, or the same seconds are paid again.
double payForBuilding(World& world, Player& player, double since) {
    const double earned = earnedByBuilding(world, player, since);
    player.part<BuildingPoints>().paid.today(world) += earned;
    player.part<Merits>().building += world.now() - since;
    return earned;
}

}  // namespace dev
