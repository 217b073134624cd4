/*
 * Checks how the client keeps its push line alive and what becomes of orders while the line is
 * down, slow or replaced. Tests break the line by resetting the server's end, and use admits and
 * hangsUp to decide how the next requests for a line fare. The times in attempts show the pauses
 * between tries, and sent() shows which orders got through. Much rests on the length of one round
 * of tries: pauses of 0, 1, 3, 5 and 5 seconds, 14 in all, after which the client gives up.
 */
#include "app/services/network_wrap.h"
#include "tests/push/channel.h"

namespace app {
namespace {

using Connection = Channel;

TEST_F(Connection, ALostLineIsTriedFiveTimesAndThenOnRequest) {
    open();
    admits = false;
    // Starts the list with the moment of the break, so the first pause is measured from there.
    attempts = {now()};
    line.reset();
    // Far longer than the 14 seconds of a round, so a sixth try would show up as well.
    wait(60);
    std::vector<int> pauses;
    // The cast cuts off the fraction, so the frames by which a try comes late do not count: 3.02
    // becomes 3.
    for (std::size_t i = 1; i < attempts.size(); ++i)
        pauses.push_back(static_cast<int>(attempts[i] - attempts[i - 1]));
    EXPECT_THAT(pauses, ElementsAre(0, 1, 3, 5, 5));

    attempts.clear();
    proto_mgr->send(NOBODY, proto::team_delete, Value::map({{"team_index", 1}}));
    // Half a second takes in the try made at once but not the next one, due a second later.
    wait(0.5);
    EXPECT_EQ(attempts.size(), 1u) << "who wants something begins another round";

    admits = true;
    open();
    wait(6);
    attempts.clear();
    line.reset();
    wait(0.5);
    EXPECT_EQ(attempts.size(), 1u);  // it counts from the beginning again
}

TEST_F(Connection, ALineThatIsHungUpOnIsAskedAgainAfterGrowingPauses) {
    hangsUp = true;
    connect_mgr->connect();
    // The tries fall at about 0, 0, 1 and 4 seconds and a fifth would be due at 9, so eight
    // seconds hold exactly four. Openings that are hung up on at once do not start the pauses
    // afresh.
    wait(8);
    EXPECT_EQ(attempts.size(), 4u);  // at once, then after 0, 1 and 3 seconds
}

TEST_F(Connection, ALineThatBreaksAgainAndAgainIsNotGivenUp) {
    open();
    // Eight breaks are more than the five tries of a round, so the line would be lost if breaks
    // added up. The longest pause is 5 seconds, hence the limit of 6.
    for (int breaks = 0; breaks < 8; ++breaks) {
        wait(1);
        line.reset();
        const double broken = now();
        until([this] { return line && connect_mgr->isConnected(); });
        EXPECT_LT(now() - broken, 6);
    }
    admits = false;
    attempts.clear();
    line.reset();
    wait(50);
    EXPECT_EQ(attempts.size(), 5u) << "the server was there: it is looked for as long as ever";
}

TEST_F(Connection, FramesWaitForTheNextOpeningInTheirOrder) {
    connect_mgr->connect();
    // Sent before the line is open, so these have to wait in the client.
    for (int team : {1, 2, 3})
        proto_mgr->send(NOBODY, proto::team_delete, Value::map({{"team_index", team}}));
    ASSERT_TRUE(until([] { return connect_mgr->isConnected(); }));
    // The requests the client makes on every opening go first, then the waiting orders in the
    // order they were given.
    EXPECT_THAT(sent(), ElementsAre(R"(2005 {"chid":"ch0"})", R"(2005 {"chid":"ch2"})",
                                    R"(3009 {"sync_type":"Sync"})", R"(2203 {"team_index":1})",
                                    R"(2203 {"team_index":2})", R"(2203 {"team_index":3})"));
    // Nothing is sent a second time and the line is not asked for again once it stands.
    wait(10);
    EXPECT_EQ(attempts.size(), 1u);
    EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(Connection, KeepsWhatABreakingLineDidNotTake) {
    hangsUp = true;
    connect_mgr->connect();
    for (int team : {1, 2, 3})
        proto_mgr->send(NOBODY, proto::team_delete, Value::map({{"team_index", team}}));
    // A second try means that the first line was already hung up on, with the orders given before
    // it was open.
    until([this] { return attempts.size() == 2; });
    hangsUp = false;
    ASSERT_TRUE(until([this] { return line && connect_mgr->isConnected(); }));
    // Only the three orders matter here; the opening's own requests may stand among them.
    EXPECT_THAT(sent(), testing::IsSupersetOf({R"(2203 {"team_index":1})", R"(2203 {"team_index":2})",
                                               R"(2203 {"team_index":3})"}));
}

TEST_F(Connection, WhatStillWaitsIsTheSameOrder) {
    // The same order is given again while the first still waits for a line, and must reach the
    // server once.
    const auto disband = [] { proto_mgr->send(NOBODY, proto::team_delete, json(R"({"team_index":1})")); };
    hangsUp = true;
    connect_mgr->connect();
    disband();
    until([this] { return attempts.size() == 2; });
    disband();
    hangsUp = false;
    ASSERT_TRUE(until([this] { return line && connect_mgr->isConnected(); }));
    EXPECT_EQ(std::ranges::count(sent(), R"(2203 {"team_index":1})"), 1);
}

TEST_F(Connection, ALineThatWasGivenUpComesBackWithTheNetwork) {
    open();
    admits = false;
    line.reset();
    wait(60);
    // The API is served by the same front, which answers even while it turns down the push line.
    game_data->account->SERVICE_URL = "http://127.0.0.1:" + std::to_string(front.port());
    const auto ask = [&] {
        sendRequest(NOBODY, std::make_shared<NetParams>("build_list"));
        wait(1);
    };
    attempts.clear();
    // Five answered requests within about five seconds lead to a single try, so an answer does not
    // bring a new one each time. After the ten seconds below, another answer may.
    for (int i = 0; i < 5; ++i) ask();
    EXPECT_EQ(attempts.size(), 1u) << "the API answers, the push channel does not yet";
    wait(10);
    admits = true;
    ask();
    EXPECT_TRUE(connect_mgr->isConnected());
}

TEST_F(Connection, ALineThatWasGivenUpComesBackThoughNobodyAsksForAnything) {
    open();
    admits = false;
    line.reset();
    // Past the 14 seconds of the round, so the client has given up before the server admits it
    // again. The test then asks for nothing and only lets time pass.
    wait(30);
    game_data->account->SERVICE_URL = "http://127.0.0.1:" + std::to_string(front.port());
    admits = true;
    wait(60);
    EXPECT_TRUE(connect_mgr->isConnected());
}

TEST_F(Connection, AnOrderUnderWayIsTheSameWhoeverGivesIt) {
    open();
    sent();
    eng::Life closed, openedAnew;
    int heard = 0;
    const Value joining = json(R"({"ga_id":"r1","team_index":1})");
    // The two askers add different amounts, so the sum tells who was called: 10 for the closed
    // one, 1 for the one opened anew.
    proto_mgr->send(closed.alive(), proto::ga_join, joining, [&](const Value&) { heard += 10; });
    closed.end();
    wait(8);  // the server takes its time
    proto_mgr->send(openedAnew.alive(), proto::ga_join, joining, [&](const Value&) { heard += 1; });
    // The second asker joins the order already under way: one frame for both, though eight seconds
    // lie between them and the first asker is gone.
    EXPECT_EQ(sent().size(), 1u);
    receive(proto::ga_join_handle,
            R"({"ga_info":{"ga_id":"r1","members":[{"usr":{"uid":"9"}},{"usr":{"uid":"7"}}]}})");
    // Only the living asker hears the answer, which also ends the order, so the same one is sent
    // again below.
    EXPECT_EQ(heard, 1);
    proto_mgr->send(openedAnew.alive(), proto::ga_join, joining);
    EXPECT_EQ(sent().size(), 1u) << "the player has left the rally since";

    for (int line = 0; line < 2; ++line)
        proto_mgr->send(openedAnew.alive(), proto::chat_chat, json(R"({"to":"ch0","msg":{"content":"哈"}})"));
    EXPECT_EQ(sent().size(), 2u) << "who says something twice means it";

    // The third wish equals the first. Were it dropped as a repetition, the server would be left
    // with "0000".
    for (const char* wish : {"1000", "0000", "1000"})
        proto_mgr->send(openedAnew.alive(), proto::wild_suggest_country,
                        Value::map({{"block_id", "16-18"}, {"suggest_cnt", wish}}));
    EXPECT_EQ(sent().size(), 3u) << "the last one counts";
}

TEST_F(Connection, ATeamThatHasMovedSinceIsSentAnew) {
    open();
    sent();
    const auto sendOut = [this] {
        proto_mgr->send(NOBODY, proto::wild_start_mining, json(R"({"block_id":"5-6","team_index":1})"));
        return sent().size();
    };
    EXPECT_EQ(sendOut(), 1u);
    // News of the map alone does not free the order: as long as the player's own teams have not
    // changed, sending team 1 out again is the same order.
    receive(proto::wild_map_world_map_data_handle, R"({"map_res_block":{"id":"7-7","guild_num":1}})");
    EXPECT_EQ(sendOut(), 0u) << "others have moved";
    // The player's team list arrives, the team is called back and the list arrives once more.
    // After that the order is a new one and has to go out.
    receive(proto::team_list_handle, R"({"team_list":"{}"})");
    proto_mgr->send(NOBODY, proto::team_cancel_action, json(R"({"team_index":1})"));
    receive(proto::team_list_handle, R"({"team_list":"{}"})");
    // Clears the cancelling order, so that sendOut() counts its own frame only.
    sent();
    EXPECT_EQ(sendOut(), 1u);
}

TEST_F(Connection, WhatWasOrderedOnABrokenLineMayBeOrderedAgain) {
    open();
    const auto disband = [this] {
        proto_mgr->send(NOBODY, proto::team_delete, json(R"({"team_index":1})"));
        return sent();
    };
    const auto arrives = testing::Contains(R"(2203 {"team_index":1})");
    EXPECT_THAT(disband(), arrives);
    // The first order was never answered. The break must end it all the same, or the second would
    // be held back as a repetition of it.
    line.reset();
    ASSERT_TRUE(until([this] { return line && connect_mgr->isConnected(); }));
    EXPECT_THAT(disband(), arrives);
}

// An old wish would open a battle in place of the town.
TEST_F(Connection, WhatWaitsWhenTheClientGivesUpIsForgotten) {
    open();
    admits = false;
    line.reset();
    ASSERT_TRUE(until([] { return !connect_mgr->isConnected(); }));
    bool answered = false;
    // Given while no line stands. The round of tries runs out during the wait below, and both the
    // order and its callback go with it.
    proto_mgr->send(NOBODY, proto::wild_enter_block, Value::map({{"block_id", "3-4"}}),
                    [&](const Value&) { answered = true; });
    wait(60);
    admits = true;
    open();
    EXPECT_THAT(sent(), testing::Not(testing::Contains(testing::HasSubstr("3-4"))));
    // Even the matching message on the new line must not reach the callback of the forgotten
    // order.
    receive(proto::wild_block_data_handle, "{}");
    EXPECT_FALSE(answered);
}

TEST_F(Connection, TellsTheScreensOfEveryOpening) {
    for (int time = 0; time < 2; ++time) {
        open();
        EXPECT_THAT(screens->take(), ElementsAre("* WS_CONNECT_SUCCESS"));
        line.reset();
        // The client must have seen the break before the next open(), which would otherwise return
        // at once on the old state.
        until([] { return !connect_mgr->isConnected(); });
    }
}

TEST_F(Connection, AChangeOfAccountEndsTheLineEvenWhileItSpeaks) {
    open();
    // The account changes inside the callback, so the line is ended while it is still delivering a
    // message.
    proto_mgr->send(NOBODY, proto::wild_enter_block, {}, [](const Value&) { game_mgr->userChanged(); });
    receive(proto::wild_block_data_handle, "{}");
    // Longer than a whole round of tries, so a single attempt proves that none followed the
    // change.
    wait(20);
    EXPECT_EQ(attempts.size(), 1u);
    EXPECT_FALSE(connect_mgr->isConnected());
}

TEST_F(Connection, DropsFramesThatMakeNoSense) {
    open();
    screens->take();
    using namespace std::string_literals;
    // The s suffix keeps the zero bytes inside the literals. Among the frames are one that is
    // empty, one without a separator, ids with other characters than digits, and an order the
    // client itself sends.
    for (const std::string& frame :
         {""s, "1007"s, "10x7\0"s, "-007\0"s, "9999\0"s, "2203\0"s, "1007\0\x0a\x7f"s, "4021\0\xff\xff"s}) {
        receiveFrame(frame);
        // Such a frame must not even reach a handler, let alone a screen.
        EXPECT_THAT(screens->handled, IsEmpty()) << frame;
        EXPECT_THAT(screens->take(), IsEmpty()) << frame;
    }
    // Whole messages with nothing of use in them.
    for (auto [id, fields] : std::initializer_list<std::pair<int, const char*>>{
             {proto::badge_sync_handle, R"({"badge":"{broken"})"},
             {proto::team_list_handle, R"({"team_list":"[1,2]"})"},
             {proto::chat_chat_handle, "{}"},
             {proto::ga_create_handle, R"({"ga_info":{"ga_id":"1"}})"},
             {proto::ga_join_handle, R"({"ga_info":{"ga_id":"1"}})"},
             {proto::wild_map_world_map_data_handle, "{}"},
             {proto::wild_map_world_guild_data_handle, "{}"}}) {
        receive(id, fields);
        EXPECT_THAT(screens->take(), IsEmpty()) << id;
    }
    // Unlike the frames above, each of the seven was handed to its handler, which found nothing to
    // tell the screens. handled keeps growing over the loop, as take() does not empty it.
    EXPECT_EQ(screens->handled.size(), 7u);
    EXPECT_TRUE(connect_mgr->isConnected());
}

}  // namespace
}  // namespace app
