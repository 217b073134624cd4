// Requests by which developers bring their own player, and its alliance, to any state. Whoever they name,
// they change nobody else's.
#include <algorithm>

#include "app/rules/contains.h"
#include "app/rules/currencies.h"
#include "devserver/handlers/api.h"
#include "devserver/world/alliance/gifts.h"
#include "devserver/world/alliance/help.h"
#include "devserver/world/alliance/science.h"
#include "devserver/world/battle/teams.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/map/scouts.h"
#include "devserver/world/map/temples.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/players/characters.h"
#include "devserver/world/players/tasks.h"
#include "devserver/world/town/builders.h"
#include "devserver/world/town/buildings.h"
#include "devserver/world/town/research.h"

namespace dev {

namespace {

// Sets the player's or the alliance's state directly, mostly through the same functions that the
// game's other handlers use. Where a request names a table row or one of the player's records,
// that is looked up before anything changes, and a bad name is answered with wrongArguments.
// Requests for the alliance first turn away a player whose alliance number is 0. After a change to
// the buildings the client is told by a push to fetch their list again.
void tellBuildings(World& world, const Player& player) {
    world.push(player, "Command__sync_data__s2c", Value::map({{"cmd", "build_list"}}));
}

// The record as it is now, also one of which nothing is left.
Value itemRecord(const Player& player, const std::string& id) {
    return Value::map({{"config_id", id}, {"amount", player.packages[id].integer("amount")}});
}

// `count` may be negative, as test_item_update passes the difference to the wanted amount. The
// answer holds the amount after the change.
Answer addItems(World& world, Player& player, const std::string& id, std::int64_t count) {
    if (!world.table("item")[id].isMap()) return wrongArguments();
    addItem(player, id, count);
    return itemRecord(player, id);
}

// A negative amount counts as 0, so these requests cannot take anything away.
double amountOf(const Value& args, eng::Key name) { return std::max(0.0, args.num(name)); }

}  // namespace

// --- characters and goods

Answer api::test_create_character(World& world, Player& player, const Value& args) {
    const std::string id = args.text("config_id");
    if (!world.table("character_detail")[id].isMap()) return wrongArguments();
    // A character the player already has is not added again, only grown, so the request can be
    // repeated with another level or star.
    if (!player.characters.has(id)) addCharacter(world, player, id);
    growCharacter(world, player, id, args.integer("level"), args.integer("star"));
    return player.characters[id].clone();
}

// Not out of a team. Its equipment stays.
Answer api::test_delete_character(World& world, Player& player, const Value& args) {
    const std::string id = args.text("config_id");
    if (!player.characters.has(id)) return wrongArguments();
    // All teams are checked before anything is taken off, so a refusal leaves the character as it
    // was.
    for (int number = 1; number <= MOST_TEAMS; ++number)
        if (app::rules::contains(teamOf(player, number)->cards, id)) return refuse(301, "道灵仍在队伍中");
    // The slots are worked through while the record still exists, since their number comes from
    // its `equips`. Erasing first would leave the loop nothing to go by.
    const int slots = static_cast<int>(player.characters[id]["equips"].size());
    for (int slot = 0; slot < slots; ++slot) wear(world, player, id, slot, "");
    player.characters.erase(id);
    return Value::map({{"config_id", id}});
}

Answer api::test_item_update(World& world, Player& player, const Value& args) {
    const std::string id = args.text("config_id");
    // `num` is the amount wanted in the end: with 30 in the bag and num 12, the count passed on is
    // -18.
    return addItems(world, player, id, args.integer("num") - player.packages[id].integer("amount"));
}

Answer api::test_create_item(World& world, Player& player, const Value& args) {
    // Here `num` is added to what the player has, unlike in test_item_update.
    return addItems(world, player, args.text("config_id"), args.integer("num"));
}

Answer api::test_create_fashion(World& world, Player& player, const Value& args) {
    if (!world.table("fashion_detail")[args.text("config_id")].isMap()) return wrongArguments();
    give(world, player, listOf(Goods::Costume, args["config_id"], 1));
    return {};
}

Answer api::test_set_fatigue_vule(World&, Player& player, const Value& args) {
    const std::string id = args.text("config_id");
    if (!player.characters.has(id)) return wrongArguments();
    // changeVigour takes a difference, not the new value: going from 65 to 80 passes 15.
    changeVigour(player, id, args.num("value") - player.characters[id]["propertys"].num("fatigueVule"));
    return {};
}

// Currencies by their names, and the area.
Answer api::test_role_update(World&, Player& player, const Value& args) {
    // The code relies on this Value still referring to the record in the player's status, as
    // nothing is written back after the loop.
    Value res = player.status["res"];
    bool changed = args.has("area");
    if (changed) player.status.set("area", args.integer("area"));
    for (const auto& [name, amount] : args.entries()) {
        // Arguments that name no currency of the player, such as `area`, are passed over. If none
        // fits and there is no area either, the request counts as wrong.
        if (!res.has(name)) continue;
        // Sets the amount instead of adding to it, and never below 0.
        res.set(name, std::max(0.0, amount.num()));
        changed = true;
    }
    return changed ? Answer() : wrongArguments();
}

Answer api::test_set_vip_level(World& world, Player& player, const Value& args) {
    // Only the level is checked against the table; `exp` is taken as it comes.
    if (!world.table("vip")[args.text("level")].isMap()) return wrongArguments();
    Value vip = player.status["vip"];
    vip.set("level", args.integer("level"));
    vip.set("exp", args.integer("exp"));
    return {};
}

// --- what the player has come to

Answer api::test_init_build(World& world, Player& player, const Value&) {
    // Emptied first, so that addBuildings starts from a town without any of the old buildings or
    // their levels.
    player.buildings = Value::map();
    addBuildings(world, player);
    tellBuildings(world, player);
    return {};
}

Answer api::test_building_setlevel(World& world, Player& player, const Value& args) {
    Value building = player.buildings[args.text("bid")];
    const std::string level = std::to_string(args.integer("level"));
    // Rows are keyed by kind and level, so kind "101" at level 7 needs a row "101-7". A level
    // without a row is refused, as other code looks up the building's effects by that key.
    if (!building.isMap() || !world.table("build_lv")[building.text("config_id") + "-" + level].isMap())
        return wrongArguments();
    building.set("level", args.integer("level"));
    tellBuildings(world, player);
    return {};
}

Answer api::test_init_builder(World&, Player& player, const Value&) {
    player.part<Builders>() = {};
    return {};
}

// One level more.
Answer api::test_set_personal_tech(World& world, Player& player, const Value& args) {
    // Only the first three characters name the technology, so "10304" means "103"; the rest of the
    // id does not choose the level.
    const std::string technology = args.text("tech_id").substr(0, 3);
    auto& levels = player.part<Research>().levels;
    // The order matters: contains() comes first, because levels[...] would add an entry for an
    // unknown technology. A missing row for the next level means that there is nothing further to
    // learn.
    if (!levels.contains(technology) || !technologyRow(world, technology, levels[technology] + 1).isMap())
        return wrongArguments();
    learn(world, player, technology);
    return {};
}

Answer api::test_init_task(World& world, Player& player, const Value&) {
    resetTasks(world, player);
    return {};
}

Answer api::test_all_task(World& world, Player& player, const Value& args) {
    if (!world.table("main_task")[args.text("task_id")].isMap()) return wrongArguments();
    // Moves only the main task; the player's other tasks stay as they are.
    player.part<Tasks>().main = args.integer("task_id");
    return {};
}

Answer api::test_guide_step(World&, Player& player, const Value& args) {
    // Both steps are checked before either is stored, so the guide never ends up with just one of
    // them changed.
    if (!args["step"].isMap() || !args["stage_step"].isMap()) return wrongArguments();
    player.guide.set("guide_step", args["step"]);
    player.guide.set("stage_step", args["stage_step"]);
    return {};
}

Answer api::test_reset_role_explore(World& world, Player& player, const Value&) {
    // The scouts are reset before settle runs, so that it no longer finds the old ones.
    player.part<Scouts>() = {};
    settle(world, player);
    return {};
}

Answer api::test_seal_init(World& world, Player& player, const Value& args) {
    // Goes the same way as the player's own refresh, so a boss under a rally stays here too.
    return refresh_seal_enemy(world, player, args);
}

Answer api::test_clean_my_help_request(World& world, Player& player, const Value&) {
    withdrawRequests(world, player);
    return {};
}

// --- the player's alliance

Answer api::guild_all_check(World& world, Player& player, const Value&) {
    if (player.alliance() == 0) return noAlliance();
    Value alliance = allianceOf(world, player.alliance());
    resetScience(world, player.alliance());
    // Only these four entries go; the rest of the alliance's record is kept.
    for (const char* earned : {"gift_level", "gift_points", "key_points", "res"}) alliance.erase(earned);
    return {};
}

Answer api::test_add_guild_resource(World& world, Player& player, const Value& args) {
    if (player.alliance() == 0) return noAlliance();
    const Value goods = listOf(Goods::AllianceCurrency, args["category"], amountOf(args, "amount"));
    // A currency without a `name_server` goes to the alliance as points, and one that has it goes
    // to the player through give().
    if (world.table("currency")[args.text("category")].text("name_server").empty())
        addAlliancePoints(world, player.alliance(), goods);
    else
        give(world, player, goods);
    return {};
}

Answer api::test_guild_update(World& world, Player& player, const Value& args) {
    if (player.alliance() == 0) return noAlliance();
    if (args.has("guild_coin"))
        give(world, player,
             listOf(Goods::AllianceCurrency, app::rules::ALLIANCE_COIN, amountOf(args, "guild_coin")));
    // Unlike the coins, which go to the player, this list goes to the alliance, just as the
    // request holds it.
    addAlliancePoints(world, player.alliance(), args["guild_reward"]);
    return {};
}

Answer api::test_guild_gift(World& world, Player& player, const Value& args) {
    if (player.alliance() == 0) return noAlliance();
    if (!world.table("guild_gift")[args.text("gift_id")].isMap()) return wrongArguments();
    presentGift(world, player, args.text("gift_id"));
    return {};
}

Answer api::test_set_guild_tech_level(World& world, Player& player, const Value& args) {
    if (player.alliance() == 0) return noAlliance();
    const std::int64_t id = args.integer("config_id"), level = args.integer("new_level");
    // Level 0 is checked against the row of level 1, so it is accepted for a technology whose
    // level 1 exists.
    if (!guildTechRow(world, id, std::max<std::int64_t>(1, level)).isMap()) return wrongArguments();
    // Replaces the whole entry, so anything else it held returns to its default and only the level
    // is set.
    scienceOf(world, player.alliance()).technologies[id] = {.level = level};
    return {};
}

Answer api::test_full_guild_skill(World& world, Player& player, const Value& args) {
    if (player.alliance() == 0) return noAlliance();
    const Value& row = world.table("guild_skill")[args.text("skill_id")];
    if (!row.isMap()) return wrongArguments();
    // Full means the row's own `skill_point`. The entry is replaced as a whole, so its other
    // fields start afresh.
    scienceOf(world, player.alliance()).skills[args.integer("skill_id")] = {.points = row.num("skill_point")};
    return {};
}

Answer api::test_init_temple(World& world, Player& player, const Value&) {
    if (player.alliance() == 0) return noAlliance();
    // The ids are gathered first, so that freeTemple does not change temples while the loop is
    // still walking over them.
    std::vector<std::string> held;
    for (const auto& [id, temple] : worldMap(world).others.entries())
        if (temple.integer("own") == player.alliance()) held.push_back(id.toText());
    for (const std::string& id : held) freeTemple(world, id);
    return {};
}

}  // namespace dev
