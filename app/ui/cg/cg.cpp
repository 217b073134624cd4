// A new player's first scene. Three answers choose who comes along, the fourth one tells the player's gender.
#include "app/game.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/cg/view.h"

namespace app::ui::cg {

namespace {

// Where the tutorial goes on: the step that is saved, and the one whose story is told.
constexpr int TEAM = 2, REACHED = 202, TOLD = 201;

class Control : public ControlOf<dataBase, View> {
    void onCreate() override {
        on("choose"_k, [this](const Value& left) {
            m_answers += left.boolean() ? '1' : '2';
            view().choose(left.boolean());
        });
        on("finish"_k, &Control::finish);
    }

    void finish() {
        const Value answers = Value::map(
            {{"choice", m_answers.substr(0, View::QUESTIONS - 1)}, {"gender", m_answers.back() - '0'}});
        auto request = std::make_shared<NetParams>("guide_first_gacha", answers, [](const Value&) {
            game_guide_controller->gameGuide(GameGuideController::Step::Set, TEAM, REACHED, Value::map(),
                                             TOLD);
        });
        request->failed = [] { game_mgr->backToLogin(); };  // nothing is left to see here
        model().getNetData(request);
    }

    std::string m_answers;  // '1' left, '2' right
};

}  // namespace

Screen screen() { return screenOf<dataBase, Control, View>(); }

}  // namespace app::ui::cg
