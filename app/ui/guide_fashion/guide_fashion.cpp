// A new player picks the own face: brows, eyes and lips, one after the other, each out of three.
#include <array>

#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/fashion/fashion_utils.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "engine/ui/ui.h"

namespace app::ui::guide_fashion {

namespace {

constexpr int STEPS = 3, CHOICES = 3;

// Holds the step the player is at and a choice for each step. Going back and forth keeps the
// choices, as only choose() changes them.
class Model : public dataBase {
  public:
    int step() const { return m_step; }
    // Steps count from 1 and the array from 0.
    int choice() const { return m_choices[m_step - 1]; }
    void setStep(int step) { m_step = step; }
    void choose(int choice) { m_choices[m_step - 1] = choice; }

    // The look that the choices make, a row of "fashion_detail".
    int costume() const {
        // Each choice adds a digit, in the order of the steps: 2, 1 and 3 make 90, 902, 9021 and
        // at last 90213. This works only while a choice is a single digit.
        int id = 90;
        for (int choice : m_choices) id = id * 10 + choice;
        return id;
    }

  private:
    int m_step = 1;
    // The first picture of each step is chosen from the start, so costume() gives a full id even
    // if the player only presses "next".
    std::array<int, STEPS> m_choices{1, 1, 1};
};

class View : public PopOf<Model> {
  public:
    // Sets what changes with the step, then lets showChoice() mark the button and dress the
    // figure. A new choice within a step needs only the latter.
    void showStep() {
        const std::string step = std::to_string(model().step());
        get<eng::Text>("lb_name")->setText(_("guide_fashion_title" + step));
        get<eng::Button>("btn_prev")->setVisible(model().step() > 1);
        // Figure, step and choice make up the name: the third picture of step 2 for a man is
        // "m23".
        const std::string pictures =
            std::string("ui://GuideFashion/") + (game_data->isMale() ? "m" : "f") + step;
        for (int i = 1; i <= CHOICES; ++i) button(i)->setIcon(pictures + std::to_string(i));
        showChoice();
    }

    void showChoice() {
        for (int i = 1; i <= CHOICES; ++i) button(i)->setSelected(i == model().choice());
        fashion_utils::resetAndReplaceFashion(*m_avatar, Value::list({std::to_string(model().costume())}));
        fashion_utils::holdStill(*m_avatar);
    }

  private:
    void onCreate() override {
        constexpr float CLOSE_UP = 6;
        const bool male = game_data->isMale();
        m_avatar = fashion_utils::createFashionNode();
        m_avatar->setScale(CLOSE_UP);
        // The height grows with the scale, so that the face stays in view: for a man it is -610 *
        // 6 = -3660. A change of CLOSE_UP thus needs no new offsets.
        m_avatar->setPosition(-100, (male ? -610 : -550) * CLOSE_UP);
        get<eng::Component>("node_base")->add(m_avatar);
        u_view->controller("figure").select(male ? "man" : "woman");

        get<eng::Button>("btn_prev")->setTitle(_("guide_fashion_prev"));
        get<eng::Button>("btn_next")->setTitle(_("guide_fashion_next"));
        postOnClick("btn_prev", "prev"_k);
        postOnClick("btn_next", "next"_k);
        for (int i = 1; i <= CHOICES; ++i) button(i)->onClick([this, i] { post("sel"_k, i); });
    }
    void onEnter() override { showStep(); }

    eng::Ref<eng::Button> button(int i) const { return get<eng::Button>("btn_sel" + std::to_string(i)); }

    eng::Ref<eng::Node> m_avatar;
};

// Turns the messages of the buttons into changes of the model, and then has the view show them.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("prev"_k, [this] { showStep(model().step() - 1); });
        on("next"_k, [this] {
            if (model().step() == STEPS) return confirm();
            showStep(model().step() + 1);
        });
        on("sel"_k, [this](const Value& choice) {
            // The choice becomes an index of a button and a digit of the costume's id, so a number
            // out of range must not get into the model.
            if (choice.integer() < 1 || choice.integer() > CHOICES) return;
            model().choose(choice.integer());
            view().showChoice();
        });
    }

    void showStep(int step) {
        // Guards the lower end alone; at the upper end "next" confirms instead of coming here.
        if (step < 1) return;
        model().setStep(step);
        view().showStep();
    }

    void confirm() {
        const Value look = Value::map({{"fashion_id", model().costume()}});
        // The tutorial goes on, the home screen refreshes and this screen closes only in the
        // answer to the request, so until then the choice stays on view.
        model().getNetData("add_and_equip_guide_fashion", look, [this](const Value&) {
            game_guide_controller->gameGuide(GameGuideController::Step::Set, 6, 601);
            updateMsg("execGuide"_k, {}, "home");
            updateMsg("refreshFashion"_k, {}, "home");
            closeView();
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "GuideFashion", .component = "Main", .covers = true});
}

}  // namespace app::ui::guide_fashion
