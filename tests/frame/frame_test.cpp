// The screen frame: what opens, what closes, who hears a message, and what the town remembers.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/game.h"
#include "app/screens.h"
#include "app/services/data_base.h"
#include "app/utils/event_mgr.h"
#include "app/utils/runtime_options.h"
#include "app/utils/ui_const.h"
#include "engine/base/context.h"
#include "engine/draw/textures.h"
#include "engine/runtime/driver.h"
#include "engine/scene/sprite.h"

using namespace app;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Both lists are shared by all the screens below and outlive a test, so the fixture empties them
// at its end.
std::vector<std::string> heard;                     // "screen: message"
std::vector<std::function<void()>> waitingForData;  // answers on their way

// A screen that tells what it hears. Messages "do" run a function in its handler.
class Model : public dataBase {
  protected:
    // With "late" the first fetch is put off until the test runs the waiting answer; the empty map
    // marks that it has been asked for. Without it the data is there at once.
    void onCreate() override {
        m_ordered = params()["paid"].boolean();
        if (!params()["late"].boolean() || !m_data.isNone()) return getData();
        m_data = Value::map();
        // The waiting function holds the model, so an answer may still arrive after its screen was
        // closed.
        waitingForData.push_back(
            [self = std::static_pointer_cast<Model>(shared_from_this())] { self->getData(); });
    }
};

// Is fetched anew when it comes back.
class Box : public Model {
  public:
    Box() { m_duress = true; }
};

// Notes entering, updating, messages and the end in heard, each under the name of the screen, so a
// test can compare the whole course of events in order.
class Control : public ControlOf<Model, viewBase> {
  protected:
    // What is announced reaches whoever has named a handler.
    void onCreate() override {
        on("tick"_k, [] {});
        if (name() == "widget") on("updateState"_k, [] {});
        if (name() == "home")
            for (Key msg : {"openScroll"_k, "closeScroll"_k}) on(msg, [] {});
        if (name() == "map") on("shows"_k, [] {});
    }
    void onEnter() override {
        heard.push_back(name() + ": enter");
        // The areas given on opening become the wish for the HUD; a screen opened without them
        // wishes for none.
        const Value& areas = model().params()["areas"];
        for (const Value& area : areas.items()) _widgetState.push_back(area.text());
    }
    void onUpdate() override { heard.push_back(name() + ": update"); }
    // The close message goes on to the base class, which does the closing. "do" leaves no trace of
    // its own. The rest is noted, with its data added if that is text or a number, as in "a: tick
    // 1".
    void onHandle(Key msg, const Value& data) override {
        if (msg == Key(MSG_CLOSE)) return controlBase::onHandle(msg, data);
        if (msg == "do"_k) {
            data();
            return;
        }
        heard.push_back(name() + ": " + msg.toText() +
                        (data.isText() || data.isNumber() ? " " + data.text() : ""));
    }
    void onDestroy() override { heard.push_back(name() + ": end"); }
};

// Leads on to the battle when it closes.
class Farewell : public Control {
    void onDestroy() override { rootController->openView("battle"); }
};

// Gets a list instead of text, so it joins the areas itself: "widget: updateState rt". With an
// empty list the message stands alone.
class Hud : public Control {
    void onHandle(Key msg, const Value& data) override {
        std::string areas;
        for (const Value& area : data.items()) areas += " " + area.text();
        heard.push_back("widget: " + msg.toText() + areas);
    }
};

// The layer is a template argument so that each layer gives a type of its own that can be built
// without arguments, as the table of screens needs.
template <int layer>
class LayerView : public popBase {
  public:
    LayerView() { m_layerScreen = layer; }
};

// Fails while being built. Should onDestroy run all the same, its line would turn up in heard.
class BrokenView : public popBase {
    void onCreate() override { throw eng::Fault("no such widget"); }
    void onDestroy() override { heard.push_back("took down what was never built"); }
};

// The one view here with a grey background; a tap beside its content closes it.
class WindowView : public popBase {
    void onCreate() override {
        addGrayBg();
        auto content = eng::make<eng::Component>();
        u_view->add(content);
        setAutoClose(content);
    }
};

// A pop-up with one button that counts its taps.
class LockedView : public popBase {
  public:
    using viewBase::lockTouch;
    using viewBase::unlockTouch;
    int taps = 0;

  private:
    void onCreate() override {
        auto button = eng::make<eng::Component>();
        button->setSize(100, 100);
        button->onClick([this] { ++taps; });
        u_view->add(button);
    }
};

// Each instance is a function that builds a fresh screen, which is what the table holds. The
// parameter Control hides the class of the same name.
template <class Control, class View>
Screen make() {
    return screenOf<Model, Control, View>();
}

// The three differ from plain pop-ups by their options: the town remembers what was open over it,
// a hall covers what lies below, and a tutorial stays when the scene changes.
Screen town() { return screenOf<Model, Control, sceneBase>({.remembers = true}); }
Screen hall() { return screenOf<Model, Control, popBase>({.covers = true}); }
Screen tutorial() { return screenOf<Model, Control, LayerView<ui_const::Layer_GUIDE>>({.staysOpen = true}); }

// Control goes by the name of its screen, so "home", "map" and "widget" must keep theirs. "map"
// and "hall" are the same kind, but only the map listens for how much of it shows.
const std::vector<ScreenEntry> screens = {
    {"mainscene", town},
    {"loading", make<Control, popBase>},
    {"battle", make<Control, sceneBase>},
    {"a", make<Control, popBase>},
    {"b", make<Control, popBase>},
    {"box", [] { return screenOf<Box, Control, popBase>(); }},
    {"broken", make<Control, BrokenView>},
    {"farewell", make<Farewell, popBase>},
    {"locked", make<Control, LockedView>},
    {"home", make<Control, popBase>},
    {"map", hall},
    {"hall", hall},
    {"window", make<Control, WindowView>},
    {"widget", make<Hud, LayerView<ui_const::Layer_WIDGET>>},
    {"guide_pop", tutorial},
    {"new_open", make<Control, LayerView<ui_const::Layer_TOP>>},
    {"item_fly", make<Control, LayerView<ui_const::Layer_FLY>>},
};

// Every test starts in the town with nothing noted. The driver is a member and so exists before
// the constructor sets up the game, then the controller, then the first scene.
class FrameTest : public testing::Test {
  protected:
    FrameTest() {
        game_mgr.set(std::make_shared<Game>(allScreens()));
        rootController.set(std::make_shared<RootController>(screens));
        rootController->openView("mainscene");
        settle();
    }
    ~FrameTest() override {
        // A test that expects a fault has to take its report away itself; whatever is left over
        // fails here.
        EXPECT_THAT(driver.takeReports(), IsEmpty());
        waitingForData.clear();
        heard.clear();
    }

    // Lets the queued messages of opening run out and forgets them, so that a test sees only what
    // it causes itself.
    void settle() {
        driver.step(10);
        heard.clear();
    }
    void open(std::string_view name, Value params = {}) { rootController->openView(name, std::move(params)); }
    // Runs a function as if the named screen did it in its own handler. It is only queued, so
    // nothing happens before the driver takes a step.
    void inHandlerOf(std::string_view name, std::function<void()> act) {
        rootController->updateMsg("do"_k, Value::Function([act](const Value&) {
                                      act();
                                      return Value();
                                  }),
                                  name);
    }

    eng::Driver driver{runtimeOptions({.graphics = eng::Graphics::None})};
};

// The last argument sends a message past the queue: "now" is heard without a step and before two
// that were sent earlier.
TEST_F(FrameTest, HandlesOneQueuedMessageATickAndImmediateOnesAtOnce) {
    open("a");
    settle();
    rootController->updateMsg("first"_k, {}, "a");
    rootController->updateMsg("second"_k, {}, "a");
    rootController->updateMsg("now"_k, {}, "a", {}, true);
    EXPECT_THAT(heard, ElementsAre("a: now"));
    driver.step();
    EXPECT_THAT(heard, ElementsAre("a: now", "a: first"));
    driver.step();
    EXPECT_THAT(heard, ElementsAre("a: now", "a: first", "a: second"));
}

TEST_F(FrameTest, ATapWaitsForNoTickAndOfTicksOnlyTheNewestCounts) {
    open("a");
    settle();
    // Six ticks for two ids. Of each id only the last stays, so 3 and 2 are dropped and "tick 1"
    // comes twice. The tap was sent last, yet it is handled first and in the same step.
    for (int left : {3, 2, 1})
        for (int id : {7, 8}) rootController->announceState("tick"_k, left, id);
    rootController->updateMsg("tap"_k, {}, "a");
    driver.step();
    // Other screens hear the ticks too; only those of "a" matter here.
    std::erase_if(heard, [](const std::string& one) { return !one.starts_with("a: "); });
    EXPECT_THAT(heard, ElementsAre("a: tap", "a: tick 1", "a: tick 1"));
}

// Opening "a" again takes it out from below "b" and puts it on top, so the stack still holds one
// of it.
TEST_F(FrameTest, OpeningAgainReplacesAndASecondInstanceJoins) {
    open("a");
    open("b");
    open("a");
    EXPECT_THAT(rootController->popStack(), ElementsAre("b", "a"));

    // The last argument adds a second instance instead of replacing, and it gets the number 2. A
    // message without a number reaches both, one with 2 only the newer.
    rootController->openView("a", {}, {}, true);
    settle();
    rootController->updateMsg("both"_k, {}, "a");
    rootController->updateMsg("one"_k, {}, "a", 2);
    driver.step(3);
    EXPECT_THAT(heard, ElementsAre("a: both", "a: both", "a: one"));
    rootController->closeView("a", 1);
    EXPECT_TRUE(rootController->hasChild("a", 2));
    rootController->closeView("a");
    EXPECT_FALSE(rootController->hasChild("a"));

    // The second "second" replaces the one before it, so three calls leave two instances.
    for (const char* alias : {"first", "second", "second"}) rootController->openView("a", {}, alias);
    settle();
    rootController->updateMsg("all"_k, {}, "a");
    driver.step(2);
    EXPECT_THAT(heard, ElementsAre("a: all", "a: all")) << "one for each alias";
}

// Asks twice each for a pop-up and for a screen of a layer before the data is there. Both answers
// come in, yet only one of each may open.
TEST_F(FrameTest, AScreenAskedForTwiceWhileItsDataIsOnTheWayOpensOnce) {
    for (const char* name : {"a", "a", "new_open", "new_open"}) open(name, Value::map({{"late", true}}));
    for (auto& answer : waitingForData) answer();
    EXPECT_EQ(rootController->getRootWin(ui_const::Layer_TOP)->children().size(), 1u);
    heard.clear();
    rootController->updateMsg("hello"_k, {}, "a");
    driver.step(2);
    EXPECT_THAT(heard, ElementsAre("a: hello"));
}

TEST_F(FrameTest, AScreenOpensOnlyWhereItWasAskedFor) {
    const Value late = Value::map({{"late", true}});
    auto answer = [] {
        // The list is taken out first, because an answer may lead to new requests, which would
        // otherwise grow the vector during the loop.
        for (auto& one : std::exchange(waitingForData, {})) one();
    };
    open("home");
    // Opening from within a handler ties the new screen to that window. Once the window has gone,
    // the late answer opens nothing.
    inHandlerOf("home", [&] { rootController->find("home")->openView("a", late); });
    driver.wait(0.5);
    rootController->closeView("home");
    answer();
    EXPECT_FALSE(rootController->hasChild("a")) << "the window in which it was asked for has gone";

    open("home");
    inHandlerOf("home", [&] {
        // "paid" sets m_ordered in the model, and that lifts the tie: the screen comes although
        // its window has closed and another lies there.
        rootController->find("home")->openView("a", Value::map({{"late", true}, {"paid", true}}));
    });
    driver.wait(0.5);
    rootController->closeView("home");
    open("hall");
    answer();
    EXPECT_TRUE(rootController->hasChild("a")) << "what is paid for shows wherever the player is by then";
    rootController->cleanPopStack();

    open("home");
    // Here the window closes because it makes room, which must not count as the player going away.
    inHandlerOf("home", [&] { rootController->find("home")->replaceBy("a", late); });
    driver.wait(0.5);
    answer();
    EXPECT_TRUE(rootController->hasChild("a")) << "the window has made room for it";
    rootController->closeView("a");

    open("a", late);
    open("battle");
    answer();
    EXPECT_FALSE(rootController->hasChild("a")) << "another scene";

    open("mainscene");
    open("a", late);
    // Closing a screen that is still on its way calls it off. The same request later has to work
    // as usual.
    rootController->closeView("a");
    answer();
    EXPECT_FALSE(rootController->hasChild("a")) << "closed before it was there";
    open("a", late);
    answer();
    EXPECT_TRUE(rootController->hasChild("a"));
}

// The place is already in the stack, so what lies above it is closed instead of a second hall
// being opened.
TEST_F(FrameTest, AWayToAPlaceThatLiesBelowBringsItUp) {
    for (const char* name : {"hall", "map", "a"}) open(name);
    settle();
    rootController->find("a")->skipToView("hall");
    EXPECT_THAT(rootController->popStack(), ElementsAre("hall"));
}

// The screen ends while its own handler is still running and then opens anew. Exactly one "a" must
// be left, and it has to answer the close message like any other.
TEST_F(FrameTest, AScreenMayCloseItselfAndOthersInsideItsOwnHandler) {
    open("a");
    open("b");
    settle();
    inHandlerOf("a", [] {
        rootController->closeView("b");
        rootController->closeView("a");
        rootController->openView("a");
    });
    driver.step(3);
    EXPECT_THAT(rootController->popStack(), ElementsAre("a"));
    rootController->updateMsg(MSG_CLOSE, {}, "a");
    driver.step(2);
    EXPECT_THAT(rootController->popStack(), IsEmpty());
}

// The scene changes in the middle of closeView, from within onDestroy. The closing window must not
// be remembered for the town, whereas "a" above it is.
TEST_F(FrameTest, AScreenMayOpenAnotherSceneWhileItCloses) {
    open("farewell");
    open("a");
    rootController->closeView("farewell");
    EXPECT_EQ(rootController->getRootControl()->name(), "battle");
    EXPECT_THAT(rootController->popStack(), IsEmpty());
    open("mainscene");
    EXPECT_THAT(rootController->popStack(), ElementsAre("a"));
}

// After each closing the HUD hears the wish of the screen that is then on top: first the "rt" of
// "a", then nothing from the town. The closed screen ends before the HUD is told.
TEST_F(FrameTest, TellsTheHudWhichAreasTheTopScreenWants) {
    open("widget");
    open("a", Value::map({{"areas", Value::list({"rt"})}}));
    open("b");
    heard.clear();
    rootController->closeView("b");
    rootController->closeView("a");
    EXPECT_THAT(heard, ElementsAre("b: end", "widget: updateState rt", "a: end", "widget: updateState"));
}

// The name after the message is that of the screen that has come or gone: "a" stops the scrolling
// by opening and allows it again by closing.
TEST_F(FrameTest, LetsTheHomeScrollOnlyWhileItIsOnTop) {
    open("home");
    open("a");
    rootController->closeView("a");
    driver.step(5);
    EXPECT_THAT(
        heard, testing::IsSupersetOf({"home: openScroll home", "home: closeScroll a", "home: openScroll a"}));
}

// 0 means fully in view, 1 behind a grey background, 2 covered by another hall. The plain pop-up
// "a" stays open to the end and the last value is 0 nevertheless, so it doesn't count.
TEST_F(FrameTest, APlaceHearsHowMuchOfItShows) {
    open("map");
    open("a");
    open("window");
    open("hall");
    rootController->closeView("hall");
    rootController->closeView("window");
    std::erase_if(heard, [](const std::string& one) { return !one.starts_with("map: shows"); });
    // The same state may be announced several times in a row; only the changes are compared.
    heard.erase(std::unique(heard.begin(), heard.end()), heard.end());
    EXPECT_THAT(heard,
                ElementsAre("map: shows 0", "map: shows 1", "map: shows 2", "map: shows 1", "map: shows 0"));
}

// A change of scene closes the pop-up but not the screen on the guide layer. Its view must also
// still hang in that layer and be on the stage, not merely be known to the controller.
TEST_F(FrameTest, LayerScreensOutliveAChangeOfSceneAndStayVisible) {
    open("guide_pop");
    open("a");
    open("battle");
    settle();
    EXPECT_TRUE(rootController->hasChild("guide_pop"));
    EXPECT_FALSE(rootController->hasChild("a"));
    auto root = rootController->find("guide_pop")->viewOf()->getRootView();
    EXPECT_EQ(root->parent(), rootController->getRootWin(ui_const::Layer_GUIDE).get());
    EXPECT_TRUE(root->onStage());
}

TEST_F(FrameTest, AMessageReachesTheVeryLayerInstanceThatAsked) {
    rootController->openView("item_fly", {}, "first", true);
    rootController->openView("item_fly", {}, "second", true);
    settle();
    auto first = rootController->find("item_fly", "first");
    rootController->updateMsg(MSG_CLOSE, {}, "item_fly", "first");
    driver.step(2);
    EXPECT_EQ(rootController->find("item_fly", "first"), nullptr);
    EXPECT_NE(rootController->find("item_fly", "second"), nullptr);
}

// "a" is open twice and is left out, while the others return in the order in which they were
// opened. The second round shows that coming back doesn't use up or double the memory.
TEST_F(FrameTest, TheTownComesBackWithItsPopUpsInTheirOldOrder) {
    open("home");
    open("b");
    rootController->openView("a", {}, {}, true);
    rootController->openView("a", {}, {}, true);  // several at once are not remembered
    open("battle");
    EXPECT_THAT(rootController->popStack(), IsEmpty());
    open("mainscene");
    EXPECT_THAT(rootController->popStack(), ElementsAre("home", "b"));
    open("battle");
    open("mainscene");
    EXPECT_THAT(rootController->popStack(), ElementsAre("home", "b"));
}

// "a" is opened by a handler of the box and so depends on it. The box must be fetched again, so
// the stack is empty until its answer arrives.
TEST_F(FrameTest, WhatBelongsToAWindowComesBackAfterItOrNotAtAll) {
    auto answer = [] {
        for (auto& one : std::exchange(waitingForData, {})) one();
    };
    auto returnToTown = [&] {
        open("battle");
        open("mainscene");
        EXPECT_THAT(rootController->popStack(), IsEmpty());
    };
    open("box", Value::map({{"late", true}}));
    answer();
    inHandlerOf("box", [] { rootController->openView("a"); });
    driver.step(2);
    returnToTown();
    // The box comes first and brings "a" back above itself.
    answer();
    driver.step(2);
    EXPECT_THAT(rootController->popStack(), ElementsAre("box", "a"));

    returnToTown();
    // Without the answer the box never comes, and then "a" may not appear alone.
    waitingForData.clear();  // the player has given it up
    driver.step(2);
    EXPECT_THAT(rootController->popStack(), IsEmpty());
}

// Only the box is marked as outdated, so it alone ends and is built again, between its two
// neighbours.
TEST_F(FrameTest, WhatIsOutdatedComesAnewInItsPlace) {
    for (const char* window : {"a", "box", "b"}) open(window);
    settle();
    rootController->renewScreens();
    driver.step(2);
    EXPECT_THAT(rootController->popStack(), ElementsAre("a", "box", "b"));
    std::erase_if(heard, [](const std::string& one) { return !one.ends_with(": end"); });
    EXPECT_THAT(heard, ElementsAre("box: end"));
    const auto& windows = rootController->getRootWin(ui_const::Layer_NORMAL)->children();
    // The stack and the views in the layer are two separate orders. The last child is drawn on
    // top, so "b" must be last there as well.
    EXPECT_EQ(windows.back(), rootController->find("b")->viewOf()->getRootView());
}

// The box is waiting for new data when "b" opens. Its return must slip in below, although it is
// finished later.
TEST_F(FrameTest, WhatOpensWhileAnotherComesAnewStaysAboveIt) {
    open("box", Value::map({{"late", true}}));
    for (auto& one : std::exchange(waitingForData, {})) one();
    rootController->renewScreens();
    open("b");
    for (auto& one : std::exchange(waitingForData, {})) one();
    driver.step(2);
    EXPECT_THAT(rootController->popStack(), ElementsAre("box", "b"));
}

TEST_F(FrameTest, WhatClosesWhileAnotherComesAnewStaysClosed) {
    open("box", Value::map({{"late", true}}));
    for (auto& one : std::exchange(waitingForData, {})) one();
    open("b");
    rootController->renewScreens();
    // "b" was part of the order when the renewal began. The returning box must not bring it back.
    rootController->closeView("b");
    for (auto& one : std::exchange(waitingForData, {})) one();
    driver.step(2);
    EXPECT_THAT(rootController->popStack(), ElementsAre("box"));

    rootController->renewScreens();
    // Sent past the queue, so the box is told to close while its own renewal is still waiting. The
    // answer that follows must not open it again.
    rootController->updateMsg(MSG_CLOSE, {}, "box", {}, true);
    for (auto& one : std::exchange(waitingForData, {})) one();
    driver.step(2);
    EXPECT_THAT(rootController->popStack(), IsEmpty());
}

// "loading" is built exactly like "a", so its name alone keeps its closing from being announced.
TEST_F(FrameTest, ClosingAPopUpIsAnEventForAll) {
    std::vector<std::string> closed;
    event_mgr->addEventListener("popview_close",
                                [&](GameEvent& event) { closed.push_back(event.params.text()); });
    open("a");
    rootController->closeView("a");
    open("loading");
    rootController->closeView("loading");
    EXPECT_THAT(closed, ElementsAre("a"));
}

// After 2.5 seconds there were two calls of one whole second each; the remaining half waits for
// the next. Closing the screen ends the timer, so that half is never completed.
TEST_F(FrameTest, TimersCarryTheRestOverAndEndWithTheirScreen) {
    open("a");
    std::vector<double> calls;
    rootController->find("a")->setTimer(1, [&](double seconds) { calls.push_back(seconds); });
    driver.wait(2.5);
    EXPECT_THAT(calls, ElementsAre(1, 1));
    rootController->closeView("a");
    driver.wait(2);
    EXPECT_THAT(calls, ElementsAre(1, 1));
}

// The fault is caught around one handler, and the next message in the queue still arrives. Taking
// the reports here keeps the fixture's final check empty.
TEST_F(FrameTest, AFaultInAHandlerEndsThatHandlerOnly) {
    open("a");
    settle();
    inHandlerOf("a", [] { throw eng::Fault("broken handler"); });
    rootController->updateMsg("after"_k, {}, "a");
    driver.step(3);
    EXPECT_THAT(heard, ElementsAre("a: after"));
    EXPECT_THAT(driver.takeReports(), ElementsAre(testing::HasSubstr("broken handler")));
}

// One update reaches the scene first and then what lies over it, all within a single step.
TEST_F(FrameTest, UpdatesTheSceneAndAllItsPopUps) {
    open("a");
    settle();
    rootController->updateView();
    driver.step();
    EXPECT_THAT(heard, ElementsAre("mainscene: update", "a: update"));
}

TEST_F(FrameTest, ADoubleTapDoesNotCloseTheWindowThatItHasOpened) {
    const eng::Vec2 beside{700, 300};
    driver.tap(beside);
    open("window");
    // Falls on the spot of the first tap right after the window has opened, so it counts as part
    // of a double tap. The tap after the pause closes it.
    driver.tap(beside);
    driver.wait(0.5);
    EXPECT_TRUE(rootController->hasChild("window"));
    driver.tap(beside);
    driver.wait(0.1);
    EXPECT_FALSE(rootController->hasChild("window"));
}

// A locked view swallows the touch instead of passing it on, so the button counts nothing until it
// is unlocked.
TEST_F(FrameTest, ALockedViewTakesEveryTouchAndReactsToNone) {
    open("locked");
    auto view = std::dynamic_pointer_cast<LockedView>(rootController->find("locked")->viewOf());
    view->lockTouch();
    driver.tap({50, 50});
    EXPECT_EQ(view->taps, 0);
    view->unlockTouch();
    driver.tap({50, 50});
    EXPECT_EQ(view->taps, 1);
}

// The control ends, having never entered, and the view's onDestroy isn't called, as that line
// would be in heard. Nothing is left in the stack.
TEST_F(FrameTest, AScreenThatCannotBeBuiltDoesNotOpen) {
    open("broken");
    EXPECT_FALSE(rootController->hasChild("broken"));
    EXPECT_THAT(rootController->popStack(), IsEmpty());
    EXPECT_THAT(heard, ElementsAre("broken: end"));
    EXPECT_THAT(driver.takeReports(), ElementsAre(testing::HasSubstr("no such widget")));
}

TEST_F(FrameTest, TheOldScenesPicturesLeaveTheMemory) {
    const char* const picture = "res/map/images/map_01.jpg";
    // Belongs to the scene of the town, so it goes with it. The picture counts as kept while the
    // list of textures names it.
    rootController->uiRootScene()->add(eng::make<eng::Sprite>(picture));
    auto isKept = [&] {
        return std::ranges::any_of(eng::context().textures->list(),
                                   [&](const std::string& file) { return file.ends_with(picture); });
    };
    EXPECT_TRUE(isKept());
    open("battle");
    // The picture needn't go in the very moment of the change; the wait leaves time for that.
    driver.wait(0.5);
    EXPECT_FALSE(isKept());
}

}  // namespace
