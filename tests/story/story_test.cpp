// Stories, from the lines of a table to what the player sees and taps.
#include <gmock/gmock.h>

#include "app/ui/story/frames.h"
#include "app/ui/story/ser_node.h"
#include "app/ui/story/story_text.h"
#include "app/ui/story/typed_text.h"
#include "app/vo/cache_data.h"
#include "app/vo/game_data.h"
#include "tools/drive/in_town.h"

using namespace app::ui::story;
using eng::Value;
using eng::operator""_k;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Signs in for each test and counts the ends of a story in ended. The callback leaves for the main
// scene itself, so a test that has seen ended rise can also wait for that screen.
class Story : public drive::InTown {
  protected:
    Story() { client.signIn(); }
    void open(const char* id) {
        client.open("story", Value::map({{"id", id}, {"callback", Value([this](const Value&) {
                                                          ++ended;
                                                          client.open("mainscene");
                                                          return Value();
                                                      })}}));
        client.wait(0.1);
    }
    void tapScreen() {
        client.engine().tap({600, 300});
        client.wait(0.1);
    }
    // Looks the node up anew on each call, as the text belongs to the page shown at that moment.
    // Null when there is no such node or it is no TypedText, so check it before reading it.
    eng::Ref<TypedText> words() {
        if (!client.has("story/text")) return nullptr;
        return std::dynamic_pointer_cast<TypedText>(client.node("story/text"));
    }

    int ended = 0;
};

// --- lines

// A table of lines: id, order, sort, bg, param1, param1_1, text, param5.
app::Table table(std::initializer_list<Value> lines) {
    // Values meet their fields by position, and a row may stop early: one of seven values has no
    // param5.
    Value rows = Value::list();
    for (const Value& line : lines) rows.push(line);
    return *app::Table::read(Value::map(
        {{"name", "lines"},
         {"key", "text"},
         {"fields", Value::list({"id", "order", "sort", "bg", "param1", "param1_1", "param4_1", "param5"})},
         {"rows", rows}}));
}

// Who stands in which slot of how many.
std::string stage(const Frame& frame) {
    // Gives "40014@1/1 " for a lone figure: id, slot, number of slots, and a space after each. A
    // frame without a cast gives "".
    std::string text;
    for (const auto& [slot, member] : frame.entries["charAnims"_k]["charAnims"_k].entries())
        text += member.text("c_id"_k) + "@" + member["cur_pos"_k][0].text() + "/" +
                member["cur_pos"_k][1].text() + " ";
    return text;
}

TEST_F(Story, LinesOfOneOrderShareAFrameAndTheStageGoesOn) {
    const app::Table lines = table({
        Value::list({"5", 40, 1, "", ",40015", "2", "fourth"}),
        Value::list({"1", 10, 1, "hill", "40014", "1_smile", "first", "hello"}),
        Value::list({"2", 10, 1, "lake", "40001,-1,40002", "-1", "hidden"}),
        Value::list({"3", 20, 5, "", "", "", "told"}),
        Value::list({"4", 30, 1, "", "", "40003", "third"}),
    });
    const auto frames = FrameMaker().make(Value::list({5, 1, 2, 3, 4}), lines, "voices");
    ASSERT_EQ(frames.size(), 4u);
    const Value& first = frames[0].entries;
    EXPECT_EQ(first["bg"_k].text("name"_k), "hill");
    EXPECT_FALSE(first["bg"_k].has("old_bg"_k));
    EXPECT_EQ(first["dialog"_k]["dialog"_k].text("sound"_k), "voices/hello");
    EXPECT_EQ(first["dialog"_k]["dialog"_k]["charSpeakers"_k].text("index"_k), "1");
    EXPECT_EQ(stage(frames[0]), "40014@1/1 ");

    EXPECT_EQ(frames[1].entries["bg"_k].text("old_bg"_k), "lake") << "of the line before, shown or not";
    EXPECT_EQ(stage(frames[1]), "") << "only dialogues have a stage";
    EXPECT_EQ(stage(frames[2]), "40001@1/3 40002@3/3 ");
    const Value& speaker = frames[2].entries["dialog"_k]["dialog"_k]["charSpeakers"_k];
    EXPECT_EQ(speaker.text("name"_k), "归鸿");
    EXPECT_FALSE(speaker.has("index"_k)) << "not on the stage";
    EXPECT_EQ(frames[2].entries["dialog"_k]["dialog"_k].text("sound"_k), "");
    // The empty part before the comma in ",40015" leaves slot 1 as it was. The newcomer takes slot
    // 2 of two, while the earlier ones keep their 1/3 and 3/3.
    EXPECT_EQ(stage(frames[3]), "40001@1/3 40002@3/3 40015@2/2 ");
}

TEST_F(Story, OnlyCompleteRunsHaveAColour) {
    const eng::TextStyle plain{.color = {1, 2, 3}};
    const struct {
        const char* text;
        std::vector<std::string> runs;  // coloured ones with a *
    } cases[] = {
        {"[#ff0000]red[/] and plain", {"*red", " and plain"}},
        {"a [#00FF00]b[/][#00ff00]c[/]!", {"a ", "*b", "*c", "!"}},
        {"[#ff0000]open", {"[#ff0000]open"}},
        {"[#nocolr]a[/] [#ff0000]b[/]", {"[#nocolr]a[/] ", "*b"}},
        {"", {}},
    };
    // A tag counts with six hex digits and a closing [/]. Otherwise it stays in the text as
    // written: in the fourth case [#nocolr] and its [/] join the plain run that lasts until the
    // next good tag.
    for (const auto& [text, expected] : cases) {
        std::vector<std::string> runs;
        for (const eng::TextRun& run : formatDialog(text, plain))
            runs.push_back((run.style.color == plain.color ? "" : "*") + run.text);
        EXPECT_EQ(runs, expected) << text;
    }
}

TEST_F(Story, AFullStopStaysWithItsSentence) {
    const eng::TextStyle style{.size = 20};
    const float width = eng::TextLayout("山", style).size().width;
    // Three characters fit into 3.5 widths, and the full stop would start the second line alone.
    // So the last 山 has to go down with it, and that line starts at 2, counted in characters and
    // not in bytes.
    const auto text = eng::make<TypedText>(std::vector<eng::TextRun>{{"山山山。", style, {}}}, width * 3.5f);
    ASSERT_EQ(text->layout().lines().size(), 2u);
    EXPECT_EQ(text->layout().lines().back().first, 2u);
}

// --- on the screen

TEST_F(Story, ATapCompletesTheWordsAndTheNextOneGoesOn) {
    open("1");
    ASSERT_TRUE(client.has("story/IntroNode"));
    tapScreen();
    ASSERT_TRUE(words());
    // text() gives the whole page even while it is still being typed, so it can be compared with
    // what is there three seconds later.
    const std::string first = words()->text();
    EXPECT_FALSE(words()->allShown());
    tapScreen();
    EXPECT_TRUE(words()->allShown());
    client.wait(3);
    EXPECT_EQ(words()->text(), first) << "it waits for the reader";
    tapScreen();
    EXPECT_NE(words()->text(), first);
    // Stops as soon as the story has ended, as further taps would land on the main scene. The
    // limit of 100 keeps a story that does not end from hanging the test.
    for (int taps = 0; !ended && taps < 100; ++taps) tapScreen();
    EXPECT_EQ(ended, 1);
    EXPECT_TRUE(client.untilOpen("mainscene"));
}

TEST_F(Story, SpaceAndReturnTurnItsPages) {
    open("1");
    tapScreen();
    // Each key is pressed twice, first to complete the page and then to turn it. The completion is
    // checked without a wait, so it must happen within the key press.
    for (const auto key : {eng::EditKey::Space, eng::EditKey::Return}) {
        ASSERT_TRUE(words());
        const std::string page = words()->text();
        client.engine().key(key);
        EXPECT_TRUE(words()->allShown());
        client.engine().key(key);
        client.wait(0.1);
        EXPECT_NE(words()->text(), page);
    }
}

TEST_F(Story, TheTownsBuildingsDoNotHoldItUp) {
    client.enterTown();
    open("1");
    tapScreen();
    for (int i = 0; i < 20; ++i) {
        tapScreen();
        EXPECT_TRUE(words()) << i;
        client.wait(0.21);
    }
}

TEST_F(Story, PlaysByItselfWhereThePlayerWantsIt) {
    open("11");
    client.tap("story/btnAutoPlay");
    EXPECT_EQ(app::game_data->cacheData->getUserCache("StoryAutoPlay"), "1");
    tapScreen();
    EXPECT_FALSE(words() && words()->allShown()) << "taps do nothing now";
    EXPECT_TRUE(client.until([this] { return ended == 1; }, 120));
}

TEST_F(Story, SkippingLeadsToTheTownAtOnce) {
    // No callback is given here, so the way to the main scene has to be the story's own.
    client.open("story", Value::map({{"chapter_id", 1}}));
    client.wait(0.5);
    client.tap("story/btn_skip");
    EXPECT_TRUE(client.untilOpen("mainscene", 1));
}

TEST_F(Story, CharactersShareTheStageEvenly) {
    auto node = getNode(Value::map({{"nodetype", "RoleNode"}}));
    auto cast = [](std::initializer_list<const char*> names) {
        Value stage = Value::map();
        int slot = 0;
        for (const char* name : names) {
            ++slot;
            stage.set(slot, Value::map({{"c_id", name}, {"cur_pos", Value::list({slot, names.size()})}}));
        }
        return Value::map({{"charAnims", stage}});
    };
    // Measured in widths of the node, so the expected places do not depend on its size.
    auto at = [&](const char* name) { return node->child(name)->position().x / node->size().width; };
    node->execute(cast({"40014", "40015"}));
    EXPECT_FLOAT_EQ(at("40014"), 0.3f);
    EXPECT_FLOAT_EQ(at("40015"), 0.7f);
    const auto figure = node->child("40014");
    node->execute(cast({"40015", "40014"}));
    EXPECT_FLOAT_EQ(at("40014"), 0.7f);
    EXPECT_EQ(node->child("40014"), figure) << "they only change places";
    node->execute(cast({"40014"}));
    EXPECT_FLOAT_EQ(at("40014"), 0.5f);
    EXPECT_FALSE(node->child("40015"));
}

}  // namespace
