/*
 * Checks how the world map's records are kept up to date and who hears about it. A full answer
 * replaces the records it names, while a live change is merged into them; in both cases the
 * temples keep their design. Messages enter through receive() and are read back from wildData,
 * from the queues and from what the screens were told. Answers also go to the callback of whoever
 * asked, and one kind of answer can serve more than one kind of question.
 */
#include "app/vo/queue_data.h"
#include "tests/push/channel.h"

namespace app {
namespace {

class WorldMap : public Channel {
  protected:
    WorldMap() {
        open();
        sent();
        screens->take();
    }
    // Reads the record through wildData; an id without a record gives an empty value.
    const Value& block(const char* id) const { return game_data->wildData->getMineDataById(id); }
};

TEST_F(WorldMap, AnAnswerReplacesRecordsAndKeepsTheTemplesDesign) {
    // The design is there before any message has come, so it is not something the server sends.
    ASSERT_FALSE(block("24-19")["config"_k].empty());
    // 24-19 is in both lists, with own 1 and own 2; the entry in map_res_other prevails. The
    // record of 16-16 gets its id from its key.
    receive(proto::wild_map_world_handle,
            R"({"area":3,"block":"16-16","map_res_block":{"16-16":{"guild_num":4},
        "24-19":{"own":1}},"map_res_other":{"24-19":{"own":2}}})");
    EXPECT_THAT(screens->take(), ElementsAre("* UpdateBlockBatch"));
    EXPECT_EQ(screens->lastData["16-16"].text("id"_k), "16-16");
    EXPECT_EQ(block("24-19").num("own"_k), 2);
    EXPECT_FALSE(block("24-19")["config"_k].empty());
    EXPECT_EQ(game_data->wildData->getMyArea(), 3);
    EXPECT_EQ(game_data->wildData->getBornBlock(), "16-16");

    // The new record replaces the old one, so guild_num is gone. The answer names no home block
    // either, and the former one does not linger.
    receive(proto::wild_map_world_handle, R"({"map_res_block":{"16-16":{"status":3}}})");
    EXPECT_FALSE(block("16-16").has("guild_num"_k));
    EXPECT_TRUE(game_data->wildData->getBornBlock().isNone());
}

TEST_F(WorldMap, ALiveChangeKeepsWhatItDoesNotTell) {
    // The two messages tell different things about the same block, and the record ends up with the
    // status of the first and the guild_id of the second.
    receive(proto::wild_map_world_map_data_handle,
            R"({"map_res_block":{"id":"5-6","guild_num":0,"status":3}})");
    receive(proto::wild_map_world_guild_data_handle,
            R"({"map_res_block_guild_data":{"id":"5-6","guild_id":8}})");
    EXPECT_THAT(screens->take(), ElementsAre("* UpdateBlock", "* UpdateBlock"));
    EXPECT_EQ(block("5-6").num("status"_k), 3);
    EXPECT_EQ(block("5-6").num("guild_id"_k), 8);
    EXPECT_EQ(block("5-6").text("type"_k), "block");

    // Here the temple is named by tid and not by id, and must still be found.
    receive(proto::wild_map_world_map_data_handle, R"({"map_res_other":{"tid":"24-19","own":5}})");
    EXPECT_EQ(block("24-19").num("own"_k), 5);
    EXPECT_FALSE(block("24-19")["config"_k].empty());
    EXPECT_TRUE(block("99-99").empty());
    // Asking for an unknown block must not leave an empty record behind in the map data.
    EXPECT_FALSE(game_data->wildData->getMineData().has("99-99"));
}

TEST_F(WorldMap, AnAnswerGoesToTheLatestWhoAsked) {
    std::vector<std::string> answered;
    auto ask = [&](int id, std::string name) {
        proto_mgr->send(NOBODY, id, {}, [&answered, name](const Value&) { answered.push_back(name); });
    };
    // The first two questions are answered by the same message, wild_map_world_handle, so "map"
    // takes the place of "town", which is never called.
    ask(proto::wild_map_world, "town");
    ask(proto::wild_map_world_area, "map");
    ask(proto::wild_enter_block, "block");
    ask(proto::wild_enter_temple_map, "temple");
    // The second round finds nobody waiting: each callback runs once, however often the answer
    // comes.
    for (int time = 0; time < 2; ++time)
        for (int id : {proto::wild_map_world_handle, proto::wild_block_data_handle,
                       proto::wild_temple_map_data_handle})
            receive(id, "{}");
    EXPECT_THAT(answered, ElementsAre("map", "block", "temple"));
    // The first temple answer goes to its asker alone; only the second, with no asker left, is
    // told to the screens.
    EXPECT_THAT(screens->take(),
                ElementsAre("* UpdateBlockBatch", "* normal", "* UpdateBlockBatch", "* normal", "* temple"));
}

TEST_F(WorldMap, ASearchRemembersThatItWasForAnAlliance) {
    // The answer holds just a block, so what was searched for has to be remembered from the order.
    // The second search must clear what the first one set.
    for (const char* wanted : {R"({"guild_name":"听雪阁"})", R"({"resource":3,"mine_lv":2})"}) {
        proto_mgr->send(NOBODY, proto::wild_search_block, json(wanted));
        receive(proto::wild_search_block_data_handle, R"({"block_id":"5-6"})");
        EXPECT_EQ(screens->lastData.boolean("search_guild"_k), json(wanted).has("guild_name"_k));
    }
}

TEST_F(WorldMap, ScoutsReportTheirComingAndGoing) {
    QueueData& teams = game_data->getQueueData();
    teams.setExploreQueue(json(R"([{"id":1,"status":0},{"id":2,"status":0}])"));
    game_data->setGuideData(32, 3206);
    // The scout is found by its id 2, which is at index 1 of the queue. Its setting out also moves
    // the guide on from 3206 to 3208.
    receive(proto::wild_sync_explore_world_map_handle, R"({"id":2,"status":1,"target_id":"5-6"})");
    EXPECT_EQ(teams.getExploreQueue()[1].text("target_id"_k), "5-6");
    EXPECT_EQ(game_data->getGuideData()["32"].num(), 3208);
    EXPECT_THAT(screens->take(), testing::Contains("* SYNC_EXPLORE"));

    // The coming home tells only the id; the client itself sets the status back to 0.
    receive(proto::wild_complete_explore_handle, R"({"id":2})");
    EXPECT_EQ(teams.getExploreQueue()[1].num("status"_k), 0);
    EXPECT_THAT(screens->take(),
                ElementsAre("* update_teamlist", "* COMPLETE_EXPLORE", "* TEAM_QUEUE_CHANGED"));
}

}  // namespace
}  // namespace app
