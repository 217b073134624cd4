// What makes characters grow.
#include "devserver/world/players/characters.h"
#include "app/rules/building_kinds.h"

#include <algorithm>

#include "app/rules/growth.h"
#include "app/rules/item_sorts.h"
#include "devserver/handlers/api.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/tasks.h"
#include "devserver/world/town/buildings.h"

namespace dev {

namespace {

using namespace app::rules;

// Gives a reference into the table, not a copy. For an unknown character the row is none, which
// character_call relies on to refuse it.
const Value& rowOf(World& world, const std::string& character) {
    return world.table("character_detail")[character];
}

// Keeps the account of what a character has cost.
void book(const Value& record, const char* account, const Value& cost) {
    // `booked` shares its list with the record, so pushing to it changes the record itself.
    // Entries are lists of kind, id and number, and they are matched by id.
    Value booked = record[account];
    for (const Value& goods : cost.items()) {
        // The entries are read again for each of the goods, so one that was booked a moment ago is
        // found too: three single pieces of one item become one entry with the number 3.
        const auto entries = booked.items();
        const auto same = std::ranges::find_if(
            entries, [&](const Value& entry) { return eng::sameId(entry[1], goods[1]); });
        if (same == entries.end())
            booked.push(goods.clone());
        else
            Value(*same).set(2, (*same)[2].num() + goods[2].num());
    }
}

}  // namespace

Answer api::character_call(World& world, Player& player, const Value& args) {
    const std::string id = args.text("config_id");
    const Value& row = rowOf(world, id);
    // A character that is unknown or already owned is refused before anything is paid.
    if (row.isNone() || player.characters.has(id)) return wrongArguments();
    if (!pay(world, player, listOf(Goods::Item, row["exchange_id"], row.num("need_exchange_num"))))
        return tooPoor();
    addCharacter(world, player, id);
    return {};
}

Answer api::package_character_exchange(World& world, Player& player, const Value& args) {
    const Value &universal = world.table("item")[args.text("config_id")],
                &fragment = world.table("item")[args["target"][1].text()];
    const std::int64_t num = countOf(args["num"]);
    // Fragments are exchanged one for one, and only from a universal fragment to a character's
    // fragment of the same quality. Both rows are checked before the payment.
    if (universal.integer("item_sort") != ITEM_SORT::UNIVERSAL_FRAGMENT ||
        fragment.integer("item_sort") != ITEM_SORT::FRAGMENT || universal["quality"] != fragment["quality"])
        return wrongArguments();
    if (!pay(world, player, listOf(Goods::Item, args["config_id"], static_cast<double>(num))))
        return tooPoor();
    give(world, player, listOf(Goods::Item, args["target"][1], static_cast<double>(num)));
    return {};
}

// --- levels

Answer api::character_addexp(World& world, Player& player, const Value& args) {
    const std::string id = args.text("config_id");
    Value record = player.characters[id];
    if (record.isNone() || args["items"].empty()) return wrongArguments();
    double gained = 0;
    Value cost = Value::list();
    // The items come as a map from id to count. The whole request is checked before anything is
    // taken, so a single item of the wrong sort refuses it all. Three pieces worth 100 experience
    // each add 300 to `gained`.
    for (const auto& [item, num] : args["items"].entries()) {
        const Value& row = world.table("item")[item.toText()];
        if (row.integer("item_sort") != ITEM_SORT::EXPERIENCE) return wrongArguments();
        const std::int64_t count = countOf(num);
        gained += experienceFrom(row["use_effect"], LEVEL_EXPERIENCE) * static_cast<double>(count);
        cost.push(Value::list({static_cast<int>(Goods::Item), item.toText(), count}));
    }
    // This stands before the payment, so a character at its cap costs the player no items.
    if (record.integer("level") >= levelCap(world, record)) return refuse(140, "已达当前星级的等级上限");
    if (!pay(world, player, cost)) return tooPoor();
    // The deed is counted once per kind of item, with its number, and after the payment has
    // succeeded.
    for (const Value& used : cost.items()) countDeed(player, Deed::UseItem, used[2].num(), used[1].text());

    // exp_consume sums up the experience fed to the character over time; addExperience then deals
    // with the level.
    record.set("exp_consume", record.num("exp_consume") + gained);
    addExperience(world, player, id, gained);
    return {};
}

// --- stars

Answer api::character_addstar(World& world, Player& player, const Value& args) {
    constexpr double critical = 1.5;
    const std::string id = args.text("config_id"), quality = rowOf(world, id).text("quality");
    Value record = player.characters[id];
    const auto star = static_cast<int>(record.integer("star"));
    if (record.isNone() || args["items"].empty() || star >= HIGHEST_STAR) return wrongArguments();
    double gained = 0, luck = 0;
    Value cost = Value::list();
    // Unlike in character_addexp, each entry is one piece, so three of the same item are named
    // three times. Star materials and fragments both count, provided their quality is that of the
    // character.
    for (const Value& item : args["items"].items()) {
        const Value& row = world.table("item")[item.text()];
        const std::int64_t sort = row.integer("item_sort");
        if ((sort != ITEM_SORT::STAR_MATERIAL && sort != ITEM_SORT::FRAGMENT) ||
            row.text("quality") != quality)
            return wrongArguments();
        gained += experienceFrom(row["use_effect"], STAR_EXPERIENCE);
        // The fourth field of an item's first effect is its share of luck in percent, and the
        // shares of all pieces add up.
        luck += row["use_effect"][0][3].num();
        cost.push(Value::list({static_cast<int>(Goods::Item), item, 1}));
    }
    if (!pay(world, player, cost)) return tooPoor();
    book(record, "star_consume", cost);

    // With luck 30 the rolls 1 to 30 win, which is 30 in 100. Luck 0 can't win, and 100 or more
    // can't lose. The roll comes after the payment.
    const bool lucky = static_cast<double>(world.random.range(1, 100)) <= luck;
    if (lucky) gained *= critical;
    // Starts from the present star and its experience and climbs as far as `gained` reaches, up to
    // the highest star. The need for a step is looked up by star and quality, such as "3-4" for
    // three stars and quality 4.
    const Growth now = grown({star, record.num("star_exp")}, gained, HIGHEST_STAR, [&](int from) {
        return world.table("character_star")[std::to_string(from) + "-" + quality].num("need_starexp");
    });
    record.set("star", now.stage);
    record.set("star_exp", now.exp);
    // Counts the stars risen, which is 0 when the experience didn't fill a step. `star` was read
    // before the record changed, so the difference still holds.
    countDeed(player, Deed::RaiseStar, now.stage - star);
    refreshCharacter(world, player, id);
    return Value::map({{"total_exp", gained}, {"is_crit", lucky}});
}

// --- skills

Answer api::character_add_skill_level(World& world, Player& player, const Value& args) {
    const std::string id = args.text("config_id");
    const Value &row = rowOf(world, id), &record = player.characters[id];
    // Counts the upgrade that is asked for now. Its number and the character's quality make the
    // key of the price: the fifth upgrade at quality 4 is "4-5".
    const std::int64_t next = record.integer("skillcount") + 1;
    if (record.isNone() || next > SKILL_UPGRADES) return wrongArguments();
    const std::string key = row.text("quality") + "-" + std::to_string(next);
    const Value cost =
        listOf(Goods::Item, row["exchange_id"], world.table("character_skills_lv")[key].num("need_exchange"));
    // The price is checked first but taken only after raiseSkill has found a skill to raise.
    // Paying earlier would cost the player the items when all open skills are at their highest
    // level.
    if (!affordable(world, player, cost)) return refuse(101, "灵魄不足");
    const Value skill = raiseSkill(world, player, id);
    if (skill.isNone()) return refuse(141, "已开启的术法均已满级，升星后可开启新的术法");
    pay(world, player, cost);
    book(record, "level_consume", cost);
    countDeed(player, Deed::RaiseSkill);
    return Value::map({{"skill", skill}});
}

Answer api::character_wakeup(World& world, Player& player, const Value& args) {
    const std::string id = args.text("config_id");
    // A character the player doesn't own and one that isn't waiting to be awakened are refused
    // alike.
    if (!player.characters[id]["need_wakeup"].boolean()) return wrongArguments();
    awaken(world, player, id);
    return {};
}

// --- equipment

Answer api::character_add_equip(World& world, Player& player, const Value& args) {
    // There are eight slots but seven sorts of equipment: slots 7 and 8 both take a pendant.
    constexpr std::int64_t slots = 8, pendant = 7;
    const std::string id = args.text("character_id"), piece = args.text("equip_id");
    const std::int64_t slot = args.integer("pos");
    const Value& record = player.characters[id];
    if (record.isNone() || slot < 1 || slot > slots) return wrongArguments();
    if (levelOf(player, app::buildings::KIND_MAIN) < EQUIPMENT_FROM) return refuse(142, "灵器栏尚未开启");
    // "-1" stands for no piece and empties the slot. It is handled before the table is read, since
    // there is no piece to look up. The client counts slots from 1 and wear from 0.
    if (piece == "-1") {
        wear(world, player, id, static_cast<int>(slot) - 1, "");
        return {};
    }
    const Value& row = world.table("equip")[player.equips[piece].text("config_id")];
    // Slot 3 wants sort 3, while slot 8 is brought down to sort 7, the pendant.
    if (row.integer("sort") != std::min(slot, pendant)) return wrongArguments();
    if (row.integer("lv") > record.integer("level")) return refuse(143, "道灵等级不足");
    wear(world, player, id, static_cast<int>(slot) - 1, piece);
    return {};
}

}  // namespace dev
