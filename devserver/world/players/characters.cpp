/*
 * Creates a player's characters and changes their level, stars, skills, equipment and vigour. A
 * record taken from player.characters shares its contents with the stored one, so setting a field
 * is enough to change it. Functions that alter what strength rests on finish with
 * refreshCharacter, which derives the remaining fields and reports the record as changed;
 * changeVigour reports by itself. Vigour is the one property carried over from refresh to refresh.
 */
#include "devserver/world/players/characters.h"

#include <algorithm>

#include "app/rules/growth.h"
#include "devserver/world/battle/strength.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/town/research.h"

namespace dev {

namespace {

constexpr const char* EMPTY = "-1";  // of a slot for equipment

// Only the first basic skill starts open, at level 1; level 0 means closed. The particular skill
// goes behind the basic ones and stays closed until awaken.
Value newSkills(const Value& row) {
    Value skills = Value::list();
    for (const Value& skill : row["base_skill"].items())
        skills.push(Value::map({{"config_id", skill.text()}, {"level", skills.empty() ? 1 : 0}}));
    const std::string particular = row.text("particular_skill");
    if (!particular.empty()) skills.push(Value::map({{"config_id", particular}, {"level", 0}}));
    return skills;
}

// Each star up to the fourth opens a skill.
void openSkills(const Value& record) {
    // With 3 stars the first three skills are open. Skills already above 0 keep their level, so
    // this can run at every refresh.
    const std::int64_t open = std::min<std::int64_t>(record.integer("star"), app::rules::SKILLS);
    for (std::int64_t i = 0; i < open; ++i)
        if (Value skill = record["skills"][i]; skill.integer("level") == 0) skill.set("level", 1);
}

// The highest one that its race has broken through to.
std::int64_t realmOf(World& world, Player& player, const Value& record) {
    const std::string race = world.table("character_detail")[record.text("config_id")].text("country");
    // Realms are climbed one by one from 1. Knowing the technologies for 2 and 4 but not for 3
    // gives realm 2.
    std::int64_t realm = 1;
    while (knows(player,
                 world.table("stratum")[race + "_" + std::to_string(realm + 1)].text("personal_tech_id")))
        ++realm;
    return realm;
}

}  // namespace

// The cap depends on stars and quality together, with the star first in the key, so it has to be
// asked again after a star is gained.
int levelCap(World& world, const Value& record) {
    const std::string quality = world.table("character_detail")[record.text("config_id")].text("quality");
    const Value& star = world.table("character_star")[record.text("star") + "-" + quality];
    return star.integer("level_max");
}

void addExperience(World& world, Player& player, const std::string& id, double gained) {
    Value record = player.characters[id];
    const int cap = levelCap(world, record);
    const std::string quality = world.table("character_detail")[id].text("quality");
    // Works out the new level and the rest of the experience from the gain, asking the table what
    // each level needs for this quality and stopping at the cap.
    const app::rules::Growth now = app::rules::grown(
        {static_cast<int>(record.integer("level")), record.num("level_exp")}, gained, cap, [&](int level) {
            const std::string key = quality + "-" + std::to_string(level);
            return world.table("character_lv")[key].num("need_exp");
        });
    record.set("level", now.stage);
    record.set("level_exp", now.stage < cap ? now.exp : 0);  // what goes beyond is lost
    // The old limit must be read before the refresh overwrites it. If the limit rises from 100 to
    // 110 with vigour at 60, the refresh leaves 60 and the next step adds 10.
    const double vigour = record.num("max_fatigue");
    refreshCharacter(world, player, id);
    changeVigour(player, id, record.num("max_fatigue") - vigour);  // nobody is tired by learning
}

// Run this after any change to level, stars, skills or equipment. Skills are opened first so that
// the strength below already counts them.
void refreshCharacter(World& world, Player& player, const std::string& id) {
    Value record = player.characters[id];
    openSkills(record);
    // A star is due once the level has reached the cap of the present star, unless the star is the
    // highest.
    record.set("need_star", record.integer("level") >= levelCap(world, record) &&
                                record.integer("star") < app::rules::HIGHEST_STAR);
    // Awakening is due when the upgrades are used up exactly and there is a skill behind the basic
    // ones. awaken counts one further, which ends this state.
    record.set("need_wakeup", record.integer("skillcount") == app::rules::SKILL_UPGRADES &&
                                  record["skills"].size() > app::rules::SKILLS);
    const Strength strength = strengthOf(world, player, record);
    // strengthOf gives the limit of vigour under the name that the record uses for the present
    // vigour, so it is moved to `maxfatigue` and the present value put back.
    Value properties = strength.properties;
    // Vigour is spent and recovers: it stays what it was, within the new limit.
    const double limit = properties.num("fatigueVule");
    properties.set("maxfatigue", limit);
    // Vigour 80 stays 80 under a limit of 120 and falls to 70 under one of 70. A record without
    // properties counts as rested and gets the full limit.
    properties.set("fatigueVule", std::min(limit, record["propertys"].num("fatigueVule", limit)));
    record.set("propertys", properties);
    record.set("max_fatigue", limit);
    record.set("total_fight", strength.combat);
    record.set("talent", strength.talents);
    record.set("buff_effect", strength.bonuses);
    record.set("stratum_level", realmOf(world, player, record));
    player.changed("characters", id, record);
}

// Needed when research opens a realm. Characters whose stored realm is still right are left out,
// which saves working out their strength and reporting them.
void refreshRealms(World& world, Player& player) {
    for (const auto& [id, record] : player.characters.entries())
        if (record.integer("stratum_level") != realmOf(world, player, record))
            refreshCharacter(world, player, id.toText());
}

// Raises one skill drawn at random among the open basic ones below the highest level, and returns
// it. When there is none to raise, it returns an empty Value and the record stays as it was.
Value raiseSkill(World& world, Player& player, const std::string& id) {
    Value record = player.characters[id];
    std::vector<Value> able;
    for (int i = 0; i < app::rules::SKILLS; ++i) {
        const Value& skill = record["skills"][i];
        const std::int64_t level = skill.integer("level");
        if (level > 0 && level < app::rules::HIGHEST_SKILL) able.push_back(skill);
    }
    if (able.empty()) return {};
    // Shares its contents with the skill in the record, so the set below raises the stored one.
    Value skill = able[world.random.range(0, std::ssize(able) - 1)];
    skill.set("level", skill.integer("level") + 1);
    record.set("skillcount", record.integer("skillcount") + 1);
    refreshCharacter(world, player, id);
    return skill;
}

// The particular skill lies at index SKILLS, right behind the basic ones, so the character must
// have one; `need_wakeup` tells that.
void awaken(World& world, Player& player, const std::string& id) {
    Value record = player.characters[id];
    Value(record["skills"][app::rules::SKILLS]).set("level", 1);
    record.set("skillcount", app::rules::SKILL_UPGRADES + 1);
    refreshCharacter(world, player, id);
}

// Puts a piece into a slot, or clears the slot when `piece` is empty. Slots name their pieces and
// pieces name their wearer, and `put` keeps both sides in step.
void wear(World& world, Player& player, const std::string& id, int slot, const std::string& piece) {
    auto put = [&](const std::string& who, int at, const std::string& what) {
        Value slots = player.characters[who]["equips"];
        const std::string before = slots[at].text();
        slots.set(at, what);
        // The old piece is released before the new one is assigned. If both are the same, it thus
        // ends with its wearer and not without one.
        for (const auto& [changed, wearer] : {std::pair(before, std::string()), std::pair(what, who)}) {
            Value record = player.equips[changed];
            // The mark of an empty slot has no equipment record, so there is nothing to update.
            if (record.isNone()) continue;
            record.set("character_id", wearer);
            player.changed("equips", changed, record);
        }
        refreshCharacter(world, player, who);
    };
    // The piece leaves its former slot before it takes the new one. When a character moves it from
    // slot 1 to slot 3, the other order would end by clearing the wearer of a piece that is worn.
    const std::string wearer = player.equips[piece].text("character_id");
    const auto worn = player.characters[wearer]["equips"].items();
    for (int at = 0; at < std::ssize(worn); ++at)
        if (worn[at].text() == piece) put(wearer, at, EMPTY);
    put(id, slot, piece.empty() ? EMPTY : piece);
}

// A character that the player already has is turned into an amount of its exchange item instead.
void addCharacter(World& world, Player& player, const std::string& id) {
    const Value& row = world.table("character_detail")[id];
    if (player.characters.has(id))
        return addItem(player, row.text("exchange_id"), row.integer("need_exchange_num"));
    Value equips = Value::list();
    for (int slot = 0; slot < 8; ++slot) equips.push(EMPTY);
    // The record must be in place before the refresh, which looks it up by id. It has no
    // properties yet, so the character starts with full vigour.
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
    refreshCharacter(world, player, id);
}

void growCharacter(World& world, Player& player, const std::string& id, std::int64_t level,
                   std::int64_t star) {
    Value record = player.characters[id];
    // The star is set before the level, because the cap that limits the level is read from the
    // record's star.
    record.set("star", std::clamp<std::int64_t>(star, 1, app::rules::HIGHEST_STAR));
    record.set("level", std::clamp<std::int64_t>(level, 1, levelCap(world, record)));
    record.erase("propertys");  // rested
    refreshCharacter(world, player, id);
}

// Negative points tire the character. The result stays between 0 and the limit, both taken from
// the properties, so a refresh must have filled these before. Strength isn't worked out again.
void changeVigour(Player& player, const std::string& id, double points) {
    Value record = player.characters[id];
    Value properties = record["propertys"];
    properties.set("fatigueVule",
                   std::clamp(properties.num("fatigueVule") + points, 0.0, properties.num("maxfatigue")));
    player.changed("characters", id, record);
}

// A short form of the record with values as of the last refresh; both ids are the same.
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
