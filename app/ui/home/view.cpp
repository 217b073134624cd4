/*
 * Shows the panorama over a backdrop and turns what happens there into messages for the control. A
 * tap posts "tapped", a finished building "finished", and lockViewPort() ends in "function_pop"
 * with the menu to open. Two flags hold things back: build_guide_canshow keeps marks away while
 * the tutorial talks, and flagNewOpen silences taps while a new building is being presented.
 */
#include "app/ui/home/view.h"

#include "app/services/game_guide_controller.h"
#include "app/ui/building/building_reveal.h"
#include "app/ui/fashion/fashion_utils.h"
#include "app/ui/way_home.h"
#include "app/vo/buildings.h"
#include "engine/base/context.h"
#include "engine/draw/textures.h"

namespace app::ui::home {

using building::BuildingEntry;
using building::BuildingNode;
using building::MARKS_FROM_TEAM;

namespace {

constexpr int COSTUMES_FROM_STEP = 501;

// Where the home scrolls to present a building, in percent.
float placeOf(int kind) {
    if (kind == buildings::KIND_SCIENCE) return 50;
    return kind == buildings::KIND_RALLIES || kind == buildings::KIND_HELP || kind == buildings::KIND_FIELD
               ? 100
               : 0;
}

}  // namespace

void View::onCreate() {
    eng::context().textures->addSheet("res/textures/main_scene.plist");
    build_guide_canshow = game_guide_controller->passed(MARKS_FROM_TEAM);
    m_panorama = eng::make<Panorama>(u_view->size());
    m_panorama->setPosition(0, -u_view->height());
    m_backdrop->add(m_panorama);
    u_view->add(m_backdrop);
    u_view->add(wayHome("home"), -1);
    // The position depends on the height, so both are set again on each change of size. The
    // handler belongs to u_view and captures plain pointers, since a counted reference to u_view
    // in there would keep it alive for good.
    u_view->onSize([screen = u_view.get(), panorama = m_panorama.get()] {
        panorama->setSize(screen->size());
        panorama->setPosition(0, -screen->height());
    });
    for (const auto& building : m_panorama->buildings()) {
        // Decided once, on creation: a building that isn't visible now gets no tap handler. The
        // model must have an entry for each building of the panorama.
        if (!model().getBuildDataById(building->place().kind)->visible) continue;
        m_panorama->hearTaps(building, [this](const BuildingNode& at) {
            // The flag is read at the moment of the tap, so taps come back by themselves once the
            // presentation has ended.
            if (!flagNewOpen) post("tapped"_k, at.place().kind);
        });
    }
    // Below step 501 the costumes building is missing from the scene until showFinger() presents
    // it.
    m_panorama->setStanding(
        buildings::KIND_COSTUMES,
        game_guide_controller->isOver() || game_guide_controller->getGuideId() >= COSTUMES_FROM_STEP);
}

void View::refresh(const BuildingEntry& entry) {
    m_panorama->refreshMarks(entry, build_guide_canshow);
    m_panorama->refreshHelp(entry);
    // Has to come last, because refreshHelp() isn't told about the flag and could leave something
    // showing.
    if (!build_guide_canshow) m_panorama->building(entry.config_id)->hideOverlays();
}

void View::playFinished(const BuildingEntry& entry) {
    // Without marks "finished" isn't posted either, so nobody may rely on that message during the
    // early tutorial.
    if (!build_guide_canshow) return;
    m_panorama->building(entry.config_id)->playFinished([this, kind = entry.config_id] {
        post("finished"_k, kind);
    });
}

void View::refreshRole(const Value& costumes) {
    // The figure is dressed even while the tutorial hides it, so it is ready when a later call
    // shows it.
    fashion_utils::resetAndReplaceFashion(m_panorama->avatar(), costumes);
    m_panorama->avatar().setVisible(game_guide_controller->isOver());
}

void View::lockViewPort(int kind, Value callback, Value taskId) {
    auto building = m_panorama->building(kind);
    // For a kind without a building nothing happens, and the callback is dropped.
    if (!building) return;
    m_panorama->lockViewPort(*building, model().getBuildDataById(kind), std::move(callback),
                             std::move(taskId), [this](const Value& menu) { post("function_pop"_k, menu); });
}

void View::playMainScene(std::function<void()> ended) {
    constexpr float seconds = 2;
    // Jumps to one end first, so the ride has the same length wherever the home stood. The
    // callback hangs on a timer of the same two seconds, not on the scroll itself.
    m_panorama->scrollToPercent(0, 0);
    m_panorama->scrollToPercent(100, seconds, eng::ease::linear);
    m_panorama->after(seconds, std::move(ended));
}

void View::showFinger(int kind) {
    // Set before anything moves and cleared in opened, before "opened" is posted, so whoever hears
    // that message finds taps working again.
    flagNewOpen = true;
    m_panorama->scrollToPercent(placeOf(kind), 0);
    m_panorama->bringIntoView(*m_panorama->building(kind));  // in a narrow window
    m_panorama->setStanding(kind, true);
    building::revealBuilding(*u_view, *m_panorama->building(kind),
                             {.appears = [this] { post("execGuide"_k); },
                              .opened =
                                  [this] {
                                      flagNewOpen = false;
                                      post("opened"_k);
                                  },
                              .closed = [this] { post("execGuide"_k); }});
}

}  // namespace app::ui::home
