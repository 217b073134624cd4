/*
 * Adds up a character's attributes, bonuses and combat power from its record and the tables.
 * strengthOf first gathers the bonuses of equipment, lasting skills and talents into one list
 * through carry, then scales those that count per star, and only then raises the attributes by
 * them. Combat power is summed apart from this, part by part, from the power that the rows name.
 * The player isn't changed: the result is handed back.
 */
#include "devserver/world/battle/strength.h"

#include <cmath>
#include <map>
#include <set>

#include "app/rules/bonus_kinds.h"
#include "app/rules/combat_power.h"
#include "app/rules/effects.h"
#include "app/rules/growth.h"

namespace dev {

namespace {

using app::rules::characterPower;
using app::rules::Measure;
namespace BONUS = app::rules::BONUS;

// The attributes that bonuses raise, as rows of "base_attr".
constexpr std::pair<Measure, int> RAISED[] = {
    {Measure::Life, 1}, {Measure::Attack, 2}, {Measure::Defence, 3}, {Measure::Speed, 4}};

struct Worn {
    double power = 0;
    Value bonuses = Value::list();
};

// What a character has of a list of bonuses is its own, whoever else it could have helped. False where all of
// it is for another race.
bool carry(Value& bonuses, const Value& effects, std::int64_t race, bool exclusive = false) {
    // The list may already hold other bonuses, so success is measured by its growth. An empty list
    // of effects gives false, too, and wornBy then leaves out the power as well.
    const std::size_t before = bonuses.size();
    for (const Value& entry : effects.items()) {
        const auto effect = app::rules::Effect::read(entry);
        if (effect.race != 0 && effect.race != race) continue;
        // A clone, since the entry belongs to a table row that other characters read, too.
        Value own = entry.clone();
        own.set(BONUS::RACE, 0);
        own.set(BONUS::VALUE, effect.value + (exclusive ? app::rules::exclusiveBonus(effect.value) : 0));
        bonuses.push(own);
    }
    return bonuses.size() > before;
}

// Ids without a piece are skipped. A suit counts different pieces: two with the same config_id are
// one in its set.
Worn wornBy(World& world, const Player& player, const Value& record, std::int64_t race) {
    Worn worn;
    std::map<std::string, std::set<std::string>> suits;
    for (const Value& id : record["equips"].items()) {
        const Value& piece = player.equips[id.text()];
        if (piece.isNone()) continue;
        const Value& row = world.table("equip")[piece.text("config_id")];
        const bool exclusive = piece.integer("exclusive") == 1 && piece.integer("exclusive_country") == race;
        if (carry(worn.bonuses, row["attr"], race, exclusive))
            worn.power += row.num("power") + (exclusive ? row.num("exclusive_power") : 0);
        if (!row.text("suit_id").empty()) suits[row.text("suit_id")].insert(piece.text("config_id"));
    }
    for (const auto& [suit, pieces] : suits)
        for (std::size_t step : {2, 4, 6}) {
            const std::string number = std::to_string(step);
            const Value& row = world.table("equip_suit")[suit];
            // The steps add up: five pieces of a suit give those for 2 and for 4, and 6 ends the
            // loop.
            if (pieces.size() < step) break;
            if (carry(worn.bonuses, row["suit_attr_" + number], race))
                worn.power += row.num("suit_power_" + number);
        }
    return worn;
}

// A row's key is config_id and level run together: skill 12 at level 3 is read from row 123. Level
// 0 adds nothing.
double skillPower(World& world, const Value& record) {
    double sum = 0;
    for (const Value& skill : record["skills"].items())
        if (skill.integer("level") > 0)
            sum += world.table("skill_detail")[skill.text("config_id") + skill.text("level")].num("power");
    return sum;
}

// Skills that work all the time: what they give doesn't end.
void carrySkills(World& world, Value& bonuses, const Value& record, std::int64_t race) {
    for (const Value& skill : record["skills"].items()) {
        if (skill.integer("level") == 0) continue;
        const Value& row = world.table("skill_detail")[skill.text("config_id") + skill.text("level")];
        // The duration of the first effect decides for the whole list.
        if (row["attart"][0][BONUS::DURATION].integer() < 0) carry(bonuses, row["attart"], race);
    }
}

// Some talents count for each star.
void countStars(const Value& bonuses, double stars) {
    // Relies on a copied Value sharing its contents with the list, where the changes have to land.
    // A second run over the same list would multiply again: 2 per star at 3 stars gives 6, then
    // 18.
    for (Value bonus : bonuses.items()) {
        const auto* kind = app::rules::bonusKind(static_cast<int>(bonus[BONUS::EFFECT].integer()));
        if (kind && kind->counts == app::rules::Counts::PerStar)
            bonus.set(BONUS::VALUE, bonus[BONUS::VALUE].num() * stars);
    }
}

// A talent is active from its need_lv on, that level included.
Value talentsOf(World& world, const Value& row, std::int64_t level) {
    Value talents = Value::list();
    for (const Value& talent : row["talent"].items())
        if (world.table("character_talent")[talent.text()].integer("need_lv") <= level)
            talents.push(talent.text());
    return talents;
}

}  // namespace

Strength strengthOf(World& world, const Player& player, const Value& record) {
    const Value& row = world.table("character_detail")[record.text("config_id")];
    const std::string quality = row.text("quality");
    const Value& level = world.table("character_lv")[quality + "-" + record.text("level")];
    const Value& star = world.table("character_star")[record.text("star") + "-" + quality];
    const std::int64_t race = row.integer("country");
    const Worn worn = wornBy(world, player, record, race);
    Strength strength{.talents = talentsOf(world, row, record.integer("level")), .bonuses = worn.bonuses};
    carrySkills(world, strength.bonuses, record, race);
    double talentPower = 0;
    for (const Value& talent : strength.talents.items()) {
        const Value& known = world.table("skill_detail")[talent.text()];
        carry(strength.bonuses, known["attart"], race);
        talentPower += known.num("power");
    }

    // Has to come after the last carry and before the attributes are raised, or some bonuses would
    // count for one star only.
    countStars(strength.bonuses, record.num("star"));

    std::map<int, double> attributes;
    // Several sources can name the same attribute, and their values add up: 100 from the
    // character, 20 from the level and 5 from the star make 125.
    for (const Value* list : {&row["attr"], &level["extra_add"], &star["extra_add"]})
        for (const Value& pair : list->items())
            attributes[static_cast<int>(pair[0].integer())] += pair[1].num();
    attributes[app::rules::VIGOUR] += level.num("fatiguevalue");
    for (const auto& [measure, attribute] : RAISED)
        attributes[attribute] = std::floor(changed(measure, attributes[attribute], strength.bonuses));

    for (const auto& [attribute, value] : attributes)
        strength.properties.set(world.table("base_attr")[attribute].text("attrName"), value);
    const std::pair<const char*, double> parts[] = {
        {"base",
         characterPower(row["attr"]) + characterPower(level["extra_add"]) + level.num("fatiguevalue")},
        {"skill", skillPower(world, record)},
        {"talent", talentPower},
        {"equip", worn.power},
        {"star", characterPower(star["extra_add"])},
        {"fashion", 0}};
    // The total is the sum of the rounded parts, not the rounded sum, so it agrees with the parts
    // beside it: 10.6 and 5.7 give 10 + 5 = 15, not 16.
    double total = 0;
    for (const auto& [part, power] : parts) {
        strength.combat.set(part, std::floor(power));
        total += std::floor(power);
    }
    strength.combat.set("total", total);
    return strength;
}

}  // namespace dev
