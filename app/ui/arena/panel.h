#pragma once

#include "app/frame/view_base.h"
#include "engine/ui/ui_root.h"

namespace app::ui::arena {

// A panel of the arena covers everything, the HUD and its layers too, until its back button closes it.
class Panel : public popBase {
  protected:
    void onCreate() override { postOnClick("btn_back", MSG_CLOSE); }

  private:
    void onEnter() override {
        if (auto root = getRootView()->root()) root->add(u_view);
    }
    void onDestroy() override { u_view->dispose(); }
};

}  // namespace app::ui::arena
