// What stories to come may hold beside dialogues: ways to choose, titles, letterings, pictures, looks, an
// end.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/ui/story/filters.h"
#include "app/ui/story/model.h"
#include "app/ui/story/template_data.h"
#include "engine/base/context.h"
#include "engine/store/files.h"
#include "engine/ui/list.h"
#include "tools/drive/in_town.h"

using namespace app::ui::story;
using eng::Value;
using eng::operator""_k;
using testing::IsEmpty;

namespace {

// Plays made-up frames on the real story screen with a signed-in client. The tests hand their
// entries to play, then tap, wait and look at which nodes are shown. The story's callback counts
// into ended, which tells whether the story was left as finished.
class FurtherNodes : public drive::InTown {
  protected:
    FurtherNodes() {
        client.signIn();
        // A lettering and a character's picture, as a hot update would bring them.
        const auto& files = *eng::context().files;
        for (const auto& [from, to] : {std::pair("anim_effect/juqing.json", "font/card.json"),
                                       std::pair("anim_effect/juqing.atlas", "font/card.atlas"),
                                       std::pair("anim_effect/juqing.png", "font/juqing.png"),
                                       std::pair("ui/Story/operafilter1.png", "character/somebody.png")})
            EXPECT_TRUE(files.writable().write(std::string("Resources/story/") + to, *files.read(from)));
        eng::context().files->changed();
    }
    // A story of one entry a frame; the orders are 1, 2, 3 …
    void play(std::initializer_list<Value> entries) {
        // A real story is opened first so that the screen and its model exist; its frames are then
        // replaced through a reference into the model.
        client.open("story", Value::map({{"id", "1"}, {"callback", Value([this](const Value&) {
                                                           ++ended;
                                                           client.open("mainscene");
                                                           return Value();
                                                       })}}));
        auto& frames = model()->getFrameList();
        frames.clear();
        // Orders count from 1, as the size is taken before the frame goes in. A frame holds its
        // entry under its nodetype, which is how a test finds it again.
        for (const Value& entry : entries)
            frames.push_back({std::ssize(frames) + 1, Value::map({{entry.text("nodetype"_k), entry}})});
        model()->gotoLastIndexByOrder(1);
        tapScreen();  // the card with which every chapter begins
    }
    // Needs the story screen to be open, and does not check the type of its model.
    static std::shared_ptr<Model> model() {
        return std::static_pointer_cast<Model>(app::rootController->find("story")->modelBase());
    }
    bool shows(const std::string& node) { return client.has("story/" + node); }
    void tapScreen() {
        client.engine().tap({667, 600});
        client.wait(0.1);
    }

    static Value aside(const char* text) {
        return Value::map({{"nodetype", "AsideNode"}, {"content", text}});
    }

    int ended = 0;
};

TEST_F(FurtherNodes, OnlyTheChosenWayIsTold) {
    const auto way = [](const char* text, std::initializer_list<Value> orders) {
        return Value::map({{"text", text}, {"toids", Value::list(orders)}});
    };
    // The branch is order 1, so the asides are 2 to 5: left leads to 2 and 3, right to 4, and 5
    // belongs to neither.
    play({Value::map({{"nodetype", "BranchNode"},
                      {"branchs", Value::list({way("left", {"2", "3"}), way("right", {"4"})})}}),
          aside("left"), aside("left, too"), aside("right"), aside("both")});
    tapScreen();
    ASSERT_TRUE(shows("BranchNode")) << "it waits for a choice";
    // The list counts from 0, so #1 is the way to the right, and orders 2 and 3 are then skipped.
    client.tap("story/BranchNode/list/#1");
    client.wait(0.1);
    EXPECT_FALSE(shows("BranchNode"));
    std::vector<std::string> told;
    for (int i = 0; i < 2; ++i) {
        // The text is read before the taps, since the last of them end the story. An aside takes
        // two taps to be left.
        told.push_back(model()->getCurFrame()->entries["AsideNode"_k].text("content"_k));
        tapScreen();
        tapScreen();
    }
    EXPECT_THAT(told, testing::ElementsAre("right", "both"));
    EXPECT_EQ(ended, 1);
}

TEST_F(FurtherNodes, EachKindTakesItsTimeAndGoes) {
    play({Value::map(
              {{"nodetype", "TitleNode"},
               {"titles", Value::list({Value::map({{"title", "one"}}), Value::map({{"title", "two"}})})},
               {"showdelay", 0.5},
               {"duration", 1}}),
          Value::map(
              {{"nodetype", "TransSceneNode"}, {"showtype", "2"}, {"content", "later"}, {"duration", 1}}),
          Value::map({{"nodetype", "FontNode"},
                      {"json", "card.json"},
                      {"atlas", "card.atlas"},
                      {"action", "action"},
                      {"times", 2}}),
          Value::map(
              {{"nodetype", "FontNode"}, {"json", "card.json"}, {"atlas", "card.atlas"}, {"action", "none"}}),
          Value::map({{"nodetype", "ImgSerNode"}, {"img", "somebody.png"}}), aside("end")});
    EXPECT_TRUE(shows("TitleNode"));
    // The waits fall between the changes: after 2.7 the title is gone and the next frame not yet
    // there, 0.4 later it is, and one more second, its duration, brings the lettering.
    client.wait(2.7);
    EXPECT_FALSE(shows("TitleNode")) << "it has faded";
    EXPECT_FALSE(shows("TransSceneNode")) << "a breath before the next frame";
    client.wait(0.4);
    EXPECT_TRUE(shows("TransSceneNode"));
    client.wait(1);
    EXPECT_FALSE(shows("TransSceneNode"));
    EXPECT_TRUE(shows("FontNode"));
    // Waits for the aside itself, with a limit, instead of for a fixed time. The second lettering
    // and the picture come before it and have to let the story go on without a tap.
    EXPECT_TRUE(client.untilShows("story/AsideNode", 20))
        << "a lettering without its action holds nothing up";
    EXPECT_TRUE(shows("ImgSerNode")) << "it stays until another one comes";
}

TEST_F(FurtherNodes, ATapEndsATitle) {
    play({Value::map({{"nodetype", "TitleNode"},
                      {"titles", Value::list({Value::map({{"title", "one"}})})},
                      {"duration", 9}}),
          aside("next")});
    // The title would last 9 and the wait after the tap is 0.1, so it must be the tap that ended
    // it.
    tapScreen();
    EXPECT_TRUE(shows("AsideNode"));
}

TEST_F(FurtherNodes, ANodeTakesTheLookThatItsEntryNames) {
    for (const Filter& filter : filters()) {
        Value entry = aside("words");
        entry.set("filter"_k, filter.type);
        play({entry});
        const auto node = std::dynamic_pointer_cast<SerNode>(client.node("story/AsideNode"));
        const eng::Vec2 place = eng::atXY(667, 375);
        client.wait(0.05);
        const std::string type = filter.type;
        EXPECT_EQ(node->getFilter(), type);
        // Both sides are truth values, so each of these lines asks that a property departs from
        // the normal for its own filter and for no other.
        EXPECT_EQ(node->tint().r == 128, type == "blackfilter") << type;
        EXPECT_EQ(node->opacity() < 0.1f, type == "opacityfilter") << type;
        EXPECT_EQ(node->position() != place, type == "movefilter") << type;
        EXPECT_EQ(node->blur().radius > 0, type == "blurfilter") << type;
        // The panel gets the node itself. Its first entry is the normal look, which has to bring
        // back place and opacity as well.
        client.open("story.filter", Value::map({{"node", Value::object(node)}, {"filter", type}}));
        client.tap("story.filter/list/#0");
        client.wait(0.1);
        EXPECT_EQ(node->getFilter(), "normalfilter");
        EXPECT_EQ(node->position(), place);
        EXPECT_EQ(node->opacity(), 1);
    }
}

TEST_F(FurtherNodes, ScenesToChooseFromStandAboveTheMiddle) {
    play({Value::map({{"nodetype", "SelectDialogNode"},
                      {"selectItem", Value::list({Value::list({"7", "north"}), Value::list({"8", "south"})})},
                      {"imgname", "ui://Story/story_branch_bg"},
                      {"imgwidth", 300},
                      {"imgheight", 60}}),
          aside("on")});
    const auto lower = client.widget("story/7"), upper = client.widget("story/8");
    // 375 is the middle and y grows downwards. Entries stack upwards by their height of 60: the
    // first at 375 - 60, the second at 375 - 120.
    EXPECT_EQ(lower->screenFrame().y, 375 - 60);
    EXPECT_EQ(upper->screenFrame().y, 375 - 120);
    EXPECT_EQ(client.text("story/8/title"), "south");
}

TEST_F(FurtherNodes, AnAnimationChangesItsActionAndLeaves) {
    Value entry = Value::map({{"nodetype", "AnimSerNode"}, {"path", "anim_effect/"}, {"anim", "juqing"}});
    entry.set("action"_k, "action");
    // The node is made straight from its entry, without a story. An action that the animation
    // lacks is refused with false.
    const auto node = getNode(entry);
    EXPECT_FALSE(node->changeAnimAction("none"));
    EXPECT_TRUE(node->changeAnimAction("action"));
    node->setMoveScale(100);
    EXPECT_EQ(node->scale(), (eng::Vec2{10, 10}));
}

TEST_F(FurtherNodes, WhatDialoguesCanBeLaidOutWithIsThere) {
    // The template names its pictures by path alone, so a missing file would not show before a
    // dialogue is laid out with it.
    std::vector<std::string> pictures(TemplateData::BOXES.begin(), TemplateData::BOXES.end());
    for (const auto& plate : {TemplateData::LEFT, TemplateData::RIGHT}) pictures.push_back(plate.picture);
    for (const std::string& picture : pictures) EXPECT_TRUE(eng::context().files->exists(picture)) << picture;
}

TEST_F(FurtherNodes, TheEndPanelShowsWhatWasWonAndLeavesWithATap) {
    play({Value::map({{"nodetype", "StoryEndNode"},
                      {"title", "the end"},
                      {"rewards", Value::list({Value::list({1, 3, 500}), Value::list({2, 105, 2})})}})});
    client.wait(2);
    // This has to be an assertion, as the reward list is looked up and used below. Showing the
    // panel does not end the story yet; the tap does.
    ASSERT_TRUE(shows("StoryEndNode"));
    EXPECT_EQ(client.text("story/StoryEndNode/lbTitle"), "the end");
    EXPECT_EQ(std::dynamic_pointer_cast<eng::List>(client.widget("story/StoryEndNode/nodeRewards"))->count(),
              2);
    EXPECT_EQ(ended, 0);
    tapScreen();
    EXPECT_EQ(ended, 1);
}

TEST_F(FurtherNodes, WhoLooksBackMayGoOnToTheNextStory) {
    play({Value::map({{"nodetype", "StoryEndNode"}, {"isLookBack", true}, {"nextstory", "1"}})});
    // The button leads straight into the next story, so ended stays 0: the callback of the one
    // left behind is not run.
    client.tap("story/StoryEndNode/btnNext");
    client.wait(0.2);
    EXPECT_TRUE(shows("IntroNode")) << "the first chapter begins with its card";
    EXPECT_FALSE(shows("StoryEndNode"));
    EXPECT_EQ(ended, 0);
}

}  // namespace
