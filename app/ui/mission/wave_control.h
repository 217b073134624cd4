#pragma once

#include "app/ui/battle/control.h"
#include "app/ui/mission/wave_view.h"

namespace app::ui::mission {

// Plays the battles of such a fight one after the other and settles after the last.
class WaveControl : public battle::battleControl {
  protected:
    WaveModel& waveModel() const { return static_cast<WaveModel&>(model()); }
    WaveView& waveView() const { return static_cast<WaveView&>(view()); }

    void onCreate() override;
    void handleRoleAnimationEvent(const battle::RoleModel& role, const eng::SkeletonEvent& event) override;
    void exitFight(bool win) override;
    virtual void settle(bool win) = 0;
};

}  // namespace app::ui::mission
