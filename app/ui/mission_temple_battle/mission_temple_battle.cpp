// A fight against the monsters of a temple, watched again from its report.
#include "app/config_utils/chapter_cfg_util.h"
#include "app/config_utils/config_tables.h"
#include "app/ui/battle/control.h"
#include "app/ui/mission/wave_view.h"
#include "app/utils/ui_const.h"

namespace app::ui::mission_temple_battle {

namespace {

class Model : public mission::WaveModel {
  public:
    std::string scenery() const override { return "yejing"; }
    // The battles came all at once.
    bool next() {
        if (m_current + 1 >= static_cast<int>(data()["data"_k].size())) return false;
        setBattleInfo(data()["data"_k][++m_current]);
        return true;
    }

  private:
    void onCreate() override {
        if (params().has("battleInfo"_k)) return battleModel::onCreate();
        getData(params().text("apiName"_k, "get_temple_battle_log"), params()["apiParams"_k]);
    }
    void onEnter() override {
        std::vector<std::vector<Row>> waves;
        for (const Value& team :
             getTableConfig("temple_fight")[params()["enemy_id"_k].asKey()]["enemy"_k].items()) {
            auto& wave = waves.emplace_back();
            for (const Value& enemy : team.items()) wave.push_back(ChapterCfgUtil::getEnemyInfoById(enemy));
        }
        setWaves(waves);
        if (params().has("battleInfo"_k)) return battleModel::onEnter();
        setBattleInfo(data()["data"_k][0]);
    }

    int m_current = 0;  // from 0
};

class View : public mission::WaveView {
    void onCreate() override {
        WaveView::onCreate();
        for (const char* name : {"teamHeads", "condStar", "condPop", "btnChat"})
            get<eng::Widget>(name)->setVisible(false);
        setAuto(false);
    }
    // Its button says what a tap leads to, and the choice ends with the screen.
    void showAuto(bool on) override {
        get<eng::Component>("btnAuto")->setIcon(on ? "ui://Mission/mission_text_manual"
                                                   : "ui://Mission/mission_text_auto");
    }
    bool showsGoButton() const override { return true; }
};

class Control : public battle::battleControl {
    mission::WaveView& waves() const { return static_cast<mission::WaveView&>(view()); }

    void onCreate() override {
        battleControl::onCreate();
        on("toBattle"_k, [this](const Value&) { waves().turnToBattlePosition(); });
        on("SkipBattle"_k, [](const Value&) {});
        on("PauseChangeBattle"_k, [](const Value&) {});
    }

    void onEnter() override {
        // A report without battles has nothing to show but its end.
        if (model().battle_info().isMap()) return battleControl::onEnter();
        settle(false);
    }

    void handleRoleAnimationEvent(const battle::RoleModel& role, const eng::SkeletonEvent& event) override {
        if (event.name == "start")
            waves().glide(role);
        else if (event.name != "end")
            battleControl::handleRoleAnimationEvent(role, event);
    }

    void exitFight(bool win) override {
        if (state() == BATTLE_CONST::STATE_END) return;
        setState(BATTLE_CONST::STATE_OVER);
        if (static_cast<Model&>(model()).next()) return startOnceBattle();
        settle(win);
    }

    void settle(bool win) {
        openView("battle.settle",
                 Value::map({{"win", win}, {"team_event", ui_const::TEAM_EVENT::TEMPLE_MONSTER}}));
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Mission", .component = "Main", .alsoUses = {"BattleCommon", "Formation_mul"}});
}

}  // namespace app::ui::mission_temple_battle
