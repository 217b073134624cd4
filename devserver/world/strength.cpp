/*
 * Works out a character's attributes and combat power from its record, the player's equipment and
 * the design tables. strengthOf first lets wornBy gather the power of the worn pieces and their
 * suits, along with the percentages they give by attribute. It then adds up the flat attributes,
 * applies those percentages, and sums the power part by part. The percentages change the
 * attributes alone; equipment enters the power through the power columns of its own tables.
 */
#include "devserver/world/strength.h"

#include <cmath>
#include <map>
#include <set>

#include "app/rules/combat_power.h"
#include "app/rules/effects.h"

namespace dev {

namespace {

using app::rules::characterPower;

// Bonuses of equipment in percent, and the attribute that each raises.
constexpr std::pair<std::int64_t, int> RAISED[] = {{50, 1}, {51, 2}, {52, 3}, {65, 4}};

// Percentages of all pieces and suits are added up here and applied once, so they do not compound.
struct Worn {
    double power = 0;
    std::map<int, double> percent;  // by attribute
};

void raise(Worn& worn, const Value& effects, std::int64_t race, bool exclusive) {
    for (const Value& entry : effects.items()) {
        const auto effect = app::rules::Effect::read(entry);
        // Race 0 is for everyone; any other race has to be the character's own.
        if (effect.race != 0 && effect.race != race) continue;
        for (const auto& [id, attribute] : RAISED)
            if (effect.id == id)
                worn.percent[attribute] +=
                    effect.value + (exclusive ? app::rules::exclusiveBonus(effect.value) : 0);
    }
}

Worn wornBy(World& world, const Player& player, const Value& record, std::int64_t race) {
    Worn worn;
    std::map<std::string, std::set<std::string>> suits;
    for (const Value& id : record["equips"].items()) {
        const Value& piece = player.equips[id.text()];
        if (piece.isNone()) continue;
        const Value& row = world.table("equip")[piece.text("config_id")];
        // The exclusive extras, in power and in effects, need the character's country to match
        // that of the piece.
        const bool exclusive = piece.integer("exclusive") == 1 && piece.integer("exclusive_country") == race;
        worn.power += row.num("power") + (exclusive ? row.num("exclusive_power") : 0);
        raise(worn, row["attr"], race, exclusive);
        // A set of table ids, so two copies of the same piece count once towards the suit.
        if (!row.text("suit_id").empty()) suits[row.text("suit_id")].insert(piece.text("config_id"));
    }
    for (const auto& [suit, pieces] : suits)
        for (std::size_t step : {2, 4, 6}) {
            // Steps add up: five pieces earn those of 2 and 4, and the loop ends at 6.
            const std::string number = std::to_string(step);
            const Value& row = world.table("equip_suit")[suit];
            if (pieces.size() < step) break;
            if (!row["suit_attr_" + number].empty()) worn.power += row.num("suit_power_" + number);
            raise(worn, row["suit_attr_" + number], race, false);
        }
    return worn;
}

// The key is the id with the level right behind it: id "101" at level "3" reads row "1013".
double skillPower(World& world, const Value& record) {
    double sum = 0;
    for (const Value& skill : record["skills"].items())
        if (skill.integer("level") > 0)
            sum += world.table("skill_detail")[skill.text("config_id") + skill.text("level")].num("power");
    return sum;
}

// A talent counts from the level `need_lv` on; its key is the bare id, without a level.
double talentPower(World& world, const Value& row, std::int64_t level) {
    double sum = 0;
    for (const Value& talent : row["talent"].items())
        if (world.table("character_talent")[talent.text()].integer("need_lv") <= level)
            sum += world.table("skill_detail")[talent.text()].num("power");
    return sum;
}

}  // namespace

Strength strengthOf(World& world, const Player& player, const Value& record) {
    constexpr int VIGOUR = 16;  // the attribute that `fatigueVule` counts
    const Value& row = world.table("character_detail")[record.text("config_id")];
    const std::string quality = row.text("quality");
    // The two tables order their keys differently: quality 4, level 20 and star 3 read "4-20" here
    // and "3-4" below.
    const Value& level = world.table("character_lv")[quality + "-" + record.text("level")];
    const Value& star = world.table("character_star")[record.text("star") + "-" + quality];
    const Worn worn = wornBy(world, player, record, row.integer("country"));

    std::map<int, double> attributes;
    for (const Value* list : {&row["attr"], &level["extra_add"], &star["extra_add"]})
        for (const Value& pair : list->items())
            attributes[static_cast<int>(pair[0].integer())] += pair[1].num();
    attributes[VIGOUR] += level.num("fatiguevalue");
    // Comes after all flat sums, so that a percentage covers them together: 205 raised by 10
    // percent is 225.5, kept as 225.
    for (const auto& [attribute, percent] : worn.percent)
        attributes[attribute] = std::floor(attributes[attribute] * (1 + percent / 100));

    Strength strength{Value::map(), Value::map()};
    for (const auto& [attribute, value] : attributes)
        strength.properties.set(world.table("base_attr")[attribute].text("attrName"), value);
    const std::pair<const char*, double> parts[] = {
        {"base",
         characterPower(row["attr"]) + characterPower(level["extra_add"]) + level.num("fatiguevalue")},
        {"skill", skillPower(world, record)},
        {"talent", talentPower(world, row, record.integer("level"))},
        {"equip", worn.power},
        {"star", characterPower(star["extra_add"])},
        {"fashion", 0}};
    // Adds the rounded parts, so the total matches the numbers shown: 10.6 and 5.7 give 15, not
    // 16.
    double total = 0;
    for (const auto& [part, power] : parts) {
        strength.combat.set(part, std::floor(power));
        total += std::floor(power);
    }
    strength.combat.set("total", total);
    return strength;
}

}  // namespace dev
