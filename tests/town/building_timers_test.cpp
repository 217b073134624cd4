/*
 * Checks how building records count down and whom they tell. A record goes in through
 * register_case(), tick() takes off a second, and the result is read from game_data, while the
 * messages to the windows pile up in screens. take() hands these over and empties the pile, so
 * each check sees just what came since the last one. Time passes either through direct calls of
 * tick() or through the driver, which runs the ticks itself. The last test leaves the clock aside
 * and asks which buildings a step needs.
 */
#include "app/vo/buildings.h"
#include "tests/state/player_state.h"

using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace app {
namespace {

class BuildingTimersTest : public PlayerState {
  protected:
    // Drops the messages from the setup, so that a test begins with none.
    BuildingTimersTest() { screens->take(); }
    const Value& building(const char* id) { return game_data->getBuildingDataBybId(id); }
};

TEST_F(BuildingTimersTest, TellsEveryListenerEachSecondAndStoresBefore) {
    game_upgrade_mng->register_case(
        json(R"({"id": 5, "config_id": "1", "level": 3, "status": 1, "lefttime": 90})"));
    // Registering a new record tells nobody; the messages begin with the ticks.
    EXPECT_THAT(screens->take(), IsEmpty());
    driver.wait(2);
    EXPECT_EQ(building("5").num("lefttime"), 88);
    auto told = screens->take();
    EXPECT_THAT(told, SizeIs(2));
    EXPECT_THAT(told, Each(testing::EndsWith("update_tick")));
}

TEST_F(BuildingTimersTest, RaisesTheLevelWhenTheTimeIsUp) {
    game_upgrade_mng->register_case(
        json(R"({"id": 5, "config_id": "1", "level": 3, "status": 1, "lefttime": 1, "can_help": [1]})"));
    // This tick uses up the last second and says nothing yet. The level rises on the next one,
    // which also sets the status to 0 and clears the calls for help.
    game_upgrade_mng->tick();
    EXPECT_THAT(screens->take(), IsEmpty());
    game_upgrade_mng->tick();
    EXPECT_EQ(building("5").num("level"), 4);
    EXPECT_EQ(building("5").num("status"), 0);
    EXPECT_TRUE(building("5")["can_help"].empty());
}

TEST_F(BuildingTimersTest, AnotherLevelFromTheServerIsTold) {
    Value record = json(R"({"id": "9", "config_id": "14", "level": 3})");
    game_upgrade_mng->register_case(record);
    // The same record again is no news. A level that differs from the stored one ends the step,
    // even though no time was running.
    game_upgrade_mng->register_case(record);
    EXPECT_THAT(screens->take(), IsEmpty());
    record.set("level", 4);
    game_upgrade_mng->register_case(record);
    EXPECT_THAT(screens->take(), ElementsAre("* end_tick"));
}

TEST_F(BuildingTimersTest, ReportsAProductionOnceToTheFarm) {
    struct {
        const char* record;
        std::vector<std::string> told;  // in three seconds, beside the ticks
    } cases[] = {
        {R"({"id": 1, "res_left_time": 2})", {"* end_res_tick"}},
        {R"({"id": 1, "res_left_time": 0})", {}},
        {R"({"id": 1, "res_pass_time": 29})", {"* end_get_tick"}},
        {R"({"id": 1, "res_pass_time": 0})", {}},
    };
    // Each case puts a new record in place of building 1. Three ticks go past the end of a time of
    // 2 and past the mark just after 29, so a message sent twice would show. A value of 0 means
    // that nothing runs, and nothing is told.
    for (const auto& [record, told] : cases) {
        game_upgrade_mng->register_case(json(record));
        for (int second = 0; second < 3; ++second) game_upgrade_mng->tick();
        auto all = screens->take();
        std::erase_if(all, [](const std::string& message) { return message.ends_with("update_tick"); });
        EXPECT_EQ(all, told) << record;
    }
}

TEST_F(BuildingTimersTest, CountsTheSecondsThatWentByInTheBackground) {
    game_upgrade_mng->register_case(json(R"({"id": 5, "level": 3, "status": 1, "lefttime": 5000})"));
    game_upgrade_mng->register_case(json(R"({"id": 6, "level": 3, "status": 1, "lefttime": 60})"));
    // A single frame has to count for all of its 1000 seconds: 5000 falls to about 4000, with a
    // margin for the extra tick, and the 60 of the other building are long over.
    driver.runtime().frame(1000);  // one long frame
    game_upgrade_mng->tick();      // a finished upgrade reaches the player's state a second later
    EXPECT_NEAR(building("5").num("lefttime"), 4000, 2);
    EXPECT_EQ(building("6").num("level"), 4);
}

TEST_F(BuildingTimersTest, AStepNeedsTheBuildingsOfItsNextRow) {
    // With no buildings set, the step asks for kind 11 at level 2; having exactly that is enough.
    EXPECT_EQ(buildings::unmetGates(1, 3), (std::vector<config::BuildGate>{{11, 2}}));
    game_data->setBuildingData(
        json(R"([{"id": 1, "config_id": "11", "level": 2}, {"id": 2, "config_id": "7", "level": 1},
                                        {"id": 3, "config_id": "7", "level": 6}])"));
    EXPECT_TRUE(buildings::canReach(1, 3));
    // Of two buildings of one kind the higher counts, 6 and not 1, whatever their order.
    EXPECT_EQ(buildings::playerLevel(7), 6);
    // The step past the highest level has no row, so it cannot be reached whatever the player
    // owns.
    EXPECT_FALSE(buildings::canReach(1, buildings::highestLevel(1) + 1));
}

}  // namespace
}  // namespace app
