/*
 * Checks how lists and trees build, reuse and place their rows and how they answer fingers and
 * wheels. ListStage builds one list from a string of attributes; a test then sets a count, scrolls
 * or touches the list through the driver, and looks at the rows that exist. Virtual lists keep
 * rows only for what is in view and near it, so tests compare the start of the titles or set upper
 * bounds instead of exact numbers. Layout that settles later needs a driver step before it is
 * read.
 */
#include <gtest/gtest.h>

#include "tests/ui/stage.h"

using namespace eng;

namespace {

// A list with rows of 100 x 50 that show their index.
struct ListStage : Stage {
    // The list stands at 100,100, so a touch at y 260 is 160 into it and meets row 3, as rows are
    // 50 high. A test that sets its own renderer must still set the title if it calls titles(),
    // and can no longer count on rendered.
    explicit ListStage(const std::string& attributes) {
        main = show("<list name='list' at='100,100' " + attributes +
                    "><row size='100x50'><controller name='selected' pages='2'/><text name='title'/>"
                    "<button name='more' at='80,0' size='20x50'/></row></list>");
        list = main->get<List>("list");
        list->onRender([this](int index, Component& row) {
            row.setTitle(index);
            ++rendered;
        });
    }
    // Also checks that each row shows the index it stands for, so a reused row that was not
    // rendered again fails here. Some tests call it for that alone and drop the result.
    std::string titles() {
        std::string all;
        list->eachRow([&](int index, Component& row) {
            EXPECT_EQ(row.get<Text>("title")->text(), std::to_string(index));
            all += std::to_string(index) + " ";
        });
        return all;
    }
    // Asks by position, because the rows that are built may begin before the first one in view.
    int first() const { return list->indexAt(list->worldPoint({1, -1})); }  // in view

    Ref<Component> main;
    Ref<List> list;
    int rendered = 0;
};

}  // namespace

TEST(List, BuildsOnlyTheRowsInViewAndUsesThemAgain) {
    ListStage stage("size='100x200' virtual='yes'");
    stage.list->setCount(10'000);
    // Four rows of 50 fill the height of 200; up to four more may be built around them.
    EXPECT_LE(stage.rendered, 8);
    // The first 8 characters are the four rows in view. Others built ahead of need are left out.
    EXPECT_EQ(stage.titles().substr(0, 8), "0 1 2 3 ");

    // Weak, so that the test does not keep the row alive. After the jump no row stands for index
    // 0, yet the object must still exist, kept for another use.
    std::weak_ptr<Component> first = stage.list->row(0);
    stage.rendered = 0;
    stage.list->scrollTo(5000, 0, List::Place::Start);
    EXPECT_LE(stage.rendered, 10);
    EXPECT_EQ(stage.first(), 5000);
    EXPECT_FALSE(stage.list->row(0));
    EXPECT_FALSE(first.expired());
    stage.titles();
    stage.list->scroll().toBottom();
    stage.driver().step(2);
    EXPECT_TRUE(stage.list->row(9999));
    stage.list->setCount(2);
    EXPECT_EQ(stage.titles(), "0 1 ");
    // Two rows are 100 high and fit into the view, so the list has to give up its place at the
    // bottom and go back to the start.
    EXPECT_EQ(stage.list->scroll().offset(), Vec2());
}

TEST(List, NoHandlerHearsOfRowsThatWentUntold) {
    ListStage stage("size='100x200' virtual='yes'");
    int rows = 100, last = 0;
    stage.list->onRender([&](int index, Component& row) {
        row.setTitle(index);
        last = std::max(last, index);
    });
    stage.list->onClickItem([&](int index, Component&) { last = std::max(last, index); });
    // The count is a function here, so the number of rows can change without the list being told.
    stage.list->setCount([&] { return rows; });
    EXPECT_EQ(stage.titles().substr(0, 8), "0 1 2 3 ");
    // Rows from the old count are still built. The tap at y 260 falls on row 3, which no longer
    // exists, and refresh(3) names it outright; neither may reach a handler.
    rows = 2;
    last = 0;
    stage.driver().tap({120, 260});
    stage.list->refresh(3);
    EXPECT_EQ(stage.titles(), "0 1 ");
    stage.list->scroll().toBottom();
    stage.driver().step(2);
    // Set to 0 when the rows went, so this is the highest index heard of since then. A call for
    // row 3 would have left 3.
    EXPECT_EQ(last, 1);
    EXPECT_EQ(stage.list->count(), 2);
}

TEST(List, OneInARowOfAnotherBuildsWhatTheOuterOneShows) {
    Stage stage;
    auto outer = stage
                     .show(R"(<list name="groups" size="100x200"><row size="100x50">
        <list name="inner" size="100x0" virtual="yes"><row size="100x50"/></list></row></list>)")
                     ->get<List>("groups");
    outer->onRender([](int, Component& row) {
        // The inner list takes the height of its whole content, 1000 rows of 50 or 50,000, and the
        // outer row grows to match. Its own size thus says nothing about what is visible; only the
        // outer view of 200 does.
        auto inner = row.get<List>("inner");
        inner->setCount(1000);
        inner->sizeToContent();
        row.setHeight(inner->height());
    });
    outer->setCount(2);
    // Gives the lists two steps to settle before it collects the indices of the rows that exist.
    const auto built = [&](int group) {
        stage.driver().step(2);
        std::vector<int> rows;
        outer->row(group)->get<List>("inner")->eachRow([&](int index, Component&) { rows.push_back(index); });
        return rows;
    };
    EXPECT_LE(built(0).size(), 8u);
    // The second group begins far below the view, so it may hold hardly any rows. After the jump
    // to the bottom the two groups change roles.
    EXPECT_LE(built(1).size(), 3u);
    outer->scroll().toBottom();
    // ASSERT, because back() on an empty vector further down is undefined.
    ASSERT_FALSE(built(1).empty());
    EXPECT_LE(built(1).size(), 8u);
    EXPECT_EQ(built(1).back(), 999);
    EXPECT_LE(built(0).size(), 3u);
}

TEST(List, ARowAsWideAsAGridHasALineToItself) {
    ListStage stage("size='320x400' lines='grid' perline='3'");
    stage.main->get<List>("list")->onRender([](int index, Component& row) {
        if (index == 2) row.setSize(320, 20);
    });
    stage.list->setCount(5);
    // Rows 0 and 1 share the first line. Row 2 is 320 wide and takes the next line alone, from y
    // 50 to 70, and rows 3 and 4 go on at y 70 from the left.
    EXPECT_EQ(stage.list->row(1)->frame(), (Rect{100, 0, 100, 50}));
    EXPECT_EQ(stage.list->row(2)->frame(), (Rect{0, 50, 320, 20}));
    EXPECT_EQ(stage.list->row(3)->frame(), (Rect{0, 70, 100, 50}));
    EXPECT_EQ(stage.list->row(4)->frame(), (Rect{100, 70, 100, 50}));
}

// What stands in the way of a finger on a list: rows with buttons, a drag, and rows that go meanwhile.
TEST(List, AFingerScrollsOrTaps) {
    ListStage stage("size='100x200' virtual='yes' selects='yes'");
    stage.list->setCount(100);
    std::string heard;
    stage.list->onClickItem([&](int index, Component&) { heard += "row" + std::to_string(index) + " "; });
    stage.driver().tap({120, 260});
    EXPECT_EQ(std::exchange(heard, ""), "row3 ");
    EXPECT_EQ(stage.list->selected(), 3);
    EXPECT_EQ(stage.list->row(3)->controller("selected").page(), 1);

    // The tap at 190,160 is 90,60 within the list: row 1, and inside the button that begins at x
    // 80. stop() keeps the click from the row's own handler, so only "more" is heard.
    stage.list->row(1)->get<Button>("more")->onClick([&](UiEvent& event) {
        heard += "more ";
        event.stop();
    });
    stage.driver().tap({190, 160});
    EXPECT_EQ(std::exchange(heard, ""), "more ");

    // From the button itself, far enough for its row to leave the list and serve another index.
    stage.driver().press({190, 160});
    for (int y = 150; y >= -400; y -= 10) stage.driver().move({190, static_cast<float>(y)});
    // The finger went from y 160 to -400, which is 560.
    EXPECT_NEAR(stage.list->scroll().offset().y, 560, 1);
    EXPECT_FALSE(stage.list->row(1));
    stage.driver().release();
    stage.driver().wait(3);
    // Neither the button nor any row may take the release for a tap, although the finger went down
    // on a button.
    EXPECT_EQ(heard, "");
    EXPECT_GT(stage.list->scroll().offset().y, 560);  // it coasts
    stage.titles();
    EXPECT_EQ(stage.list->selected(), 3);
    // The list is now well past row 3. The selection stays, but a row object that once showed it
    // must not look selected under another index.
    stage.list->eachRow([](int, Component& row) { EXPECT_EQ(row.controller("selected").page(), 0); });
}

// Each notch brings more, to the end and no further. Only then does what lies around the list move.
TEST(List, AWheelMovesTheInnermostThatCan) {
    ListStage stage("size='100x200'");
    stage.list->setCount(10);
    // Ten rows of 50 in a view of 200 leave a range of 300.
    const float end = stage.list->scroll().range().y;
    Driver& driver = stage.driver();
    driver.wheel({900, 600}, -1);  // beside it
    driver.wheel({120, 200}, -1);
    driver.wheel({120, 200}, -1);
    driver.wait(0.5);
    // Two notches of 100 each. The one made beside the list does not count.
    EXPECT_EQ(stage.list->scroll().offset().y, std::min(end, 200.f));
    for (int i = 0; i < 10; ++i) driver.wheel({120, 200}, -1);
    driver.wait(0.5);
    EXPECT_EQ(stage.list->scroll().offset().y, end);

    int around = 0;
    stage.list->parentWidget()->onWheel([&](Vec2 at, float notches) {
        EXPECT_EQ(at, (Vec2{120, 200}));
        around += static_cast<int>(notches);
    });
    driver.wheel({120, 200}, -1);
    driver.wheel({120, 200}, 1);
    driver.wait(0.5);
    // At the end the first notch passes to the parent, while the second can move the list back and
    // stays there. Had both or neither passed, the sum would be 0.
    EXPECT_EQ(around, -1);
    EXPECT_LT(stage.list->scroll().offset().y, end);
}

TEST(List, LinesUpRows) {
    struct Case {
        const char* attributes;
        int row;
        Vec2 place;
        Size content;
    };
    // Place is that of the tested row, content that of all 7. With gap 5, row 3 is at 3 x 55 = 165
    // and the content is 7 x 50 + 6 x 5 = 380. In the grid 330 wide, three columns fit (3 x 100 +
    // 2 x 10 = 320), so row 4 is in the second column of the second line. With align 0.5, row 6 is
    // alone in its line and centred at (330 - 100) / 2 = 115.
    const Case cases[] = {
        {"size='100x200' gap='5'", 3, {0, 165}, {100, 380}},
        {"size='100x200' lines='row' gap='5'", 3, {315, 0}, {730, 50}},
        {"size='330x200' lines='grid' gap='10,20'", 4, {110, 70}, {320, 190}},
        {"size='330x200' lines='grid' perline='2' padding='7,3'", 3, {107, 53}, {214, 206}},
        {"size='330x200' lines='grid' gap='10,20' align='0.5,0'", 6, {115, 140}, {320, 190}},
        {"size='330x110' lines='griddown' gap='10,10'", 3, {110, 60}, {430, 110}},
    };
    for (const Case& one : cases) {
        ListStage stage(one.attributes);
        stage.list->setCount(7);
        // Read before sizeToContent, which changes the size that the lines were broken by.
        EXPECT_EQ(stage.list->row(one.row)->frame(), (Rect{one.place.x, one.place.y, 100, 50}))
            << one.attributes;
        stage.list->sizeToContent();
        // Lists that grow sideways are compared by width, the others by height.
        bool across = std::string(one.attributes).find("row") != std::string::npos ||
                      std::string(one.attributes).find("down") != std::string::npos;
        EXPECT_EQ(across ? stage.list->width() : stage.list->height(),
                  across ? one.content.width : one.content.height)
            << one.attributes;
    }
}

TEST(List, RowsOfManyKindsAndHeights) {
    for (const char* attributes : {"size='100x200'", "size='100x200' virtual='yes'"}) {
        ListStage stage(attributes);
        stage.package(
            "Kinds",
            "<package><component name='head' size='100x30'><text name='title'/></component></package>");
        // Each tenth row, beginning with 0, is a head 30 high; the others are the usual 50.
        stage.list->onRowKind(
            [](int index) { return index % 10 == 0 ? "ui://Kinds/head" : "ui://Test/Main.list"; });
        stage.list->onRender([](int index, Component& row) {
            row.setTitle(index);
            if (index % 10 == 2) row.setHeight(90);  // the next use begins in its own height again
        });
        stage.list->setCount(100);
        // To the end and back, so that rows are used again for other indices and heights before
        // they are measured.
        stage.list->scrollTo(99, 0, List::Place::Nearest);
        stage.driver().step();
        stage.list->scrollTo(0);
        stage.driver().step();
        EXPECT_EQ(stage.list->row(1)->frame(), (Rect{0, 30, 100, 50})) << attributes;
        // 30 for the head, 50 for row 1 and 90 for row 2 make 170.
        EXPECT_EQ(stage.list->row(3)->frame(), (Rect{0, 170, 100, 50})) << attributes;
        stage.titles();

        // A row that grows later moves those behind it.
        stage.list->row(1)->setHeight(60);
        stage.driver().step();
        // Row 1 grew from 50 to 60, so row 3 moves from 170 to 180.
        EXPECT_EQ(stage.list->row(3)->y(), 180) << attributes;
    }
}

TEST(List, KeepsItsPlaceWhenRowsAboveAreLonger) {
    ListStage stage("size='100x200' virtual='yes'");
    stage.list->onRender([](int index, Component& row) {
        row.setTitle(index);
        if (index % 3 == 0) row.setHeight(120);
    });
    stage.list->setCount(100);
    // The jump leaves rows above unbuilt. That each third one is 120 high instead of 50 comes out
    // only as the finger brings them in, and the list has to make up for the difference without
    // moving what is in view.
    stage.list->scrollTo(60, 0, List::Place::Start);
    stage.driver().step();
    // Slowly down with the finger: each row moves with it and never jumps.
    stage.driver().press({150, 120});
    for (int y = 120; y < 1500; y += 10) {
        int index = stage.first() + 1;
        float before = stage.list->row(index)->screenFrame().y;
        stage.driver().move({150, static_cast<float>(y)});
        // The first moves are left out: the one to y 120, for instance, goes to where the finger
        // already is and moves nothing.
        if (y > 140) ASSERT_NEAR(stage.list->row(index)->screenFrame().y, before + 10, 0.1) << y;
    }
    stage.driver().release();
}

TEST(List, RowsMayBeAsWideAsTheList) {
    ListStage stage("size='300x200' stretch='yes' padding='10,0'");
    stage.list->setCount(3);
    // Width 300 less the padding of 10 on both sides is 280; at 400 it is 380. The change of width
    // takes effect without a new count or a step.
    EXPECT_EQ(stage.list->row(2)->frame(), (Rect{10, 100, 280, 50}));
    stage.list->setWidth(400);
    EXPECT_EQ(stage.list->row(2)->frame(), (Rect{10, 100, 380, 50}));
}

TEST(List, ARendererMayChangeTheListItself) {
    ListStage stage("size='100x200'");
    stage.list->onRender([&](int index, Component& row) {
        row.setTitle(index);
        // Lowers the count while setCount(5) is still building rows. The smaller count has to win,
        // with no rows left over and nothing reported.
        if (index == 3) stage.list->setCount(2);
    });
    stage.list->setCount(5);
    stage.driver().step();
    EXPECT_EQ(stage.titles(), "0 1 ");
    EXPECT_EQ(stage.reports(), "");
}

TEST(Tree, FoldersOpenAndAreFilledThen) {
    Stage stage;
    auto main = stage.show("<tree name='tree' size='200x400'/>",
                           "<component name='row' size='200x40'><text name='title'/></component>");
    auto tree = main->get<Tree>("tree");
    tree->setRows("ui://Test/row", "ui://Test/row");
    int filled = 0;
    // Fills a folder when it is opened: folder 1 gets leaf 10 and folder 11, and folder 11 in turn
    // gets 110 and 111.
    tree->onFill([&](Tree::Item& folder) {
        ++filled;
        folder.items = {Tree::leaf(folder.tag * 10), Tree::folder(folder.tag * 10 + 1)};
    });
    tree->onRenderItem([](const Tree::ItemRef& item, Component& row) { row.setTitle(item->tag); });
    auto tags = [&] {
        std::string all;
        tree->eachRow([&](int, Component& row) { all += row.get<Text>("title")->text() + " "; });
        return all;
    };
    tree->setItems({Tree::folder(1), Tree::folder(2)});
    EXPECT_EQ(tags(), "1 2 ");
    stage.tap(*tree->row(0));
    EXPECT_EQ(tags(), "1 10 11 2 ");
    stage.tap(*tree->row(2));
    EXPECT_EQ(tags(), "1 10 11 110 111 2 ");
    // Closed and opened again, folder 1 shows its contents as they were, with folder 11 still
    // open. Both were filled once and folder 2 never, hence 2.
    stage.tap(*tree->row(0));
    stage.tap(*tree->row(0));
    EXPECT_EQ(tags(), "1 10 11 110 111 2 ");
    EXPECT_EQ(filled, 2);
}
