#pragma once

#include "app/frame/control_base.h"
#include "app/frame/root_controller.h"

namespace app::ui::mainscene {

// By a pop-up that fills the screen, when it enters and when it is destroyed: the home or the town below it
// isn't drawn meanwhile.
inline void coverPanorama(controlBase& screen, bool covers) {
    screen.updateMsg("covered"_k, covers, rootController->hasChild("home") ? "home" : "parent");
}

}  // namespace app::ui::mainscene
