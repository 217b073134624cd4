// Forging equipment and taking it apart.
#include <algorithm>

#include "app/rules/make_up.h"
#include "devserver/handlers/api.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/tasks.h"

namespace dev {

namespace {

// Forging builds a cost list from a row of equip_lv, pays it, adds the piece and rolls whether it
// is tied to a race, which the player names in a later call. Quick forging builds its cost
// differently: goods that are missing are replaced by chips, lower materials or choice boxes of
// the two sorts named here. Building a cost spends nothing, so a forge that fails stops before a
// piece is added. Taking a piece apart gives get_item from the same row and is refused while a
// character wears it.
constexpr std::int64_t MATERIAL_BOX = 19, CHIP_BOX = 21;

// The amount comes from the player's record and the effect from the item table, so a box in the
// bag is joined with its row before the make-up rules see it.
std::vector<app::rules::ChoiceBox> boxesOf(World& world, const Player& player) {
    std::vector<app::rules::ChoiceBox> boxes;
    for (const auto& [item, record] : player.packages.entries()) {
        const Value& row = world.table("item")[item.toText()];
        const std::int64_t sort = row.integer("item_sort");
        if (sort == MATERIAL_BOX || sort == CHIP_BOX)
            boxes.push_back({record.integer("config_id"), record.integer("amount"), row["use_effect"]});
    }
    return boxes;
}

// What quick forging takes: what is there, and what makes up for the rest. None when that is not enough.
std::optional<Value> quickCost(World& world, const Player& player, const Value& recipe) {
    using namespace app::rules;
    // Gathered once and handed to both callbacks below, so drawings and materials are covered from
    // the same list of boxes.
    std::vector<ChoiceBox> boxes = boxesOf(world, player);
    auto owned = [&player](std::int64_t id) { return player.packages[std::to_string(id)].integer("amount"); };
    Value cost = Value::list();
    bool enough = true;
    // With 10 wanted and 7 owned, 7 go into the cost and cover is asked for the other 3. What
    // cover spends is added to the same list, which is later paid in one go.
    auto take = [&](const Value& goods, const std::function<MakeUp(const app::rules::Goods&)>& cover) {
        const auto wanted = app::rules::Goods::read(goods);
        const std::int64_t there = std::min(wanted.count, owned(wanted.id)), missing = wanted.count - there;
        if (there > 0) cost.push(Value::list({wanted.type, wanted.id, there}));
        // From here on missing is above 0, so cover is not asked to make up nothing.
        if (missing == 0) return;
        const MakeUp made = cover({wanted.type, wanted.id, missing});
        for (const auto& spent : made.spent) cost.push(spent.value());
        // One shortage is enough to fail the whole forge: later goods that are covered cannot turn
        // this back to true.
        enough = enough && made.covered == missing;
    };
    take(recipe["need_drawing"][0], [&](const app::rules::Goods& missing) {
        const auto chips = app::rules::Goods::read(recipe["need_drawing_part"][0]);
        return makeUpDrawings(missing.count, chips, owned, boxes);
    });
    for (const Value& goods : recipe["need_item"].items()) {
        // Currency goes into the cost whole and is not checked here, since owned looks in the bag.
        // Whether there is enough of it shows when equipment_create pays.
        if (goods[0].integer() == static_cast<int>(dev::Goods::Currency)) {
            cost.push(goods);
            continue;
        }
        take(goods, [&](const app::rules::Goods& missing) {
            const Value& lower = world.table("material_lv")[goods[1].text()]["number"];
            return makeUp(missing, readGoodsList(lower), owned, boxes);
        });
    }
    // The partly filled list is dropped on a shortage, so the caller cannot pay for half a recipe.
    return enough ? std::optional(cost) : std::nullopt;
}

// The materials are pushed onto a clone, so the recipe row in the shared table keeps its own list
// of drawings.
Value plainCost(const Value& recipe) {
    Value cost = recipe["need_drawing"].clone();
    for (const Value& goods : recipe["need_item"].items()) cost.push(goods);
    return cost;
}

// As the forge shows a piece.
Value forged(const std::string& id, const Value& piece) {
    return Value::map({{"instance_id", id},
                       {"config_id", piece["config_id"]},
                       {"exclusive", piece["exclusive"]},
                       {"exclusive_country", piece["exclusive_country"]}});
}

// A piece with exclusive 0 has no race to choose. With exclusive 1 it waits while
// exclusive_country is 0, and stops waiting once that is set to 1 to 4.
bool waitsForRace(const Value& piece) {
    return piece.integer("exclusive") == 1 && piece.integer("exclusive_country") == 0;
}

}  // namespace

Answer api::equipment_create(World& world, Player& player, const Value& args) {
    constexpr int exclusiveChance = 30;
    const std::string kind = args.text("config_id");
    const Value& recipe = world.table("equip_lv")[kind];
    if (recipe.isNone()) return wrongArguments();
    const auto cost = args["is_fast"].boolean() ? quickCost(world, player, recipe) : plainCost(recipe);
    // An empty cost ends the test before pay is called. The piece is added after this line, so a
    // refused payment leaves no equipment behind.
    if (!cost || !pay(world, player, *cost)) return tooPoor();
    const std::string id = addEquipment(world, player, kind);
    Value piece = player.equips[id];
    // A roll of 30 still makes the piece exclusive, a roll of 31 does not.
    piece.set("exclusive", world.random.range(1, 100) <= exclusiveChance ? 1 : 0);
    countDeed(player, Deed::Forge, 1, world.table("equip")[kind].text("quality"));
    const Value& drawing = recipe["need_drawing"][0][1];
    // Looks for the drawing's id among what was really paid. If the player had no drawing and
    // chips stood in for it, the id is absent and the making of a drawing counts as a deed too. If
    // at least one was owned, it is in the list and nothing more is counted.
    const bool hadDrawing =
        std::ranges::any_of(cost->items(), [&](const Value& paid) { return eng::sameId(paid[1], drawing); });
    if (!hadDrawing) countDeed(player, Deed::MakeDrawing);  // it was put together on the way
    return Value::map({{"success", true}, {"equipment", forged(id, piece)}});
}

Answer api::equipment_delete(World& world, Player& player, const Value& args) {
    const std::string id = args.text("instance_id");
    // Held in a variable because config_id is still needed for the reward and the change notice
    // after the piece is erased.
    const Value piece = player.equips[id];
    if (piece.isNone()) return wrongArguments();
    if (!piece.text("character_id").empty()) return refuse(150, "请先卸下该灵器");
    const Value& reward = world.table("equip_lv")[piece.text("config_id")]["get_item"];
    player.equips.erase(id);
    // The piece is gone from equips by now, so the notice carries its kind with amount 0 in place
    // of a record.
    player.changed("equips", id, Value::map({{"config_id", piece["config_id"]}, {"amount", 0}}));
    give(world, player, reward);
    return Value::map({{"reward", reward}});
}

// The piece whose race the player has still to choose, for one who left before.
Answer api::equipment_has_exclusive(World&, Player& player, const Value&) {
    // Stops at the first waiting piece. When several wait, the next one turns up in a later call,
    // after the race of this one is set.
    for (const auto& [id, piece] : player.equips.entries())
        if (waitsForRace(piece)) return forged(id.toText(), piece);
    return Value::map();
}

Answer api::set_exclusive_country(World&, Player& player, const Value& args) {
    const std::string id = args.text("instance_id");
    const std::int64_t race = args.integer("exclusive_country");
    Value piece = player.equips[id];
    // Races run from 1 to 4. A piece that already has its race no longer waits, so the choice
    // cannot be made twice.
    if (race < 1 || race > 4 || !waitsForRace(piece)) return wrongArguments();
    piece.set("exclusive_country", race);
    player.changed("equips", id, piece);
    return {};
}

}  // namespace dev
