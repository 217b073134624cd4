// Announces a newly opened function in the middle of the tutorial: a disc of light with its building. Nothing
// else can be touched until the next step of the tutorial closes it.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/building/new_function_show.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"

namespace app::ui::mainscene::function_new_open {

namespace {

constexpr int TEAM = 24, OPENING = 2401, OPENED = 2402, NEXT = 2404;  // steps of the tutorial

class View : public PopOf<dataBase> {
  public:
    View() { m_layerScreen = ui_const::Layer_TOP; }

  private:
    // Without its picture the tutorial goes on at once.
    void onEnter() override {
        const building::NewFunction function{.picture = res_utils::getIcon("build_thumbnail_0"),
                                             .scale = 0.75f,
                                             .name = _("main_scene_acts2")};
        if (!building::showNewFunction(*u_view, function, [this] { post("opened"_k); })) post("opened"_k);
    }
};

class Control : public ControlOf<dataBase, View> {
    void onCreate() override {
        on(MSG_CLOSE, &Control::close);
        on("opened"_k, [this] {
            if (game_guide_controller->getGuideId() != OPENING) return;
            game_guide_controller->setGuideId(TEAM, OPENED);
            execGuide();
        });
    }
    void onEnter() override { execGuide(); }

    void close() {
        closeView();
        game_guide_controller->goOn();
    }

    void execGuide() {
        const int step = game_guide_controller->getGuideId();
        Value params = Value::map({{"noFocus", true}});
        if (step == OPENED) params.set("callback"_k, callbackOf([this] { close(); }));
        if (step == OPENING || step == OPENED)
            game_guide_controller->gameGuide(GameGuideController::Step::Show, TEAM,
                                             step == OPENED ? NEXT : step, params, step);
    }
};

}  // namespace

Screen screen() { return screenOf<dataBase, Control, View>({.hud = {"lt", "lb", "rt"}}); }

}  // namespace app::ui::mainscene::function_new_open
