#pragma once

#include "app/frame/control_base.h"
#include "app/ui/mainscene/function_pop/view.h"

namespace app::ui::mainscene::function_pop {

// Leads to what the player chooses for a building, and goes then.
class Control : public ControlOf<Model, View> {
    void onCreate() override;
    void onEnter() override;

    void close();
    void run(Action action);
    void enterBuilding(int kind);
    void execGuide();
    void pointAt();
};

}  // namespace app::ui::mainscene::function_pop
