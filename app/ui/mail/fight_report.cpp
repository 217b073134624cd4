/*
 * Fills the mail row of one battle and maps the messages of its buttons to views. The row first
 * settles which side the report is told from, then fills the own and the enemy half along the same
 * path, which parts only between a player's figures and a monster's health bar. What a click needs
 * is copied into its handler and goes out through the notice's post; openFromFight reads those
 * records by the keys and the order given to them here.
 */
#include <algorithm>

#include "app/frame/root_controller.h"
#include "app/ui/goods_cell.h"
#include "app/ui/mail/fight_sides.h"
#include "app/ui/mail/reports.h"
#include "app/ui/portraits.h"
#include "app/utils/res_utils.h"
#include "app/utils/util.h"
#include "app/vo/is_me.h"
#include "engine/base/format.h"
#include "engine/ui/ui.h"

namespace app::ui::mail {

using namespace eng;

namespace {

// Reports name some of a side's figures in two ways.
struct Figures {
    // For each figure the first name wins if the record has it, and the second is read only
    // otherwise.
    explicit Figures(const Value& side) {
        auto either = [&side](Key one, Key other) { return side.has(one) ? side.num(one) : side.num(other); };
        fatigue = side.num("side_fatigue"_k);
        fatigueCost = either("side_fatigue_cost"_k, "team_fatigue_cost"_k);
        hp = either("team_hp_total"_k, "side_hp"_k);
        // Uses hp, so it has to come after it. With a total of 1000, no "team_hp_last" and a cost
        // of 300, 700 are left.
        hpLeft = side.has("team_hp_last"_k) ? side.num("team_hp_last"_k) : hp - side.num("team_hp_cost"_k);
    }
    double fatigue, fatigueCost, hp, hpLeft;
};

// What is left of the fatigue isn't in the record but worked out: 120 with a cost of 20 gives 100.
void showPlayer(Component& side, const Value& log) {
    const Figures figures(log);
    auto info = side.get<Component>("com_fight_key_info");
    auto tell = [&info](const char* label, double number) { write(*info, label, Value(number).text()); };
    tell("lbl_side_fatigue", figures.fatigue);
    tell("lbl_side_hp", figures.hp);
    tell("lbl_team_fatigue_cost", figures.fatigueCost);
    tell("lbl_last_fatigue", figures.fatigue - figures.fatigueCost);
    tell("lbl_team_hp_last", figures.hpLeft);
    // The negation supplies the minus sign, so a cost of 15 reads -15.
    side.get<Text>("lbl_combat")->setVar("val", Value(-log.num("team_fight_cost"_k)).text());
    updateAvatar(*side.get<Component>("playerAvatar"),
                 Value::map({{"avatar", log["role_avatar"_k]}, {"icon_frame", log["role_icon_frame"_k]}}));
}

void showMonster(Component& side, const Value& log) {
    const Figures figures(log);
    // The test keeps a record without a total from dividing by zero, and the clamp keeps the bar
    // within its ends. 250 left of 1000 give 0.25, written as 25.0% here and as -75.0% for the
    // loss.
    const double left = figures.hp > 0 ? std::clamp(figures.hpLeft / figures.hp, 0.0, 1.0) : 0;
    auto bar = side.get<ProgressBar>("loader_progress");
    bar->setMax(1);
    bar->setValue(left);
    write(side, "lbl_progress", formatText("%.1f%%", {left * 100}));
    write(side, "lbMonsterLoseHpVal", formatText("-%.1f%%", {(1 - left) * 100}));
    side.get<Picture>("aimIcon")->setUrl("ui://Mail/mail_sp_fight_seal_monster_head");
}

// A card at its highest level shows experience only with expAtTop, which the caller sets for
// shared reports.
void setFightTeamCards(Component& side, const Value& team, bool expAtTop) {
    for (int slot = 1; slot <= 3; ++slot) {
        auto place = side.get<Component>("fight_card_" + std::to_string(slot));
        const Value card = showFightCard(*place, team, slot);
        const bool gains = card.num("exp"_k) > 0 && (expAtTop || !card["is_max_lv"_k].boolean());
        // Icon and text are set in both cases, so that a row filled before keeps nothing of its
        // last report.
        place->get<Picture>("ld_exp")->setUrl(gains ? res_utils::getIcon("icon_currency_0001") : "");
        write(*place, "lb_exp", gains ? "+" + util::shortNumberCombat(card["exp"_k]) : "");
    }
}

void showRewards(Component& side, const Value& reward) {
    auto group = side.get<Widget>("groupReward");
    const auto goods = rules::readGoodsList(reward);
    group->setVisible(!goods.empty());
    // Without rewards the half ends where the group would begin: a group at 300 that is 80 high
    // gives 380, or 300 when hidden. showNotice measures the row after this.
    side.setHeight(group->y() + (goods.empty() ? 0 : group->height()));
    auto list = side.get<List>("listReward");
    // The handler has its own copy of the goods, because the list can call it after this function
    // has returned.
    list->onRender([goods](int index, Component& cell) {
        createMaterial(goods[index], *cell.get<Component>("cell"), {.hideName = true});
    });
    list->setCount(std::ssize(goods));
}

void showSide(const Notice& notice, Component& side, const Value& log, const char* name, bool own) {
    // Only the enemy can be a monster, known by its "role_cid"; the own half is always drawn as a
    // player.
    const bool monster = !own && log.has("role_cid"_k);
    side.controller("c1").select(monster ? "monster" : "player");
    monster ? showMonster(side, log) : showPlayer(side, log);
    write(side, "lbl_role_name", log.text("role_name"_k));
    side.get<Widget>("sp_fail_badge")->setVisible(log.integer("is_win"_k) == 1);
    setFightTeamCards(side, log["team"_k], notice.shared);
    // Rewards belong to the mail's owner. The enemy's half and shared reports pass an empty value,
    // which hides the group.
    showRewards(side, own && !notice.shared ? notice.body["reward"_k] : Value());

    // The name of the side goes onto a copy, leaving the mail's record as it was. It must be set
    // before fatigueRecordOf, which chooses between the attackers' and the defenders' record by
    // it.
    Value detail = log.clone();
    detail.set("_side"_k, name);
    auto look = side.get<Widget>("btnLookDetail");
    look->setVisible(!monster && !fatigueRecordOf(detail).empty());
    look->onClick([post = notice.post, detail] { post("TeamDetail"_k, detail); });
}

// The side that the report is told from: that of the mail's owner, or of whoever reads a shared one.
bool tellsOfAttack(const Notice& notice) {
    // A mail that names no side counts as the attacker's. In a shared report only the attacking
    // leader sees the attack as their own; everybody else, even someone from neither side, gets
    // the defender's view.
    if (!notice.shared) return notice.body.text("side"_k, "atk") != "def";
    return isMe(notice.body["attack_side"_k]["atk_leader_role_id"_k]);
}

}  // namespace

// A mail can hold several battles; the notice's index picks the one for this row.
void setFightReportItem(const Notice& notice, Component& row) {
    const Value& battle = notice.body["logs"_k][notice.index];
    const bool attacks = tellsOfAttack(notice);
    const Value &own = battle[attacks ? "atk_side"_k : "def_side"_k],
                &enemy = battle[attacks ? "def_side"_k : "atk_side"_k];
    showSide(notice, *row.get<Component>("side_mine"), own, attacks ? "atk" : "def", true);
    showSide(notice, *row.get<Component>("side_enemy"), enemy, attacks ? "def" : "atk", false);

    const Value watch =
        Value::map({{"log_id", notice.body["battle_record_id"_k]}, {"enemy_id", notice.body["enemy_id"_k]}});
    auto replay = row.get<Widget>("btnLookBattle");
    // Without a battle record there is nothing to replay, so the button is hidden.
    replay->setVisible(!watch.text("log_id"_k).empty());
    replay->onClick([post = notice.post, watch] { post("WatchBattle"_k, watch); });
    // The order matters: the view that opens takes the first record as the player's own and
    // colours its figures against the second.
    row.get<Widget>("btnLookBuff")->onClick([post = notice.post, sides = Value::list({own, enemy})] {
        post("LookBuff"_k, sides);
    });
}

// Any message other than the two tested here opens the battle replay, so a new one needs its test
// above that last call.
void openFromFight(Key msg, const Value& data) {
    if (msg == "LookBuff"_k) return rootController->openView("mail.fight_report_team_buff", data);
    if (msg == "TeamDetail"_k) return rootController->openView("mail.fight_report_team_detail", data);
    rootController->openView("mission_temple_battle",
                             Value::map({{"apiName", "get_temple_battle_log"},
                                         {"apiParams", Value::map({{"battle_log_id", data["log_id"_k]}})},
                                         {"enemy_id", data["enemy_id"_k]}}));
}

}  // namespace app::ui::mail
