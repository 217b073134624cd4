/*
 * Turns the fighters of a finished battle into the reports that players get by mail. The steps
 * pass data on through the fighters' own records: tire leaves `tired` there and teach leaves
 * `learnt`, and sideOf reads both, so the two must run before it. sideOf sums up one side, and
 * sendFightReport puts two such sides into a mail, seen from the receiver's end. keepBattles
 * stores the battles apart from this, under an id that the report can name.
 */
#include "devserver/world/battle/fight_reports.h"

#include <cmath>

#include "app/rules/effects.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/battle/campaign.h"
#include "devserver/world/players/bonuses.h"
#include "devserver/world/players/characters.h"
#include "devserver/world/players/mailbox.h"

namespace dev {

namespace {

struct Vigour {
    double before = 0, after = 0;
};

Vigour vigourOf(const Value& fighter) {
    const double before = fighter.num("fatigueVule");
    return {before, before - fighter.num("tired")};
}

// Adds to the account in place, so fatigueRecord uses it both for a character's entry and for the
// player's totals. A win here means that the fighter is still standing, whichever side won the
// battle.
void count(Value account, const Value& fighter) {
    const auto [before, after] = vigourOf(fighter);
    const bool fell = fighter.num("hp") <= 0;
    auto add = [&account](eng::Key what, double number) { account.set(what, account.num(what) + number); };
    add("total_fatigue", before);
    add("lost_fatigue", before - after);
    add("end_fatigue", after);
    add("wins", fell ? 0 : 1);
    add("lost", fell ? 1 : 0);
}

// By player, and in it by character.
Value fatigueRecord(World& world, const std::vector<Value>& fighters) {
    Value record = Value::map();
    for (const Value& fighter : fighters) {
        const Player* owner = world.player(fighter.integer("owner"));
        if (!owner) continue;
        const eng::Key id(std::to_string(owner->id));
        // The player's block is made at the first of their fighters and shared by the rest; making
        // it again would drop the details and totals gathered so far.
        if (!record.has(id))
            record.set(id, Value::map({{"role_name", owner->status["nickname"]},
                                       {"avatar", owner->status["avatar"]},
                                       {"icon_frame", owner->status["icon_frame"]},
                                       {"detail", Value::list()}}));
        const Value& character = owner->characters[fighter.text("config_id")];
        Value entry = Value::map({{"config_id", fighter["config_id"]},
                                  {"lv", character["level"]},
                                  {"stratum", character["stratum_level"]}});
        count(entry, fighter);
        count(record[id], fighter);
        Value(record[id]["detail"]).push(entry);
    }
    return record;
}

// The first three of a side: characters of its leader, or monsters.
Value teamIn(World& world, const std::vector<Value>& fighters, const Player* leader) {
    Value team = Value::list();
    for (const Value& fighter : fighters) {
        const std::string id = fighter.text("config_id");
        if (team.size() == 3) break;
        // Fighters of other players are passed over without taking a place, so a leader's third
        // character is found even behind them. A card left by teach is preferred, as it also tells
        // the experience gained.
        if (!leader)
            team.push(Value::map({{"cid", id}, {"lv", world.table("enemy")[id].integer("level", 1)}}));
        else if (fighter.integer("owner") == leader->id)
            team.push(fighter.has("learnt") ? fighter["learnt"] : cardOf(*leader, id));
    }
    return team;
}

// What strengthens the player's characters, in percent by race.
Value battleBonuses(World& world, Player& player) {
    const Value bonuses = allBonuses(world, player);
    Value told = Value::map();
    for (const auto& [name, measure] : {std::pair{"attack_buff", Measure::Attack},
                                        {"defense_buff", Measure::Defence},
                                        {"hp_buff", Measure::Life}}) {
        Value percent = Value::list();
        // Measured on a base of 1000 to keep one decimal: 1000 changed to 1125 gives 125 / 10 =
        // 12.5 percent.
        for (int race = 1; race <= app::rules::RACES; ++race)
            percent.push(std::round(changed(measure, 1000, bonuses, SCOPE::EVERYWHERE, race) - 1000) / 10);
        told.set(name, percent);
    }
    return told;
}

}  // namespace

void tire(World& world, const std::vector<Value>& fighters) {
    constexpr double COST = 20;
    for (Value fighter : fighters) {
        Player* owner = world.player(fighter.integer("owner"));
        if (!owner) continue;
        // The report can't tell of more than the fighter had: with 12 left, `tired` is 12 and the
        // vigour after the battle 0, while a full 20 is asked of changeVigour. Monsters have no
        // owner and get no `tired`.
        fighter.set("tired", std::min(COST, fighter.num("fatigueVule")));
        changeVigour(*owner, fighter.text("config_id"), -COST);
    }
}

void teach(World& world, const std::vector<Value>& team, double experience) {
    Player* owner = team.empty() ? nullptr : world.player(team.front().integer("owner"));
    if (!owner) return;
    std::vector<std::string> ids;
    for (const Value& fighter : team) ids.push_back(fighter.text("config_id"));
    // The whole team is taken to belong to the owner of its first fighter. Each member gets the
    // full amount, rounded down, not a share of it.
    const double gained =
        std::floor(changed(Measure::Experience, experience, teamBonuses(world, *owner, ids)));
    for (Value fighter : team) {
        const std::string id = fighter.text("config_id");
        const Value& record = owner->characters[id];
        // The card is made, and the level compared with its cap, before addExperience runs, so
        // `is_max_lv` tells whether the character was at its cap when the battle ended, not after
        // learning from it.
        Value card = cardOf(*owner, id);
        card.set("is_max_lv", record.integer("level") >= levelCap(world, record));
        card.set("exp", gained);
        fighter.set("learnt", card);
        addExperience(world, *owner, id, gained);
    }
}

Value withSkills(const Player& player, const Value& cards, eng::Key id) {
    Value told = Value::list();
    for (const Value& card : cards.items()) {
        Value skills = Value::list();
        for (const Value& skill : player.characters[card.text("cid")]["skills"].items())
            skills.push(Value::map({{id, skill["config_id"]}, {"level", skill["level"]}}));
        // A clone, as the card may be the `learnt` one that the fighter's record still holds; the
        // skills are meant for this report alone.
        Value one = card.clone();
        one.set("skills", skills);
        told.push(one);
    }
    return told;
}

Value sideOf(World& world, const std::vector<Value>& fighters, Player* leader, bool won) {
    const Value cards = teamIn(world, fighters, leader);
    double hp = 0, left = 0, vigour = 0, tired = 0, combat = 0;
    std::int64_t fallen = 0;
    for (const Value& fighter : fighters) {
        const auto [before, after] = vigourOf(fighter);
        hp += fighter.num("maxhp");
        // Hit points below zero count as none left, or one fighter's overkill would eat into what
        // the others still have.
        left += std::max(0.0, fighter.num("hp"));
        fallen += fighter.num("hp") <= 0;
        vigour += before;
        tired += before - after;
    }
    for (const Value& card : cards.items()) combat += card.num("combat");
    // Total and rest are rounded apart, so that total minus cost is a whole number too: 1000.4
    // with 399.6 left gives 1000 - 400 = 600. The fight cost is the cards' combat times the share
    // of hit points lost: 9000 with a quarter left costs 6750. A side without hit points would
    // divide by zero and gets 0.
    Value side = Value::map({{"is_win", won ? 1 : 0},
                             {"team", leader ? withSkills(*leader, cards, "config_id") : cards},
                             {"side_fatigue", vigour},
                             {"side_fatigue_cost", tired},
                             {"fallen", fallen},
                             {"team_hp_total", std::round(hp)},
                             {"team_hp_cost", std::round(hp) - std::round(left)},
                             {"team_fight_cost", hp > 0 ? std::round(combat * (1 - left / hp)) : 0}});
    if (!leader) {
        side.set("role_name", fighters.empty() ? Value("") : fighters.front()["name"]);
        side.set("role_cid", fighters.empty() ? Value("") : fighters.front()["config_id"]);
        return side;
    }
    side.set("role_name", leader->status["nickname"]);
    side.set("role_avatar", leader->status["avatar"]);
    side.set("role_icon_frame", leader->status["icon_frame"]);
    side.set("guild_short_name", allianceOf(world, leader->alliance()).text("short_name"));
    side.set("fatigue_record", fatigueRecord(world, fighters));
    side.set("buff_list", battleBonuses(world, *leader));
    return side;
}

// Writes into the cards that the side holds, const or not, so it has to come before the report is
// sent.
void showSealLevel(const Value& side, const Value& seal) {
    for (Value monster : side["team"].items()) monster.set("lv", seal["level"]);
}

void sendFightReport(World& world, Player& to, const FightReport& report, bool attacked,
                     const Value& reward) {
    const Value &own = attacked ? report.attackers : report.defenders,
                &other = attacked ? report.defenders : report.attackers;
    // Each call adds the other side's losses to the receiver's count, so a player should be sent a
    // battle's report once. In a battle of many players every receiver is credited with all of the
    // fallen, not with a share.
    to.status.set("kill_num", to.status.integer("kill_num") + other.integer("fallen"));
    Value body = Value::map(
        {{"side", attacked ? "atk" : "def"},
         {"attack_side", Value::map({{"atk_leader_role_id", report.attacker ? report.attacker->id : 0}})},
         {"battle_record_id", report.record},
         {"enemy_id", report.guardian},
         {"logs",
          Value::list({Value::map({{"atk_side", report.attackers}, {"def_side", report.defenders}})})}});
    if (!reward.empty()) body.set("reward", reward);
    sendMail(world, to,
             Value::map({{"subcategory",
                          report.monsters ? EMSG_SUB_CAT::REPORT_FIGHT_PVE : EMSG_SUB_CAT::REPORT_FIGHT_PVP},
                         {"title", own.integer("is_win") == 1 ? "战斗胜利" : "战斗失败"},
                         {"subject", "与" + other.text("role_name") + "交战"},
                         {"body_j", body}}));
}

std::string keepBattles(World& world, const Value& battles) {
    std::string id = std::to_string(world.newId());
    // Cloned, so that later changes to the caller's battles don't reach the kept record.
    world.part<KeptBattles>().byId[id] = battles.clone();
    return id;
}

}  // namespace dev
