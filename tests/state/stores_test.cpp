/*
 * Checks who owns the data in the stores and what is kept when an answer lacks it. A copied Value
 * still shares its map, so the tests change a Value they gave or got and then ask the store again.
 * Buildings are copied when set, whereas a warning is changed in place and shows in a Value held
 * from before.
 */
#include "app/vo/cache_data.h"
#include "app/vo/warning_data.h"
#include "engine/store/key_value_store.h"
#include "tests/state/player_state.h"

namespace app {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using StoresTest = PlayerState;

TEST_F(StoresTest, KeepsCopiesOfBuildingsAndLendsOrCopiesThem) {
    Value sent =
        json(R"([{"id":"b1","config_id":"7","sort":1,"level":1},{"id":"b2","config_id":"7","sort":2,"level":4,
                          "can_help":[1]}])");
    game_data->setBuildingData(sent);
    Value(sent[0]).set("level", 9);

    Value copy = game_data->getBuildingDataById(7, 2);
    copy.set("level", 8);
    EXPECT_EQ(game_data->getBuildingDataBybId("b2").num("level"), 4);
    // Without a sort, b1 is the building of config 7 that is changed. For an unknown config an
    // update gives none, but a lookup still gives a map.
    EXPECT_EQ(game_data->updateBuildingData(7, json(R"({"level":2})")).num("level"), 2);
    EXPECT_EQ(game_data->getBuildingDataBybId("b1").num("level"), 2);
    EXPECT_TRUE(game_data->updateBuildingData(3, json(R"({"level":2})")).isNone());
    EXPECT_TRUE(game_data->getBuildingDataById(3).isMap());
    game_data->setBuildingHelpedByBid("b2");
    EXPECT_TRUE(game_data->getBuildingDataBybId("b2")["can_help"].empty());
}

TEST_F(StoresTest, KeepsGuideProgressWhereAnAnswerHasNone) {
    game_data->setGuideDataAll({});
    // With no trigger progress at all the answer is false; once some is kept, an unknown id gives
    // none instead. Guide and trigger progress are apart, so id 2 holds 201 in one and 205 in the
    // other.
    EXPECT_EQ(game_data->getTriggerGuideData(2), false);
    game_data->setGuideData(2, 201);
    game_data->setTriggerGuideData(2, 205);
    EXPECT_EQ(game_data->getGuideData(), json(R"({"2":201})"));
    EXPECT_EQ(game_data->getTriggerGuideData(2), 205);
    EXPECT_TRUE(game_data->getTriggerGuideData(3).isNone());
}

TEST_F(StoresTest, CachesForThePlayerOrTheDevice) {
    game_data->player->setUid(4321);
    game_data->cacheData->setUserCache("StoryAutoPlay", 1);
    game_data->cacheData->set("BATTLE_RHYTHM", 2);
    // A player's key has the uid in it, so another uid finds nothing there, while a device key
    // stays readable.
    EXPECT_EQ(eng::context().store->text("kvgame4321StoryAutoPlay"), "1");
    game_data->player->setUid(5);
    EXPECT_EQ(game_data->cacheData->getUserCache("StoryAutoPlay"), "");
    EXPECT_EQ(game_data->cacheData->get("BATTLE_RHYTHM"), "2");
    EXPECT_FALSE(game_data->cacheData->getBool("CACHE_KEY_IS_MISSION_AUTO"));
}

TEST_F(StoresTest, TellsOfWarningsAndRemembersIgnoredOnes) {
    game_data->player->setUid(9);
    WarningData& warnings = *game_data->player->warningData;
    warnings.addWarningItem(json(R"({"warning_id":"a","guard_type":2,"aim_uids":[8]})"));
    EXPECT_EQ(warnings.getWarningType(), 2);
    // The warning is aimed at 8, not at player 9, so it counts for the type but not as the
    // player's own.
    EXPECT_FALSE(warnings.hasWarning());

    Value held = warnings.getWarningList()[0];
    // The same id replaces the content without adding a second warning, and the text 9 matches the
    // numeric uid.
    warnings.addWarningItem(json(R"({"warning_id":"a","guard_type":1,"aim_uids":["9"]})"));
    EXPECT_EQ(warnings.getWarningList().size(), 1u);
    EXPECT_EQ(held.num("guard_type"), 1);
    EXPECT_TRUE(warnings.isNeedPlayWarningFlash());
    warnings.ignoreWarningAll();
    EXPECT_FALSE(warnings.isNeedPlayWarningFlash());
    EXPECT_TRUE(warnings.hasWarning());

    screens->take();
    warnings.removeWarningIds(json(R"(["b"])"));
    EXPECT_THAT(screens->take(), IsEmpty());
    // Unknown ids alone announce nothing; one known id among them is enough for a single message.
    warnings.removeWarningIds(json(R"(["b","a"])"));
    EXPECT_THAT(screens->take(), ElementsAre("* MINE_WARNING_CHANGED"));
    EXPECT_EQ(warnings.getWarningType(), 0);
}

}  // namespace
}  // namespace app
