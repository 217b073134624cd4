/*
 * Checks where lines break, how large text comes out, where runs and boxes are placed, and how
 * bitmap fonts are read. No graphics are needed: linesOf turns a layout back into strings, and
 * labels are compared by their size in points.
 */
#include "engine/draw/text.h"

#include "engine/base/text.h"
#include "engine/scene/label.h"
#include "tests/scene/stage.h"

using namespace eng;
using testing::ElementsAre;

namespace {

std::vector<std::string> linesOf(const std::string& text, float width) {
    TextLayout layout(text, {.size = 20}, {.width = width});
    std::vector<std::string> lines;
    for (const TextLayout::Line& line : layout.lines()) {
        // first and last count characters, not bytes, and the size of firstCharacters turns a
        // count into bytes. In "道友请留步" the second line starts at character 3, which is byte 9.
        std::string_view from = std::string_view(text).substr(firstCharacters(text, line.first).size());
        lines.emplace_back(firstCharacters(from, line.last - line.first));
    }
    return lines;
}

}  // namespace

using Texts = Stage;

// A Chinese character is as wide as its size.
TEST_F(Texts, BreakWhereReadersExpectIt) {
    EXPECT_THAT(linesOf("道友请留步", 60), ElementsAre("道友请", "留步"));
    // Three characters would fit, but a full stop may not begin a line, so 请 goes down with it. In
    // the next case an opening bracket may not end one.
    EXPECT_THAT(linesOf("道友请。留步", 60), ElementsAre("道友", "请。留", "步"));
    EXPECT_THAT(linesOf("道友《请留》", 60), ElementsAre("道友", "《请", "留》"));
    EXPECT_THAT(linesOf("one two three", 75), ElementsAre("one two ", "three"));
    EXPECT_THAT(linesOf("升级level", 70), ElementsAre("升级", "level"));
    EXPECT_THAT(linesOf("unbreakable", 50).size(), testing::Gt(1u));
    // Too narrow for even one character, so each line takes one anyway.
    EXPECT_THAT(linesOf("藏经阁", 10), ElementsAre("藏", "经", "阁"));
    // Width 0 sets no limit, and a final line feed opens an empty last line.
    EXPECT_THAT(linesOf("a\n\nb\n", 0), ElementsAre("a\n", "\n", "b\n", ""));
    EXPECT_THAT(linesOf("", 50), ElementsAre(""));
    // Five would fit and leave 宙 alone, so 宇 goes down too.
    EXPECT_THAT(linesOf("天地玄黄宇宙", 100), ElementsAre("天地玄黄", "宇宙")) << "no character stands alone";
    EXPECT_THAT(linesOf("天地玄黄宇宙。", 100), ElementsAre("天地玄黄", "宇宙。"));
}

TEST_F(Texts, AreMeasuredAlikeWithAndWithoutAWindow) {
    Label label("灵石 3,500", 24);
    EXPECT_NEAR(label.size().width, 24 * 2 + 24 * 2.7, 3);  // the digits are half as wide
    EXPECT_NEAR(label.size().height, 24 * 1.17, 3);
    Size before = label.size();
    driver.runtime().resize(2668, 1500);
    label.setText("");
    label.setText("灵石 3,500");
    EXPECT_EQ(label.size(), before);
}

TEST_F(Texts, PlaceRunsAndBoxesOnTheirLines) {
    TextRun runs[] = {{"灵石", {.size = 20}, {}}, {"", {.size = 20}, {50, 40}}, {"大字", {.size = 40}, {}}};
    TextLayout layout(runs, {.width = 100, .align = 1});
    auto pieces = layout.pieces();
    ASSERT_EQ(pieces.size(), 3u);
    EXPECT_EQ(pieces[1].run, 1u);
    // The first line holds 40 of text and the box of 50; it ends at 100, so the box begins at 50.
    // The box counts as one character, which makes index 3 both the end of this line and the start
    // of the next.
    EXPECT_NEAR(pieces[1].where.x, 50, 0.1) << "right-aligned";
    EXPECT_EQ(pieces[1].where.height, 40);
    EXPECT_GE(pieces[0].where.y, layout.lines()[0].bottom);
    EXPECT_LE(pieces[2].where.y + pieces[2].where.height, layout.lines()[1].top + 0.1f);
    EXPECT_EQ(layout.nearest({1000, -10}), 3u);
    EXPECT_EQ(layout.nearest({0, -1000}), 3u);
}

TEST_F(Texts, AreWrittenWithBitmapFonts) {
    const Folder& folder = context().files->writable();
    addPicture("fonts/digits.png", plain(64, 32, {}));
    ASSERT_TRUE(static_cast<bool>(folder.write(
        "Resources/fonts/digits.fnt", "picture digits.png\nheight 40\n1 0 0 20 32\n2 20 0 30 32 25\n")));
    ASSERT_TRUE(static_cast<bool>(
        folder.write("Resources/fonts/bad.fnt", "picture digits.png\nheight 40\n1 0 zero")));
    // The 1 advances by its width of 20, the 2 by the 25 at the end of its line: 45 together. The
    // height comes from the file, and the size 99 has no effect.
    EXPECT_EQ(Label("12", 99, "fonts/digits.fnt").size(), (Size{45, 40}));
    Size usual = Label("12").size();
    EXPECT_EQ(Label("12", 24, "fonts/bad.fnt").size(), usual);
    EXPECT_EQ(Label("12", 24, "fonts/none.ttf").size(), usual);
    EXPECT_THAT(driver.takeReports(),
                ElementsAre(testing::HasSubstr("fonts/bad.fnt:3"), testing::HasSubstr("fonts/none.ttf")));

    // Keeps the measure of the font it was made with after the file is written again.
    const Label old("12", 99, "fonts/digits.fnt");
    ASSERT_TRUE(static_cast<bool>(folder.write(
        "Resources/fonts/digits.fnt", "picture digits.png\nheight 40\n1 0 0 30 32\n2 20 0 30 32\n")));
    context().files->changed();
    EXPECT_EQ(Label("12", 99, "fonts/digits.fnt").size(), (Size{60, 40}));
    EXPECT_EQ(old.size(), (Size{45, 40}));
}
