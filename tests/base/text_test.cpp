/*
 * Pins down the engine's text helpers, mostly with tables of input and expected output:
 * printf-like formatting of values, reading of UTF-8, and splitting, joining and trimming. Odd
 * input is not refused in these cases but has a defined result, so a change that throws or drops
 * text shows up here.
 */
#include "engine/base/text.h"

#include <gmock/gmock.h>

#include "engine/base/format.h"

namespace eng {
namespace {

using testing::ElementsAre;

TEST(Text, FormatsWhateverComes) {
    // Arguments are converted to what the placeholder wants: 2.9 under %02d gives 02, and so on.
    // Widths and precisions count characters, not bytes. A missing argument leaves nothing, while
    // unknown placeholders such as %n stay in the text and use up no argument.
    struct {
        const char* pattern;
        std::vector<Value> arguments;
        const char* text;
    } cases[] = {
        {"特权%s", {5}, "特权5"},
        {"%02d:%02d:%02d", {1, 2.9, "3"}, "01:02:03"},
        {"[%5.2f|%-4d|%4s|%04d]", {3.14159, 7, "仙门", -5}, "[ 3.14|7   |  仙门|-005]"},
        {"%.0f %.3f %f", {2.5, 1.0, 0.5}, "2 1.000 0.500000"},
        {"%2$s %1$s", {"a", "b"}, "b a"},
        {"%s and %s", {"one"}, "one and "},
        {"%s", {1, 2}, "1"},
        {"%d%%", {50}, "50%"},
        {"100% of %s, 5%", {"all"}, "100% of all, 5%"},
        {"%d %f", {"word", Value()}, "word "},
        {"%n%p%x%s", {"left alone"}, "%n%p%xleft alone"},
        {"%d", {std::int64_t(9'007'199'254'740'993)}, "9007199254740993"},
        {"%d", {1e20}, "100000000000000000000"},
        {"%s %s", {true, 0.1}, "true 0.1"},
        {"%.2s", {"三个字"}, "三个"},
        {"%9$s%0$s%", {"x"}, "%0$s%"},
        {"%", {}, "%"},
    };
    for (const auto& [pattern, arguments, text] : cases)
        EXPECT_EQ(formatText(pattern, arguments), text) << pattern;
    // A huge width is held at 99 instead of overflowing.
    EXPECT_EQ(formatText("%999999999999999999999d", {1}).size(), 99u);
    EXPECT_EQ(formatText("%s-%d", {"a", 1}), "a-1");
}

TEST(Text, TakesBrokenUtf8ByteByByte) {
    // A byte that belongs to no valid sequence counts as one character and is read as the
    // replacement character, so the two bytes of a cut sequence give two.
    struct {
        std::string text;
        std::size_t count;
        std::string repaired;
    } cases[] = {
        {"a仙é😀", 4, "a仙é😀"},           {"", 0, ""}, {"\xE4\xBB", 2, "��"},  // cut
        {"\xC0\x80x", 3, "��x"},                                              // written too long
        {"\xED\xA0\x80", 3, "���"},                                           // half of a pair
        {"\xF4\x90\x80\x80", 4, "����"},                                      // past the last character
        {"\xFF仙\x80", 3, "�仙�"},
    };
    for (const auto& [text, count, repaired] : cases) {
        SCOPED_TRACE(repaired);
        EXPECT_EQ(characterCount(text), count);
        std::string read;
        // nextCharacter moves the position on itself; it must advance on broken bytes too, or this
        // loop would not end.
        for (std::size_t at = 0; at < text.size();) read += characterText(nextCharacter(text, at));
        EXPECT_EQ(read, repaired);
    }
    EXPECT_EQ(firstCharacters("仙门ab", 3), "仙门a");
    EXPECT_EQ(firstCharacters("仙", 9), "仙");
}

TEST(Text, SplitsJoinsAndTrims) {
    // Empty parts are kept: three separators give four parts.
    EXPECT_THAT(split("a,,b,", ","), ElementsAre("a", "", "b", ""));
    EXPECT_THAT(split("", ","), ElementsAre(""));
    EXPECT_THAT(split("ab", ""), ElementsAre("ab"));
    EXPECT_EQ(join(std::vector<std::string>{"a", "", "b"}, "--"), "a----b");
    EXPECT_EQ(trim(" \t a b\r\n"), "a b");
    EXPECT_EQ(trim(" \n"), "");
}

}  // namespace
}  // namespace eng
