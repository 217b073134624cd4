#pragma once

#include <string>
#include <vector>

namespace app::ui::mainscene::function_pop {

// What a building's menu offers.
enum class Action {
    Info,
    LevelUp,
    Enter,
    SpeedUp,
    NormalShop,
    PrivilegeShop,
    MysteryShop,
    Workshop,
};

struct Building {
    int kind = 0, level = 0;
    bool upgrading = false;
    bool researching = false;  // speed-ups shorten that, too
};
std::vector<Action> actionsOf(const Building& building);

std::string iconOf(Action action, int kind);  // a frame of the town's sheet

}  // namespace app::ui::mainscene::function_pop
