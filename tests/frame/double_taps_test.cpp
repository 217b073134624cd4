// Who taps twice in a moment means what the first tap has hit, and nothing that has come in its place.
#include <gtest/gtest.h>

#include "app/frame/double_taps.h"
#include "tests/ui/stage.h"

using namespace eng;

namespace {

// A stage with two buttons and a list. The order of the members matters: main is shown on the
// stage and so needs it first, and waits must exist before taps can ask for it.
class DoubleTaps : public testing::Test {
  protected:
    void tap(const char* name, int times = 1) {
        // Measured once, so repeated taps hit the same spot even if the button has changed or
        // something has come to lie over it.
        const Vec2 at = main->get<Widget>(name)->screenFrame().centre();
        for (int i = 0; i < times; ++i) {
            stage.driver().tap(at);
            stage.driver().wait(0.3);
        }
    }
    // A window over everything, with a button wherever one taps.
    void openWindow() {
        auto window = make<Button>();
        window->setSize(1334, 750);
        window->onClick([this] { ++bought; });
        main->add(window);
    }
    void look() { stage.driver().wait(0.2); }  // with the time between two taps long enough to see something

    Stage stage;
    Ref<Component> main = stage.show(R"(
        <button name="go" at="100,100" size="100x50"><text name="title" size="100x50"/></button>
        <button name="beside" at="220,100" size="100x50"/>
        <list name="list" at="500,100" size="200x200"><row size="200x50"/></list>)");
    int bought = 0;
    bool waits = false;
    app::DoubleTaps taps{[this] { return waits; }};
};

// The first tap opens the window; the other four land on it and don't count. Every tap after the
// first comes only 0.3 seconds after the one before, so the pause that would end the series never
// comes.
TEST_F(DoubleTaps, ReachNoWindowThatTheyHaveOpened) {
    main->get<Button>("go")->onClick([this] { openWindow(); });
    tap("go", 5);
    EXPECT_EQ(bought, 0) << "however long somebody taps on";
    tap("beside");
    EXPECT_EQ(bought, 1) << "another place is another tap";
    look();
    tap("go");
    EXPECT_EQ(bought, 2);
}

// The pause of look() would normally be enough. Here it falls in the time in which an answer is
// awaited, so the next tap still belongs to the first.
TEST_F(DoubleTaps, ReachNoWindowThatALateAnswerHasOpened) {
    main->get<Button>("go")->onClick([this] { waits = true; });
    tap("go");
    look();
    openWindow();
    waits = false;
    tap("go");
    EXPECT_EQ(bought, 0);
}

// Three rules for one button: a title that differs in its number lets the next tap through, one
// with other words doesn't, and neither does a changed subject under the same title.
TEST_F(DoubleTaps, ReachTheSameButtonUnlessItIsAboutAnotherThing) {
    auto go = main->get<Button>("go");
    go->setTitle("升级");
    go->onClick([this, &go] { go->setTitle("升级 " + std::to_string(++bought)); });
    tap("go", 3);
    EXPECT_EQ(bought, 3) << "only a price or a level has changed";
    // Starts from 3: the first tap makes it 4 and the title changes its words, so the other two
    // taps are left out.
    go->onClick([this, &go] { go->setTitle(++bought % 2 ? "申请" : "取消申请"); });
    look();
    tap("go", 3);
    EXPECT_EQ(bought, 4);
    look();
    go->onClick([this, &go] { go->setSubject(++bought); });
    tap("go", 3);
    EXPECT_EQ(bought, 5);
}

// With three rows of 50 left, the middle of the list at 100 still lies on a row. A second tap
// would therefore remove another one if it weren't held back.
TEST_F(DoubleTaps, ReachNoRowThatHasMovedUp) {
    auto list = main->get<List>("list");
    list->onRender([](int, Component&) {});
    list->onClickItem([&](int, Component&) { list->setCount(list->count() - 1); });
    list->setCount(4);
    tap("list", 3);
    EXPECT_EQ(list->count(), 3);
}

// Of the two taps that follow the opening, one is held back and the other goes through: a window
// whose command is to go on needs no pause, only a moment.
TEST_F(DoubleTaps, LeadPastAPageThatHasCome) {
    main->get<Button>("go")->onClick([this] {
        openWindow();
        main->children().back()->setCommand(Command::GoOn);
    });
    tap("go", 3);
    EXPECT_EQ(bought, 1) << "not at once, but without a pause";
}

// Windows that close at a tap may be closed one after the other in quick taps, because the one
// below was there already. One that has just been announced as opened is an exception.
TEST_F(DoubleTaps, LeaveOneWindowAfterTheOther) {
    const auto openWindows = [this] {
        for (int i = 0; i < 2; ++i) {
            openWindow();
            auto window = std::static_pointer_cast<Button>(main->children().back());
            window->setCommand(Command::Leave);
            // Takes a bare pointer: a Ref kept in the window's own handler would keep the window
            // alive for good.
            window->onClick([this, window = window.get()] {
                ++bought;
                window->dispose();
            });
        }
    };
    openWindows();
    for (int i = 0; i < 2; ++i) stage.driver().key(EditKey::Escape);
    EXPECT_EQ(bought, 2);
    openWindows();
    tap("go", 2);
    EXPECT_EQ(bought, 4);
    openWindows();
    look();
    tap("go");
    // Between the two taps a window is reported as new, so the second tap closes nothing and the
    // count goes from 4 to 5.
    taps.windowOpened();
    tap("go");
    EXPECT_EQ(bought, 5) << "one that has just come isn't closed unseen";
}

}  // namespace
