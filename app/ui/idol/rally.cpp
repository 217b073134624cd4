#include "app/ui/idol/rally.h"

#include "app/config_utils/config_tables.h"
#include "app/config_utils/row_names.h"
#include "app/services/data_base.h"
#include "app/services/proto_mgr.h"
#include "app/ui/errands.h"
#include "app/ui/guild_flag.h"
#include "app/ui/portraits.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/utils/util.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::idol {

namespace {

bool isPlayer(const Value& member) {
    return eng::sameId(member["usr"_k]["uid"_k], game_data->player->getUid());
}

std::string nameOf(const Value& leader) {
    return withAlliance(leader["guild_base"_k].text("short_name"_k), leader.text("name"_k));
}

void showArea(eng::Component& flag, const std::string& own, const Value& area, std::function<void()> tapped) {
    auto title = flag.get<eng::Text>("title");
    flag.onClick(nullptr);
    if (!own.empty()) return title->setText(own);
    Row row = getTableConfig("area")[std::max<int>(1, area.integer())];
    if (!row) return;
    title->setText(row["name"_k].text());
    flag.onClick([tapped = std::move(tapped)](eng::UiEvent& event) {
        event.stop();
        if (tapped) tapped();
    });
}

void showPart(eng::Component& flag, const char* shown) {
    for (const char* part : {"comAvatar", "comAim", "pfbHead"})
        flag.get<eng::Widget>(part)->setVisible(std::string_view(part) == shown);
}

void showLeader(eng::Component& flag, const Value& member) {
    showPart(flag, "comAvatar");
    updateAvatar(*flag.get<eng::Component>("comAvatar"), member["usr"_k]);
    showArea(flag, "", member["area_id"_k], {});
}

void showTarget(eng::Component& flag, const GaData::AimShowInfo& target, const Value& area,
                const std::function<void(const std::string&)>& skipToMine) {
    if (!target.flag && !target.character_id.empty()) {
        showPart(flag, "pfbHead");
        setPfbHead(*flag.get<eng::Component>("pfbHead"), target.character_id);
    } else {
        showPart(flag, "comAim");
        showAim(*flag.get<eng::Component>("comAim"), target);
    }
    showArea(flag, target.areaName, area, [skipToMine, block = target.map_id] { skipToMine(block); });
}

}  // namespace

bool isMember(const Value& rally) { return std::ranges::any_of(rally["members"_k].items(), isPlayer); }
bool isLeader(const Value& rally) { return isPlayer(rally["members"_k][0]); }
bool isFighting(const Value& rally) { return !rally.text("battle_id"_k).empty(); }

int cardsIn(const Value& teams, Key cards) {
    std::size_t count = 0;
    for (const Value& team : teams.items()) count += team[cards].size();
    return static_cast<int>(count);
}

void showSides(eng::Component& title, const Value& rally,
               std::function<void(const std::string&)> skipToMine) {
    const Value &leader = rally["members"_k][0], &aim = rally["aim_info"_k];
    const Value& guild = leader["usr"_k]["guild_base"_k]["id"_k];
    const GaData::AimShowInfo target = game_data->gaData->getGaAimShowInfo(aim);
    const bool attacks = isLeader(rally) || AllianceData::isOwn(guild);
    const std::string left = attacks ? "self" : "enemy", right = attacks ? "enemy" : "self";
    title.controller("c1").select(attacks ? "attack" : "defend");
    title.get<eng::Text>(left + "Name")->setText(nameOf(leader["usr"_k]));
    title.get<eng::Text>(right + "Name")->setText(target.name);
    showLeader(*title.get<eng::Component>(left + "Flag"), leader);
    showTarget(*title.get<eng::Component>(right + "Flag"), target, aim["area_id"_k], skipToMine);
    title.get<eng::Text>("lbJoinedCardNum")
        ->setText(std::to_string(cardsIn(rally["members"_k], "cards"_k)) + "/" +
                  rally.text("limit_card_num"_k));
}

void showCountdown(eng::Component& title, const Value& rally, bool scouted) {
    auto bar = title.get<eng::ProgressBar>("prog");
    auto text = bar->get<eng::Text>("lb_cd");
    const bool fighting = isFighting(rally);
    bar->get<eng::Widget>("bar")->setVisible(!fighting);
    bar->get<eng::Widget>("redBar")->setVisible(fighting);
    const std::int64_t now = game_data->getServerTime();
    if (fighting) return text->setText(_("ga_fighting_" + std::to_string(now % 3)));  // dots that run
    const Value& end = rally["end_time"_k];
    text->setText(_(scouted ? "scout_warning_cd" : "ga_cd", {time_util::getLeftTimeStr(end)}));
    const double left = std::max(0.0, end.num() - static_cast<double>(now));
    bar->setValue(100 * (1 - left / std::max(1.0, rally.num("duration"_k))));
}

void showAim(eng::Component& aim, const GaData::AimShowInfo& target) {
    auto icon = aim.get<eng::Picture>("icon");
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
    constexpr int SLOTS = 3;
    for (int slot = 0; slot < SLOTS; ++slot) {
        auto cell = row.get<eng::Component>("s_card" + std::to_string(slot + 1));
        const Value& card = slot < std::ssize(cards.items()) ? cards[slot] : Value();
        cell->setVisible(card.has("cid"_k));
        if (!card.has("cid"_k)) continue;
        cell->controller("c1").select(busy ? "busy" : "free");
        const Row character =
            setPfbHead(*cell->get<eng::Component>("pfb_head"), card.text("cid"_k), card.integer("lv"_k));
        const int race = character["country"_k].integer();
        const int stratum = card.integer("stratum_level"_k);
        cell->get<eng::Picture>("iconCnt")->setUrl(
            character ? "ui://Common/common_text_cnt_" + std::to_string(race) : "");
        cell->get<eng::Text>("stratum")->setText(character ? getStratumName(race, stratum) : "");
    }
}

void showMember(eng::Component& row, const Value& member, bool leads) {
    double combat = 0;
    for (const Value& card : member["cards"_k].items()) combat += card.num("combat"_k);
    row.get<eng::Widget>("labLeader")->setVisible(leads);
    row.get<eng::Text>("name")->setText(member["usr"_k].text("name"_k));
    row.get<eng::Text>("lbCombat")->setVar("combat", util::shortNumberCombat(combat));
    showTeam(row, member["cards"_k]);
}

void Joining::pick(const Value& rally) {
    m_rally = rally;
    FormationParams params(rally["aim_info"_k].integer("aim_type"_k), ui_const::TEAM_ACTION::GA_Join);
    params.setGaInfo(rally);
    mine::openFormation(m_screen, std::move(params));
}

// The formation screen stays open until the server has taken the team.
void Joining::teamPicked(const Value& team) {
    if (m_rally.isNone()) return;
    static_cast<dataBase&>(*m_screen.modelBase())
        .sendToServer(
            proto::ga_join, Value::map({{"ga_id", m_rally["ga_id"_k]}, {"team_index", team}}),
            [&screen = m_screen](const Value&) { screen.updateMsg(MSG_CLOSE, {}, "formation_mul"); });
}

}  // namespace app::ui::idol
