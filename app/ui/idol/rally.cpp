/*
 * Draws the parts that the windows of rallies and garrisons have in common, and carries a picked
 * team to the server. showSides asks the store how the target looks and then fills two flags, one
 * for the leader and one for the target. showCountdown is apart from it, so that a timer can renew
 * the bar alone. showMember builds on showTeam, which the garrison also calls by itself. Joining
 * works in two steps, pick and then teamPicked, with the rally's id kept in between.
 */
#include "app/ui/idol/rally.h"

#include "app/config_utils/config_tables.h"
#include "app/config_utils/row_names.h"
#include "app/rules/formation.h"
#include "app/services/data_base.h"
#include "app/services/push/proto_mgr.h"
#include "app/ui/errands.h"
#include "app/ui/guild_flag.h"
#include "app/ui/portraits.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/utils/util.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"

namespace app::ui::idol {

namespace {

std::string nameOf(const Value& leader) {
    return withAlliance(leader["guild_base"_k].text("short_name"_k), leader.text("name"_k));
}

// A name of the place's own wins over the area and gives nothing to tap. Otherwise the name comes
// from the table, and the flag can be tapped if there is a handler.
void showArea(eng::Component& flag, const std::string& own, int area, std::function<void()> tapped) {
    auto title = flag.get<eng::Text>("title");
    // The flag may have shown another rally before, so its old handler goes first, also on the
    // paths that return early.
    flag.onClick(nullptr);
    if (!own.empty()) return title->setText(own);
    // Areas below 1 are taken as area 1: both 0 and -1 find the first one.
    Row row = getTableConfig("area")[std::max(1, area)];
    if (!row) return;
    title->setText(row["name"_k].text());
    if (!tapped) return;
    flag.onClick([tapped = std::move(tapped)](eng::UiEvent& event) {
        event.stop();
        tapped();
    });
}

void showPart(eng::Component& flag, const char* shown) {
    // The three pictures share one place. Compared as string views, the names match by their
    // letters and not by their addresses.
    for (const char* part : {"comAvatar", "comAim", "pfbHead"})
        flag.get<eng::Widget>(part)->setVisible(std::string_view(part) == shown);
}

void showLeader(eng::Component& flag, const Rally::Member& member) {
    showPart(flag, "comAvatar");
    updateAvatar(*flag.get<eng::Component>("comAvatar"), member.usr);
    // No name of its own and no handler: the leader's side shows the area and does not react to a
    // tap.
    showArea(flag, "", member.area_id, {});
}

void showTarget(eng::Component& flag, const GaData::AimShowInfo& target, int area,
                const std::function<void(const std::string&)>& skipToMine) {
    // A flag goes before a character: the head is shown only for a target that has a character and
    // no flag.
    if (!target.flag && !target.character_id.empty()) {
        showPart(flag, "pfbHead");
        setPfbHead(*flag.get<eng::Component>("pfbHead"), target.character_id);
    } else {
        showPart(flag, "comAim");
        showAim(*flag.get<eng::Component>("comAim"), target);
    }
    // Handler and block are copied, since the click comes long after this call and its target are
    // gone.
    showArea(flag, target.areaName, area, [skipToMine, block = target.map_id] { skipToMine(block); });
}

}  // namespace

void watchRally(controlBase& screen, const Rally& rally) {
    screen.replaceBy(rally.attacksAlliance() ? "battle_ga_pvp" : "battle_ga_pvb", rally.record);
}

int cardsIn(const Value& teams, Key cards) {
    std::size_t count = 0;
    // Teams of three and of two give 5: the entries are counted, not the teams.
    for (const Value& team : teams.items()) count += team[cards].size();
    return static_cast<int>(count);
}

void showSides(eng::Component& title, const Rally& rally,
               std::function<void(const std::string&)> skipToMine) {
    const Rally::Member& leader = rally.leader();
    const GaData::AimShowInfo target = game_data->gaData->getGaAimShowInfo(rally.aim_info);
    // `left` stands for the leader's widgets and `right` for the target's. In an allied rally the
    // leader fills those named "self"; in one against the player's side he fills those named
    // "enemy", and the target takes "self".
    const std::string left = rally.isAllied() ? "self" : "enemy", right = rally.isAllied() ? "enemy" : "self";
    title.controller("c1").select(rally.isAllied() ? "attack" : "defend");
    title.get<eng::Text>(left + "Name")->setText(nameOf(leader.usr));
    title.get<eng::Text>(right + "Name")->setText(target.name);
    showLeader(*title.get<eng::Component>(left + "Flag"), leader);
    showTarget(*title.get<eng::Component>(right + "Flag"), target, rally.aim_info.integer("area_id"_k),
               skipToMine);
    title.get<eng::Text>("lbJoinedCardNum")
        ->setText(std::to_string(rally.cards()) + "/" + std::to_string(rally.limit_card_num));
}

void showCountdown(eng::Component& title, const Rally& rally, bool scouted) {
    auto bar = title.get<eng::ProgressBar>("prog");
    auto text = bar->get<eng::Text>("lb_cd");
    bar->get<eng::Widget>("bar")->setVisible(!rally.fights());
    bar->get<eng::Widget>("redBar")->setVisible(rally.fights());
    const std::int64_t now = game_data->getServerTime();
    // The remainder runs through 0, 1 and 2 with the server's time, so each call may pick the next
    // of three texts. The value of the bar is left alone during a fight.
    if (rally.fights()) return text->setText(_("ga_fighting_" + std::to_string(now % 3)));  // dots that run
    text->setText(_(scouted ? "scout_warning_cd" : "ga_cd", {time_util::getLeftTimeStr(rally.end_time)}));
    const auto left = static_cast<double>(std::max<std::int64_t>(0, rally.end_time - now));
    // With 75 left of 300 the bar stands at 75 percent. Once the end has passed, `left` is 0 and
    // the bar stays full; a duration below 1 counts as 1, which avoids dividing by zero.
    bar->setValue(100 * (1 - left / std::max(1.0, rally.duration)));
}

void showAim(eng::Component& aim, const GaData::AimShowInfo& target) {
    auto icon = aim.get<eng::Picture>("icon");
    // A flag is not a picture with an address but a node, so the address is emptied first and the
    // node is put in as content below.
    icon->setUrl(target.flag ? "" : target.icon);
    if (!target.flag) return;
    auto holder = eng::make<eng::Node>();
    auto flag = getFlagNode(*target.flag);
    flag->setScale(0.7f);
    flag->setPosition(0, 42);
    holder->add(flag);
    icon->setContent(holder);
}

void showTeam(eng::Component& row, const Value& cards, bool busy) {
    for (int slot = 0; slot < rules::Formation::SLOTS; ++slot) {
        auto cell = row.get<eng::Component>("s_card" + std::to_string(slot + 1));
        // Slots beyond the end of the list get an empty value, which has no "cid" and so hides its
        // cell just as a gap within the list does.
        const Value& card = slot < std::ssize(cards.items()) ? cards[slot] : Value();
        cell->setVisible(card.has("cid"_k));
        if (!card.has("cid"_k)) continue;
        cell->controller("c1").select(busy ? "busy" : "free");
        const Row character =
            setPfbHead(*cell->get<eng::Component>("pfb_head"), card.text("cid"_k), card.integer("lv"_k));
        const int race = character["country"_k].integer();
        const int stratum = card.integer("stratum_level"_k);
        // If the head finds no row for the character, the icon and the text are emptied, or a cell
        // used before would keep those of another.
        cell->get<eng::Picture>("iconCnt")->setUrl(
            character ? "ui://Common/common_text_cnt_" + std::to_string(race) : "");
        cell->get<eng::Text>("stratum")->setText(character ? getStratumName(race, stratum) : "");
    }
}

void showMember(eng::Component& row, const Rally::Member& member, bool leads) {
    // The strength shown is the sum over all cards of the member, shortened for display.
    double combat = 0;
    for (const Value& card : member.cards.items()) combat += card.num("combat"_k);
    row.get<eng::Widget>("labLeader")->setVisible(leads);
    row.get<eng::Text>("name")->setText(member.usr.text("name"_k));
    row.get<eng::Text>("lbCombat")->setVar("combat", util::shortNumberCombat(combat));
    showTeam(row, member.cards);
}

void Joining::pick(const Rally& rally) {
    // Kept as an id, because the answer of the formation screen names a team but no rally.
    m_rally = rally.ga_id;
    FormationParams params(rally.aimType(), ui_const::TEAM_ACTION::GA_Join);
    params.setGaInfo(rally);
    mine::openFormation(m_screen, std::move(params));
}

// The formation screen stays open until the server has taken the team.
void Joining::teamPicked(const Value& team) {
    // Relies on pick having been called before, which left the id in `m_rally`. The callback holds
    // the screen and not this object.
    static_cast<dataBase&>(*m_screen.modelBase())
        .sendToServer(
            proto::ga_join, Value::map({{"ga_id", m_rally}, {"team_index", team}}),
            [&screen = m_screen](const Value&) { screen.updateMsg(MSG_CLOSE, {}, "formation_mul"); });
}

}  // namespace app::ui::idol
