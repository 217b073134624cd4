/*
 * Checks how the server's parallel lists become teams and how changes reach the screens. Entries
 * at the same place in queue, queue_li and queue_st describe one team. setPublicQueueData reads
 * them and announces the change; updateMainUIData has to follow before the list of shown teams is
 * read.
 */
#include "app/vo/queue_data.h"
#include "app/vo/ui_data.h"
#include "tests/state/player_state.h"

namespace app {
namespace {

using testing::ElementsAre;

class TeamsTest : public PlayerState {
  protected:
    QueueData& queues = game_data->getQueueData();
};

TEST_F(TeamsTest, ShowsTeamsByStatusAndKeepsTheServers) {
    queues.setPublicQueueData(json(R"({"maxnum":6,
        "queue":[["30001",0,0],[0,0,0],0,["30002","30003",-1],[30004],["30005"]],
        "queue_li":[1,0,0,2,1,1],
        "queue_st":[{"status":7},{"status":0},{"status":0},{"status":9},{"status":1}]})"));
    queues.updateMainUIData();

    struct Row {
        int index, status, _status;
        std::string leader;
        bool operator==(const Row&) const = default;
    };
    std::vector<Row> rows;
    for (const Team& team : queues.getMainUIQueueList())
        rows.push_back({team.index, team.status, team._status, team.cpt()});
    // Teams 2 and 3 have no members and are left out. queue_li counts from 1, so its 2 makes 30003
    // the leader of team 4. The shown status is mapped, 7 to 5 and 9 to 2, while _status keeps the
    // server's.
    EXPECT_THAT(rows, ElementsAre(Row{1, 5, 7, "30001"}, Row{4, 2, 9, "30003"}, Row{5, 1, 1, "30004"},
                                  Row{6, 0, 0, "30005"}));  // a status that is missing is an idle one
    EXPECT_EQ(queues.getDefaultSelQueueIndex(), 2);
    EXPECT_EQ(game_data->uiData->getOneKeepLeaderId(), "30005");
    // 30001 leads a team but is on side 0, and 7 is on side 1 but leads none, so 30003 is found.
    EXPECT_EQ(
        game_data->uiData->getTeamLeaderIDByTeam(json(
            R"([{"side":0,"config_id":"30001"},{"side":1,"config_id":"7"},{"side":1,"config_id":"30003"}])")),
        "30003");
}

TEST_F(TeamsTest, ClearsTheMapsMarkersOnceAfterTeamsLeft) {
    const char* there = R"({"maxnum":2,"queue":[["1"],["2"]],"queue_li":[1,1],
        "queue_st":[{"status":2,"event_info":{"map_id":"5-6"}},{"status":3,"event_info":{"map_id":"5-6"}}]})";
    queues.setPublicQueueData(json(there));
    EXPECT_THAT(screens->take(),
                ElementsAre("* update_teamlist", "* TEAM_QUEUE_CHANGED", "* Team_Status_Changed"));
    EXPECT_EQ(screens->lastData.object<TeamInfo>()->maxnum, 2);
    // The number of teams is capped at 100, so a huge maxnum does not make as many entries.
    EXPECT_EQ(TeamInfo::read(json(R"({"maxnum":20000000})")).teams.size(), 100u);
    EXPECT_EQ(queues.getMapQueueData(),
              json(R"({"5-6":[{"leaderCId":"1","status":2},{"leaderCId":"2","status":3}]})"));

    queues.setPublicQueueData(json(R"({"maxnum":2,"queue":[["1"],0]})"));
    // The empty list tells the map once to take its markers away; the next answer without teams
    // there drops the id.
    EXPECT_EQ(queues.getMapQueueData(), json(R"({"5-6":[]})"));
    queues.setPublicQueueData(json(R"({"maxnum":2,"queue":[["1"],0]})"));
    EXPECT_EQ(queues.getMapQueueData(), Value::map());
}

TEST_F(TeamsTest, ChangesScoutsInTheListThatScreensHold) {
    queues.setExploreQueue(json(R"([{"id":1,"status":0},{"id":2,"status":1}])"));
    // The held Value shares the store's list: the update adds target_id to the entry of id 1, and
    // completing 2 sets its status to 0.
    Value held = queues.getExploreQueue();
    queues.updateExploreData(json(R"({"id":1,"status":2,"target_id":"5-6"})"));
    queues.completeExplore(2);
    EXPECT_EQ(held, json(R"([{"id":1,"status":2,"target_id":"5-6"},{"id":2,"status":0}])"));
}

}  // namespace
}  // namespace app
