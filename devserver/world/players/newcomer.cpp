/*
 * Builds players from seed descriptions, one by name or a whole list of neighbours. A description
 * is laid over the common seed, and the result is fed step by step into characters, goods,
 * buildings, teams, tasks and mail. The order counts, as later steps use what earlier ones made:
 * records to raise, or levels that decide which tasks are open.
 */
#include "devserver/world/players/newcomer.h"

#include "app/rules/duration.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/alliance/gifts.h"
#include "devserver/world/alliance/help.h"
#include "devserver/world/battle/campaign.h"
#include "devserver/world/battle/teams.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/map/scouts.h"
#include "devserver/world/players/characters.h"
#include "devserver/world/players/mailbox.h"
#include "devserver/world/players/red_dots.h"
#include "devserver/world/players/tasks.h"
#include "devserver/world/town/buildings.h"
#include "devserver/world/town/farm.h"
#include "devserver/world/town/research.h"

namespace dev {

namespace {

// What it takes to come as far as the character has: experience, and its own fragments for skills and stars.
void bookGrowth(World& world, const Value& record) {
    const Value& row = world.table("character_detail")[record.text("config_id")];
    const std::string quality = row.text("quality");
    // What one fragment is worth in star experience. It turns the experience that the stars took
    // into a number of fragments below.
    const double starExp = world.table("item")[row["exchange_id"].text()]["use_effect"][0][2].num();
    // Both ends count. From 1 to level - 1 adds rows 1, 2 and 3 at level 4; at level 1 the range
    // is empty and the sum 0.
    auto sum = [&](const char* table, const char* field, std::int64_t from, std::int64_t to, auto key) {
        double total = 0;
        for (std::int64_t stage = from; stage <= to; ++stage)
            total += world.table(table)[key(std::to_string(stage))].num(field);
        return total;
    };
    // Nothing spent is an empty list, not an entry with amount 0.
    auto fragments = [&](double count) {
        return count > 0 ? listOf(Goods::Item, row["exchange_id"], count) : Value::list();
    };
    // The tables build their keys in different order: levels and skills have the quality in front,
    // as in 3-7, stars have it at the end, as in 7-3.
    auto qualityFirst = [&](const std::string& stage) { return quality + "-" + stage; };
    auto qualityLast = [&](const std::string& stage) { return stage + "-" + quality; };
    // Value(record) is a second handle to the same record, so the change reaches the player
    // although the parameter is const.
    Value(record).set("exp_consume",
                      sum("character_lv", "need_exp", 1, record.integer("level") - 1, qualityFirst));
    Value(record).set("level_consume", fragments(sum("character_skills_lv", "need_exchange", 1,
                                                     record.integer("skillcount"), qualityFirst)));
    // If the stars took 300 experience and a fragment gives 20, 15 fragments are booked.
    Value(record).set("star_consume", fragments(sum("character_star", "need_starexp", 1,
                                                    record.integer("star") - 1, qualityLast) /
                                                starExp));
}

void addCharacters(World& world, Player& player, const Value& characters) {
    for (const Value& wanted : characters.items()) {
        const std::string id = wanted.text("id");
        addCharacter(world, player, id);
        // Before the skills, because the stars open those that raiseSkill() can raise.
        growCharacter(world, player, id, wanted.integer("level", 1), wanted.integer("star", 1));
        for (std::int64_t i = 0; i < wanted.integer("skills"); ++i) raiseSkill(world, player, id);
        if (player.characters[id]["need_wakeup"].boolean() && wanted.boolean("awake"))
            awaken(world, player, id);
        // Reads level, star and skill count from the record, so it has to follow all growth.
        bookGrowth(world, player.characters[id]);
        // growCharacter() leaves the character rested, so tiredness can only be taken off after
        // it.
        changeVigour(player, id, -wanted.num("tired"));
    }
}

void raiseBuildings(World& world, Player& player, const Value& buildings) {
    for (const Value& wanted : buildings.items()) {
        // The record has to be there already: addBuildings() comes first.
        Value record = buildingOf(player, wanted.integer("kind"), wanted.integer("sort"));
        // Set before anything is started, so that building, sowing and filling find the record at
        // its seeded level.
        record.set("level", wanted["level"]);
        if (wanted.has("seconds")) startBuilding(world, player, record, wanted.num("seconds"));
        if (wanted.has("seed")) sow(world, record, wanted.text("seed"), wanted.num("since"));
        // `since` belongs to the sowing where there is a crop, and to the filling otherwise.
        if (wanted.has("since") && !wanted.has("seed")) startFilling(world, record, wanted.num("since"));
    }
}

void formTeams(Player& player, const Value& teams) {
    std::int64_t number = 0;
    for (const Value& cards : teams.items()) {
        Team& team = *teamOf(player, ++number);
        for (const Value& card : cards.items()) team.cards.push_back(card.text());
        // A team has three places: a shorter list is padded with empty ones, a longer one is cut.
        team.cards.resize(3);
        team.leader = 1;
    }
}

void addCostumes(World& world, Player& player, const Value& costumes, bool worn) {
    for (const Value& id : costumes.items()) {
        const Value record = Value::map({{"config_id", id.text()}, {"status", worn ? 1 : 0}});
        // The key is a new instance id, not the config id, so a player can have the same costume
        // twice.
        player.fashion.set(std::to_string(world.newId()), record);
    }
}

Player& addPlayer(World& world, const Value& description) {
    Value seed = world.seed("players/new");
    // The described fields are merged into the common status separately, so a description that
    // gives just a nickname keeps the other fields.
    Value status = seed["status"];
    status.merge(description["status"]);
    seed.merge(description);

    Player& player = world.addPlayer();
    player.status = status;
    // The first point of stamina is due one whole interval from now.
    player.status.set("power_fresh_time", world.second() + status.integer("power_internal"));
    player.guide = seed["guide"];
    officeOf(player) = {static_cast<int>(seed["office"].integer("level", 1)),
                        seed["office"].integer("title")};
    // A seeded application counts as an hour old; 0 stands for none.
    if (const std::int64_t alliance = seed.integer("applies"))
        applicantsOf(world, alliance)[player.id] = world.now() - app::rules::HOUR;
    // Starts from the dots that have to be present, so the seed needs to name only those that
    // differ.
    player.redDots = noRedDots();
    player.redDots.merge(seed["badge"]);
    addCharacters(world, player, seed["characters"]);
    for (const auto& [id, amount] : seed["items"].entries()) addItem(player, id.toText(), amount.integer());
    for (const Value& id : seed["equips"].items()) addEquipment(world, player, id.text());
    addBuildings(world, player);
    raiseBuildings(world, player, seed["buildings"]);
    addTechnologies(world, player, seed["technologies"]);
    formTeams(player, seed["teams"]);
    addCostumes(world, player, seed["costumes"], true);
    addCostumes(world, player, seed["wardrobe"], false);
    beginCampaign(player, seed.text("campaign"));
    // After characters and buildings: the level of the main building decides which tasks are open,
    // and fulfilled ones are told from what the player has by now.
    beginTasks(world, player, seed["tasks"]);
    addMailbox(world, player, seed.text("mails"));
    addGifts(world, player, seed["alliance_gifts"]);
    beginExploring(world, player, seed.integer("explored"));
    if (seed.has("busy")) keepBusy(world, player, seed["busy"]);
    player.unsent.clear();  // "card_open" tells it all
    return player;
}

}  // namespace

Player& addPlayerLike(World& world, const std::string& name) {
    return addPlayer(world, world.seed("players/" + name));
}

bool isNameless(World& world, const Player& player) {
    struct FirstName {
        Value text;
    };
    // A reference into a part of the world, so the name is read from the seed on the first call
    // and kept for later ones.
    Value& first = world.part<FirstName>().text;
    if (first.isNone()) first = world.seed("players/new")["status"]["nickname"];
    return player.status["nickname"] == first;
}

void addNeighbours(World& world) {
    const Value neighbours = world.seed("neighbours");
    for (const Value& description : neighbours.items()) addPlayer(world, description);
}

}  // namespace dev
