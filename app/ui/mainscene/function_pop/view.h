#pragma once

#include <memory>

#include "app/frame/view_base.h"
#include "app/ui/building/building_ring.h"
#include "app/ui/mainscene/function_pop/model.h"

namespace app::ui::mainscene::function_pop {

// Round buttons in an arc beside the building. A touch beside them closes the menu and still reaches the
// town, so that a tap on another building opens that one's menu.
class View : public PopOf<Model> {
  public:
    void refreshBtnPop();

    // From 1; null for a place without a button.
    eng::Ref<eng::Node> button(int number) const;

  private:
    void onCreate() override;
    bool atRest(eng::Vec2 world) const;

    eng::Ref<building::BuildingRing> m_ring;
};

}  // namespace app::ui::mainscene::function_pop
