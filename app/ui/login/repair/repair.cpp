// Asks before the installation is repaired.
#include "app/frame/view_base.h"
#include "app/game.h"
#include "app/services/data_base.h"
#include "engine/ui/ui.h"

namespace app::ui::login::repair {

namespace {

// Typed message between the two classes below, so a misspelt name fails to compile.
enum class Msg { Repair };

// Both buttons only send messages: one reaches the Control, the other is the common message for
// closing.
class View : public PopOf<dataBase> {
    void onCreate() override {
        addGrayBg();
        postOnClick("btnRepair", Msg::Repair);
        postOnClick("btnCancel", MSG_CLOSE);
    }
};

class Control : public ControlOf<dataBase, View> {
    void onCreate() override {
        // Doesn't close the window itself; what follows is up to repair().
        on(Msg::Repair, [] { game_mgr->repair(); });
    }
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>(
        {.package = "Login", .component = "com_repair", .fullScreen = false});
}

}  // namespace app::ui::login::repair
