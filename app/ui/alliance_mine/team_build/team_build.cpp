// The teams that build a treasure mine, and the points that they earn with it.
#include "app/config_utils/build_score.h"
#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/rules/currencies.h"
#include "app/services/push/proto_ids.h"
#include "app/ui/alliance_mine/teams.h"
#include "app/utils/event_mgr.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/utils/ui_const.h"
#include "app/utils/util.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::alliance_mine::team_build {

namespace {

// Joins two sources: the mine's record, which comes as parameter and by message, and the points of
// the day, which belong to the player's profile and are asked for separately.
class Model : public TeamsModel {
  public:
    Value dailyScore() const { return m_dailyScore; }
    // The answer is stored before the callback runs, so a redraw in the callback already shows the
    // new points.
    void fetchDailyScore(std::function<void()> fetched) {
        getNetData("profile_index", own(), [this, fetched = std::move(fetched)](const Value& answer) {
            m_dailyScore = answer["daily_building_coin"_k];
            fetched();
        });
    }
    // build() takes its Value by copy, yet the copy shares the content, so the record in this
    // model moves on. It stops at the full durability.
    void tick() { build(mine(), m_passed.take()); }

  private:
    static Value own() { return Value::map({{"role_id", game_data->getUserStatusByKey("role_id"_k)}}); }
    void onCreate() override { getData("profile_index", own()); }
    // The base has to run as well: it takes the parameters as the mine and fills the rows. The
    // points come from the data requested in onCreate().
    void onEnter() override {
        TeamsModel::onEnter();
        m_dailyScore = data()["daily_building_coin"_k];
    }

    Value m_dailyScore;
};

class View : public TeamsView {
  public:
    View()
        : TeamsView({.page = "build",
                     .row = "prefab_common_teamlist_member_build",
                     .title = "guild_mine_title_jianzao"}) {}

    void refreshUI() override {
        TeamsView::refreshUI();
        // Counts the filled places of all teams together, as the limit holds for the mine and not
        // for one team. A place without a card has an empty "cid". Teams of 5 and 3 cards at a
        // mine with room for 30 give 8 of 30.
        std::int64_t cards = 0;
        for (const Value& member : model().mine()["members"_k].items())
            cards += std::ranges::count_if(member["queue"_k].items(),
                                           [](const Value& card) { return !card.text("cid"_k).empty(); });
        const std::int64_t room = designOf(numberOf(model().mine()))["build_num"_k].integer();
        auto bar = get<eng::ProgressBar>("prog_card");
        bar->setMax(static_cast<double>(room));
        bar->setValue(static_cast<double>(cards));
        bar->setTitle(_("idol_soldier_num", {cards, room}));
        get<eng::Picture>("icon_score")->setUrl(coin());
        get<eng::Text>("lb_score_current")
            ->setVar("cur", static_cast<const Model&>(model()).dailyScore().text())
            .setVar("max", util::shortNumberCombat(m_most));
    }

    // Renews just what changes with time; the cards and names wait for refreshUI().
    void tick() override {
        const Value& mine = model().mine();
        // A newer server may know mines that the table here lacks.
        const double whole = std::max(1.0, designOf(numberOf(mine))["durability"_k].num());
        // The fraction is cut off, so 100% doesn't show too early: 1999 of 2000 gives 99. The
        // lower bound of 1 for the whole keeps the division valid when the table has no durability
        // for this mine, and the upper bound keeps the result at 100 or less.
        const int percent = static_cast<int>(100 * std::min(1.0, mine.num("durability"_k) / whole));
        get<eng::Text>("lb_progress")
            ->setText(_("guild_mine_jianzaojindu") + ": " + std::to_string(percent) + "%");
        get<eng::Text>("lb_left")->setText(_("guild_mine_shengyushijian") + ": " +
                                           clock(secondsToBuild(mine)));
        get<eng::Text>("lb_refresh_time")->setVar("time", time_util::getTodayLeftStr());
        // A row is touched only if the model has a member for it. The first row may be the one for
        // joining, which has no score to show.
        m_list->eachRow([this](int index, eng::Component& row) {
            if (index < model().rows() && model().member(index).isMap())
                showScore(model().member(index), row);
        });
    }

  private:
    static std::string coin() {
        return res_utils::getIcon(getItemCfg(rules::GOODS_TYPE::TYPE_CURRENCY, rules::PERSONAL_POINTS).icon);
    }

    void showWork(const Value& member, eng::Component& row) override {
        row.get<eng::Picture>("icon_score")->setUrl(coin());
        showScore(member, row);
    }

    // Works out the points from the time of joining instead of adding them up, so a missed tick
    // loses nothing. Joined at 1000 and seen at 1060.2, a team has 61 seconds; at a speed of 2
    // that makes 122 points, or 100 if that is the most. The time goes on past this limit. A
    // joining time ahead of the clock counts as zero seconds.
    void showScore(const Value& member, eng::Component& row) const {
        const double seconds =
            std::max(0.0, std::ceil(time_util::serverTime()) - member.num("building_join_time"_k));
        row.get<eng::Text>("lb_score")->setText(util::shortNumberCombat(std::min(m_most, seconds * m_speed)));
        row.get<eng::Text>("lb_time")->setText(_("guild_mine_build_time") + ": " +
                                               time_util::calcLastHMS(seconds));
    }

    const double m_most = mostBuildScore(), m_speed = buildScoreSpeed();
};

// Adds the daily points to the shared orders and names the mine in its messages to the server.
class Control : public TeamsControl {
    void onCreate() override {
        // Registers the orders common to both team windows; without this call the buttons and the
        // server's messages would find no handler.
        TeamsControl::onCreate();
        on(UI_EVENT::NEW_DAY, &Control::askDailyScore);
    }

    // The cast holds because screen() below pairs this control with this model.
    Model& model() const { return static_cast<Model&>(teams()); }
    Value number() const { return numberOf(model().mine()); }

    int errand() const override { return ui_const::TEAM_EVENT::MINE_BUILD_FLAG; }
    void join(const Value& team) override {
        model().sendToServer(proto::guildmine_join_guild_mine_building,
                             Value::map({{"config_id", number()}, {"team_index", team}}));
    }
    void leave() override {
        model().sendToServer(proto::guildmine_leave_guild_mine_building,
                             Value::map({{"config_id", number()}}));
    }
    // The model moves first, so that the view draws the durability of this second and not of the
    // last.
    void tick() override {
        model().tick();
        list().tick();
    }
    // Draws twice: at once with the new teams and the points known so far, then again when the
    // profile has answered. The mine's message is not the source of the points, hence the extra
    // request.
    void changed(const Value& message) override {
        model().take(message);
        list().refreshUI();
        askDailyScore();
    }
    void askDailyScore() {
        model().fetchDailyScore([this] { list().refreshUI(); });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Common", .component = "pop_list_team", .alsoUses = {"Idol"}, .transfer = true});
}

}  // namespace app::ui::alliance_mine::team_build
