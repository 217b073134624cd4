// The workshop makes materials, and takes them apart.
#include "devserver/world/town/workshop.h"
#include "app/rules/currencies.h"

#include <cmath>

#include "devserver/handlers/api.h"
#include "devserver/world/goods/goods.h"

namespace dev {

// Queues the making of materials, cancels it and takes materials apart. Creating and deleting
// answer with the queue as it stands after the change. material_resolve doesn't touch the queue:
// it takes goods from the player and gives others.
Answer api::material_list(World& world, Player& player, const Value&) { return productionOf(world, player); }

Answer api::material_create(World& world, Player& player, const Value& args) {
    constexpr std::size_t slots = 5;
    const Value& recipe = world.table("material_lv")[args.text("config_id")];
    // An unknown config_id ends here as well, since it has no time to read.
    if (recipe.num("time") <= 0) return wrongArguments();
    if (productionOf(world, player)["seq"].size() >= slots) return refuse(120, "生产队列已满");
    // The table gives a percentage: 20 becomes 0.2, and a recipe of 100 seconds then takes 80. The
    // result is rounded up to whole seconds.
    const double saved =
        world.table("vip")[player.status["vip"].text("level")].num("equip_material_speed") / 100;
    produce(world, player, args.text("config_id"), recipe.integer("product_number"),
            std::ceil(recipe.num("time") * (1 - saved)));
    return productionOf(world, player);
}

Answer api::material_delete(World& world, Player& player, const Value& args) {
    if (!cancelProduction(world, player, args["instance_id"])) return wrongArguments();
    return productionOf(world, player);
}

Answer api::material_resolve(World& world, Player& player, const Value& args) {
    const std::int64_t num = countOf(args["num"]);
    const Value& recipe = world.table("material_lv")[args.text("config_id")];
    // Only the first ingredient of the recipe comes back. An item without one can't be taken
    // apart.
    const Value& part = recipe["number"][0];
    if (!part.isList()) return wrongArguments();
    // The material and the fee in DEW go into one payment. With a coin_number of 50, taking 3
    // apart costs 150.
    Value cost = listOf(Goods::Item, args["config_id"], static_cast<double>(num));
    cost.push(Value::list(
        {static_cast<int>(Goods::Currency), app::rules::DEW, recipe.integer("coin_number") * num}));
    if (!pay(world, player, cost)) return tooPoor();
    // Given only after the payment went through. An ingredient amount of 4 gives 12 for 3
    // materials.
    give(world, player, listOf(Goods::Item, part[1], part[2].num() * static_cast<double>(num)));
    return {};
}

}  // namespace dev
