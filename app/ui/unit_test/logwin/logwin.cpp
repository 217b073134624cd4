// The last lines of the log, for developers.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/utils/log.h"
#include "engine/ui/ui.h"

namespace app::ui::unit_test::logwin {

namespace {

class View : public PopOf<dataBase> {
    void onCreate() override {
        postOnClick("btnClose", MSG_CLOSE);
        std::string lines;
        // A copy taken once at creation: lines logged while the window is open don't appear in it.
        for (const std::string& line : game_log->lines()) lines += line + "\n";
        get<eng::Text>("n1/log")->setText(lines);
    }
    // Scrolls only now, when onCreate has set the text and there is something to scroll through.
    void onEnter() override { get<eng::Component>("n1")->scroll().toBottom(); }
};

class Control : public ControlOf<dataBase, View> {};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>(
        {.package = "UnitTest", .component = "LogWindow", .fullScreen = false});
}

}  // namespace app::ui::unit_test::logwin
