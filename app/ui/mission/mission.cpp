// A chapter of the story campaign: the player's teams fight its waves, battle after battle as the server
// tells them, for up to three stars.
#include "app/config_utils/config_tables.h"
#include "app/ui/mission/wave_control.h"
#include "app/ui/portraits.h"
#include "app/utils/log.h"
#include "app/utils/ui_const.h"
#include "app/vo/cache_data.h"
#include "app/vo/chapter_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::mission {

namespace {

// These match the numbered components of the layout, cond1 to cond3 and teamHeads/n1 to n5, so
// they can't grow without it.
constexpr int CONDITIONS = 3, TEAMS = 5;

std::string numbered(const char* name, int number) { return name + std::to_string(number); }

// The first battle either comes along in the params or is requested on creation; each later one is
// fetched by next with the same request and a higher index.
class Model : public WaveModel {
  public:
    // Without an id in the params the first chapter is taken.
    int getChapterId() const { return params().integer("chapter_id"_k, 1); }
    std::string scenery() const override {
        return ChapterCfgUtil(getChapterId()).getCurChapter()["battle_map"_k].text();
    }

    // The leader of each team that has one, in the order of the teams.
    std::vector<std::string> getAttackerTeamLeaderList() const {
        std::vector<std::string> leaders;
        const Value& teams = params()["queue"_k];
        for (int team = 0; team < static_cast<int>(teams.size()); ++team) {
            // Slots count from 1 and 0 stands for no leader: slot 2 reads place 1 of the team. An
            // empty id or "0" is left out as well, so the result can be shorter than the queue and
            // its places are not team numbers.
            const std::int64_t slot = params()["queue_li"_k][team].integer();
            const std::string leader = slot > 0 ? teams[team][static_cast<int>(slot) - 1].text() : "";
            if (!leader.empty() && leader != "0") leaders.push_back(leader);
        }
        return leaders;
    }

    bool next(const std::function<void()>& came) override {
        // The index counts from 0. With a total of 3, battles 0 and 1 go on to 1 and 2, and at 2
        // the answer is false and nothing is requested.
        const std::int64_t current = battle_info().integer("current"_k);
        if (current >= battle_info().integer("total"_k) - 1) return false;
        Value wanted = apiParams();
        wanted.set("index"_k, current + 1);
        // True only says that the request is out. The new battle must be stored before came runs,
        // as the caller starts the fight from it.
        getNetData(apiName(), wanted, [this, came](const Value& answer) {
            setBattleInfo(answer);
            logProgress();
            came();
        });
        return true;
    }

  private:
    std::string apiName() const { return params().text("apiName"_k, "mission_team_battle"); }
    Value apiParams() const {
        // A clone, because next writes its own index into the result and the params have to keep
        // theirs.
        return params().has("apiParams"_k) ? params()["apiParams"_k].clone()
                                           : Value::map({{"index", 0}, {"mid", getChapterId()}});
    }
    void logProgress() const {
        log::info("battle log progress: %s/%s", {battle_info()["current"_k], battle_info()["total"_k]});
    }
    void onCreate() override {
        // A battle handed over by the caller needs no request; the base class takes it from there.
        if (params().has("battleInfo"_k)) return battleModel::onCreate();
        getData(apiName(), apiParams());
    }
    void onEnter() override {
        // setWaves appends to the leaders already there, so it should run once for a model.
        setWaves(ChapterCfgUtil(getChapterId()).getEnemyList());
        battleModel::onEnter();
        logProgress();
    }
};

class View : public WaveView {
  public:
    // Condition → whether it is met so far; the others stay as they are.
    void refreshConditionStar(const Value& conditions) override {
        // Conditions are read by place and by key: in a list [1, 0, 1] the second is unmet, while
        // an entry with key 2 speaks for condition 2 alone.
        std::int64_t place = 0;
        for (const Value& state : conditions.items()) setMet(++place, state);
        for (const auto& [number, state] : conditions.entries())
            setMet(Value(number.toText()).integer(), state);
        showConditions();
    }

  private:
    const Model& mission() const { return static_cast<const Model&>(*modelBase()); }
    void setMet(std::int64_t number, const Value& state) {
        // Numbers outside 1 to 3 are dropped here, which also keeps keys that are no condition
        // away from the array.
        if (number >= 1 && number <= CONDITIONS) m_met[number - 1] = state.num() > 0;
    }

    void onCreate() override {
        WaveView::onCreate();
        postOnClick("btnChat", "OpenChat"_k);
        showTeams();
        const auto conditions = ChapterCfgUtil(mission().getChapterId()).getPassCondition();
        // A chapter with more than three conditions shows the first three; with fewer, the
        // remaining lines keep the title of the layout.
        for (std::size_t at = 0; at < std::min<std::size_t>(conditions.size(), CONDITIONS); ++at)
            condition(static_cast<int>(at) + 1)->setTitle(conditions[at].desc);
        showConditions();
        auto stars = get<eng::Widget>("condStar");
        auto list = get<eng::Component>("condPop");
        // From here on the popup is no longer found by its path, so m_conditions has to hold it
        // for condition(). It is taken out so that the root can show it as a popup.
        list->removeFromParent();
        list->setVisible(true);
        // The touch that has just closed the popup must not open it again, so a second tap on the
        // stars leaves it closed.
        stars->onClick([list, stars = stars.get()] {
            if (auto root = stars->root(); !root->closedByTouch(*list))
                root->showPopup(list, *stars, eng::UiRoot::Side::Below);
        });
        m_conditions = list;
        // Comes last, as it already calls showAuto. No team waits yet, so a saved auto mode starts
        // no march here.
        setAuto(game_data->cacheData->getBool(ui_const::CACHE_KEY_IS_MISSION_AUTO));
    }

    void showTeams() {
        const std::vector<std::string> leaders = mission().getAttackerTeamLeaderList();
        // Heads follow the list of leaders without gaps, the same order in which
        // refreshSoldierHeadStatus greys them: after two fallen teams, n1 and n2 are grey.
        for (int team = 1; team <= TEAMS; ++team) {
            auto head = get<eng::Component>(numbered("teamHeads/n", team));
            head->setVisible(team <= std::ssize(leaders));
            if (head->visible()) setPfbHead(*head, leaders[team - 1]);
        }
    }
    void refreshSoldierHeadStatus() override {
        WaveView::refreshSoldierHeadStatus();
        for (int team = 1; team <= TEAMS; ++team)
            get<eng::Widget>(numbered("teamHeads/n", team))->setGrey(team <= teamsFallen());
    }

    eng::Ref<eng::Component> condition(int number) const {
        // Works before and after onCreate takes the popup out of the tree: first by path, then
        // through m_conditions.
        const std::string name = numbered("cond", number);
        return m_conditions ? m_conditions->get<eng::Component>(name)
                            : get<eng::Component>("condPop/" + name);
    }
    void showConditions() {
        // Each condition appears twice, as a line in the popup and as a star on the main screen,
        // and both are set from m_met so they can't differ.
        for (int number = 1; number <= CONDITIONS; ++number) {
            const bool met = m_met[number - 1];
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

    // setAuto calls this for a tap as well as for the restored setting, so storing the choice here
    // covers both.
    void showAuto(bool on) override {
        get<eng::Component>("btnAuto")->setIcon(on ? "ui://Mission/mission_text_auto"
                                                   : "ui://Mission/mission_text_manual");
        game_data->cacheData->setBool(ui_const::CACHE_KEY_IS_MISSION_AUTO, on);
    }

    eng::Ref<eng::Component> m_conditions;
    // All conditions count as met until the server reports otherwise, so the fight opens with
    // three lit stars.
    std::array<bool, CONDITIONS> m_met{true, true, true};
};

class Control : public WaveControl {
    const Model& mission() const { return static_cast<const Model&>(model()); }

    void onCreate() override {
        WaveControl::onCreate();
        on("OpenChat"_k, [this] { openView("chat"); });
    }

    // The server has the last word on the stars.
    void settle(bool) override {
        // The local result is ignored; star, cond, rewards and win are copied from the answer, and
        // the settle screen opens only once it has come.
        const int chapter = mission().getChapterId();
        model().getNetData(
            "mission_battle_makesure", Value::map({{"mid", chapter}}), [this, chapter](const Value& answer) {
                const std::vector<std::string> leaders = mission().getAttackerTeamLeaderList();
                // The first team that has a leader lends its leader to the result screen; with
                // none the id is empty.
                Value outcome = Value::map({{"chapter_id", chapter},
                                            {"leader_id", leaders.empty() ? "" : leaders.front()},
                                            {"team_event", ui_const::TEAM_EVENT::PVE_MISSION}});
                for (const Key field : {"star"_k, "cond"_k, "rewards"_k, "win"_k})
                    outcome.set(field, answer[field]);
                openView("battle.settle", outcome);
            });
    }
};

}  // namespace

// alsoUses names the package whose pictures the condition lines take by URL, Formation_mul among
// them.
Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Mission", .component = "Main", .alsoUses = {"BattleCommon", "Formation_mul"}});
}

}  // namespace app::ui::mission
