// The entry of the arena.
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/services/data_base.h"
#include "app/ui/arena/panel.h"
#include "app/utils/string_config.h"

namespace app::ui::arena {

namespace {

// An entry's place gives its button: btn_func1 opens BUTTONS[0], btn_func4 opens BUTTONS[3]. A
// fifth entry would need a widget btn_func5, as the loop below runs over the whole array. The
// first two buttons share a screen.
constexpr const char* BUTTONS[] = {"arena.battle_log", "arena.battle_log", "arena.reward_preview",
                                   "arena.rank"};

class View : public Panel {
    void onCreate() override {
        // This override hides the panel's own, so without the call btn_back would not close the
        // arena.
        Panel::onCreate();
        for (int number = 1; number <= static_cast<int>(std::size(BUTTONS)); ++number)
            get<eng::Widget>("btn_func" + std::to_string(number))->onClick([this, number] {
                post("openview"_k, number);
            });
    }
};

class Control : public controlBase {
    void onCreate() override {
        on("openview"_k, [](const Value& number) {
            const char* screen = BUTTONS[number.integer() - 1];
            // A screen that isn't registered gives a toast instead.
            if (!rootController->hasScreen(screen)) return addMoveTips(_("setting_not_open"));
            rootController->openView(screen);
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>({.package = "Arena", .component = "Main", .covers = true});
}

}  // namespace app::ui::arena
