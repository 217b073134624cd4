// A monster of a temple: what it drops, how long it stays, and the rally against it.
#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/rules/common_rows.h"
#include "app/services/push/proto_mgr.h"
#include "app/ui/countdowns.h"
#include "app/ui/detail_tips.h"
#include "app/ui/errands.h"
#include "app/ui/goods_cell.h"
#include "app/ui/idol/rally.h"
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
    // The first of his entries in the rally; later ones add only to leaders.
    Rally::Member player;
    std::vector<std::string> leaders;  // of his teams
};

// A rally lists one member for each team, so a player can occur several times. This groups them by
// uid in order of first appearance: entries A, B, A with leaders 1, 2, 3 become A with 1 and 3,
// and B with 2.
std::vector<Rallier> ralliersOf(const Rally& rally) {
    std::vector<Rallier> ralliers;
    for (const Rally::Member& member : rally.members) {
        const auto known = std::ranges::find_if(ralliers, [&](const Rallier& one) {
            return eng::sameId(one.player.usr["uid"_k], member.usr["uid"_k]);
        });
        Rallier& rallier = known == ralliers.end() ? ralliers.emplace_back(Rallier{member, {}}) : *known;
        rallier.leaders.push_back(member.cards[0].text("cid"_k));
    }
    return ralliers;
}

class Model : public dataBase {
  public:
    const PositionRef& position() const { return m_position; }
    std::string blockId() const { return params().text("blockID"_k); }
    // Read anew from the position's record at each call, so it follows setRally at once. Callers
    // test isWhole before they treat it as a running rally.
    Rally rally() const { return Rally::read(position()->data["ga_info"_k]); }

  private:
    void onEnter() override {
        m_position = readPosition(params()["monsterInfo"_k]);
        // The temple isn't told who joins.
        if (const Rally* newest = game_data->gaData->getGaInfoById(rally().ga_id))
            m_position->setRally(newest->record);
    }

    PositionRef m_position;
};

class View : public PopOf<Model> {
  public:
    void statusChanged();

  private:
    // Passed to the controller "content" as page numbers, so the order here must match its pages.
    enum Content { NO_RALLY, GATHERING, BATTLE };

    void onCreate() override;
    void showDrops();
    void showMembers(const Rally& rally);
    void showRallier(const Rallier& rallier, eng::Component& row) const;

    // Runs two clocks side by side: how long the monster stays, and how long the rally still
    // gathers.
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
        // The tip is attached to the countdown's label, though it is the monster's icon that is
        // clicked.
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
    // The list draws its rows through this callback later on, so it keeps its own copy of the
    // drops.
    list->onRender([drops](int index, eng::Component& row) {
        createMaterial(drops[index], *row.get<eng::Component>("cell"), {.hideName = true, .scale = SCALE});
    });
    list->setCount(std::ssize(drops));
}

// Redraws all that depends on the rally, on entry and after each change. Only a whole rally that
// doesn't fight yet shows members and a clock; without a rally or during the battle the monster's
// own tip is shown.
void View::statusChanged() {
    const Rally rally = model().rally();
    const bool gathers = rally.isWhole() && !rally.fights();
    u_view->controller("content").select(gathers ? GATHERING : rally.isWhole() ? BATTLE : NO_RALLY);
    get<eng::Component>("btn_attack")
        ->setTitle(_(gathers ? "mine_temple_heji_btn2" : "mine_temple_heji_btn1"));
    const auto left = get<eng::Text>("lb_cd_battle");
    // Has to precede the early return: a clock left over from the gathering would run out during
    // the battle and close the window.
    m_countdowns.stop(*left);
    if (!gathers)
        return get<eng::Text>("lbl_attack_tips")->setText(model().position()->config["tips"_k].text());
    showMembers(rally);
    m_countdowns.start(
        left, rally.end_time,
        [left](std::int64_t seconds) {
            left->setVar("cd", time_util::calcLastHMS(static_cast<double>(seconds)));
        },
        [this] { post(MSG_CLOSE); });
}

// Needs a rally with at least one member, since the first rallier fills a cell of his own. He is
// also the first row of the list.
void View::showMembers(const Rally& rally) {
    const std::vector<Rallier> ralliers = ralliersOf(rally);
    // Counts teams, not people: a player with two teams in the rally adds 2 here and 2 to the
    // number of the joined.
    const auto own = std::ranges::count_if(rally.members, &Rally::Member::isPlayer);
    get<eng::Text>("lbl_attack_tips")->setText(_("mine_temple_heji_1", {own}));
    get<eng::Text>("lbJoinedNum")
        ->setVar("cur", std::to_string(rally.members.size()))
        .setVar("max", getTableConfig("role_common")[rules::ROLE_COMMON::MOST_TEAMS]["common"_k][0].text());
    for (const char* part : {"btn_cancel", "n44"}) get<eng::Widget>(part)->setVisible(rally.isOwn());
    showRallier(ralliers.front(), *get<eng::Component>("firstPlayer"));
    auto list = get<eng::List>("memberList");
    list->onRender([this, ralliers](int index, eng::Component& row) { showRallier(ralliers[index], row); });
    list->setCount(std::ssize(ralliers));
}

void View::showRallier(const Rallier& rallier, eng::Component& row) const {
    constexpr int HEADS = 5;
    const Value &usr = rallier.player.usr, &guild = usr["guild_base"_k];
    updateAvatar(*row.get<eng::Component>("comAvatar"), usr);
    row.get<eng::Text>("lb_guild_sort")->setText(withAlliance(guild.text("short_name"_k), ""));
    row.get<eng::Text>("lb_player_name")->setText(usr.text("name"_k));
    // The player is tested before the alliance, because he belongs to his own alliance too and
    // would otherwise get page 1.
    row.controller("color").select(rallier.player.isPlayer()            ? 2
                                   : AllianceData::isOwn(guild["id"_k]) ? 1
                                                                        : 0);
    // All five heads are set each time, so a row that showed more teams before hides the surplus.
    // A sixth leader isn't shown.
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
            model().sendToServer(proto::ga_cancel, Value::map({{"ga_id", model().rally().ga_id}}));
        });
        on(MSG_TEAM::Team_Created, [this](const Value& team) { m_joining.teamPicked(team); });
        on("GA_STATUS_CHANGED"_k, [this](const Value& change) {
            // This message wraps the rally in "ga_info" beside a type, while the two below carry
            // the rally itself.
            updateGaInfo(change["ga_info"_k], change.text("type"_k) == "cancel");
        });
        for (const char* changed : {MSG_GA::GA_Joined, MSG_GA::GA_Leaved})
            on(changed, [this](const Value& rally) { updateGaInfo(rally, false); });
        on("Share"_k, [this] { sharePosition(*this, _("mine_shouhu")); });
    }
    void onEnter() override { view().statusChanged(); }
    void onDestroy() override {
        // Tells the temple's screen by number which place is no longer looked at.
        updateMsg("MONSTER_POP_CLOSE"_k, model().position()->number(), "mine.temple");
    }

    // One button serves both cases: a whole rally is joined through m_joining, and without one the
    // formation opens to create a new rally. The place's number goes along as sub id, since the
    // block alone doesn't tell which monster is meant.
    void rally() {
        if (const Rally rally = model().rally(); rally.isWhole()) return m_joining.pick(rally);
        FormationParams params(TEAM_EVENT::TEMPLE_MONSTER, TEAM_ACTION::GA_Create, model().blockId());
        params.setAimSubId(std::to_string(model().position()->number()));
        openFormation(*this, std::move(params));
    }

    void updateGaInfo(const Value& record, bool cancelled) {
        const Rally rally = Rally::read(record);
        // Rallies at other blocks or at other places of this temple are dropped here.
        if (rally.block() != model().blockId() || rally.slot() != model().position()->number()) return;
        // An empty Value isn't a map, so setRally then erases the rally from the record, and the
        // view falls back to NO_RALLY.
        model().position()->setRally(cancelled ? Value() : record);
        view().statusChanged();
    }

    // Lives as long as the control, because the choice made in rally is completed only when
    // Team_Created arrives.
    idol::Joining m_joining{*this};
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Mine", .component = "com_mine_temple_monster_pop", .comesBack = false});
}

}  // namespace app::ui::mine::temple::monster_pop
