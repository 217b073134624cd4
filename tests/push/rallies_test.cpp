/*
 * Checks how the store of rallies follows the server's messages and who is told about them. Orders
 * go out through proto_mgr, which adds the player's own details; messages come in through
 * receive(), change the records in GaData and then reach the screens. Most tests first create the
 * rally r1, so that later messages have a record to act on. A message that does not fit the store
 * makes the client ask for the whole list again.
 */
#include "tests/push/channel.h"

namespace app {
namespace {

// A rally whose only member is "9", so it is not the player's, who is 7. It comes with a
// battle_id.
constexpr const char* OF_ANOTHER =
    R"({"ga_info":{"ga_id":"r1","aim_info":{"aim_type":11,"aim_id":"24-19"},"battle_id":"b",
                   "members":[{"usr":{"uid":"9","name":"白露"}}]}})";

class Rallies : public Channel {
  protected:
    // Leaves an open line with the opening's requests and messages already taken, so the exact
    // lists below hold only what a test causes.
    Rallies() {
        open();
        sent();
        screens->take();
    }
    const GaData& store() const { return *game_data->gaData; }
};

TEST_F(Rallies, TheCreatorGetsTheNewRallyAndOthersANotice) {
    proto_mgr->send(NOBODY, proto::ga_create,
                    json(R"({"team_index":2,"aim_info":{"aim_type":11,"aim_id":"24-19"},
                                               "duration_index":3,"extra":{"block_id":"24-19"}})"));
    // The client fills in the order: duration_index 3 goes out as a duration of 240, the player is
    // added as uid 7, and extra is turned into JSON text, which is why its quotes are escaped.
    EXPECT_THAT(sent(), ElementsAre(testing::AllOf(
                            testing::HasSubstr(R"("duration":240)"), testing::HasSubstr(R"("uid":"7")"),
                            testing::HasSubstr(R"("ga_extra_info":"{\"block_id\":\"24-19\"}")"))));
    receive(proto::ga_create_handle, R"({"ga_info":{"ga_id":"mine","members":[{"usr":{"uid":"7"}}]}})");
    EXPECT_THAT(screens->take(), ElementsAre("* GA_Created"));
    // A rally led by somebody else reaches the screens under the same message as the player's own.
    receive(proto::ga_create_handle, OF_ANOTHER);
    EXPECT_THAT(screens->take(), ElementsAre("* GA_Created"));
}

TEST_F(Rallies, OnlyThePlayersOwnJoiningIsReportedToWhoAsked) {
    receive(proto::ga_create_handle, OF_ANOTHER);
    std::vector<std::string> joined;
    proto_mgr->send(NOBODY, proto::ga_join, json(R"({"ga_id":"r1","team_index":1})"),
                    [&](const Value& rally) { joined.push_back(rally.text("ga_id"_k)); });
    // The vip level comes from the user status set up by the fixture; the caller gave only the
    // rally and the team.
    EXPECT_THAT(sent(), ElementsAre(testing::HasSubstr(R"("vip":3)")));

    // The first names the right rally but not the player, the second has the player in another
    // rally. Neither answers the order.
    const char* notThePlayer[] = {
        R"({"ga_info":{"ga_id":"r1","members":[{"usr":{"uid":"9"}},{"usr":{"uid":"12"}}]}})",
        R"({"ga_info":{"ga_id":"other","members":[{"usr":{"uid":"9"}},{"usr":{"uid":"7"}}]}})"};
    for (const char* message : notThePlayer) receive(proto::ga_join_handle, message);
    EXPECT_THAT(joined, IsEmpty());
    const char* thePlayer =
        R"({"ga_info":{"ga_id":"r1","members":[{"usr":{"uid":"9"}},{"usr":{"uid":"7"}}]}})";
    receive(proto::ga_join_handle, thePlayer);
    // The callback is used up by the first answer, so the repeated message adds nothing to joined.
    receive(proto::ga_join_handle, thePlayer);
    EXPECT_THAT(joined, ElementsAre("r1"));
}

TEST_F(Rallies, AChangeKeepsWhatItDoesNotTell) {
    receive(proto::ga_create_handle, OF_ANOTHER);
    // The message tells nothing of members, so they stay, but its empty battle_id is told and
    // replaces "b".
    receive(proto::ga_leave_handle, R"({"ga_info":{"ga_id":"r1","battle_id":""}})");
    receive(proto::ga_suggest_country_handle, R"({"ga_id":"r1","suggest_cnt":"0110"})");
    const Value rally = store().getGaInfoById("r1")->record;
    EXPECT_EQ(rally["members"_k].size(), 1u);
    EXPECT_EQ(rally["battle_id"_k], "");
    EXPECT_EQ(rally["suggest_cnt"_k], "0110");
    // The screens get the merged record, members included, and not just the fields of the last
    // message.
    EXPECT_EQ(screens->lastData["members"_k].size(), 1u);
}

TEST_F(Rallies, AListOutOfStepIsAskedForAnew) {
    receive(proto::ga_create_handle, OF_ANOTHER);
    EXPECT_THAT(sent(), IsEmpty());
    // Creating a rally that is already known shows that the list is out of step, as does
    // cancelling an unknown one. Either way one request for the whole list goes out.
    receive(proto::ga_create_handle, OF_ANOTHER);
    EXPECT_THAT(sent(), ElementsAre(R"(3009 {"sync_type":"Sync"})"));
    receive(proto::ga_cancel_handle, R"({"ga_id":"unknown"})");
    EXPECT_THAT(sent(), ElementsAre(R"(3009 {"sync_type":"Sync"})"));

    // The list replaces the store: r1 is gone, and "half", which has no members, is left out.
    receive(proto::ga_sync_list_handle,
            R"({"ga_info_list":[{"ga_id":"half"},{"ga_id":"r2","members":[{}]}]})");
    ASSERT_EQ(store().getGaList().size(), 1u);
    EXPECT_EQ(store().getGaList()[0].ga_id, "r2");
    // A message without a list means that there are no rallies; it does not leave the old ones
    // standing.
    receive(proto::ga_sync_list_handle, "{}");
    EXPECT_TRUE(store().getGaList().empty());
}

TEST_F(Rallies, ACancelledOneLeavesItsScreensAndItsBattle) {
    receive(proto::ga_create_handle, OF_ANOTHER);
    screens->take();
    // r1 has the battle_id "b", and its end is told twice, once for the rally and once for the
    // battle.
    receive(proto::ga_cancel_handle, R"({"ga_id":"r1","can_type":0})");
    EXPECT_THAT(screens->take(), ElementsAre("* GA_Cancel", "* GA_Battle_Cancel"));
    EXPECT_TRUE(store().getGaList().empty());
}

TEST_F(Rallies, OnlyTheWatchedBattleIsShown) {
    int lineUps = 0;
    proto_mgr->send(NOBODY, proto::battle_team_list, json(R"({"battle_id":"b1"})"),
                    [&](const Value&) { ++lineUps; });
    // An answer that names no battle counts for the one asked about. The callback is not used up,
    // so both are counted and only the one for b2 is passed over.
    receive(proto::battle_team_list_handle, "{}");
    receive(proto::battle_team_list_handle, "{}");
    receive(proto::battle_team_list_handle, R"({"battle_id":"b2"})");
    EXPECT_EQ(lineUps, 2);
    // The order for b1 also decides which battle is watched, so the news of b2 stops before the
    // screens.
    receive(proto::battle_sync_info_handle, R"({"battle_id":"b2"})");
    EXPECT_THAT(screens->take(), IsEmpty());
    receive(proto::battle_sync_info_handle, R"({"battle_id":"b1"})");
    EXPECT_THAT(screens->take(), ElementsAre("* BATTLE_LOG_SYNC"));
}

TEST_F(Rallies, TargetsHaveANameAndAPicture) {
    auto shown = [&](const char* aim) { return store().getGaAimShowInfo(json(aim)); };
    // The owner's short name goes before the target's name in brackets. The same kind of target at
    // 1-1 differs in having flag set.
    GaData::AimShowInfo temple =
        shown(R"({"aim_type":11,"aim_id":"24-19","owner":{"id":3,"short_name":"雪"}})");
    EXPECT_THAT(temple.name, testing::StartsWith("[雪]"));
    EXPECT_FALSE(temple.flag);
    EXPECT_TRUE(shown(R"({"aim_type":11,"aim_id":"1-1"})").flag);
    GaData::AimShowInfo seal = shown(R"({"aim_type":15,"aim_id":"1"})");
    EXPECT_NE(seal.character_id, "");
    // An unknown id still gets a name to show, the general one.
    EXPECT_EQ(shown(R"({"aim_type":15,"aim_id":"none"})").name, "未知目标名");
}

}  // namespace
}  // namespace app
