/*
 * Handles the menu of one building, from the tap on a button to the screen it leads to. A press
 * carries the button's number, which is looked up in the list from actionsOf; the menu closes and
 * run() opens the screen for that action. On entering, the buttons are drawn first, and then the
 * tutorial or a go-to link may point at one of them.
 */
#include "app/ui/mainscene/function_pop/control.h"

#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/rules/deeds.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/go_to.h"
#include "app/ui/guide_steps.h"
#include "app/ui/speedup/speed_up_target.h"
#include "app/utils/string_config.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"

namespace app::ui::mainscene::function_pop {

namespace {

// The tutorial lets the areas of the HUD come one after the other.
std::vector<std::string> hudAreas() {
    const int step = game_guide_controller->getGuideId();
    // Asked before the step numbers, which matter only during the tutorial. Step 1900 shows no
    // area, 1901 to 2400 show three, and from 2401 on l joins them.
    if (game_guide_controller->isOver()) return {"lt", "lb", "rt", "l", "rb", "r1", "r2", "r3"};
    if (step < 1901) return {};
    if (step < 2401) return {"lt", "lb", "rt"};
    return {"lt", "lb", "rt", "l"};
}

// The button that a step of the tutorial points at; 0 for steps of other screens.
int buttonOfStep(int step) {
    switch (step) {
        case 2002:
        case 3905:
            return 3;
        case 2202:
        case 2407:
        case 3006:
        case 3203:
        case 3303:
        case 3605:
            return 2;
        default:
            return 0;
    }
}

// The same for the task that a go-to link serves; without one it is the button that raises the building.
int buttonOfTask(int task) {
    // The numbers follow the order in actionsOf: for the shop 2 is NormalShop, 3 PrivilegeShop and
    // 4 MysteryShop. A new order there has to be carried over to here.
    switch (task) {
        case 0:
        case rules::Deed::BuyNormal:
            return 2;
        case rules::Deed::BuyMystery:
            return 4;
        case rules::Deed::BuyPrivilege:
        case rules::Deed::Summon:
            return 3;
        default:
            return 0;
    }
}

}  // namespace

void Control::onCreate() {
    _widgetState = hudAreas();
    on(MSG_CLOSE, &Control::close);
    // A finished timer changes what the menu offers, for example LevelUp in the place of SpeedUp.
    on("end_tick"_k, [this] { view().refreshBtnPop(); });
    constexpr int askForHelp = 9;
    on(Key(askForHelp), [this] {
        model().getNetData("guild_help_request",
                           Value::map({{"type", "build"}, {"value", model().building().kind}}),
                           [](const Value&) { addMoveTips(_("alliance_cooperation_requested")); });
    });
    on("press"_k, [this](const Value& number) {
        const std::vector<Action> actions = actionsOf(model().building());  // as the building stands now
        // Buttons count from 1 and the list from 0. A number of 0 turns into a huge unsigned
        // value, so the one comparison below catches it as well as a button that the list no
        // longer has.
        const auto place = static_cast<std::size_t>(number.integer() - 1);
        if (place >= actions.size()) return;
        close();
        run(actions[place]);
    });
}

// The order matters: both pointing steps look up buttons that refreshBtnPop has to set up first.
void Control::onEnter() {
    view().refreshBtnPop();
    execGuide();
    pointAt();
}

// Tells both scenes, as the menu may lie over the home or over the town.
void Control::close() {
    rootController->updateMsg("closeBtnPop"_k, {}, "home");
    rootController->updateMsg("closeBtnPop"_k, {}, "parent");
    closeView();
}

void Control::run(Action action) {
    const Building building = model().building();
    const Value record = Value::map({{"id", model().id()}});
    switch (action) {
        case Action::Info:
            return openView("build_info", record);
        case Action::LevelUp:
            return openView("build_lvup", record);
        case Action::Enter:
            return enterBuilding(building.kind);
        case Action::SpeedUp:
            // The building's own upgrade goes first. Without one, SpeedUp can only stem from
            // running research, because actionsOf offers it for nothing else.
            return openView("speedup",
                            building.upgrading ? record : SpeedUpTarget::runningResearch().params());
        case Action::NormalShop:
            rootController->openView("shop.putong");
            return;
        case Action::PrivilegeShop:
            rootController->openView("shop.tequan");
            return;
        case Action::MysteryShop:
            rootController->openView("shop.shenmi");
            return;
        case Action::Workshop:
            rootController->openView("equip.produce");
            return;
    }
}

// A kind without an entrance only gets a message, and the help building also turns away players
// without an alliance.
void Control::enterBuilding(int kind) {
    const std::string& entrance = buildings::placeOf(kind).entrance;
    if (entrance.empty()) return showFault("未配置功能");
    if (kind == buildings::KIND_HELP && !game_data->hasGuild()) return addMoveTips(_("alliance_join_first"));
    rootController->openView(entrance);
}

void Control::execGuide() {
    const int step = guide::present();
    // Step 2002, for instance, points at button 3 and saves 2003.
    guide::pointAt(
        *this, {.step = step, .saves = step + 1, .target = view().button(buttonOfStep(step)), .part = 0.5f});
}

void Control::pointAt() {
    // Taking the pointer also removes it, so entering again doesn't point a second time.
    const Model::Pointer pointer = model().takePointer();
    app::pointAt(pointer.callback, view().button(buttonOfTask(pointer.task_id)));
}

Screen screen() { return screenOf<Model, Control, View>(); }

}  // namespace app::ui::mainscene::function_pop
