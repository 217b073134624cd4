// The tutorial over all screens: one step after the other in one overlay.
#include "app/services/game_guide_controller.h"
#include "app/ui/guide_pop/view.h"

namespace app::ui::guide_pop {

namespace {

class Control : public ControlOf<dataBase, View> {
  public:
    Control() { m_takesPartInHud = false; }

  private:
    void onCreate() override {
        on("updateGuide"_k, [this](const Value& params) {
            view().show(params);
            tellScreens();
        });
        on("touch"_k, [this] {
            const Step step = view().step();
            if (step.dialogue || step.doNext) game_guide_controller->goOn();
            if (step.needClose && !step.remains) closeView();
        });
        on("playnext"_k, [] { game_guide_controller->goOn(); });
        on("lost"_k, [] { game_guide_controller->repeat(); });
        on("hudOpens"_k, &Control::tellScreens);
        on("requestFailed"_k, [] { game_guide_controller->repeat(); });
        on("rest"_k, [this] {  // there is nothing to press
            if (!view().step().dialogue) view().show(Value::map({{"noFocus", true}}));
        });
        on("close"_k, [this] { closeView(); });
        on(MSG_CLOSE, [this] {
            if (!view().step().notClose) closeView();
        });
    }
    void onEnter() override { tellScreens(); }
    void onDestroy() override { tellTown(true); }

    // Names and locks of buildings give way to a dialogue, and so do the panels of the HUD.
    void tellScreens() {
        const bool speaks = view().step().dialogue.has_value();
        tellTown(!speaks);
        // At once: a wish for panels may not come between.
        const auto tellHud = [this](Key msg, Value data = {}) { updateMsg(msg, data, "widget", {}, true); };
        if (!speaks) return tellHud("guide_talkend"_k);
        tellHud("updateState"_k, Value::list());
        tellHud("guide_talking"_k);
    }
    void tellTown(bool marks) {
        for (const char* screen : {"parent", "home", "field"}) updateMsg("updateGuideDrama"_k, marks, screen);
    }
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>(
        {.package = "Guide", .component = "Main", .alsoUses = {"Dialog"}, .staysOpen = true});
}

}  // namespace app::ui::guide_pop
