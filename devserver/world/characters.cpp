/*
 * Keeps a player's character records: creates them, derives their attributes and combat power from
 * the design tables, and builds the short cards other code shows. addCharacter stores a bare
 * record first and then lets refreshCharacter fill in `propertys` and `total_fight`, which cardOf
 * needs for its combat number. Derived numbers are rebuilt from level, star and the table rows, so
 * a refresh can be repeated without adding anything twice.
 */
#include "devserver/world/characters.h"

#include "devserver/world/goods.h"

namespace dev {

namespace {

constexpr int kVigour = 16;  // the attribute that `fatigueVule` counts

// What a point of an attribute adds to the combat power, by attribute id; those above add nothing.
constexpr double kWeights[] = {0, 0.05, 1, 2, 1, 1, 1, 2, 0, 0, 0, 6, 5, 0, 0, 0, 1};

// Quality comes first here and last in starKey, as the two tables are keyed differently: quality 3
// at level 10 gives "3-10", quality 3 with 2 stars gives "2-3".
std::string levelKey(const Value& row, const Value& record) {
    return row.text("quality") + "-" + record.text("level");
}
std::string starKey(const Value& row, const Value& record) {
    return record.text("star") + "-" + row.text("quality");
}

// The first base skill starts at level 1 and the rest at 0, since `skills` is empty only for the
// first push. The particular skill comes last and starts at 0.
Value newSkills(const Value& row) {
    Value skills = Value::list();
    for (const Value& skill : row["base_skill"].items())
        skills.push(Value::map({{"config_id", skill.text()}, {"level", skills.empty() ? 1 : 0}}));
    const std::string particular = row.text("particular_skill");
    if (!particular.empty()) skills.push(Value::map({{"config_id", particular}, {"level", 0}}));
    return skills;
}

// Attribute id to value: what the character is born with, and what level and stars add.
std::map<std::int64_t, double> attributes(World& world, const Value& row, const Value& record) {
    std::map<std::int64_t, double> sum;
    const Value& level = world.table("character_lv")[levelKey(row, record)];
    for (const Value* list : {&row["attr"], &level["extra_add"],
                              &world.table("character_star")[starKey(row, record)]["extra_add"]})
        for (const Value& pair : list->items()) sum[pair[0].integer()] += pair[1].num();
    // The vigour that comes with the level stands in a column of its own, not among the pairs of
    // `extra_add`.
    sum[kVigour] += level.num("fatiguevalue");
    return sum;
}

}  // namespace

void refreshCharacter(World& world, Player& player, const std::string& id) {
    const Value& row = world.table("character_detail")[id];
    Value record = player.characters[id];
    Value properties = Value::map();
    double combat = 0;
    for (const auto& [attribute, value] : attributes(world, row, record)) {
        properties.set(world.table("base_attr")[attribute].text("attrName"), value);
        // The bound keeps attribute ids past the end of the weights from reading outside the
        // array; they still appear among the properties.
        if (attribute < std::ssize(kWeights)) combat += kWeights[attribute] * value;
    }
    // Vigour is spent and recovers: it stays what it was, within the new limit.
    const double limit = properties.num("fatigueVule");
    properties.set("maxfatigue", limit);
    // With 80 left, a limit raised from 100 to 120 leaves 80, and one lowered to 60 leaves 60. A
    // new record has no stored value yet and starts at the full limit.
    properties.set("fatigueVule", std::min(limit, record["propertys"].num("fatigueVule", limit)));
    record.set("propertys", properties);
    record.set("total_fight", Value::map({{"base", combat},
                                          {"skill", 0},
                                          {"talent", 0},
                                          {"equip", 0},
                                          {"star", 0},
                                          {"fashion", 0},
                                          {"total", combat}}));
    player.changed("characters", id, record);
}

void addCharacter(World& world, Player& player, const std::string& id) {
    const Value& row = world.table("character_detail")[id];
    // The owned record stays untouched: level, stars and skills aren't reset by a second copy.
    if (player.characters.has(id))
        return addItem(player, row.text("exchange_id"), row.integer("need_exchange_num"));
    Value equips = Value::list();
    for (int slot = 0; slot < 8; ++slot) equips.push("-1");
    player.characters.set(id, Value::map({{"config_id", id},
                                          {"level", 1},
                                          {"level_exp", 0},
                                          {"star", 1},
                                          {"star_exp", 0},
                                          {"stratum_level", 1},
                                          {"skillcount", 0},
                                          {"need_star", false},
                                          {"need_wakeup", false},
                                          {"skills", newSkills(row)},
                                          {"equips", equips},
                                          {"talent", Value::list()},
                                          {"buff_effect", Value::list()},
                                          {"status", 0},
                                          {"_create_ts", world.second()},
                                          {"exp_consume", 0},
                                          {"level_consume", Value::list()},
                                          {"star_consume", Value::list()}}));
    // Has to follow the set above, because it reads the record back from the player.
    refreshCharacter(world, player, id);
}

Value cardOf(const Player& player, const std::string& id) {
    const Value& record = player.characters[id];
    return Value::map({{"id", id},
                       {"cid", id},
                       {"lv", record["level"]},
                       {"star_lv", record["star"]},
                       {"stratum_level", record["stratum_level"]},
                       {"combat", record["total_fight"]["total"]}});
}

}  // namespace dev
