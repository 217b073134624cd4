#pragma once

#include <memory>
#include <string_view>

#include "app/frame/view_base.h"
#include "app/ui/mainscene/model.h"
#include "app/ui/mainscene/panorama.h"
#include "engine/scene/backdrop.h"

namespace app::ui::mainscene {

// The town: the panorama under the interface, with the state of every building on it.
class View : public SceneOf<Model> {
  public:
    // Shows an entry as it stands now. `refreshMarks` leaves the help bubble as it is.
    void refresh(const building::BuildingEntry& entry);
    void refreshMarks(const building::BuildingEntry& entry);
    void refreshHelp(const building::BuildingEntry& entry);
    void refreshRewards(const building::BuildingEntry& entry);
    void playFinished(const building::BuildingEntry& entry);
    void hideOverlays();

    // Brings a building into view and asks the control to open what it leads to.
    void lockViewPort(std::string_view building, Value callback = {}, Value taskId = {});

    // The tutorial hides names and locks, and holds the panorama.
    void setGuideMarks(bool canShow) { build_guide_canshow = canShow; }
    void setDraggable(bool draggable) { m_panorama->setDraggable(draggable); }

    Panorama& panorama() const { return *m_panorama; }
    eng::Backdrop& backdrop() const { return *m_backdrop; }
    bool asksForHelp(int kind) const;
    bool hasRewards(int kind) const;

  private:
    void onCreate() override;
    void onEnter() override;
    void onDestroy() override;

    eng::Ref<eng::Backdrop> m_backdrop = eng::make<eng::Backdrop>();
    eng::Ref<Panorama> m_panorama;
    bool build_guide_canshow = false;
};

}  // namespace app::ui::mainscene
