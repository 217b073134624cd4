// What each of the player's teams and scouting birds is doing, with the ways to go there or to call it back.
#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/services/push/proto_ids.h"
#include "app/ui/detail_tips.h"
#include "app/ui/game_tips.h"
#include "app/ui/teamlist/rows.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/queue_data.h"

namespace app::ui::teamlist {

namespace {

// Holds two sets of data that arrive by separate requests: targets with teams, and birds. Each
// setter replaces its set whole, so the view has to write its rows again afterwards.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    const std::vector<Team>& teams() const { return m_teams; }
    const std::vector<Bird>& birds() const { return m_birds; }
    // Team numbers start at 1 and the answer's entries at 0, so team 1 reads entry 0.
    Target targetOf(const Team& team) const { return Target::read(m_targets[team.index - 1]["target"_k]); }

    // The answer brings only the targets; the teams are taken from the local queue data at the
    // same moment, so that both describe the same state.
    void setTargets(const Value& answer) {
        m_targets = answer;
        m_teams = game_data->getQueueData().getMainUIQueueList();
    }
    void setBirds(const Value& answer) {
        m_birds.clear();
        const Value& records = answer["explore_teams"_k];
        for (const Value& record : records.items()) m_birds.push_back(Bird::read(record));
        dropBirdsAtHome();
    }
    // Also called without a new answer, when a countdown ends. At server time 500 a bird due at
    // 400 is removed, while one due at 900 stays if its status is not 0.
    void dropBirdsAtHome() {
        const std::int64_t now = game_data->getServerTime();
        std::erase_if(m_birds, [now](const Bird& bird) { return !bird.isOut(now); });
    }

  private:
    // Requests the details on creation; onEnter then takes them from data() as the first targets.
    void onCreate() override { getData("team_list_detail_info"); }
    void onEnter() override { setTargets(data()); }

    Value m_targets;  // by team number
    std::vector<Team> m_teams;
    std::vector<Bird> m_birds;
};

class View : public PopOf<Model> {
  public:
    void showRows() {
        // The count is a function over the model, teams and birds added together, matching the
        // order in showRow.
        m_list->setCount([this] { return std::ssize(model().teams()) + std::ssize(model().birds()); });
        get<eng::Widget>("lb_empty")->setVisible(m_list->count() == 0);
    }

  private:
    void onCreate() override {
        addGrayBg();
        auto window = get<eng::Component>("comPopBg");
        window->get<eng::Text>("lb_title")->setText(richText("team_list_title"));
        postOnClick(window->get<eng::Widget>("btn_win_close"), MSG_CLOSE);
        auto help = get<eng::Widget>("btn_help");
        help->onClick([help = help.get()] {
            constexpr int NOTICE = 27;
            commonDetailTips(*help,
                             {.text = eng::Markup::source(getTableConfig("notice")[NOTICE]["word"_k].text()),
                              .popupDirection = eng::UiRoot::Side::Below,
                              .w = 320});
        });
        m_list = get<eng::List>("list");
        m_list->onRender(
            [this](int index, eng::Component& row) { showRow(static_cast<std::size_t>(index), row); });
    }

    // Teams come first, then birds: with 3 teams, index 2 is the last team and index 4 is the
    // second bird.
    void showRow(std::size_t index, eng::Component& row) {
        const std::vector<Team>& teams = model().teams();
        if (index < teams.size())
            m_rows.showTeam(teams[index], model().targetOf(teams[index]), row);
        else
            m_rows.showBird(model().birds()[index - teams.size()], row);
    }

    eng::Ref<eng::List> m_list;
    // The rows know nothing of the control; their events become messages here. A team travels as
    // its number only, and the control looks it up again.
    Rows m_rows{{
        .fire = [this](const Team& team) { post("fire"_k, team.index); },
        .go =
            [this](const std::string& screen, const std::string& block) {
                post("goto"_k, Value::map({{"view", screen}, {"map_id", block}}));
            },
        .birdIsBack = [this] { post("birdIsBack"_k); },
    }};
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("fire"_k, [this](const Value& number) { confirm(number.integer()); });
        // The posted map serves twice: its view names the screen, and the whole of it goes along
        // as params, with the map_id.
        on("goto"_k, [this](const Value& place) { skipToView(place.text("view"_k), place); });
        // No request is needed, as the return times are already in the model.
        on("birdIsBack"_k, [this] {
            model().dropBirdsAtHome();
            view().showRows();
        });
        on(ui_const::MSG_WILD::TEAM_QUEUE_CHANGED, &Control::refresh);
        once(ui_const::MSG_WILD::TEAM_QUEUE_CHANGED);
    }
    // Only the birds are asked for, since the model has taken in the teams from its own data. The
    // first rows are written when this answer comes.
    void onEnter() override {
        model().getNetData("get_explore_teams", {}, [this](const Value& answer) {
            model().setBirds(answer);
            view().showRows();
        });
    }

    // The rows are written anew once both answers are in.
    void refresh() {
        // Both callbacks share the counter, so the order of the answers does not matter: the first
        // brings it to 1, the second to 0, and only then are the rows written. Writing after the
        // first would mix new teams with old birds, or the reverse.
        auto missing = std::make_shared<int>(2);
        auto came = [this, missing] {
            if (--*missing == 0) view().showRows();
        };
        model().getNetData("get_explore_teams", {}, [this, came](const Value& answer) {
            model().setBirds(answer);
            came();
        });
        model().getNetData("team_list_detail_info", {}, [this, came](const Value& answer) {
            model().setTargets(answer);
            came();
        });
    }

    // The number is the team's own index, not its row. The team may have left the list since the
    // row was drawn, and then nothing is asked.
    void confirm(int number) {
        const auto team = std::ranges::find(model().teams(), number, &Team::index);
        if (team == model().teams().end()) return;
        const bool idle = team->status == ui_const::TEAM_STATUS::IDLE;
        // The answer may come after this view has closed, so alive is checked before this is used.
        // The team is copied because a refresh can replace the list while the question is open.
        openGameTips({.content = richText(idle ? "team_jiesan" : "team_zhaohui"),
                      .callback = [this, alive = life().alive(), team = *team](bool yes) {
                          if (yes && alive) fire(team);
                      }});
    }

    // The list follows when the server tells of the change.
    void fire(const Team& team) {
        // Chooses one of four requests: an idle team is deleted, a team outside a rally has its
        // action cancelled, and in a rally the leading team cancels the whole of it while another
        // team only leaves.
        const Value index = Value::map({{"team_index", team.index}});
        if (team.status == ui_const::TEAM_STATUS::IDLE)
            return model().sendToServer(proto::team_delete, index);
        if (team.status != ui_const::TEAM_STATUS::GA)
            return model().sendToServer(proto::team_cancel_action, index);
        const Value& rally = team.event_info["event_id"_k];
        const Rally::Member leader = model().targetOf(team).rally.leader();
        // The leader's team number must match as well: if the rally is led by team 1, firing team
        // 2 sends ga_leave for team 2 and the rally itself is not cancelled.
        if (leader.isPlayer() && leader.team_index == team.index)
            return model().sendToServer(proto::ga_cancel, Value::map({{"ga_id", rally}}));
        model().sendToServer(
            proto::ga_leave,
            Value::map({{"ga_id", rally}, {"uid", game_data->player->getUid()}, {"team_index", team.index}}));
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "TeamList",
                                           .component = "Main_scene",
                                           .fullScreen = false,
                                           .transfer = true,
                                           .hud = {"rt"}});
}

}  // namespace app::ui::teamlist
