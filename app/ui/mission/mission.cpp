// A chapter of the story campaign: the player's teams fight its waves, battle after battle as the server
// tells them, for up to three stars.
#include "app/config_utils/config_tables.h"
#include "app/ui/battle/control.h"
#include "app/ui/mission/wave_view.h"
#include "app/ui/portraits.h"
#include "app/utils/log.h"
#include "app/utils/ui_const.h"
#include "app/vo/cache_data.h"
#include "app/vo/chapter_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::mission {

namespace {

constexpr int CONDITIONS = 3, TEAMS = 5;

std::string numbered(const char* name, int number) { return name + std::to_string(number); }

class Model : public WaveModel {
  public:
    int getChapterId() const { return static_cast<int>(params().integer("chapter_id"_k, 1)); }
    std::string scenery() const override {
        return ChapterCfgUtil(getChapterId()).getCurChapter()["battle_map"_k].text();
    }

    // The leader of each team that has one, in the order of the teams.
    std::vector<std::string> getAttackerTeamLeaderList() const {
        std::vector<std::string> leaders;
        const Value& teams = params()["queue"_k];
        for (int team = 0; team < static_cast<int>(teams.size()); ++team) {
            const std::int64_t slot = params()["queue_li"_k][team].integer();
            const std::string leader = slot > 0 ? teams[team][static_cast<int>(slot) - 1].text() : "";
            if (!leader.empty() && leader != "0") leaders.push_back(leader);
        }
        return leaders;
    }

    bool isLast() const { return battle_info().integer("current"_k) >= battle_info().integer("total"_k) - 1; }
    void fetchNext(std::function<void()> came) {
        Value wanted = apiParams();
        wanted.set("index"_k, battle_info().integer("current"_k) + 1);
        getNetData(apiName(), wanted, [this, came = std::move(came)](const Value& answer) {
            setBattleInfo(answer["data"_k]);
            logProgress();
            came();
        });
    }

  private:
    std::string apiName() const { return params().text("apiName"_k, "mission_team_battle"); }
    Value apiParams() const {
        return params().has("apiParams"_k) ? params()["apiParams"_k].clone()
                                           : Value::map({{"index", 0}, {"mid", getChapterId()}});
    }
    void logProgress() const {
        log::info("battle log progress: %s/%s", {battle_info()["current"_k], battle_info()["total"_k]});
    }
    void onCreate() override {
        if (params().has("battleInfo"_k)) return battleModel::onCreate();
        getData(apiName(), apiParams());
    }
    void onEnter() override {
        setWaves(ChapterCfgUtil(getChapterId()).getEnemyList());
        battleModel::onEnter();
        logProgress();
    }
};

class View : public WaveView {
  public:
    // Condition → whether it is met so far; the others stay as they are.
    void refreshConditionStar(const Value& conditions) override {
        for (const auto& [number, state] : conditions.entries())
            if (const std::int64_t one = Value(number.toText()).integer(); one >= 1 && one <= CONDITIONS)
                m_met[static_cast<std::size_t>(one - 1)] = state.num() > 0;
        showConditions();
    }

  private:
    static constexpr const char* KEY_AUTO = "CACHE_KEY_IS_MISSION_AUTO";
    const Model& mission() const { return static_cast<const Model&>(*modelBase()); }

    void onCreate() override {
        WaveView::onCreate();
        get<eng::Widget>("btnChat")->onClick([this] { post("OpenChat"_k); });
        showTeams();
        const auto conditions = ChapterCfgUtil(mission().getChapterId()).getPassCondition();
        for (std::size_t at = 0; at < std::min<std::size_t>(conditions.size(), CONDITIONS); ++at)
            condition(static_cast<int>(at) + 1)->setTitle(conditions[at].desc);
        showConditions();
        auto stars = get<eng::Widget>("condStar");
        auto list = get<eng::Component>("condPop");
        list->removeFromParent();
        list->setVisible(true);
        stars->onClick([list, stars = stars.get()] {
            if (auto root = stars->root(); !root->closedByTouch(*list))
                root->showPopup(list, *stars, eng::UiRoot::Side::Below);
        });
        m_conditions = list;
        setAuto(game_data->cacheData->getBool(KEY_AUTO));
    }

    void showTeams() {
        const std::vector<std::string> leaders = mission().getAttackerTeamLeaderList();
        for (int team = 1; team <= TEAMS; ++team) {
            auto head = get<eng::Component>(numbered("teamHeads/n", team));
            head->setVisible(team <= std::ssize(leaders));
            if (head->visible()) setPfbHead(*head, leaders[static_cast<std::size_t>(team - 1)]);
        }
    }
    void refreshSoldierHeadStatus() override {
        WaveView::refreshSoldierHeadStatus();
        for (int team = 1; team <= TEAMS; ++team)
            get<eng::Widget>(numbered("teamHeads/n", team))->setGrey(team <= teamsFallen());
    }

    eng::Ref<eng::Component> condition(int number) const {
        const std::string name = numbered("cond", number);
        return m_conditions ? m_conditions->get<eng::Component>(name)
                            : get<eng::Component>("condPop/" + name);
    }
    void showConditions() {
        for (int number = 1; number <= CONDITIONS; ++number) {
            const bool met = m_met[static_cast<std::size_t>(number - 1)];
            const char* star = met ? "1" : "0";
            auto line = condition(number);
            line->get<eng::Picture>("star")->setUrl(std::string("ui://Formation_mul/form_mul_cond_star") +
                                                    star);
            line->get<eng::Text>("title")->setColor(met ? eng::Color{138, 198, 117}
                                                        : eng::Color{177, 161, 184});
            get<eng::Picture>(numbered("condStar/star", number))
                ->setUrl(std::string("ui://Mission/mission_star") + star);
            get<eng::Widget>(numbered("condStar/tan", number))->setVisible(!met);
        }
    }

    void showAuto(bool on) override {
        get<eng::Component>("btnAuto")->setIcon(on ? "ui://Mission/mission_text_auto"
                                                   : "ui://Mission/mission_text_manual");
        game_data->cacheData->setBool(KEY_AUTO, on);
    }

    eng::Ref<eng::Component> m_conditions;
    std::array<bool, CONDITIONS> m_met{true, true, true};
};

class Control : public battle::battleControl {
    Model& mission() const { return static_cast<Model&>(model()); }
    View& waves() const { return static_cast<View&>(view()); }

    void onCreate() override {
        battleControl::onCreate();
        on("toBattle"_k, [this](const Value&) { waves().turnToBattlePosition(); });
        on("OpenChat"_k, [this](const Value&) { openView("chat"); });
        on("SkipBattle"_k, [](const Value&) {});
        on("PauseChangeBattle"_k, [](const Value&) {});
    }

    void handleRoleAnimationEvent(const battle::RoleModel& role, const eng::SkeletonEvent& event) override {
        if (event.name == "start")
            waves().glide(role);
        else if (event.name != "end")
            battleControl::handleRoleAnimationEvent(role, event);
    }

    void exitFight(bool) override {
        if (state() == BATTLE_CONST::STATE_END) return;
        setState(BATTLE_CONST::STATE_OVER);
        if (!mission().isLast()) return mission().fetchNext([this] { startOnceBattle(); });
        const int chapter = mission().getChapterId();
        model().getNetData(
            "mission_battle_makesure", Value::map({{"mid", chapter}}), [this, chapter](const Value& answer) {
                const Value& result = answer["data"_k];
                const std::vector<std::string> leaders = mission().getAttackerTeamLeaderList();
                openView("battle.settle",
                         Value::map(
                             {{"star", result["star"_k]},
                              {"cond", result["cond"_k]},
                              {"rewards", result["rewards"_k].isList() ? result["rewards"_k] : Value::list()},
                              {"win", result["win"_k]},
                              {"chapter_id", chapter},
                              {"leader_id", leaders.empty() ? "" : leaders.front()},
                              {"team_event", ui_const::TEAM_EVENT::PVE_MISSION}}));
            });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Mission", .component = "Main", .alsoUses = {"BattleCommon", "Formation_mul"}});
}

}  // namespace app::ui::mission
