#pragma once

#include <vector>

#include "app/frame/view_base.h"
#include "app/ui/chapter_big/model.h"
#include "engine/skeleton/skeleton.h"
#include "engine/ui/ui.h"

namespace app::ui::chapter_big {

class View : public PopOf<Model> {
  public:
    // Which buildings come down from the sky when a volume is drawn: all, none, or the one of a new stage.
    static constexpr int ALL = -1, NONE = 0;
    void showVolume(int dropping = ALL);
    void showOnekeyButton();
    void hideRedDots();

    // A blurred picture of the map, behind the screen of a stage.
    static eng::Ref<eng::Node> snapshot();

  private:
    void onCreate() override;
    void fitMap();
    void openBackdrop(int dropping, const char* action);
    void showStages(int dropping);
    void showStage(int position, const Stage& stage, bool furthest, eng::Component& building);
    void dropIn(int position, bool alone, eng::Component& building) const;

    eng::Ref<eng::Component> m_map, m_land;
    eng::Ref<eng::Skeleton> m_backdrop;
    std::vector<eng::Ref<eng::Component>> m_buildings;
};

}  // namespace app::ui::chapter_big
