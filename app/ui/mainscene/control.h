#pragma once

#include "app/frame/control_base.h"
#include "app/ui/mainscene/model.h"
#include "app/ui/mainscene/town_guide.h"
#include "app/ui/mainscene/view.h"

namespace app::ui::mainscene {

// The town answers taps on its buildings, keeps them in step with the building timers, and is the scene that
// other screens mean by "parent".
class Control : public ControlOf<Model, View> {
    void onCreate() override;
    void onEnter() override;
    void onDestroy() override;
    void onHandle(Key msg, const Value& data) override;

    void setBuildData();
    building::BuildingRef update(const Value& record);
    void openBuilding(const Value& data);
    void reqGetReward();
    void showMarks(bool wanted);
    void celebrate(const building::BuildingEntry& entry);
    void celebrateFor(double seconds);
    void finished(int kind);
    void hide();
    void checkAllicaneRecommend();
    void pullMineData();
    void showCombatChange(std::int64_t change);

    TownGuide m_guide{*this};
    bool forcehide = false;
    bool m_celebrates = false;  // what has just come: combat power is told later
};

}  // namespace app::ui::mainscene
