/*
 * Shows the town under the interface and links the entries of the model with the building nodes.
 * onCreate builds the panorama and connects the taps, onEnter puts the backdrop into the root
 * scene, and onDestroy takes it away. State flows in through the refresh methods, which find the
 * node by the entry's config_id. Requests flow out through lockViewPort, which ordinary taps and
 * the tutorial share and which posts the menu to open.
 */
#include "app/ui/mainscene/view.h"

#include <algorithm>

#include "app/frame/root_controller.h"
#include "app/rules/contains.h"
#include "app/services/game_guide_controller.h"
#include "engine/base/context.h"
#include "engine/draw/textures.h"
#include "engine/scene/director.h"

namespace app::ui::mainscene {

using building::BuildingEntry;
using building::BuildingNode;

namespace {

constexpr int ORDER_UNDER_UI = -100;

// The pointer steps of the tutorial: only then buildings may be tapped before it is over.
constexpr int POINTER_STEPS[] = {2002, 2202, 2407, 3006, 3203, 3303, 3605};

// The list above holds the steps that the town guide saves while it points at a building, as 2002
// for step 2001. A new pointing step needs its saved id there too, or the building's ordinary taps
// stay dead while it is shown.
bool tapsAllowed() {
    const int step = game_guide_controller->getGuideId();
    return game_guide_controller->isOver() || rules::contains(POINTER_STEPS, step);
}

}  // namespace

void View::onCreate() {
    eng::context().textures->addSheet("res/textures/main_scene.plist");
    build_guide_canshow = game_guide_controller->isOver();
    m_panorama = eng::make<Panorama>(eng::context().director->size());
    m_backdrop->add(m_panorama);
    for (const auto& building : m_panorama->buildings()) {
        auto entry = model().getBuildDataById(building->place().kind);
        // Visibility is settled once, at creation, and a hidden building gets no tap listener.
        building->setVisible(entry->visible);
        if (entry->visible)
            m_panorama->hearTaps(building, [this](const BuildingNode& at) {
                // The question is asked at each tap, not at creation, as the tutorial moves on
                // while the town is open.
                if (tapsAllowed()) lockViewPort(at.name());
            });
    }
    // The handler is tied to the panorama's life, since it uses m_panorama whenever the window
    // changes its size.
    eng::context().director->onResize([this] { m_panorama->setSize(eng::context().director->size()); },
                                      m_panorama->life().alive());
}

void View::onEnter() { rootController->uiRootScene()->add(m_backdrop, ORDER_UNDER_UI); }

// The backdrop hangs in the root scene and not under this view, so it has to be disposed of here.
void View::onDestroy() { m_backdrop->dispose(); }

// An unknown name is ignored. The entry is read at the moment of the call, so the menu follows the
// building's present state.
void View::lockViewPort(std::string_view name, Value callback, Value taskId) {
    auto building = m_panorama->building(name);
    if (!building) return;
    m_panorama->lockViewPort(*building, model().getBuildDataById(building->place().kind), std::move(callback),
                             std::move(taskId), [this](const Value& menu) { post("function_pop"_k, menu); });
}

void View::refresh(const BuildingEntry& entry) {
    refreshMarks(entry);
    refreshHelp(entry);
    refreshRewards(entry);
}

void View::refreshMarks(const BuildingEntry& entry) { m_panorama->refreshMarks(entry, build_guide_canshow); }
void View::refreshHelp(const BuildingEntry& entry) { m_panorama->refreshHelp(entry); }

void View::refreshRewards(const BuildingEntry& entry) {
    m_panorama->building(entry.config_id)->refreshRewards(entry);
}

// The message goes out from the animation's callback, not at once, and carries the building's
// kind.
void View::playFinished(const BuildingEntry& entry) {
    m_panorama->building(entry.config_id)->playFinished([this, kind = entry.config_id] {
        post("finished"_k, kind);
    });
}

void View::hideOverlays() {
    for (const auto& building : m_panorama->buildings()) building->hideOverlays();
}

bool View::asksForHelp(int kind) const { return m_panorama->building(kind)->asksForHelp(); }
bool View::hasRewards(int kind) const { return m_panorama->building(kind)->hasRewards(); }

}  // namespace app::ui::mainscene
