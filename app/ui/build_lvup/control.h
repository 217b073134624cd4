#pragma once

#include "app/frame/control_base.h"
#include "app/ui/build_lvup/view.h"

namespace app::ui::build_lvup {

// Raises a building, for its costs and a builder's time or at once for crystal.
class Control : public ControlOf<Model, View> {
    void onCreate() override;
    void onEnter() override;

    void ticked(const Value& record);
    void finished(const Value& record);
    void upgrade();
    void upgradeAtOnce();
    void raise(std::optional<std::int64_t> price);  // at once for it, or the long way
    void askForBonuses();
    void raised(bool atOnce, int fromLevel);
    void execGuide();
    void leadOn(int step, bool rises);
};

}  // namespace app::ui::build_lvup
