// A monster of a temple: what it drops, how long it stays, and the rally against it.
#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/rules/common_rows.h"
#include "app/services/proto_mgr.h"
#include "app/ui/countdowns.h"
#include "app/ui/detail_tips.h"
#include "app/ui/errands.h"
#include "app/ui/goods_cell.h"
#include "app/ui/mine/place.h"
#include "app/ui/mine/temple/model.h"
#include "app/ui/portraits.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/alliance_data.h"
#include "app/vo/ga_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::mine::temple::monster_pop {

namespace {

enum class Msg { Attack };

using namespace ui_const;

constexpr int ABOUT_MONSTERS = 19, ABOUT_COUNTDOWN = 30;  // rows of the table "notice"

// A player in the rally with all his teams.
struct Rallier {
    Value usr;
    std::vector<std::string> leaders;  // of his teams
};

std::vector<Rallier> ralliersOf(const Value& rally) {
    std::vector<Rallier> ralliers;
    for (const Value& member : rally["members"_k].items()) {
        const auto known = std::ranges::find_if(ralliers, [&](const Rallier& one) {
            return eng::sameId(one.usr["uid"_k], member["usr"_k]["uid"_k]);
        });
        Rallier& rallier =
            known == ralliers.end() ? ralliers.emplace_back(Rallier{member["usr"_k], {}}) : *known;
        rallier.leaders.push_back(member["cards"_k][0].text("cid"_k));
    }
    return ralliers;
}

bool isPlayer(const Value& usr) { return eng::sameId(usr["uid"_k], game_data->player->getUid()); }

class Model : public dataBase {
  public:
    const PositionRef& position() const { return m_position; }
    std::string blockId() const { return params().text("blockID"_k); }
    const Value& rally() const { return position()->data["ga_info"_k]; }

  private:
    void onEnter() override {
        m_position = readPosition(params()["monsterInfo"_k]);
        // The temple isn't told who joins.
        const Value& newest = game_data->gaData->getGaInfoById(rally()["ga_id"_k]);
        if (rally().isMap() && newest.isMap()) m_position->setRally(newest);
    }

    PositionRef m_position;
};

class View : public PopOf<Model> {
  public:
    void statusChanged();

  private:
    enum Content { NO_RALLY, GATHERING, BATTLE };

    void onCreate() override;
    void showDrops();
    void showMembers(const Value& rally);
    void showRallier(const Rallier& rallier, eng::Component& row) const;

    Countdowns m_countdowns;
};

void View::onCreate() {
    addGrayBg();
    setAutoClose(get<eng::Component>("window"));
    const Row config = model().position()->config;
    addRules(*u_view, ABOUT_MONSTERS);
    get<eng::Text>("lbTitle")->setText(config["enemy_name"_k].text());
    postOnClick("btn_attack", Msg::Attack);
    postOnClick("btn_cancel", "cancel"_k);
    postOnClick("btnShare", "Share"_k);
    get<eng::Widget>("iconMonster")->onClick([this] {
        commonDetailTips(*get<eng::Widget>("lbl_count_down"),
                         {.text = getTableConfig("notice")[ABOUT_COUNTDOWN]["word"_k].text(),
                          .popupDirection = eng::UiRoot::Side::Below});
    });
    showDrops();
    const auto left = get<eng::Text>("lbl_count_down");
    m_countdowns.start(left, model().position()->data.integer("finish_time"_k), [left](std::int64_t seconds) {
        left->setText(time_util::calcLastHMS(static_cast<double>(seconds)));
    });
}

void View::showDrops() {
    static constexpr float SCALE = 0.6f;
    auto list = get<eng::List>("list_rewards_content");
    const auto drops = rules::readGoodsList(model().position()->config["show_drop"_k]);
    list->onRender([drops](int index, eng::Component& row) {
        createMaterial(drops[index], *row.get<eng::Component>("cell"),
                       {.hideName = true, .scale = SCALE, .numNotScale = true});
    });
    list->setCount(std::ssize(drops));
}

void View::statusChanged() {
    const Value& rally = model().rally();
    const bool gathers = rally.isMap() && rally.text("battle_id"_k).empty();
    u_view->controller("content").select(gathers ? GATHERING : rally.isMap() ? BATTLE : NO_RALLY);
    get<eng::Component>("btn_attack")
        ->setTitle(_(gathers ? "mine_temple_heji_btn2" : "mine_temple_heji_btn1"));
    const auto left = get<eng::Text>("lb_cd_battle");
    m_countdowns.stop(*left);
    if (!gathers)
        return get<eng::Text>("lbl_attack_tips")->setText(model().position()->config["tips"_k].text());
    showMembers(rally);
    m_countdowns.start(
        left, rally.integer("end_time"_k),
        [left](std::int64_t seconds) {
            left->setVar("cd", time_util::calcLastHMS(static_cast<double>(seconds)));
        },
        [this] { post(MSG_CLOSE); });
}

void View::showMembers(const Value& rally) {
    const std::vector<Rallier> ralliers = ralliersOf(rally);
    std::size_t teams = 0, own = 0;
    for (const Rallier& rallier : ralliers) {
        teams += rallier.leaders.size();
        if (isPlayer(rallier.usr)) own = rallier.leaders.size();
    }
    get<eng::Text>("lbl_attack_tips")->setText(_("mine_temple_heji_1", {own}));
    get<eng::Text>("lbJoinedNum")
        ->setVar("cur", std::to_string(teams))
        .setVar("max", getTableConfig("role_common")[rules::ROLE_COMMON::RALLY_TEAMS]["common"_k][0].text());
    if (ralliers.empty()) return;
    for (const char* part : {"btn_cancel", "n44"})
        get<eng::Widget>(part)->setVisible(isPlayer(ralliers.front().usr));
    showRallier(ralliers.front(), *get<eng::Component>("firstPlayer"));
    auto list = get<eng::List>("memberList");
    list->onRender([this, ralliers](int index, eng::Component& row) { showRallier(ralliers[index], row); });
    list->setCount(std::ssize(ralliers));
}

void View::showRallier(const Rallier& rallier, eng::Component& row) const {
    constexpr int HEADS = 5;
    const Value& guild = rallier.usr["guild_base"_k];
    updateAvatar(*row.get<eng::Component>("comAvatar"), rallier.usr);
    row.get<eng::Text>("lb_guild_sort")->setText(withAlliance(guild.text("short_name"_k), ""));
    row.get<eng::Text>("lb_player_name")->setText(rallier.usr.text("name"_k));
    row.controller("color").select(isPlayer(rallier.usr) ? 2 : AllianceData::isOwn(guild["id"_k]) ? 1 : 0);
    for (int i = 0; i < HEADS; ++i) {
        auto head = row.get<eng::Component>("pfbHead" + std::to_string(i));
        const bool there = i < std::ssize(rallier.leaders);
        head->setVisible(there);
        if (there) setPfbHead(*head, rallier.leaders[i]);
    }
}

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::Attack, &Control::rally);
        on("cancel"_k, [this] {
            model().sendToServer(proto::ga_cancel, Value::map({{"ga_id", model().rally()["ga_id"_k]}}));
        });
        on(MSG_TEAM::Team_Created, &Control::join);
        on("GA_STATUS_CHANGED"_k, [this](const Value& change) {
            updateGaInfo(change["ga_info"_k], change.text("type"_k) == "cancel");
        });
        for (const char* changed : {MSG_GA::GA_Joined, MSG_GA::GA_Leaved})
            on(changed, [this](const Value& rally) { updateGaInfo(rally, false); });
        on("Share"_k, [this] { sharePosition(*this, _("mine_shouhu")); });
    }
    void onEnter() override { view().statusChanged(); }
    void onDestroy() override {
        updateMsg("MONSTER_POP_CLOSE"_k, model().position()->number(), "mine.temple");
    }

    void rally() {
        FormationParams params(TEAM_EVENT::TEMPLE_MONSTER, TEAM_ACTION::GA_Create, model().blockId());
        if (model().rally().isMap()) {
            params.setTeamAction(TEAM_ACTION::GA_Join);
            params.setGaInfo(model().rally());
        }
        params.setAimSubId(std::to_string(model().position()->number()));
        openFormation(*this, std::move(params));
    }

    // The rally may be over by now.
    void join(const Value& team) {
        const auto closeFormation = [this] { updateMsg(MSG_CLOSE, {}, "formation_mul"); };
        if (!model().rally().isMap()) return closeFormation();
        model().sendToServer(proto::ga_join,
                             Value::map({{"ga_id", model().rally()["ga_id"_k]}, {"team_index", team}}),
                             [closeFormation](const Value&) { closeFormation(); });
    }

    void updateGaInfo(const Value& rally, bool cancelled) {
        const Value& aim = rally["aim_info"_k];
        if (aim.text("aim_id"_k) != model().blockId() ||
            Value(aim.text("sub_id"_k)).integer() != model().position()->number())
            return;
        model().position()->setRally(cancelled ? Value() : rally);
        view().statusChanged();
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Mine", .component = "com_mine_temple_monster_pop", .comesBack = false});
}

}  // namespace app::ui::mine::temple::monster_pop
