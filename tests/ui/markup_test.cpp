/*
 * Checks how markup is split into runs of text and pictures, each with its look. The helper
 * shown() writes the runs as one line, so the tests can compare plain strings. Text made with
 * Markup::source is read for tags and variables, while a Markup made straight from a string stays
 * literal, and much here depends on that difference. The last tests feed in text meant to break
 * out of its place, and very long input that never closes.
 */
#include <gtest/gtest.h>

#include "engine/base/format.h"
#include "engine/ui/markup_reader.h"

using namespace eng;

namespace {

// Each run as text, with its look in front: "{#ff0000 24 b}text", pictures as "(address 35x35)".
std::string shown(const Markup& markup, MarkupVars vars = {}) {
    std::string result;
    for (const MarkupRun& run : parseMarkup(markup, vars)) {
        std::string look;
        char text[32];
        if (auto c = run.look.color)
            snprintf(text, sizeof text, "#%02x%02x%02x ", c->r, c->g, c->b), look += text;
        if (run.look.size) look += std::to_string(static_cast<int>(*run.look.size)) + " ";
        if (run.look.bold) look += "b ";
        if (!run.look.link.empty()) look += "@" + run.look.link + " ";
        // Each part of the look ends in a space, so the last one is cut off.
        if (!look.empty()) result += "{" + look.substr(0, look.size() - 1) + "}";
        if (run.image.empty())
            result += run.text;
        else
            result += "(" + run.image + " " + std::to_string(static_cast<int>(run.imageSize.width)) + "x" +
                      std::to_string(static_cast<int>(run.imageSize.height)) + ")";
    }
    return result;
}

std::string source(const char* text) { return shown(Markup::source(text)); }

}  // namespace

TEST(Markup, Forms) {
    // Input and expected runs. An inner end tag brings back the look around it: after the size
    // ends, " pale" has its colour again and no size. Brackets that form no known tag, or a tag
    // with an unusable value, stay in the text as they are.
    const std::pair<const char*, const char*> cases[] = {
        {"plain", "plain"},
        {"[color=#00FF00]go[/color]!", "{#00ff00}go!"},
        {"[color=#FFFCEE][size=14]small[/size] pale[/color]", "{#fffcee 14}small{#fffcee} pale"},
        {"[color={color=#b38b64}]text[/color]", "{#b38b64}text"},
        {"[b]bold[/b] not", "{b}bold not"},
        {"<font color='#379f62' size='26'>a</font>b", "{#379f62 26}ab"},
        {"<font size=\"26\"><img src='res/icon/ui.png'/> 道灵+120</font>",
         "{26}(res/icon/ui.png 0x0){26} 道灵+120"},
        {"<img src='ui://Common/common_currency_0007' width='35' height='35' />",
         "(ui://Common/common_currency_0007 35x35)"},
        {"a<br/>b&lt;c", "a\nb<c"},
        {"see <a href='https://x.y/?a=1'>here</a>", "see {@https://x.y/?a=1}here"},
        // What is no tag is text.
        {"[color=#3ec916][10级激活] 攻击[/color]", "{#3ec916}[10级激活] 攻击"},
        {"[abc]Name [1/2] a<b {obj} [color=red]x", "[abc]Name [1/2] a<b {obj} [color=red]x"},
        {"[size=99999]x[size=-1]y[size=]z", "[size=99999]x[size=-1]y[size=]z"},
        {"open [color=#ff0000", "open [color=#ff0000"},
        // Ends in the wrong order or without a beginning.
        {"[color=#ff0000][b]a[/color]b[/b]c[/b]", "{#ff0000 b}a{b}bc[/b]"},
        {"修复进度：{prog=0}%", "修复进度：0%"},
    };
    for (auto& [text, wanted] : cases) EXPECT_EQ(source(text), wanted) << text;
}

TEST(Markup, VariablesFillTextAndTags) {
    Markup label = Markup::source("[color={c1=#111111}]{cur=0}/{max}[/color]");
    // Without values, {cur=0} falls back to its default of 0, while {max} has none and stays as
    // written. Given values fill tags as well as text, but the [b] inside the value of max remains
    // text.
    EXPECT_EQ(shown(label), "{#111111}0/{max}");
    std::pair<std::string, Markup> vars[] = {{"c1", "#00ff00"}, {"cur", 3}, {"max", "[b]7"}};
    EXPECT_EQ(shown(label, vars), "{#00ff00}3/[b]7");
}

// What a player types stays what it is, wherever the text is put.
TEST(Markup, PlayersTextNeverActs) {
    const std::string hostile[] = {
        "[color=#ff0000]red[/color]",
        "[/color]",
        "<img src='ui://Common/x'/>",
        "</font>",
        "{cur=5}",
        "{cur",
        "}",
        "]",
        "' width='900",
        "&lt;",
        "#ff0000][size=99",
        "\x03[b]x",
        "\x02",
        "a\x03]b[\x02",
    };
    for (const std::string& text : hostile) {
        // The characters 2 and 3 never appear in the output, so they are taken out of what is
        // expected too.
        std::string literal = text;
        std::erase_if(literal, [](char c) { return c == '\x02' || c == '\x03'; });
        // The text is also the value of cur, so "{cur=5}" would be replaced by itself if it were
        // read as a variable anywhere.
        std::pair<std::string, Markup> vars[] = {{"cur", Markup(text)}};

        EXPECT_EQ(shown(Markup(text)), literal);
        EXPECT_EQ(shown(Markup::source("[b]") + text + Markup::source("[/b]"), vars),
                  literal.empty() ? "" : "{b}" + literal);
        EXPECT_EQ(shown(Markup::source("{cur}"), vars), literal);
        // Here the text goes through plain formatting and is then read as markup, so quoted() has
        // to keep it literal on the way.
        EXPECT_EQ(shown(Markup::source(formatText("%s|", {Markup::quoted(text)}))), literal + "|");

        // Inside a tag it is a value of that tag or makes it text.
        for (const MarkupRun& run :
             parseMarkup(Markup::source("<font color='{cur}'>x</font>[size={cur}]y"), vars)) {
            // Neither a quote nor a bracket in the value may end the tag and set something else.
            // The colour is not checked, since a value may rightly give that.
            EXPECT_FALSE(run.look.size) << text;
            EXPECT_FALSE(run.look.bold) << text;
            EXPECT_TRUE(run.image.empty()) << text;
        }
    }
}

// Nothing is timed: parsing that looks through the rest again for each of the 100,000 openings
// would show as a very slow test.
TEST(Markup, OddTextsAreQuick) {
    for (const char* piece : {"[", "<", "{", "{a=", "[color=#", "\x02", "&"}) {
        std::string text;
        for (int i = 0; i < 100'000; ++i) text += piece;
        EXPECT_LE(parseMarkup(Markup::source(text)).size(), 1u);
    }
}
