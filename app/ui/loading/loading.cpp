// The network-wait overlay: keeps touches away while an answer is on the way, shows a spinner when that takes
// long, and never stays for more than two seconds.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/ui_effect.h"
#include "app/utils/ui_const.h"
#include "engine/skeleton/skeleton.h"

namespace app::ui::loading {

namespace {

constexpr double SPINNER_AFTER = 1;
constexpr double CLOSE_AFTER = 2;

// Waits for one push reply id, any of a list of them, or for none in particular.
class Model : public dataBase {
  public:
    bool isProtoIdInTbl(const Value& id) const {
        const Value& awaited = params()["ids"_k];
        if (!awaited.isList()) return eng::sameId(awaited, id);
        for (const Value& one : awaited.items())
            if (eng::sameId(one, id)) return true;
        return false;
    }
};

class View : public PopOf<Model> {
  public:
    View() { m_priority = ui_const::Layer_TOP; }

    void showAnimation() {
        auto spinner = createAnim("loading1");
        if (!spinner) return;
        spinner->setPosition(eng::atXY(u_view->width() / 2, u_view->height() / 2));
        spinner->play("action", true);
        u_view->add(spinner);
    }

  private:
    void onCreate() override {
        consumeTouch(false);
        lockTouch();
    }
};

class Control : public ControlOf<Model, View> {
  public:
    Control() { m_takesPartInHud = false; }

  private:
    void onCreate() override {
        on("PROTO_MSG"_k, [this](const Value& id) {
            if (model().isProtoIdInTbl(id)) closeView();
        });
    }
    void onEnter() override {
        after(SPINNER_AFTER, [this] { view().showAnimation(); });
        after(CLOSE_AFTER, [this] { closeView(); });
    }
};

}  // namespace

Screen screen() { return screenOf<Model, Control, View>(); }

}  // namespace app::ui::loading
