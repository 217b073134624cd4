/*
 * Plays fingers on the fixture's scene and compares what listeners hear, in order; the last test
 * drags a scroll view. Each square writes its name and the event into heard, and take() hands that
 * list over and empties it. onNext hangs an action on one such entry, which lets a test change the
 * tree from inside a handler.
 */
#include "engine/scene/shapes.h"
#include "engine/ui/scroll_view.h"
#include "tests/scene/stage.h"

using namespace eng;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A square of 100 points that writes down what it hears of touches inside it.
class Touched : public Stage {
  protected:
    Ref<Node> square(const std::string& name, Vec2 position, Claim claim, const Ref<Node>& parent,
                     int order = 0) {
        auto node = make<Node>();
        node->setSize({100, 100});
        node->setPosition(position);
        // The listener gets a plain pointer: it belongs to the node, and a Ref in it would keep
        // the node alive.
        node->setTouchListener(listener(name, claim, node.get()));
        parent->add(node, order);
        return node;
    }
    TouchListener listener(const std::string& name, Claim claim, Node* inside = nullptr) {
        auto write = [this, name](const char* what) {
            return [this, name, what](const Touch&) {
                heard.push_back(name + what);
                // Taken out of the map before it runs, so it runs once even if it throws.
                if (auto action = std::exchange(onNext[name + what], {})) action();
            };
        };
        TouchListener made{{}, write(" moved"), write(" ended"), write(" cancelled")};
        made.began = [=](const Touch& touch) {
            // A touch outside is not even written down. Inside, began is written also where the
            // claim is None.
            if (inside && !inside->hit(touch.point)) return Claim::None;
            write(" began")(touch);
            return claim;
        };
        return made;
    }
    std::vector<std::string> take() { return std::exchange(heard, {}); }

    std::vector<std::string> heard;
    std::map<std::string, std::function<void()>> onNext;
    // 750 - 700 = 50, so this is (50, 50) in the scene, inside each square placed at {0, 0}.
    static constexpr Vec2 inAll{50, 700};  // a screen point
};

}  // namespace

TEST_F(Touched, AreAskedFromFrontToBackUntilOneSwallows) {
    auto parent = square("parent", {0, 0}, Claim::Swallow, scene);
    square("below", {0, 0}, Claim::Follow, parent, -1);
    square("child", {0, 0}, Claim::Follow, parent);
    square("front child", {0, 0}, Claim::None, parent, 5);
    square("aside", {100, 0}, Claim::Swallow, scene, 9);
    director().touches().listen(-1, listener("first", Claim::Follow));
    director().touches().listen(1, listener("last", Claim::Follow));

    driver.tap(inAll);
    // Listeners with a negative number are asked before the scene, those with a positive one after
    // it. "front child" claims nothing and hears no end. "parent" swallows, so "below", which lies
    // behind it, and "last" are not asked.
    EXPECT_THAT(take(), ElementsAre("first began", "front child began", "child began", "parent began",
                                    "first ended", "child ended", "parent ended"));

    // Takes the children out as well, so nobody swallows and "last" gets its turn.
    parent->setTouchable(false);
    driver.tap(inAll);
    EXPECT_THAT(take(), ElementsAre("first began", "last began", "first ended", "last ended"));
}

TEST_F(Touched, DoNotReachWhatIsClippedAway) {
    auto clip = put<ClipNode>({0, 0}, Size{60, 60});
    square("clipped", {0, 0}, Claim::Swallow, clip);
    // (80, 50) lies in the square of 100 but outside the clip of 60.
    driver.tap({80, 700});
    EXPECT_THAT(take(), IsEmpty());
    driver.tap({40, 700});
    EXPECT_THAT(take(), ElementsAre("clipped began", "clipped ended"));
}

// Whatever a handler does to the tree, each claimer hears one end, and one that was disposed of nothing more.
TEST_F(Touched, EndOnceWhateverHandlersDo) {
    // when names the entry that triggers does, and then is all that is heard from press to
    // release.
    struct Case {
        const char* when;
        std::function<void(Node& a, Node& b)> does;
        std::vector<std::string> then;
    };
    auto newScene = [](Node&, Node&) { context().director->replaceScene(make<Node>()); };
    const std::vector<std::string> calm{"a began", "b began", "a moved", "b moved", "a ended", "b ended"};
    // A disposed node hears nothing more, even if it claims the touch afterwards; one that is
    // merely removed hears "cancelled" in place of "ended". takeOver leaves the touch to a and
    // cancels it for b. With a new scene the entries stop where they are.
    const Case cases[] = {
        {"a began", [](Node& a, Node&) { a.dispose(); }, {"a began", "b began", "b moved", "b ended"}},
        {"a moved",
         [](Node& a, Node&) { a.dispose(); },
         {"a began", "b began", "a moved", "b moved", "b ended"}},
        {"a ended", [](Node& a, Node&) { a.dispose(); }, calm},
        {"a moved",
         [](Node&, Node& b) { b.removeFromParent(); },
         {"a began", "b began", "a moved", "b moved", "b cancelled", "a ended"}},
        {"a ended",
         [](Node&, Node& b) { b.removeFromParent(); },
         {"a began", "b began", "a moved", "b moved", "a ended", "b cancelled"}},
        {"a moved",
         [](Node&, Node&) { context().director->touches().cancelAll(); },
         {"a began", "b began", "a moved", "a cancelled", "b cancelled"}},
        {"a began",
         [](Node&, Node&) { context().director->touches().cancelAll(); },
         {"a began", "b began", "a cancelled", "b cancelled"}},
        {"a moved",
         [](Node& a, Node&) { context().director->touches().takeOver(0, a.shared_from_this()); },
         {"a began", "b began", "a moved", "b cancelled", "a ended"}},
        {"a moved", newScene, {"a began", "b began", "a moved"}},
    };
    for (const Case& each : cases) {
        director().replaceScene(scene = make<Node>());
        // b is added first, so a lies in front and hears each event before it.
        auto b = square("b", {0, 0}, Claim::Follow, scene), a = square("a", {0, 0}, Claim::Follow, scene);
        onNext[each.when] = [&] { each.does(*a, *b); };
        driver.press(inAll);
        driver.move(inAll);
        driver.release();
        EXPECT_EQ(take(), each.then) << each.when;
    }
}

TEST_F(Touched, GoOnAfterAFaultInAHandler) {
    square("b", {0, 0}, Claim::Follow, scene);
    square("a", {0, 0}, Claim::Follow, scene);
    // The fault is reported, and b still hears its end.
    onNext["a ended"] = [] { throw Fault("on purpose"); };
    driver.tap(inAll);
    EXPECT_THAT(take(), ElementsAre("a began", "b began", "a ended", "b ended"));
    EXPECT_THAT(driver.takeReports(), ElementsAre(testing::HasSubstr("touch: on purpose")));
}

// Scenes come and go by the thousand in a long evening.
TEST_F(Touched, AndResizesForgetThoseWhoHaveLeft) {
    Director& director = *context().director;
    std::weak_ptr<int> ofTouch, ofResize;
    // After the call only the handlers hold the two numbers, so the weak pointers expire as soon
    // as the director lets go of the handlers.
    auto listen = [&](const Life& life) {
        auto touch = std::make_shared<int>(), resize = std::make_shared<int>();
        ofTouch = touch;
        ofResize = resize;
        director.touches().listen(0, {.began = [touch](const Touch&) { return Claim::None; }}, life.alive());
        director.onResize([resize] {}, life.alive());
    };
    listen(Life());
    // Copied, because the next listen overwrites both. By the end of that call the handlers whose
    // Life has ended must be gone.
    const std::weak_ptr<int> formerTouch = ofTouch, formerResize = ofResize;
    const Life life;
    listen(life);
    EXPECT_TRUE(formerTouch.expired());
    EXPECT_TRUE(formerResize.expired());
    EXPECT_FALSE(ofTouch.expired() || ofResize.expired());
}

TEST_F(Touched, DragAScrollViewWithInertiaAndReportEveryMove) {
    auto view = put<ScrollView>({0, 0}, Size{1334, 750}, ScrollView::Direction::Horizontal);
    view->setContentSize({2874, 750});
    int moves = 0;
    view->onMove([&] { ++moves; });

    driver.drag({900, 300}, {895, 300});
    EXPECT_EQ(view->offset().x, 0) << "a trembling finger does not drag";
    // Pulls 200 to the left within 0.1 s; inertia carries the offset past 200. The 200 upwards
    // count for nothing, as the view scrolls sideways.
    driver.drag({900, 300}, {700, 100}, 0.1);
    EXPECT_GT(view->offset().x, 200) << "goes on by itself";
    EXPECT_EQ(view->offset().y, 0);
    EXPECT_TRUE(driver.until([&] { return !view->moving(); }, 3));
    EXPECT_GT(moves, 10);

    view->scrollToPercent({100, 0}, 0.3f);
    driver.wait(0.3);
    // The content is 2874 wide and the view 1334, so the end is at 1540.
    EXPECT_EQ(view->offset(), (Vec2{1540, 0}));
    driver.drag({700, 300}, {500, 300});
    driver.wait(0.5);
    EXPECT_EQ(view->offset(), (Vec2{1540, 0})) << "comes back from beyond the end";

    view->setDraggable(false);
    driver.drag({300, 300}, {700, 300});
    EXPECT_EQ(view->offset(), (Vec2{1540, 0}));
}
