/*
 * Checks what the server's pushes do to the player's data and how they combine with HTTP requests.
 * A push enters through receive(); the requests it sets off go to the front, which notes their
 * names in requests and replies with the text kept in answers, after late seconds. The outcome is
 * read from game_data and from the messages to the screens. One front serves both ways, so a test
 * can let a push overtake an answer.
 */
#include "app/services/network_wrap.h"
#include "tests/push/channel.h"

namespace app {
namespace {

class PlayerServices : public Channel {
  protected:
    PlayerServices() {
        open();
        game_data->account->SERVICE_URL = "http://127.0.0.1:" + std::to_string(front.port());
        // Notes the name before looking up the answer. A name with no entry in answers gets an
        // empty body, and a request without api_name makes at() throw.
        answer = [this](const dev::Request& request) {
            requests.push_back(request.fields.at("api_name"));
            return dev::Response{.body = answers[requests.back()], .delay = late};
        };
        screens->take();
    }

    std::vector<std::string> requests;
    std::map<std::string, std::string> answers;
    double late = 0;
};

TEST_F(PlayerServices, WhatTheServerAsksForTogetherIsFetchedOnce) {
    answers["build_list"] = R"({"status":0,"data":{"build_list":[{"id":"b1","config_id":"3","level":2}]}})";
    answers["check_main_town_badge"] = R"({"status":0,"data":{"friend":0}})";
    // Of these five commands only two lead to a request. guild_help_list, though told twice, and
    // unknown lead to none.
    for (const char* cmd :
         {"guild_help_list", "build_list", "check_main_town_badge", "guild_help_list", "unknown"})
        receive(proto::command_sync_data_handle, "{\"cmd\":\"" + std::string(cmd) + "\"}");
    wait(1);
    EXPECT_THAT(requests, testing::UnorderedElementsAre("build_list", "check_main_town_badge"));
    // The answer gives config_id as the text "3", and the building is found by the number 3.
    EXPECT_EQ(game_data->getBuildingDataById(3).num("level"_k), 2);
    // Two answers come in, but the screens are told to refresh once.
    EXPECT_THAT(screens->take(), testing::Contains("* refresh").Times(1));
}

TEST_F(PlayerServices, AStatusOfAnySizeIsARefusal) {
    // No integer type holds -1e300, so the status has to be judged as the floating-point number it
    // is. Anything cast to int first could come out as success.
    answers["build_list"] = R"({"status":-1e300,"data":{}})";
    bool answered = false, failed = false;
    auto request = std::make_shared<NetParams>("build_list", Value(), [&](const Value&) { answered = true; });
    request->failed = [&] { failed = true; };
    sendRequest(NOBODY, request);
    wait(1);
    EXPECT_TRUE(failed && !answered);
    // Takes whatever the refusal has reported, since the fixture fails on reports left over at its
    // end.
    driver.takeReports();
}

TEST_F(PlayerServices, WhatATeamBringsHomeCountsAtOnce) {
    const Value news = json(R"({"user_status":{"role_id":7,"res":{"food":900}},"rewards":[[1,3,400]],
                                "data":{"_client_cache_update":{"packages":{"102":{"config_id":"102","amount":3}}}}})");
    // The reward is JSON text inside a field, hence the two calls of writeJson.
    receive(proto::reward_sync_data_handle, eng::writeJson(Value::map({{"reward", eng::writeJson(news)}})));
    // The 900 of user_status is the new total; the 400 among the rewards is not added on top.
    EXPECT_EQ(game_data->player->countForType(1, 3), 900);
    EXPECT_EQ(game_data->player->countItemForId("102"), 3);
    // A reward that cannot be parsed leaves the earlier amounts as they were.
    receive(proto::reward_sync_data_handle, R"({"reward":"{broken"})");
    EXPECT_EQ(game_data->player->countForType(1, 3), 900);
}

TEST_F(PlayerServices, WhatIsPushedInTheSecondOfAQuestionIsNoLessNew) {
    const auto with = [](const char* items) {
        return R"({"status":0,"user_status":{"role_id":7,"server_time":1000},"data":{)" + std::string(items) +
               "}}";
    };
    const auto owned = [] { return game_data->player->countItemForId("102"); };
    // Asks with an answer that takes half a second and pushes a count of 3 after 0.2 seconds,
    // while the question is still open. Answer and push carry the same server_time of 1000, so the
    // time cannot tell which is newer.
    const auto during = [&](const char* request, const char* told) {
        late = 0.5;
        answers[request] = with(told);
        sendRequest(NOBODY, std::make_shared<NetParams>(request));
        wait(0.2);
        receive(proto::reward_sync_data_handle,
                eng::writeJson(Value::map(
                    {{"reward", with(R"("_client_cache_update":{"packages":{"102":{"amount":3}}})")}})));
        EXPECT_EQ(owned(), 3);
        wait(1);
    };
    // The empty packages of the answer must not wipe out the 3 pushed in the meantime.
    during("card_open", R"("packages":{})");
    EXPECT_EQ(owned(), 3);
    // Here the answer brings a change of its own, so its 2 replaces the pushed 3.
    during("package_item_use", R"("_client_cache_update":{"packages":{"102":{"amount":2}}})");
    EXPECT_EQ(owned(), 2) << "an order comes after what it needs";
}

TEST_F(PlayerServices, ARefusedScoutGoesBackToThePicker) {
    // Both the code and the message are numbers written as text; together they must lead to
    // scoutError.
    receive(proto::system_error_handle, R"({"code":"100","errmsg":"4017"})");
    EXPECT_THAT(screens->take(), ElementsAre("* scoutError"));
}

TEST_F(PlayerServices, BonusesAndWarningsReachThePlayer) {
    receive(proto::role_sync_buff_handle, R"({"buff_list":"[[11,1,2,0,3,-1]]"})");
    EXPECT_EQ(game_data->player->getBuffList().size(), 1u);
    // A broken list keeps the one bonus already known, yet the screens are told of a change both
    // times.
    receive(proto::role_sync_buff_handle, R"({"buff_list":"[broken"})");
    EXPECT_EQ(game_data->player->getBuffList().size(), 1u);
    EXPECT_THAT(screens->take(), ElementsAre("* BUFF_LIST_CHANGED", "* BUFF_LIST_CHANGED"));
}

}  // namespace
}  // namespace app
