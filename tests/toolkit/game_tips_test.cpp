// The confirm dialog: who is answered, what closes, and when it does not ask.
#include "app/ui/game_tips.h"

#include "app/rules/game_day.h"
#include "app/vo/cache_data.h"
#include "tests/toolkit/toolkit.h"

using namespace app;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

constexpr const char* DIALOG = "common.game_tips";

class GameTipsTest : public Toolkit {
  protected:
    void ask(const std::string& name, GameTips question = {}) {
        // Replaces whatever callback the question brought, so a test that needs its own calls
        // openGameTips directly.
        question.callback = [this, name](bool yes) { answers.push_back(name + (yes ? " yes" : " no")); };
        openGameTips(question);
        driver.wait(0.5);
    }
    // The alias picks one of several dialogs open under the same name; without it the ordinary one
    // is meant.
    eng::Widget& button(const char* name, const Value& alias = {}) {
        auto view = rootController->find(DIALOG, alias)->viewOf()->getRootView();
        return *std::dynamic_pointer_cast<eng::Widget>(view->descendant(name));
    }
    void serverTime(double seconds) { game_data->setUserStatus(Value::map({{"server_time", seconds}})); }

    std::vector<std::string> answers;
};

// The replaced question gets no answer at all, not even a no: "first" is missing from the answers.
TEST_F(GameTipsTest, ASecondQuestionTakesThePlaceOfTheFirst) {
    ask("first");
    ask("second");
    tap(button("btn_cancel"));
    ask("third");
    tap(button("btn_confirm"));
    EXPECT_THAT(answers, ElementsAre("second no", "third yes"));
    EXPECT_FALSE(rootController->find(DIALOG));
}

TEST_F(GameTipsTest, AnAnswerMayAskTheNextQuestion) {
    openGameTips({.callback = [this](bool) { ask("next"); }});
    driver.wait(0.5);
    tap(button("btn_confirm"));
    // The next dialog opens from within the answer to this one, under the same name, so closing
    // the answered dialog must not take the new one along.
    ASSERT_TRUE(rootController->find(DIALOG));
    tap(button("btn_confirm"));
    EXPECT_THAT(answers, ElementsAre("next yes"));
}

TEST_F(GameTipsTest, AFailedRequestAsksBesideAnOrdinaryQuestion) {
    ask("ordinary");
    GameTips retry{.callback = [this](bool) { answers.push_back("retry"); },
                   .m_priority = ui_const::Layer_ALERT};
    // The alias of its own keeps this dialog from replacing the ordinary question, which must
    // still be there to answer afterwards.
    rootController->openView(DIALOG, retry.params(), "retry", true);
    driver.wait(0.5);
    driver.press(button("btn_confirm", "retry").screenFrame().centre());  // the touch alone answers
    driver.step(3);
    driver.release();
    driver.wait(0.5);  // the player sees the other one
    tap(button("btn_confirm"));
    EXPECT_THAT(answers, ElementsAre("retry", "ordinary yes"));
}

TEST_F(GameTipsTest, OnlyAYesMutesAQuestionUntilTheDayEnds) {
    // One minute before the day changes; adding 120 seconds later on lands one minute after it.
    const auto evening = static_cast<double>(rules::nextDay(1'750'000'000) - 60);
    const GameTips costly{.cost = {1, 7, 300}, .checkbox_key = ui_const::CACHE_KEY::STAR_COST_CRYSTAL};
    serverTime(evening);
    // The no comes first: had it muted the question, the second round would find no dialog to
    // tick. After the yes, "muted yes" arrives without a tap.
    for (const char* answer : {"btn_cancel", "btn_confirm"}) {
        ask("ticked", costly);
        tap(button("btnCheckBox"));
        tap(button(answer));
    }
    ask("muted", costly);
    EXPECT_THAT(answers, ElementsAre("ticked no", "ticked yes", "muted yes"));

    serverTime(evening + 120);
    ask("next day", costly);
    // Ticked and unticked again, so this yes mutes nothing and the last question opens its dialog.
    tap(button("btnCheckBox"));
    tap(button("btnCheckBox"));
    tap(button("btn_confirm"));
    ask("unticked", costly);
    EXPECT_TRUE(rootController->find(DIALOG));
}

TEST_F(GameTipsTest, NamesInAQuestionAreLiteral) {
    const std::string name = "[color=#ff0000]王[/color]";
    // The tags in the source part are applied and vanish from the words, while those in the name,
    // joined as a plain string, are shown as typed.
    ask("", {.content = eng::Markup::source("[b]踢出[/b]") + name});
    EXPECT_THAT(words(*rootController->find(DIALOG)->viewOf()->getRootView()), HasSubstr("踢出" + name));
}

}  // namespace
