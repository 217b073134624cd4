/*
 * Feeds XML packages to the package loader and checks the widgets, controllers and transitions
 * built from them. Each test starts a Stage, which writes the XML into a temporary folder and
 * holds the package; its show also puts the component Main on the screen. Faults come back as text
 * from stage.reports(), which takes the waiting reports away, so a later call tells only what came
 * in between. Places and sizes are reckoned from a Main of 1334x750.
 */
#include <gmock/gmock.h>

#include "engine/draw/pixels.h"
#include "engine/store/files.h"
#include "engine/ui/image.h"
#include "tests/ui/stage.h"

using namespace eng;
using testing::HasSubstr;

TEST(Package, FaultsAreToldWithFileAndLineAndTheRestWorks) {
    Stage stage;
    auto main = stage.show(R"(
        <text name="good" at="10,20" text="hello"/>
        <text name="bad" at="ten" colour="#fff"/>
        <banana/>
        <image src="Other/picture"/>
        <component src="missing"/>
        <input max="nan" at="1e30,0"/>
        <text name="page" show="c1:4"/>
        <transition name="t0"><move on="nobody" keys="0: 0,0"/></transition>)",
                           "<style/>");
    // Kept in a string, because a second call would no longer give these reports.
    std::string reports = stage.reports();
    for (const char* told : {
             "ui/Test/package.xml:3: <text bad> at=\"ten\" is no pair",
             "ui/Test/package.xml:3: <text bad> colour=\"#fff\" is no attribute",
             "ui/Test/package.xml:4: <banana> is no kind of element",
             "picture \"ui://Other/picture\" is wanted, but its package is not loaded",
             "component \"missing\" of package \"Test\" does not exist",
             "<input> max=\"nan\" is no number",
             "<input> at=\"1e30,0\" is no pair",
             "<text page> show=\"c1:4\" names no page",
             "<move> on=\"nobody\" is no child",
             "<style> has no name",
         })
        EXPECT_THAT(reports, HasSubstr(told));
    EXPECT_EQ(main->get<Text>("good")->text(), "hello");
    EXPECT_EQ(main->get<Text>("good")->y(), 20);
}

TEST(Package, BrokenOnesAreNotLoaded) {
    Stage stage;
    stage.package("Broken", "<package>\n<component name='Main'>\n</package>");
    EXPECT_THAT(stage.reports(), HasSubstr("ui/Broken/package.xml:3: "));
    // A package that is not there is told twice: by the false result and by a report with its
    // path.
    EXPECT_FALSE(context().packages->hold("ui/Absent"));
    EXPECT_THAT(stage.reports(), HasSubstr("ui/Absent/package.xml"));
    // Even for a package that failed to load, create gives a component and not null.
    EXPECT_TRUE(context().packages->create("Broken", "Main"));

    // 20,000 groups in one another are well-formed XML, so only a limit on depth can turn them
    // away.
    std::string deep = "<package><component name='A'>";
    for (int i = 0; i < 20'000; ++i) deep += "<group>";
    for (int i = 0; i < 20'000; ++i) deep += "</group>";
    stage.package("Deep", deep + "</component></package>");
    EXPECT_THAT(stage.reports(), HasSubstr("ui/Deep/package.xml: elements are nested too deep"));

    // Each of A0 to A8 holds ten of the next, so A0 would need 10 to the 9th copies of A9. Nothing
    // here holds itself and the nesting is only ten deep, so neither of those checks would stop
    // it; a count of what is built has to.
    std::string many = "<package><component name='A9'/>";
    for (int i = 0; i < 9; ++i) {
        many += "<component name='A" + std::to_string(i) + "'>";
        for (int held = 0; held < 10; ++held) many += "<component src='A" + std::to_string(i + 1) + "'/>";
        many += "</component>";
    }
    stage.package("Many", many + "</package>");
    context().packages->create("Many", "A0");
    EXPECT_THAT(stage.reports(), HasSubstr("is one of too many"));

    // The shortest loop: building A needs an A, which would go on without end.
    stage.package("Loop", "<package><component name='A'><component src='A'/></component></package>");
    context().packages->create("Loop", "A");
    EXPECT_THAT(stage.reports(), HasSubstr("holds itself"));
}

// A failed create must leave nothing behind. Thirty failures in a row would add up whatever a
// single one forgot to set back, and the last create would then fail too.
TEST(Package, BuildsOnAfterManyFaults) {
    Stage stage;
    stage.package("Test",
                  "<package><component name='Main'><text name='a' text='@word'/></component></package>");
    // The text "@word" is looked up through this function, and a Fault thrown in it goes through
    // create to the caller.
    context().packages->setTexts([](std::string_view) -> Markup { throw Fault("no texts"); });
    for (int i = 0; i < 30; ++i) EXPECT_THROW(context().packages->create("Test", "Main"), Fault);
    // The function gets the key without its "@", so giving the key back makes the text "word".
    context().packages->setTexts([](std::string_view key) { return Markup(key); });
    EXPECT_EQ(context().packages->create("Test", "Main")->get<Text>("a")->text(), "word");
}

TEST(Package, StaysWhileItIsHeld) {
    Stage stage;
    auto main = stage.show("<text name='a'/>");
    UiPackages& packages = *context().packages;
    // show has already held the package once, so this is the second hold. Holds are counted: the
    // first release leaves one, and only the second lets the package go.
    packages.hold("ui/Test");
    packages.release("ui/Test");
    EXPECT_TRUE(packages.hasItem("ui://Test/Main"));
    packages.release("ui/Test");
    EXPECT_FALSE(packages.hasItem("ui://Test/Main"));
    // A component that was built earlier outlives its package and can still be changed.
    main->get<Text>("a")->setText("still here");
}

TEST(Package, PicturesAreReadAnewAfterAnUpdate) {
    Stage stage;
    // This makes the folder ui/Test, which the pictures are written into, and holds the package
    // that they are asked from.
    stage.show("");
    Files& files = *context().files;
    // Writes a square picture over the last one and asks for it by the same address. The package
    // text doesn't list "a", so it is found by its file. changed() must come between writing and
    // asking, as it tells that files known so far may be different now.
    auto widthAfter = [&](int side) {
        const Pixels pixels{side, side, std::vector<Color>(static_cast<std::size_t>(side * side))};
        if (!writePng(pixels, files.writable().path() + "ui/Test/a.png")) throw Fault("no picture");
        files.changed();
        return context().packages->image("ui://Test/a")->image->size.width;
    };
    EXPECT_EQ(widthAfter(10), 10);
    EXPECT_EQ(widthAfter(20), 20);
}

TEST(Component, GivesAStandInForAChildThatIsNotThere) {
    Stage stage;
    auto main = stage.show(
        R"(<component name="inner"><text name="title"/></component><group><text name="deep"/></group>)");
    // A path leads through components by name, but a group adds no step to it: "deep" is found
    // directly below Main.
    EXPECT_TRUE(main->find<Text>("inner/title"));
    EXPECT_TRUE(main->find<Text>("deep"));
    EXPECT_FALSE(main->find<Button>("inner/title"));

    auto button = main->get<Button>("inner/title");
    button->onClick([] {});
    EXPECT_EQ(button, main->get<Button>("inner/title"));
    EXPECT_THAT(stage.reports(),
                HasSubstr("package \"Test\", component \"Main\", child \"inner/title\": a Button is "
                          "wanted, but it is a Text"));
    // What is missing below a missing child is no news.
    main->get<Component>("nobody")->get<List>("list")->setCount(0);
    EXPECT_THAT(stage.reports(), HasSubstr("child \"nobody\": a Component is wanted, but there is none"));
    main->controller("none").select(3);
    bool ended = false;
    // A transition that isn't there ends at once, without a step of the driver, so code that waits
    // for its end is not left hanging.
    main->transition("none").play([&] { ended = true; });
    EXPECT_TRUE(ended);
    EXPECT_EQ(stage.reports(), "");
}

TEST(Component, PagesChangeWhatShowsAndTakeItBack) {
    Stage stage;
    auto main = stage.show(R"(
        <controller name="c1" pages="empty,list,locked"/>
        <controller name="c2" pages="2"/>
        <text name="label" at="10,10" size="100x30" text="base" color="#ffffff" keep="right" show="c1:0,2 c2:0">
            <when page="c1:locked" at="40,15" text="locked" color="#ff0000"/>
        </text>)");
    auto label = main->get<Text>("label");
    Controller& pages = main->controller("c1");

    // Page "locked" is number 2, which "c1:0,2" lets show, and its <when> replaces text, colour
    // and place.
    pages.select("locked");
    EXPECT_EQ(label->text(), "locked");
    EXPECT_EQ(label->color(), (Color{255, 0, 0, 255}));
    EXPECT_EQ(label->x(), 40);
    // Main grows by 100 from 1334, and keep="right" moves the label by as much: 40 becomes 140 on
    // this page, and 10 becomes 110 on page 0.
    main->setWidth(1434);  // a wider screen moves every page's place
    EXPECT_EQ(label->x(), 140);
    pages.select(0);
    EXPECT_EQ(label->text(), "base");
    EXPECT_EQ(label->x(), 110);

    label->setVisible(false);  // stays what code wants, whatever the pages say
    // Page 1 hides the label and page 0 would show it again, but the wish of the code still
    // counts.
    pages.select(1);
    pages.select(0);
    EXPECT_FALSE(label->visible());
    label->setVisible(true);
    EXPECT_TRUE(label->visible());
    // Both conditions must hold: c1 is on page 0, but c2 has left its page 0.
    main->controller("c2").select(1);
    EXPECT_FALSE(label->visible());
}

TEST(Component, ChildrenKeepTheirDistances) {
    Stage stage;
    auto main = stage.show(R"(
        <rectangle name="fill" at="10,10" size="1314x730" keep="fill"/>
        <rectangle name="middle" at="600,0" size="134x10" keep="center"/>
        <rectangle name="corner" at="1234,650" size="100x100" keep="right bottom"/>
        <group name="AdaptAuxR" at="1334,0" size="0x0" keep="right"/>
        <rectangle name="side" at="1200,5" size="10x10" with="AdaptAuxR"/>)");
    // 300 wider and 100 higher. "fill" grows by both, "middle" moves by half of 300, from 600 to
    // 750, and "corner" moves by both.
    main->setSize(1634, 850);
    EXPECT_EQ(main->get<Rectangle>("fill")->frame(), (Rect{10, 10, 1614, 830}));
    EXPECT_EQ(main->get<Rectangle>("middle")->x(), 750);
    EXPECT_EQ(main->get<Rectangle>("corner")->frame(), (Rect{1534, 750, 100, 100}));
    main->get<Group>("AdaptAuxR")->setX(1600);  // the safe area ends there
    // "side" keeps its distance of 1334 - 1200 = 134 from the group: 1600 - 134 = 1466.
    EXPECT_EQ(main->get<Rectangle>("side")->x(), 1466);
}

TEST(Transition, MovesChildrenAndEnds) {
    Stage stage;
    auto main = stage.show(R"(
        <rectangle name="box" at="100,100" size="10x10"/>
        <transition name="t0">
            <move on="box" keys="0: 0,-100; 0.5: 0,0"/>
            <fade on="box" keys="0: 0; 0.25: 1"/>
            <at on="" keys="0: 0,0; 1: 50,60 finish"/>
            <event at="0.5" name="half"/>
        </transition>)");
    auto box = main->get<Rectangle>("box");
    Transition& t0 = main->transition("t0");
    std::string heard;
    t0.onEvent([&](const std::string& name) { heard += name; });
    // Replaces the key labelled "finish", so Main ends at 70,80 and not at 50,60.
    t0.setValue("finish", {70, 80});
    t0.play([&] { heard += " end"; });
    // play sets the first keys at once, before any step: opacity 0, and 100 - 100 = 0 for the
    // place.
    EXPECT_EQ(box->opacity(), 0);
    EXPECT_EQ(box->screenFrame().y, 0);
    stage.driver().wait(0.25);
    // Half of the 0.5 seconds has passed, so the offset is -50 and the box stands at 50. Main is
    // moving too, hence its y is added.
    EXPECT_NEAR(box->screenFrame().y, 50 + main->y(), 0.5);
    EXPECT_EQ(box->y(), 100);  // its own place is not lost
    // 1.05 seconds in all, just past the last key at 1.
    stage.driver().wait(0.8);
    EXPECT_EQ(heard, "half end");
    EXPECT_EQ(main->x(), 70);
    t0.playBackwards();
    stage.driver().wait(2);
    // Backwards it ends on the first keys: the box 100 above its place, and Main at 0 again.
    EXPECT_EQ(box->screenFrame().y, 0);
}
