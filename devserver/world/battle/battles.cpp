/*
 * Turns characters and rows of enemies into fighters, lets them fight and records each battle for
 * the client. fightersOf and enemyFighters build the entries with all bonuses known beforehand
 * worked in. fight makes a role of each entry, runs the simulation, collects its steps in a log
 * and writes the remaining life back into the entries. fightWaves strings battles together on that
 * basis: whoever survives goes into the next one with the life that is left.
 */
#include "devserver/world/battle/battles.h"

#include <algorithm>
#include <set>

#include "app/rules/battle/sim_battle.h"
#include "app/rules/battle/skill_book.h"
#include "app/rules/growth.h"
#include "devserver/world/players/bonuses.h"

namespace dev {

namespace {

using namespace app::BATTLE_CONST;
using app::rules::KnownSkill;
using app::rules::RoleModel;
using app::rules::RolePtr;
using app::rules::Scope;
using app::rules::SkillItem;

constexpr std::int64_t ARTIFACTS_FROM = 9;  // the level of monsters
// How much stronger an enemy is than its row says: threefold, as the client shows it, but for the first ones,
// to whom a single character comes.
double enemyValues(std::int64_t level) {
    constexpr double MOST = 3, FULL_FROM = 25;
    // Grows evenly from 1 at level 1 through 2 at level 13 to 3 at level 25, and stays there.
    return std::min(MOST, 1 + (MOST - 1) * static_cast<double>(level - 1) / (FULL_FROM - 1));
}

Value fighter(std::string name, std::string config, bool monster, std::int64_t slot) {
    return Value::map({{"name", std::move(name)},
                       {"config_id", std::move(config)},
                       {"is_monster", monster},
                       {"index", slot}});
}

bool alive(const Value& fighter) { return fighter.num("hp") > 0; }

// A character's skills are those that its player has taught it; an enemy knows its first one.
std::vector<KnownSkill> skillsOf(World& world, const Value& entry) {
    const std::string config = entry.text("config_id");
    const Value& look = entry["is_monster"].boolean()
                            ? world.table("enemy_show")[world.table("enemy")[config].text("show_id")]
                            : world.table("character_detail")[config];
    std::vector<KnownSkill> skills{{.id = look.text("general_attack")}};
    int place = 0;
    for (const Value& skill : entry["skills"].items())
        if (++place; skill.integer("level") > 0)
            skills.push_back({skill.text("config_id"), static_cast<int>(skill.integer("level")), place});
    if (entry["is_monster"].boolean() && !look["base_skill"].empty())
        skills.push_back({.id = look["base_skill"][0].text(), .place = 1});
    return skills;
}

// Who has learnt the last skill carries an artifact, and so do the stronger ones of those who end a stage.
void giveArtifact(Value entry, std::int64_t level) {
    constexpr std::int64_t KINDS = 11, HIGHEST = 5;
    // The kind follows from the id and lies between 1 and 11, so the same fighter always carries
    // the same one: 1025 % 11 + 1 = 3.
    entry.set("arti_id", entry.integer("config_id") % KINDS + 1);
    entry.set("arti_lv", std::clamp<std::int64_t>(level, 1, HIGHEST));
}

Value step(std::string_view flag, const Value& params) {
    return Value::map({{"flag", flag}, {"params", params}});
}

// They end with the battle, also for those who go on into the next one.
void endBuffs(const app::rules::Roles& roles, Value log) {
    for (const RolePtr& role : roles)
        for (const auto& [name, held] : role->buffers)
            for (const auto& buff : held)
                log.push(step(
                    "rmb", Value::map({{"des", role->index}, {"name", name}, {"instId", buff->instantID}})));
}

// Attackers who have not won in time leave the field to the next team.
void withdraw(const Value& battle, Fighters& own) {
    std::vector<Value> steps;
    for (Value& one : own) {
        if (!alive(one)) continue;
        // Those still standing must fall here, as fightWaves goes on to the next team only when
        // nobody of this one is alive. The steps show the client the same.
        one.set("hp", 0);
        steps.push_back(step("dth", Value::map({{"src", "1" + one.text("index")}})));
    }
    addSteps(battle, steps);
}

RolePtr enter(World& world, const Value& entry, int side) {
    // The index is the camp's digit followed by the slot, so slot 3 is "13" among the attackers
    // and "23" among the defenders. Steps and the team record name fighters by it.
    auto role = std::make_shared<RoleModel>((side == CAMP1 ? "1" : "2") + entry.text("index"));
    role->camp = side;
    role->pos = entry.integer("index");
    role->isBoss = world.table("enemy")[entry.text("config_id")]["is_boss"].boolean();
    // Every numeric field becomes an attribute of the role, so a number added to an entry reaches
    // the simulation too.
    for (const auto& [name, value] : entry.entries())
        if (value.isNumber()) role->setAttr(name.toText(), value.num());
    role->max_hp = entry.num("maxhp");
    role->talents = entry["talents"];
    arm(*role, skillsOf(world, entry),
        [&](const std::string& key) { return world.table("skill_detail")[key]; });
    return role;
}

constexpr std::pair<Measure, const char*> ATTRIBUTES[] = {
    {Measure::Life, "hp"}, {Measure::Attack, "atk"}, {Measure::Defence, "defend"}, {Measure::Speed, "speed"}};

// The bonuses that count for a character in a fight: its player's, and those of its own that aren't in its
// attributes already.
Value bonusesInFight(const Value& player, const Value& character) {
    // A clone, because the same list of the player's bonuses serves each of the team's characters,
    // and one's own must not reach the next.
    Value bonuses = player.clone();
    for (const Value& own : character["buff_effect"].items()) {
        const auto* kind = app::rules::bonusKind(static_cast<int>(own[2].integer()));
        // A bonus to life, attack, defence or speed that holds everywhere is in the character's
        // attributes already and would count twice. One that holds only on certain errands, or
        // changes something else such as the damage dealt, is still to be added.
        const bool known = kind && kind->scope == SCOPE::EVERYWHERE &&
                           std::ranges::any_of(ATTRIBUTES, [&](const auto& attribute) {
                               return attribute.first == kind->measure;
                           });
        if (!known) bonuses.push(own);
    }
    return bonuses;
}

// What waits for a moment of the battle stays a bonus; all else is known before.
void strengthen(Value entry, const Value& bonuses, int race, Scope errand) {
    for (const auto& [measure, name] : ATTRIBUTES) {
        const eng::Key attribute(name);
        entry.set(attribute, std::floor(changed(measure, entry.num(attribute), bonuses, errand, race)));
    }
    // The bonuses are applied to 1 and the rates hold the difference: damage dealt of 1.2 gives
    // 0.2, while damage taken of 0.85 gives a reduction of 0.15.
    entry.set("hurt_add_rate", changed(Measure::DamageDealt, 1, bonuses, errand, race) - 1);
    entry.set("hurt_reduce_rate", 1 - changed(Measure::DamageTaken, 1, bonuses, errand, race));
    entry.set("heal_rate", changed(Measure::HealingTaken, 1, bonuses, errand, race) - 1);
    Value talents = Value::list();
    for (const Value& bonus : bonuses.items()) {
        const auto* kind = app::rules::bonusKind(static_cast<int>(bonus[2].integer()));
        if (kind && (kind->scope & SCOPE::MOMENTS) != 0) talents.push(bonus);
    }
    entry.set("talents", talents);
}

Scope racesOf(World& world, const std::vector<std::string>& cards) {
    constexpr std::size_t MIXED = 3;
    std::set<std::int64_t> races;
    for (const std::string& card : cards)
        if (!card.empty()) races.insert(world.table("character_detail")[card].integer("country"));
    // Counts different countries, not cards: 1, 1 and 2 make two, which isn't enough. The result
    // is merged into the errand, so bonuses for mixed teams apply like those for a place.
    return races.size() >= MIXED ? SCOPE::THREE_RACES : SCOPE::EVERYWHERE;
}

}  // namespace

Fighters fightersOf(World& world, Player& player, const std::vector<std::string>& cards, Scope errand) {
    const Value bonuses = allBonuses(world, player);
    errand |= racesOf(world, cards);
    Fighters side;
    for (std::size_t slot = 0; slot < cards.size(); ++slot) {
        // A slot without one of the player's characters is passed over, but the others keep their
        // numbers: the cards "" and a give one fighter at index 2.
        if (!player.characters.has(cards[slot])) continue;
        const Value& character = player.characters[cards[slot]];
        Value entry = fighter("", cards[slot], false, static_cast<std::int64_t>(slot) + 1);
        for (const auto& [name, value] : character["propertys"].entries()) entry.set(name, value);
        const auto race = static_cast<int>(world.table("character_detail")[cards[slot]].integer("country"));
        strengthen(entry, bonusesInFight(bonuses, character), race, errand);
        entry.set("crite", entry["crit"]);
        // Taken after the bonuses, so the fighter enters with full life at its strengthened value.
        entry.set("maxhp", entry["hp"]);
        // The artifact's level is one below the stars, kept between 1 and 5 by giveArtifact.
        if (character["skills"][app::rules::SKILLS].integer("level") > 0)
            giveArtifact(entry, character.integer("star") - 1);
        entry.set("skills", character["skills"]);  // for the fight, not for the client
        entry.set("owner", player.id);             // many are called by the name of a newcomer
        entry.set("owner_name", player.status["nickname"]);
        side.push_back(entry);
    }
    return side;
}

Fighters enemyFighters(World& world, const Value& enemies) {
    Fighters side;
    for (const Value& enemy : enemies.items()) {
        const Value& row = world.table("enemy")[enemy.text()];
        const double stronger = enemyValues(row.integer("level"));
        const Value& look = world.table("enemy_show")[row.text("show_id")];
        Value entry = fighter(look.text("name"), enemy.text(), true, std::ssize(side) + 1);
        // The pairs hold the id of an attribute and its value. At level 7 the factor is 1.5, so
        // 200 becomes 300.
        for (const Value& pair : world.table("enemy_data")[row.text("attr_id")]["attr"].items())
            entry.set(world.table("base_attr")[pair[0].integer()].text("attrName"), stronger * pair[1].num());
        entry.set("crite", entry["crit"]);
        entry.set("maxhp", entry["hp"]);
        // A boss of level 9 gets an artifact of level 1, one of level 18 level 2, and from 45 on
        // it stays at 5.
        if (row["is_boss"].boolean() && row.integer("level") >= ARTIFACTS_FROM)
            giveArtifact(entry, row.integer("level") / ARTIFACTS_FROM);
        side.push_back(entry);
    }
    return side;
}

bool anyAlive(const Fighters& side) { return std::ranges::any_of(side, alive); }

Value fight(World& world, Fighters& attackers, Fighters& defenders) {
    Value team = Value::map(), log = Value::list();
    app::rules::Roles roles;
    // Runs parallel to the roles, position by position, so that the life left can be written back
    // at the end.
    Fighters entries;  // beside the roles
    for (auto [side, fighters] : {std::pair{CAMP1, &attackers}, {CAMP2, &defenders}})
        for (const Value& entry : *fighters) {
            const RolePtr role = enter(world, entry, side);
            // A clone, so that dropping the fields not meant for the client leaves the fighter
            // itself whole. It also keeps the life from before the battle.
            Value told = entry.clone();
            for (const char* field : {"skills", "talents"}) told.erase(field);
            told.set("side", side);
            team.set(eng::Key(role->index), told);
            // The fallen of earlier battles are still listed in the team, but take no part.
            if (!alive(entry)) continue;
            roles.push_back(role);
            entries.push_back(entry);
        }

    bool win = false;
    app::rules::SimBattle battle(roles, app::rules::SimBattle::MOST_ROUNDS, world.random,
                                 [&](std::string_view flag, const Value& params) {
                                     if (flag == "winer") {
                                         // The verdict comes only as a step of the simulation. The
                                         // buffs are ended before it is logged, so that their
                                         // removal precedes it.
                                         win = params["win"].boolean();
                                         endBuffs(roles, log);
                                     }
                                     log.push(step(flag, params));
                                 });
    battle.start();
    while (!battle.over()) battle.turnNext();
    // Later battles and anyAlive depend on this: without it each wave would meet an unhurt team.
    for (std::size_t i = 0; i < roles.size(); ++i) entries[i].set("hp", roles[i]->hp);
    return Value::map({{"team", team}, {"log", log}, {"win", win}});
}

void addSteps(const Value& battle, const std::vector<Value>& steps) {
    Value log = battle["log"];
    // The new steps go before the last one and keep their order: a, b, end with x, y added becomes
    // a, b, x, y, end. The log must not be empty.
    std::size_t last = log.size() - 1;
    for (const Value& step : steps) log.insert(last++, step);
}

bool fightWaves(World& world, std::vector<Fighters>& teams, std::vector<Fighters>& waves,
                const std::function<void(const Value& battle)>& fought) {
    std::size_t wave = 0;
    // Each battle either moves on to the next wave or empties the team, so the loop ends. If the
    // first team beats one wave and fails at the second, the next team meets what is left of that
    // second wave.
    for (Fighters& own : teams)
        while (anyAlive(own) && wave < waves.size()) {
            Value battle = fight(world, own, waves[wave]);
            // Counted from 1, and set before a victory moves the wave on.
            battle.set("enemyindex", wave + 1);
            battle["win"].boolean() ? void(++wave) : withdraw(battle, own);
            // Called after withdraw, so the report already holds the steps of those who left.
            fought(battle);
        }
    // True as well when there were no waves at all.
    return wave == waves.size();
}

}  // namespace dev
