// How long toasts stand, and what they say.
#include "app/frame/toast.h"

#include "app/services/push/proto_mgr.h"
#include "engine/scene/director.h"
#include "tests/toolkit/toolkit.h"

using namespace app;
using testing::HasSubstr;

namespace {

class ToastTest : public Toolkit {
  protected:
    // The toasts that stand at full strength, by their words.
    std::string standing() {
        // A toast that is fading has an opacity below 1 and is passed over, so the times in the
        // tests measure the span at full strength.
        std::string all;
        for (const auto& toast : layer(ui_const::Layer_INFO)->children())
            if (toast->opacity() == 1) all += words(*toast);
        return all;
    }
};

TEST_F(ToastTest, ANewerOnePushesTheFormerAwayAndStandsItsFullTime) {
    for (const char* text : {"a", "b", "c"}) {
        addMoveTips(text);
        driver.step();
    }
    driver.wait(0.5);
    EXPECT_EQ(standing(), "c|");
    // It comes after the time of "c" is over, while that one still waits for its end.
    driver.wait(1.04);
    addMoveTips("d");
    // "d" still stands 1.55 seconds after it was added and has gone from full strength at 1.65.
    // The end of "c", which falls into this time, must not take it along.
    driver.wait(1.55);
    EXPECT_EQ(standing(), "d|");
    driver.wait(0.1);
    EXPECT_EQ(standing(), "");
    // Fading is not enough: the node itself has to leave the layer.
    driver.wait(1);
    EXPECT_TRUE(layer(ui_const::Layer_INFO)->children().empty());
}

TEST_F(ToastTest, TheTwoPlacesKnowNothingOfEachOther) {
    addMoveTips("a");
    addMoveTips2({.text = "power", .combat = true, .at = eng::Vec2{667, 375}});
    driver.wait(1);
    EXPECT_EQ(standing(), "a|power|");
}

TEST_F(ToastTest, NamesAreLiteralAndGoodsWithoutARowAreLeftOut) {
    // The markup in the first part comes out as typed. The goods with id 999999 leave neither a
    // word nor a gap.
    addMoveTips(toastText(
        {{.text = "[b]<img src='x'/>"}, {.itemText = {2, 102, 12000}}, {.itemIcon = {2, 999999, 1}}}));
    driver.wait(0.5);
    EXPECT_EQ(standing(), "[b]<img src='x'/>1万仙果X12000|");
}

TEST_F(ToastTest, GoodsThatATeamBringsHomeAreCountedOnce) {
    // The reward is a JSON string inside the message, not a nested map. Both goods share one
    // toast, and a second toast for the same message would add its words to the result.
    proto_mgr->receive(*ProtoMgr::getFunction(proto::reward_sync_data_handle),
                       Value::map({{"reward", R"({"rewards":[[1,3,400],[2,102,3]]})"}}));
    driver.wait(0.5);
    EXPECT_EQ(standing(), "X400  X3|");
}

TEST_F(ToastTest, OneOnTheOldSceneDoesNotHoldBackTheNext) {
    addMoveTips("a");
    // The step lets "a" appear before its scene is replaced; "b" must then show without waiting
    // for it.
    driver.step();
    rootController->openView("scene");
    addMoveTips("b");
    driver.wait(1.5);
    EXPECT_EQ(standing(), "b|");
}

TEST_F(ToastTest, OneThatEndedWithTheGameStaysAway) {
    addMoveTips("a");
    driver.step();
    // The restart comes while "a" is still within its time, so a toast kept from before would turn
    // up on the new scene.
    eng::context().director->restart();
    rootController->openView("scene");
    EXPECT_TRUE(layer(ui_const::Layer_INFO)->children().empty());
}

}  // namespace
