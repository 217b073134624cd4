/*
 * Turns characters and enemies into fighters, plays out battles between them and logs the steps
 * for the client to replay. fightersOf and enemyFighters build the sides; fight plays one battle
 * with separate roles and writes the hp left back into the fighters; fightWaves chains such
 * battles. The fighters are thus the state that goes from one battle into the next. Helpers that
 * take an entry by value still mean to change the caller's, as copied Values share their contents.
 */
#include "devserver/world/battles.h"

#include <algorithm>
#include <map>

#include "app/rules/battle/sim_battle.h"
#include "app/rules/battle/skill_book.h"
#include "app/rules/effects.h"
#include "app/rules/growth.h"
#include "devserver/world/bonuses.h"

namespace dev {

namespace {

using namespace app::BATTLE_CONST;
using app::rules::KnownSkill;
using app::rules::RoleModel;
using app::rules::RolePtr;
using app::rules::SkillItem;

constexpr std::int64_t ARTIFACTS_FROM = 9;  // the level of monsters
// How much stronger an enemy is than its row says: threefold, as the client shows it, but for the first ones,
// to whom a single character comes.
double enemyValues(std::int64_t level) {
    // Rises evenly from 1 at level 1 to 3 at level 25 and stays there: level 13 gives 1 + 2 * 12 /
    // 24 = 2.
    constexpr double MOST = 3, FULL_FROM = 25;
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
    // The place also counts skills that aren't learnt: levels 1, 0 and 2 give the places 1 and 3.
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
    // The remainder keeps the id within 1 to 11: a config_id of 25 gives 25 % 11 + 1 = 4.
    entry.set("arti_id", entry.integer("config_id") % KINDS + 1);
    entry.set("arti_lv", std::clamp<std::int64_t>(level, 1, HIGHEST));
}

Value step(std::string_view flag, const Value& params) {
    return Value::map({{"flag", flag}, {"params", params}});
}

// They end with the battle, also for those who go on into the next one.
void endBuffs(const app::rules::Roles& roles, Value log) {
    // Each buff still held gets a step of its own with its instantID, since a role can hold
    // several of one name.
    for (const RolePtr& role : roles)
        for (const auto& [name, held] : role->buffers)
            for (const auto& buff : held)
                log.push(step(
                    "rmb", Value::map({{"des", role->index}, {"name", name}, {"instId", buff->instantID}})));
}

// Attackers who have not won in time leave the field to the next team.
void withdraw(const Value& battle, Fighters& own) {
    // With all hp at 0 the team no longer passes anyAlive, which lets fightWaves go on to the next
    // one. The src has the form that enter gives to the roles of attackers: 1, then the slot.
    std::vector<Value> steps;
    for (Value& one : own) {
        if (!alive(one)) continue;
        one.set("hp", 0);
        steps.push_back(step("dth", Value::map({{"src", "1" + one.text("index")}})));
    }
    addSteps(battle, steps);
}

RolePtr enter(World& world, const Value& entry, int side) {
    // The side in front keeps the slots of both sides apart: slot 3 of the defenders is "23".
    auto role = std::make_shared<RoleModel>((side == CAMP1 ? "1" : "2") + entry.text("index"));
    role->camp = side;
    role->pos = entry.integer("index");
    role->isBoss = world.table("enemy")[entry.text("config_id")]["is_boss"].boolean();
    // The entry's numbers become attributes, hp among them as it stands now; texts and lists are
    // passed over.
    for (const auto& [name, value] : entry.entries())
        if (value.isNumber()) role->setAttr(name.toText(), value.num());
    // Taken from maxhp, not hp: who comes hurt out of an earlier battle keeps the full limit.
    role->max_hp = entry.num("maxhp");
    arm(*role, skillsOf(world, entry),
        [&](const std::string& key) { return world.table("skill_detail")[key]; });
    return role;
}

// Per cent of which bonus raises what. The characters' own lasting ones are in their attributes already.
struct Raise {
    int effect;
    const char* attribute;
};
constexpr Raise ALWAYS[] = {{50, "hp"}, {51, "atk"}, {52, "defend"}, {65, "speed"}};

// Effects on the same attribute add up, so the three for atk in a rally count together.
std::vector<Raise> raisesOf(Occasion occasion) {
    switch (occasion) {
        case Occasion::Monsters:
            return {{32, "atk"}};
        case Occasion::Gathering:
            return {{82, "defend"}};
        case Occasion::Rally:
            return {{69, "atk"}, {80, "defend"}, {72, "atk"}, {75, "atk"}};
        case Occasion::Garrison:
            return {{76, "atk"}, {79, "atk"}, {78, "hp"}, {73, "defend"}};
        case Occasion::Plunder:
            break;
    }
    return {};
}

void strengthen(Value entry, const Value& character, const Value& bonuses, int race, Occasion occasion) {
    // The percentages of an attribute are summed and applied once: 10 and 20 make 1.3 times the
    // value, not 1.1 * 1.2. An attack of 155 becomes 201.5 and is rounded down to 201.
    std::map<std::string, double> percent;
    for (const auto& [effect, attribute] : ALWAYS) percent[attribute] += bonusForRace(bonuses, effect, race);
    for (const auto& [effect, attribute] : raisesOf(occasion))
        percent[attribute] +=
            bonusForRace(bonuses, effect, race) + app::rules::effectSum(character["buff_effect"], effect);
    for (const auto& [attribute, more] : percent)
        entry.set(eng::Key(attribute), std::floor(entry.num(eng::Key(attribute)) * (1 + more / 100)));
}

}  // namespace

Fighters fightersOf(World& world, Player& player, const std::vector<std::string>& cards, Occasion occasion) {
    const Value bonuses = allBonuses(world, player);
    Fighters side;
    for (std::size_t slot = 0; slot < cards.size(); ++slot) {
        // A skipped slot leaves a gap in the numbering: with an empty first slot, the card in the
        // second still gets index 2.
        if (!player.characters.has(cards[slot])) continue;
        const Value& character = player.characters[cards[slot]];
        Value entry = fighter("", cards[slot], false, static_cast<std::int64_t>(slot) + 1);
        for (const auto& [name, value] : character["propertys"].entries()) entry.set(name, value);
        const auto race = static_cast<int>(world.table("character_detail")[cards[slot]].integer("country"));
        // Needs the attributes set above, and has to come before maxhp is taken from hp, or the
        // fighter would start above its own limit.
        strengthen(entry, character, bonuses, race, occasion);
        entry.set("crite", entry["crit"]);
        entry.set("maxhp", entry["hp"]);
        if (character["skills"][app::rules::SKILLS].integer("level") > 0)
            giveArtifact(entry, character.integer("star") - 1);
        entry.set("skills", character["skills"]);  // for the fight, not for the client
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
        // Numbered without gaps by the order in the list: the size before it is added, plus 1.
        Value entry = fighter(look.text("name"), enemy.text(), true, std::ssize(side) + 1);
        for (const Value& pair : world.table("enemy_data")[row.text("attr_id")]["attr"].items())
            entry.set(world.table("base_attr")[pair[0].integer()].text("attrName"), stronger * pair[1].num());
        entry.set("crite", entry["crit"]);
        entry.set("maxhp", entry["hp"]);
        // Whole division sets the artifact's level: a boss of level 20 gets 2, and from level 45
        // on it is the highest, 5.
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
    // The fallen appear in `team` but don't fight, so there can be fewer roles than fighters. This
    // list holds the fighter of each role at the same position, for the hp at the end.
    Fighters entries;  // beside the roles
    for (auto [side, fighters] : {std::pair{CAMP1, &attackers}, {CAMP2, &defenders}})
        for (const Value& entry : *fighters) {
            const RolePtr role = enter(world, entry, side);
            Value told = entry.clone();
            // Only the client's copy loses them; the fighter itself needs its skills again in the
            // next battle.
            told.erase("skills");
            told.set("side", side);
            team.set(eng::Key(role->index), told);
            if (!alive(entry)) continue;
            roles.push_back(role);
            entries.push_back(entry);
        }

    bool win = false;
    app::rules::SimBattle battle(roles, app::rules::SimBattle::MOST_ROUNDS, world.random,
                                 [&](std::string_view flag, const Value& params) {
                                     // The buffs are removed in the log before the step that names
                                     // the winner is added.
                                     if (flag == "winer") {
                                         win = params["win"].boolean();
                                         endBuffs(roles, log);
                                     }
                                     log.push(step(flag, params));
                                 });
    battle.start();
    while (!battle.over()) battle.turnNext();
    // The roles fought with their own numbers; this carries the hp left back into the fighters of
    // the caller.
    for (std::size_t i = 0; i < roles.size(); ++i) entries[i].set("hp", roles[i]->hp);
    return Value::map({{"team", team}, {"log", log}, {"win", win}});
}

void addSteps(const Value& battle, const std::vector<Value>& steps) {
    Value log = battle["log"];
    // The last step stays last, and the new ones go before it in their own order: x and y added to
    // a, z give a, x, y, z. The log must hold at least one step, since the unsigned size would
    // wrap below 0.
    std::size_t last = log.size() - 1;
    for (const Value& step : steps) log.insert(last++, step);
}

bool fightWaves(World& world, std::vector<Fighters>& teams, std::vector<Fighters>& waves,
                const std::function<void(const Value& battle)>& fought) {
    std::size_t wave = 0;
    // Each battle ends either the wave or the team, so the loop can't run on forever. A team keeps
    // its wounds for the next wave, and a wave for the next team. If the first team beats wave 1
    // and fails at wave 2, the second goes on against wave 2, and enemyindex runs 1, 2, 2.
    for (Fighters& own : teams)
        while (anyAlive(own) && wave < waves.size()) {
            Value battle = fight(world, own, waves[wave]);
            battle.set("enemyindex", wave + 1);
            battle["win"].boolean() ? void(++wave) : withdraw(battle, own);
            // Called after withdraw, so that the battle handed over already holds the steps of
            // those who left.
            fought(battle);
        }
    // True as well where there were no waves to begin with.
    return wave == waves.size();
}

}  // namespace dev
