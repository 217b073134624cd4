#pragma once

#include <memory>
#include <vector>

#include "app/frame/view_base.h"
#include "app/ui/mainscene/function_pop/model.h"

namespace app::ui::mainscene::function_pop {

// Round buttons in an arc beside the building. A touch beside them closes the menu and still reaches the
// town, so that a tap on another building opens that one's menu.
class View : public PopOf<Model> {
  public:
    void refreshBtnPop();

    // From 1; null for a place without a button.
    std::shared_ptr<eng::Node> button(int number) const;

  private:
    void onCreate() override;
    std::shared_ptr<eng::Node> makeButton(Action action, int kind);
    bool atRest(eng::Vec2 world) const;

    std::shared_ptr<eng::Node> m_ring;
    std::vector<std::shared_ptr<eng::Node>> m_buttons;
};

}  // namespace app::ui::mainscene::function_pop
