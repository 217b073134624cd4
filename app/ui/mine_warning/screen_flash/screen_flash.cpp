// The edges of the screen glow while somebody marches on the player. It takes no touches, and the HUD stays
// as it is.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/utils/ui_const.h"
#include "engine/ui/ui.h"

namespace app::ui::mine_warning::screen_flash {

namespace {

class View : public PopOf<dataBase> {
  public:
    View() { m_priority = ui_const::Layer_TOP; }

  private:
    void onCreate() override {
        consumeTouch(false);
        getRootView()->onClick(nullptr);
        getRootView()->setTouchable(false);
        u_view->transition("t0").play({}, {.times = 0});
    }
};

class Control : public ControlOf<dataBase, View> {
  public:
    Control() { m_takesPartInHud = false; }
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>(
        {.package = "MineWarning", .component = "ScreenFlash", .comesBack = false});
}

}  // namespace app::ui::mine_warning::screen_flash
