// A ring that marks the spot where a go-to link leads, until the next touch.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/ui_effect.h"
#include "app/utils/ui_const.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"

namespace app::ui::skip_view {

namespace {

class Model : public dataBase {
  public:
    eng::Vec2 middle() const {  // in the world
        auto number = [this](Key key) { return static_cast<float>(params().num(key)); };
        return {number("x"_k) + number("width"_k) / 2, number("y"_k) + number("height"_k) / 2};
    }
};

class View : public PopOf<Model> {
  public:
    View() { m_layerScreen = ui_const::Layer_GUIDE; }

  private:
    void onCreate() override {
        consumeTouch(false);
        if (auto ring = createAnim("xuanzhong")) {
            ring->play("action1", true);
            ring->setPosition(model().middle() - eng::Vec2{0, eng::context().director->size().height});
            u_view->add(ring);
        }
        // The touch also does what it would do without the ring, such as press the button in it.
        auto touches = eng::make<eng::Node>();
        touches->setTouchListener({.began = [this](const eng::Touch&) {
            post(MSG_CLOSE);
            return eng::Claim::None;
        }});
        u_view->add(touches);
    }
};

class Control : public ControlOf<Model, View> {
  public:
    Control() { m_takesPartInHud = false; }
};

}  // namespace

Screen screen() { return screenOf<Model, Control, View>(); }

}  // namespace app::ui::skip_view
