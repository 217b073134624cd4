// A fight against the monsters of a temple, watched again from its report.
#include "app/config_utils/chapter_cfg_util.h"
#include "app/config_utils/config_tables.h"
#include "app/ui/mission/wave_control.h"
#include "app/utils/ui_const.h"

namespace app::ui::mission_temple_battle {

namespace {

class Model : public mission::WaveModel {
  public:
    std::string scenery() const override { return "yejing"; }
    // The battles came all at once.
    bool next(const std::function<void()>& came) override {
        if (m_current + 1 >= std::ssize(data().items())) return false;
        setBattleInfo(data()[++m_current]);
        came();
        return true;
    }

    // Who stands for the result is somebody who has fought.
    std::string leader() const {
        std::string leader = getLeaderId();
        for (const auto& [id, fighter] : getBattleRoles().entries())
            if (leader.empty() && fighter.integer("side"_k) == BATTLE_CONST::CAMP1)
                leader = fighter.text("config_id"_k);
        return leader;
    }

  private:
    void onCreate() override {
        if (params().has("battleInfo"_k)) return battleModel::onCreate();
        getData(params().text("apiName"_k, "get_temple_battle_log"), params()["apiParams"_k]);
    }
    void onEnter() override {
        std::vector<std::vector<Row>> waves;
        for (const Value& team :
             getTableConfig("temple_fight")[params().integer("enemy_id"_k)]["enemy"_k].items()) {
            auto& wave = waves.emplace_back();
            for (const Value& enemy : team.items()) wave.push_back(ChapterCfgUtil::getEnemyInfoById(enemy));
        }
        setWaves(waves);
        if (params().has("battleInfo"_k)) return battleModel::onEnter();
        setBattleInfo(data()[0]);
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

class Control : public mission::WaveControl {
    void onEnter() override {
        // A report without battles has nothing to show but its end.
        if (model().battle_info().isMap()) return WaveControl::onEnter();
        settle(false);
    }

    void settle(bool win) override {
        openView("battle.settle", Value::map({{"win", win},
                                              {"leader_id", static_cast<Model&>(model()).leader()},
                                              {"team_event", ui_const::TEAM_EVENT::TEMPLE_MONSTER}}));
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Mission", .component = "Main", .alsoUses = {"BattleCommon", "Formation_mul"}});
}

}  // namespace app::ui::mission_temple_battle
