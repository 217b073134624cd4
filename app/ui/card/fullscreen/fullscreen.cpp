// A character's art alone, as large as the screen.
#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/ui_effect.h"
#include "engine/ui/ui.h"

namespace app::ui::card::fullscreen {

namespace {

// Shows one character's animation in a window that covers the screen. The model turns the `cardID`
// parameter into an animation name from the character table; the view builds the art once, on
// creation, and hangs it into `figure`. If it can't be created, the window still opens, with just
// its close button wired.
struct Model : dataBase {
    std::string animation() const {
        return getTableConfig("character_detail")[params().text("cardID"_k)]["img_animation"_k].text();
    }
};

class View : public PopOf<Model> {
    void onCreate() override {
        postOnClick("btn_close", MSG_CLOSE);
        if (auto art = createAnimation(model().animation(), {.action = "action1", .scale = 1.3f}))
            get<eng::Component>("figure")->add(art);
    }
};

using Control = ControlOf<Model, View>;

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Card", .component = "FullScreen", .covers = true});
}

}  // namespace app::ui::card::fullscreen
