/*
 * Works out harvests from time stamps in the building records instead of counting them up as time
 * goes by. `sow` and `startFilling` write the start, `ripeCrop` turns the elapsed time or the
 * seed's yield into goods, and `clearCrop` resets the record once they are taken. `tellCrop` fills
 * in the countdown for the client from the same stamps. Records are changed in place, so the
 * `Value` passed in must be the player's own record.
 */
#include "devserver/world/town/farm.h"

#include <cmath>

#include "app/rules/building_kinds.h"
#include "app/rules/common_rows.h"
#include "app/rules/currencies.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/bonuses.h"
#include "devserver/world/players/tasks.h"
#include "devserver/world/town/buildings.h"

namespace dev {

namespace {

std::int64_t kindOf(const Value& building) { return building.integer("config_id"); }

// A building of level 0 has not been built and does not fill. The range check needs the kinds from
// KIND_WOOD to KIND_DEW to be consecutive numbers.
bool fills(const Value& building) {
    return building.integer("level") > 0 && kindOf(building) >= app::buildings::KIND_WOOD &&
           kindOf(building) <= app::buildings::KIND_DEW;
}

// Currencies must be numbered in the same order as the kinds that bear them: the farm gives FOOD,
// a kind one above it FOOD + 1, and so on.
int currencyOf(const Value& building) {
    return static_cast<int>(app::rules::FOOD + kindOf(building) - app::buildings::KIND_FARM);
}

double givenBy(World& world, const Value& building, Measure measure) {
    return changed(measure, 0, levelEffects(world, building), SCOPE::of(currencyOf(building)));
}
double outputOf(World& world, const Value& building) {
    return givenBy(world, building, Measure::OutputOfSecond);
}
double roomOf(World& world, const Value& building) { return givenBy(world, building, Measure::Capacity); }

double passed(World& world, const Value& building) {
    return std::max(0.0, world.now() - building.num("res_start_time"));
}

// The crop before the player's own harvest bonuses, which `ripeCrop` adds; the effects of the
// building's level are already in it.
double cropOf(World& world, const Value& building) {
    if (kindOf(building) == app::buildings::KIND_FARM) {
        // The seed has to be checked too: a cleared plot has a final time of 0, which would
        // otherwise pass for ripe.
        const bool ripe = !building.text("farm_id").empty() && building.num("res_final_time") <= world.now();
        if (!ripe) return 0;
        return changed(Measure::PlotHarvest,
                       world.table("produce_seed")[building.text("farm_id")].num("yield"),
                       levelEffects(world, building));
    }
    const double wait = world.table("role_common")[app::rules::ROLE_COMMON::HARVEST_FROM]["common"][0].num();
    if (!fills(building) || passed(world, building) < wait) return 0;
    // With an output of 2 a second and room for 100, 30 seconds give 60, and 80 seconds give 100
    // instead of 160.
    return std::min(roomOf(world, building), passed(world, building) * outputOf(world, building));
}

}  // namespace

void sow(World& world, Value plot, const std::string& seed, double since) {
    // Whole seconds: sown at 1000.7 with a grow time of 60, the plot is ripe at 1060. A `since` of
    // at least the grow time makes it ripe at once.
    const double sown = std::floor(world.now() - since);
    plot.set("farm_id", seed);
    plot.set("res_start_time", sown);
    plot.set("res_final_time", sown + world.table("produce_seed")[seed].num("grow_time"));
}

void startFilling(World& world, Value building, double since) {
    building.set("res_start_time", std::floor(world.now() - since));
}

Value ripeCrop(World& world, Player& player, const Value& building) {
    const double crop = cropOf(world, building);
    if (crop <= 0) return {};
    const int currency = currencyOf(building);
    // Rounded down only after the bonus, so that fractions count: if it lifts 10.6 to 11.2, the
    // player gets 11.
    return listOf(Goods::Currency, currency,
                  std::floor(changed(world, player, Measure::Harvest, crop, SCOPE::of(currency))));
}

// Reads the first entry of `crop`, so it must not be the empty result that `ripeCrop` gives when
// there is nothing to take.
bool storeIsFull(World& world, Player& player, const Value& crop) {
    const auto scope = SCOPE::of(static_cast<int>(crop[0][1].integer()));
    Value bonuses = allBonuses(world, player);
    if (levelOf(player, app::buildings::KIND_STORE) == 0)  // as much as its first level will hold
        for (const Value& bonus :
             world.table("build_lv")[std::to_string(app::buildings::KIND_STORE) + "-1"]["effect"].items())
            bonuses.push(bonus);
    return owned(world, player, crop[0]) >= changed(Measure::StoreRoom, 0, bonuses, scope);
}

void clearCrop(World& world, Value building) {
    // Buildings that fill by themselves start again from now; a plot stays empty until the next
    // `sow`.
    if (kindOf(building) != app::buildings::KIND_FARM) return startFilling(world, building);
    building.set("farm_id", "");
    building.set("res_start_time", 0);
    building.set("res_final_time", 0);
}

bool awaitsFirstHarvest(Player& player) {
    constexpr std::int64_t NEWCOMER = 2;
    return player.part<Tasks>().deeds[Deed::Harvest].empty() &&
           levelOf(player, app::buildings::KIND_MAIN) <= NEWCOMER;
}

void tellCrop(World& world, Player& player, const Value& building, Value told) {
    if (fills(building)) {
        if (!building.has("res_start_time")) startFilling(world, building);  // it has just been built
        const double start = building.num("res_start_time");
        told.set("res_start_time", start);
        // The moment at which it is full: room for 100 at 3 a second takes 33.3 seconds, told as
        // 34.
        told.set("res_final_time", start + std::ceil(roomOf(world, building) / outputOf(world, building)));
        // The client counts on from 1.
        told.set("res_pass_time", std::max(1.0, std::floor(passed(world, building))));
    } else if (kindOf(building) == app::buildings::KIND_FARM) {
        told.set("farm_id", building.text("farm_id"));
        told.set("grows_soon", awaitsFirstHarvest(player));
    } else {
        return;
    }
    // Only the branch for filling buildings sets `res_final_time`, so for a plot `told` must
    // already contain it.
    told.set("res_left_time", std::max(0.0, std::ceil(told.num("res_final_time") - world.now())));
}

}  // namespace dev
