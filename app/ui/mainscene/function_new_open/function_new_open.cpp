// Announces a newly opened function in the middle of the tutorial: a disc of light with its building. Nothing
// else can be touched until the next step of the tutorial closes it.
#include "app/frame/data_base.h"
#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/game_guide_controller.h"
#include "app/ui/ui_const.h"
#include "app/ui/ui_effect.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "engine/scene/action.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"
#include "engine/ui/graph.h"

namespace app::ui::mainscene::function_new_open {

namespace {

constexpr int TEAM = 24, OPENING = 2401, OPENED = 2402, NEXT = 2404;  // steps of the tutorial

class View : public PopOf<dataBase> {
  public:
    View() { m_layerScreen = ui_const::Layer_TOP; }

  private:
    void onCreate() override {
        m_dark = eng::make<eng::Graph>();
        m_dark->setColor({0, 0, 0});
        m_dark->setOpacity(0);
        m_dark->setSize(u_view->size());
        u_view->onSize([screen = u_view.get(), dark = m_dark.get()] { dark->setSize(screen->size()); });
        u_view->add(m_dark);

        m_effect = createAnim("gongnengkaiqi1", {}, [this](const eng::SkeletonEvent& event) {
            if (event.name == "1") m_dark->run(eng::fadeTo(0.3f, 0.75f));
            if (event.name == "2") post("opened"_k);
        });
        if (m_effect) showFunction(*m_effect->slot("gongneng"));
    }

    static void showFunction(eng::Node& place) {
        auto building = eng::make<eng::Sprite>(res_utils::getIcon("build_thumbnail_0"));
        building->setScale(0.75f);
        place.add(building);
        auto name = eng::make<eng::Label>(_("main_scene_acts2"), 26, "common_fnt_title_label");
        name->setColor({132, 72, 48});
        name->setPosition(0, -70);
        place.add(name);
    }

    // Without its picture the tutorial goes on at once.
    void onEnter() override {
        if (!m_effect) return post("opened"_k);
        m_effect->setPosition(eng::atXY(u_view->width() / 2, u_view->height() / 2));
        u_view->add(m_effect);
        m_effect->play("action", [effect = m_effect.get()] { effect->play("action2", true); });
    }

    std::shared_ptr<eng::Graph> m_dark;
    std::shared_ptr<eng::Skeleton> m_effect;
};

class Control : public ControlOf<dataBase, View> {
  public:
    Control() { _widgetState = {"lt", "lb", "rt"}; }

  private:
    void onCreate() override {
        on(Key(MSG_CLOSE), [this](const Value&) { close(); });
        on("opened"_k, [this](const Value&) {
            if (game_guide_controller->getGuideId() != OPENING) return;
            game_guide_controller->setGuideId(TEAM, OPENED);
            execGuide();
        });
    }
    void onEnter() override { execGuide(); }

    void close() {
        rootController->updateMsg("execGuide"_k, {}, "parent");
        closeView();
    }

    void execGuide() {
        const int step = game_guide_controller->getGuideId();
        Value params = Value::map({{"noFocus", true}});
        if (step == OPENED)
            params.set("callback"_k, Value::Function([this, alive = life().alive()](const Value&) {
                           if (alive) close();
                           return Value();
                       }));
        if (step == OPENING || step == OPENED)
            game_guide_controller->gameGuide(GameGuideController::Step::Show, TEAM,
                                             step == OPENED ? NEXT : step, params, step);
    }
};

}  // namespace

Screen screen() { return screenOf<dataBase, Control, View>(); }

}  // namespace app::ui::mainscene::function_new_open
