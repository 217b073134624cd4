// The homestead's fields: what is sown, and what is harvested.
#include "devserver/world/town/farm.h"

#include "app/rules/building_kinds.h"
#include "app/rules/currencies.h"
#include "app/rules/farm.h"
#include "devserver/handlers/api.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/tasks.h"
#include "devserver/world/town/buildings.h"

namespace dev {

namespace {

// Sows seeds on the player's fields and brings in what has ripened. A field's building record
// holds its state: farm_id names the crop and is empty while the field is free, and the res_ times
// frame its growth. plant_farm refuses until field, seed and level fit, then sows and counts the
// deeds. plant_harvest takes the ripe crop, clears the field, counts the harvest and gives the
// goods.
void countHarvest(Player& player, const Value& crop) {
    constexpr Deed::Kind deeds[] = {Deed::HarvestFood, Deed::HarvestWood, Deed::HarvestJade,
                                    Deed::HarvestReiki};
    // The array follows the order of the currency numbers from FOOD on, so FOOD + 2 counts as
    // HarvestJade. A crop must yield one of these four currencies, or the index leaves the array.
    countDeed(player, deeds[crop[1].integer() - app::rules::FOOD], crop[2].num());
    countDeed(player, Deed::Harvest, crop[2].num());
}

}  // namespace

Answer api::plant_farm(World& world, Player& player, const Value& args) {
    Value plot = player.buildings[args.text("bid")];
    const std::string id = args.text("farm_id");
    const Value& seed = world.table("produce_seed")[id];
    if (plot.integer("config_id") != app::buildings::KIND_FARM || !seed.isMap()) return wrongArguments();
    if (plot.integer("level") < 1) return refuse(188, "这块仙田尚未开垦");
    if (!plot.text("farm_id").empty()) return refuse(201, "该仙田已种下种子");
    if (seed.integer("build_lv") > levelOf(player, app::buildings::KIND_FARM))
        return refuse(188, "仙田等级不足");
    sow(world, plot, id);
    // Has to follow sow, since it builds on the start time of this crop. growSeconds is told
    // whether the first harvest is still to come, as the growing time may depend on that.
    plot.set("res_final_time",
             plot.integer("res_start_time") +
                 app::rules::growSeconds(seed.integer("grow_time"), awaitsFirstHarvest(player)));
    countDeed(player, Deed::Sow);
    // A seed counts for its own grade and the ones below: quality 3 counts for grades 1, 2 and 3.
    for (std::int64_t grade = 1; grade <= seed.integer("quality"); ++grade)
        countDeed(player, Deed::SowGrade, 1, std::to_string(grade));
    return buildingForClient(world, player, plot);
}

Answer api::plant_harvest(World& world, Player& player, const Value& args) {
    const Value building = player.buildings[args.text("bid")];
    const Value crop = ripeCrop(world, player, building);
    if (crop.isNone()) return refuse(201, "还没有成熟");
    // Refused before anything is cleared, so the crop stays on the field until there is room.
    if (storeIsFull(world, player, crop)) return refuse(202, "宝库已满，先用去一些再来收取");
    // The crop was read beforehand, because a cleared field no longer tells what grew on it.
    clearCrop(world, building);
    countHarvest(player, crop[0]);
    give(world, player, crop);
    Value told = buildingForClient(world, player, building);
    told.set("harvest", crop[0]);
    return told;
}

}  // namespace dev
