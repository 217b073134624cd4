#pragma once

#include <functional>

#include "app/ui/building/building_node.h"
#include "engine/ui/component.h"

namespace app::ui::building {

// What a screen does at the stages of a reveal.
struct RevealStages {
    std::function<void()> appears;  // the player has touched the screen
    std::function<void()> opened;   // what is new can be read; the next touch ends it
    std::function<void()> closed;
};

// Presents a building that the tutorial opens: it waits for a touch anywhere on the `screen`, comes to stand,
// and is shown with its name until another touch.
void revealBuilding(eng::Component& screen, BuildingNode& building, RevealStages stages);

}  // namespace app::ui::building
