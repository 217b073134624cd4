#pragma once

#include <memory>
#include <string>

#include "app/frame/root_controller.h"
#include "app/services/game_guide_controller.h"
#include "engine/scene/node.h"

namespace app {

// For a place that is left by the HUD's button: while nothing is open over it, Escape does the same.
inline eng::Ref<eng::Node> wayHome(std::string place) {
    auto way = eng::make<eng::Node>();
    way->setTouchListener({.leave = [place = std::move(place)] {
        const bool free = !getGuideOpen() || game_guide_controller->isOver();
        if (free && rootController->getPopStackTop() == place)
            rootController->updateMsg("home"_k, {}, "widget");
    }});
    return way;
}

}  // namespace app
