#pragma once

#include <memory>

#include "app/frame/view_base.h"
#include "app/ui/home/model.h"
#include "app/ui/home/panorama.h"
#include "engine/scene/backdrop.h"

namespace app::ui::home {

// The home lies over the town and covers it.
class View : public PopOf<Model> {
  public:
    // Shows an entry as it stands now. While the tutorial talks, no marks show.
    void refresh(const building::BuildingEntry& entry);
    void playFinished(const building::BuildingEntry& entry);
    void refreshRole(const Value& costumes);

    // Brings a building into view and asks the control to open what it leads to.
    void lockViewPort(int kind, Value callback = {}, Value taskId = {});

    void showFinger(int kind);  // presents a new building; taps do nothing meanwhile
    void playMainScene(std::function<void()> ended);

    void setGuideMarks(bool canShow) { build_guide_canshow = canShow; }
    Panorama& panorama() const { return *m_panorama; }
    eng::Backdrop& backdrop() const { return *m_backdrop; }

  private:
    void onCreate() override;

    eng::Ref<eng::Backdrop> m_backdrop = eng::make<eng::Backdrop>();
    eng::Ref<Panorama> m_panorama;
    bool build_guide_canshow = false;
    bool flagNewOpen = false;
};

}  // namespace app::ui::home
