/*
 * Works out which buttons a building's menu has, and the picture for each. The order is part of
 * the result, since the control turns a button's number into a place in this list.
 */
#include "app/ui/mainscene/function_pop/menu.h"

#include "app/vo/buildings.h"

namespace app::ui::mainscene::function_pop {

namespace {

bool opensWhileUpgrading(int kind) {
    return kind == buildings::KIND_SUMMON || kind == buildings::KIND_HOT_SPRING ||
           kind == buildings::KIND_HELP;
}

}  // namespace

// The shop and the workshop have fixed menus, whatever their state. For other kinds SpeedUp takes
// the place of LevelUp, which also needs a next level to exist.
std::vector<Action> actionsOf(const Building& building) {
    const int kind = building.kind;
    if (kind == buildings::KIND_SHOP)
        return {Action::Info, Action::NormalShop, Action::PrivilegeShop, Action::MysteryShop};
    if (kind == buildings::KIND_WORKSHOP) return {Action::Info, Action::Enter, Action::Workshop};

    std::vector<Action> actions{Action::Info};
    const int highest = buildings::highestLevel(kind);
    if (building.upgrading || building.researching)
        actions.push_back(Action::SpeedUp);
    else if (highest > 1 && buildings::level(kind, building.level + 1))
        actions.push_back(Action::LevelUp);
    // Running research doesn't close a building, but an upgrade does, except for the kinds above
    // and those without levels. An ordinary building in an upgrade offers Info and SpeedUp;
    // afterwards Info, LevelUp if there is a next level, and Enter.
    if (!building.upgrading || highest < 1 || opensWhileUpgrading(kind)) actions.push_back(Action::Enter);
    return actions;
}

std::string iconOf(Action action, int kind) {
    switch (action) {
        case Action::Info:
            return "mainscene_build_btn_info.png";
        case Action::LevelUp:
            return "mainscene_build_btn_lvup.png";
        case Action::Enter:
            return "build_enter_" + std::to_string(kind) + ".png";
        case Action::SpeedUp:
            return "mainscene_build_btn_speedup.png";
        case Action::NormalShop:
            return "build_enter_16_1.png";
        case Action::PrivilegeShop:
            return "build_enter_16_2.png";
        case Action::MysteryShop:
            return "build_enter_16_3.png";
        case Action::Workshop:
            return "build_enter_17_2.png";
    }
    return "";
}

}  // namespace app::ui::mainscene::function_pop
