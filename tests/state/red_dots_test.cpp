/*
 * Checks the way from the server's dictionary to the dots on buttons. ReddotData merges what it is
 * sent, keys read their state from it, and updating a key shows a change on its registered buttons
 * and on those of its parents.
 */
#include "app/utils/ui_const.h"
#include "app/vo/reddot_data.h"
#include "tests/state/player_state.h"

namespace app {
namespace {

using namespace ui_const;

class RedDotsTest : public PlayerState {
  protected:
    // Zeros have to be sent first, or the dots would start out as set.
    RedDotsTest() { redDots.updateRedDotStatus(json(NOTHING)); }

    // The caller's reference is what keeps the button alive: registering does not hold it, so a
    // result that is dropped is freed at once.
    eng::Ref<eng::Node> button(std::string_view key) {
        auto node = eng::make<eng::Node>();
        node->setSize({100, 60});
        redDots.registerButtonWithKey(node, key);
        return node;
    }
    static bool dot(const eng::Ref<eng::Node>& node) { return node->child("RED_DOT")->visible(); }

    static constexpr const char* NOTHING = R"({"ms_task":0,"daily_task":0,"miss_daily_reward":0,"missions":0,
        "guild_ga":0,"guild_donate":0,"guild_gift":0,"guild_super_gift":0,"guild_mine_mining":0,"guild_mine_unlock":0,
        "friend":0})";
    ReddotData& redDots = *game_data->reddotData;
};

TEST_F(RedDotsTest, ReadsTheServersDictionary) {
    struct Case {
        std::string redDot;
        std::vector<std::string> keys;  // and no others
    };
    for (const Case& one : std::vector<Case>{
             {R"({})", {}},
             {R"({"ms_task":1})", {RD_TASK_LINE, RD_WIDGET_TASK}},
             {R"({"unread_email":{"x":2}})", {RD_MAIL_REPORT, RD_WIDGET_MAIL}},
             {R"({"missions":3})", {RD_WIDGET_STORY}},
             {R"({"guild_gift":{"a":2}})", {RD_ALLIANCE_GIFT, RD_ALLIANCE_GIFT_TYPE2, RD_WIDGET_ALLIANCE}},
             {R"({"guild_ga":1})", {RD_ALLIANCE_GATHER, "RD_BUILD_2", RD_WIDGET_ALLIANCE}},
             {R"({"guild_mine_unlock":1})", {RD_BAOZANG, "RD_BUILD_22"}},
             {R"({"builds":["9"]})", {"RD_BUILD_24", "RD_BUILD_9"}},
             {R"({"explore":1,"mystery":2,"builder":1})", {"RD_BUILD_25", "RD_BUILD_5"}},
             {R"({"chat_new":{"u7":true}})", {RD_CHAT_NEW, RD_WIDGET_CHAT}},
         }) {
        ReddotData model;
        model.updateRedDotStatus(json(NOTHING));
        // This is laid over the zeros, so a case names just what differs from them.
        model.updateRedDotStatus(json(one.redDot));
        std::vector<std::string> set;
        // Going through the whole table of keys also finds one that is set by mistake. One field
        // may set several: a 2 among the gifts sets the type's key, the gifts' key and the
        // alliance widget's.
        for (const auto& [key, redDot] : redDotKeys())
            if (redDot.isSet(model)) set.push_back(key);
        EXPECT_THAT(set, testing::UnorderedElementsAreArray(one.keys)) << one.redDot;
    }
    EXPECT_TRUE(ReddotData().get_redot_friend());  // a number that the server has not sent counts as set
}

TEST_F(RedDotsTest, ShowsAChangeOnEveryButtonAndOnTheParents) {
    auto gift = button(RD_ALLIANCE_GIFT_TYPE1), alliance = button(RD_WIDGET_ALLIANCE),
         second = button(RD_WIDGET_ALLIANCE);
    EXPECT_FALSE(dot(gift) || dot(alliance) || dot(second));
    // On a button of 100 by 60 the dot stands 22 in from both far edges: 100 - 22 and 60 - 22.
    EXPECT_EQ(gift->child("RED_DOT")->position(), (eng::Vec2{78, 38}));

    redDots.setStatusByKey("guild_gift", json(R"([1])"));
    // The result tells whether the value changed, so the second call gives false. The alliance
    // buttons follow without an update of their own key.
    EXPECT_TRUE(redDots.updateKey(RD_ALLIANCE_GIFT_TYPE1));
    EXPECT_FALSE(redDots.updateKey(RD_ALLIANCE_GIFT_TYPE1));
    EXPECT_TRUE(dot(gift) && dot(alliance) && dot(second));
    EXPECT_TRUE(dot(button(RD_WIDGET_ALLIANCE)));  // one that comes later shows the value at once
}

TEST_F(RedDotsTest, ForgetsButtonsThatAreGone) {
    auto disposed = button(RD_FRIEND_REQUEST), stays = button(RD_FRIEND_REQUEST);
    std::weak_ptr<eng::Node> freed = button(RD_FRIEND_REQUEST);
    // One button is disposed while still held, another was freed as soon as it was made; the
    // update has to pass over both and still reach the third.
    disposed->dispose();
    EXPECT_TRUE(freed.expired());
    redDots.setStatusByKey("friend", 1);
    redDots.updateKeyAll();
    EXPECT_TRUE(dot(stays));
    EXPECT_FALSE(dot(disposed));
}

TEST_F(RedDotsTest, TellsWhereAnUnknownKeyIsToStand) {
    EXPECT_FALSE(dot(button("RD_NO_SUCH_KEY")));
    // Taking the report also empties the list, which TearDown wants to find empty.
    EXPECT_THAT(driver.takeReports(), testing::ElementsAre(testing::HasSubstr("app/vo/red_dots.cpp")));
}

}  // namespace
}  // namespace app
