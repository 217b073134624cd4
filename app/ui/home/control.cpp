/*
 * Ties the messages of the home screen to its model and view. News of a building passes through
 * refresh(), which updates the model's entry and has the view draw it. A request to open a
 * building goes to openBuilding(), which chooses between a screen, a server request and the
 * building's menu. The guide is run or told of what happened along the way, and canClick holds
 * back taps while something else has the player's attention.
 */
#include "app/ui/home/control.h"

#include "app/frame/root_controller.h"
#include "app/services/game_guide_controller.h"
#include "app/services/upgrade_mng.h"
#include "app/ui/building/open_building.h"
#include "app/ui/fashion/fashion_utils.h"
#include "app/utils/game_sound.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"

namespace app::ui::home {

using building::BuildingEntry;
using building::MARKS_FROM_TEAM;

void Control::onCreate() {
    on("lockViewPort"_k,
       [this](const Value& data) { view().lockViewPort(data[0].integer(), data[1], data[2]); });
    on("tapped"_k, [this](const Value& kind) {
        if (canClick) view().lockViewPort(kind.integer());
    });
    on("function_pop"_k, &Control::openBuilding);

    on("update_tick"_k, [this](const Value& record) { refresh(record.integer("config_id"_k)); });
    on("end_tick"_k, [this](const Value& record) {
        const int kind = record.integer("config_id"_k);
        // The entry is brought up to date before playFinished gets it.
        refresh(kind);
        if (auto entry = model().getBuildDataById(kind)) view().playFinished(*entry);
    });
    on("UpdatePersonalTech"_k, [this] { refresh(buildings::KIND_SCIENCE); });
    on("outdated"_k, &Control::refreshAll);

    on("openScroll"_k, [this] { setTouchable(true); });
    on("closeBtnPop"_k, [this] { setTouchable(true); });
    on("closeScroll"_k, [this] {
        // With the function menu on top of the stack, the end of a scroll leaves the touch state
        // as it is.
        if (rootController->getPopStackTop() != "mainscene.function_pop") setTouchable(false);
    });

    on("execGuide"_k, [this] { m_guide.run(); });
    on("opened"_k, [this] { m_guide.buildingPresented(); });
    on("finished"_k, [this](const Value& kind) { m_guide.buildingFinished(kind.integer()); });
    on("updateGuideDrama"_k, [this](const Value& shows) {
        // The marks need both: the message asking for them and a guide that has got past
        // MARKS_FROM_TEAM.
        view().setGuideMarks(shows.boolean() && game_guide_controller->passed(MARKS_FROM_TEAM));
        refreshAll();
    });
    on("shows"_k, [this](const Value& how) { view().backdrop().show(eng::Backdrop::Shows(how.integer())); });
    hearCostumes();
}

void Control::hearCostumes() {
    on("refreshFashionPart"_k, [this](const Value& data) {
        fashion_utils::replacePart(view().panorama().avatar(), data[0].integer(), data[1].integer());
    });
    on("refreshFashion"_k, [this](const Value& costumes) {
        dress(costumes);
        // Somebody tries them on, also in the tutorial, which hides the figure otherwise.
        if (!costumes.isNone()) view().panorama().avatar().setVisible(true);
    });
    // No costumes are given, so dress() loads those the player wears.
    on("refreshRole"_k, [this] { dress({}); });
}

void Control::onEnter() {
    // The buildings are drawn before the view is moved to one of them and before the guide runs.
    refreshAll();
    Value asked = model().params();
    if (asked.text("todo"_k) == "lockViewPort") {
        view().lockViewPort(asked.integer("config_id"_k), asked["callback"_k]);
        asked.erase("todo"_k);  // the home may be built again
        asked.erase("callback"_k);
    }
    dress(model().wornCostumes());
    game_sound->playBgmByKey("wodejia");
    m_guide.run();
    model().loadRedDots();
}

// Taps depend on canClick alone, dragging also on the guide being over: during the tutorial the
// player can tap a building but not move the panorama.
void Control::setTouchable(bool touchable) {
    canClick = touchable;
    view().panorama().setDraggable(touchable && game_guide_controller->isOver());
}

// --- buildings

void Control::refresh(int kind) {
    // A kind without an entry is passed over, so ticks for buildings unknown to this screen do no
    // harm. The entry is fetched before the update and drawn after it, so updateBuildData has to
    // change that same object.
    const auto entry = model().getBuildDataById(kind);
    if (!entry) return;
    model().updateBuildData(game_data->getBuildingDataById(kind));  // the player may not have it yet
    view().refresh(*entry);
}

void Control::refreshAll() {
    for (const auto& entry : model().buildings()) refresh(entry->config_id);
}

// Goes from the special cases to the general one, and the first that fits ends it. Paintings
// merely stop the panorama, costumes and field open their own screen, a finished soak is
// collected, a call for help is sent, and what is left gets the menu.
void Control::openBuilding(const Value& data) {
    auto entry = data["build_info"_k].object<BuildingEntry>();
    const int kind = entry->config_id;
    view().panorama().stop();
    if (kind == buildings::KIND_PAINTINGS) return;
    if (kind == buildings::KIND_COSTUMES || kind == buildings::KIND_FIELD) {
        if (kind == buildings::KIND_COSTUMES) view().panorama().scrollToPercent(0, 0.2f);
        rootController->openView(buildings::placeOf(kind).entrance);
        if (kind == buildings::KIND_COSTUMES) view().panorama().avatar().setVisible(true);
        return;
    }
    // A link that brings a callback wants the menu, so it skips the two shortcuts below, which
    // would end without opening it.
    const bool led = data["callback"_k].isFunction();  // by a link, to the menu
    if (!led && soakIsOver() && kind == buildings::KIND_HOT_SPRING) return completeSoak();
    if (!led && view().panorama().building(kind)->asksForHelp()) {
        model().askForHelp(*entry);
        return view().refresh(*entry);
    }
    building::openBuildingPop(*entry, data);
}

// openBuilding asks this before it looks at the kind, so the model needs an entry for the hot
// spring even when another building is opened.
bool Control::soakIsOver() const { return model().getBuildDataById(buildings::KIND_HOT_SPRING)->soak_over; }

// Collects the finished soak. The guide goes on at once only if there is no reward screen to open;
// if the request fails, the guide repeats its step instead.
void Control::completeSoak() {
    auto request = std::make_shared<NetParams>("hotspring_complate", Value(), [this](const Value& answer) {
        const Value& reward = answer["reward"_k];
        refresh(buildings::KIND_HOT_SPRING);
        if (!reward.empty())
            rootController->openView("hot_springs.reward", Value::map({{"reward", reward}}));
        else
            m_guide.run();  // there is nobody to be presented
        reloadBuildings();
    });
    request->failed = [] { game_guide_controller->repeat(); };
    model().getNetData(request);
}

void Control::reloadBuildings() {
    // The answer is not read here: refreshAll() takes the records from game_data.
    model().getNetData("build_list", {}, [this](const Value&) { refreshAll(); });
}

// --- the player's figure

void Control::dress(const Value& costumes) {
    if (!costumes.isNone()) return view().refreshRole(costumes);
    // The callback draws directly instead of calling dress() again, which would go round endlessly
    // if there were still no costumes after loading.
    model().loadCostumes([this] { view().refreshRole(model().wornCostumes()); });
}

Screen screen() {
    return screenOf<Model, Control, View>(
        {.hud = {"l", "lt", "lb", "rt", "rb", "r1", "r2", "r3"}, .covers = true});
}

}  // namespace app::ui::home
