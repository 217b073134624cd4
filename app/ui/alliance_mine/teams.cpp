/*
 * Runs the list of teams that the building and the mining window share. A record from the server
 * goes through take(), which puts the player's team or an empty place first; the view then draws a
 * row for each, and leaves the part about the work to the derived class. The control turns the
 * buttons into orders: joining goes through the formation window, while coming home and tearing
 * down ask for a confirmation first. The derived controls supply the messages and decide what a
 * tick and a new record do.
 */
#include "app/ui/alliance_mine/teams.h"

#include "app/config_utils/config_tables.h"
#include "app/rules/alliance.h"
#include "app/rules/formation.h"
#include "app/services/push/proto_ids.h"
#include "app/ui/errands.h"
#include "app/ui/game_tips.h"
#include "app/ui/portraits.h"
#include "app/ui/ui_elements.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"

namespace app::ui::alliance_mine {

// Accepts a bare record, as given on opening, or a message that wraps it. The first row is filled
// even if the player has no team, so there is at least one row. Members A, player, B become
// player, A, B; without the player they become none, A, B. The loop skips the player, who would
// otherwise appear twice.
void TeamsModel::take(const Value& record) {
    m_mine = (record.has("guild_mine_data"_k) ? record["guild_mine_data"_k] : record).clone();
    m_passed.restart();
    m_members = {ownMember(m_mine)};
    for (const Value& member : m_mine["members"_k].items())
        if (!isPlayers(member)) m_members.push_back(member);
}

// --- the window

void TeamsView::onCreate() {
    window(_(m_kind.title));
    u_view->controller("c1").select(m_kind.page);
    postOnClick("btn_tear", "tear"_k);
    m_list = get<eng::List>("list_member");
    m_list->onRowKind([this](int) { return std::string("ui://Common/") + m_kind.row; });
    m_list->onRender([this](int index, eng::Component& row) { showRow(index, row); });
}

void TeamsView::refreshUI() {
    const int number = numberOf(model().mine());
    constexpr const char* PICTURES[] = {"mine_icon_xianguo", "mine_icon_lingmu", "mine_icon_xuanyu",
                                        "mine_icon_jinglu"};
    // The number is held between 1 and 4 before it becomes an index from 0 to 3, so an unknown
    // mine 7 gets the fourth picture instead of a read past the array.
    get<eng::Picture>("icon")->setUrl(res_utils::getImage(PICTURES[std::clamp(number, 1, 4) - 1]));
    get<eng::Text>("lb_name")->setText(designOf(number)["name"_k].text());
    get<eng::Widget>("btn_tear")
        ->setVisible(game_data->allianceData->ownLevel() == rules::OFFICIAL_LEVEL::LEADER);
    m_list->setCount([this] { return model().rows(); });
}

void TeamsView::showRow(int index, eng::Component& row) {
    const Value& member = model().member(index);
    // An empty member can occur in the first row alone, and it makes that row the offer to join.
    row.controller("c1").select(!member.isMap() ? "join" : isPlayers(member) ? "own" : "other");
    row.get<eng::Widget>("sp_line")->setVisible(index + 1 < model().rows());
    if (member.isMap()) return showMember(member, row);
    auto join = row.get<eng::Button>("btn_join");
    join->setTitle(_("guild_mine_build_click_join"));
    postOnClick(join, "join"_k);
}

void TeamsView::showMember(const Value& member, eng::Component& row) {
    updateAvatar(*row.get<eng::Component>("comAvatar"), member);
    row.get<eng::Text>("lb_name")->setText(member.text("role_name"_k));
    row.get<eng::Text>("lb_combat")
        ->setText(_("common_combat") + " " + util::shortNumberCombat(member["team_fight"_k]));
    postOnClick(row.get<eng::Widget>("btn_revert"), "revert"_k);
    for (int slot = 0; slot < rules::Formation::SLOTS; ++slot) {
        auto card = row.get<eng::Component>("card" + std::to_string(slot + 1));
        const Value& character = member["queue"_k][slot]["cid"_k];
        // An empty place hides its card, and no portrait is set for it. Visibility is set both
        // ways, since a row may be drawn again with another team.
        card->setVisible(!character.text().empty());
        if (!character.text().empty()) setPfbHead(*card->get<eng::Component>("pfb_head"), character.text());
    }
    showWork(member, row);
}

// --- orders

void TeamsControl::onCreate() {
    // Only opens the formation, with the errand of the derived window. The joining itself follows
    // when Team_Created brings the team.
    on("join"_k, [this] { mine::openFormation(*this, FormationParams(errand())); });
    on(ui_const::MSG_TEAM::Team_Created, &TeamsControl::join);
    on("revert"_k, [this] { confirm("guild_mine_build_sure_to_callback", [this] { leave(); }); });
    on("tear"_k, [this] {
        confirm("guild_mine_build_sure_to_tear", [this] {
            teams().sendToServer(proto::guildmine_tear_down_guild_mine,
                                 Value::map({{"config_id", numberOf(teams().mine())}}));
            // Closes without waiting for the server's answer to the order.
            closeView();
        });
    });
    on("data_s2c"_k, &TeamsControl::changed);
}

// The rows must exist before tick() writes into them. The direct tick fills the timed labels at
// once instead of a second later; it comes last because it may close the window.
void TeamsControl::onEnter() {
    list().refreshUI();
    setTimer(1, [this](double) { tick(); });
    tick();
}

// A "no" has no effect. The callback is bound to this control's life(), as the answer comes later,
// when the window may be gone.
void TeamsControl::confirm(const char* question, std::function<void()> action) {
    openGameTips({.content = _(question), .callback = life().bind([action = std::move(action)](bool yes) {
                      if (yes) action();
                  })});
}

}  // namespace app::ui::alliance_mine
