/*
 * Sends requests to a running server as a client would and checks the answers, often after
 * changing or reading the player's state directly in the server's world. Play supplies the server,
 * its clock and the calls; a test enters as a named kind of player and passes the token with each
 * later call. Time moves only as the tests say, so hours of building or growing pass at once. The
 * last tests leave the game itself and cover the faults that can be switched on and the folder of
 * updates.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "devserver/world/goods/goods.h"
#include "devserver/world/players/sessions.h"
#include "devserver/world/town/buildings.h"
#include "devserver/world/town/hot_spring.h"
#include "devserver/world/town/research.h"
#include "tests/devserver/client.h"

using testing::HasSubstr;
using testing::TempDir;

namespace {

struct ApiTest : testing::Test, Play {
    // The result is dereferenced at once, so the token must belong to a session that is still
    // running.
    dev::Player& playerOf(const std::string& token) { return *dev::playerOfSession(server.world(), token); }
};

// Builds the list of triples of type, id and count that the server uses for goods: {1, 7, 50} adds
// 50 crystal and {2, 2901, 2} puts two of item 2901 among the packages.
Value goods(std::initializer_list<std::array<int, 3>> list) {
    Value goods = Value::list();
    for (const auto& [type, id, count] : list) goods.push(Value::list({type, id, count}));
    return goods;
}

TEST_F(ApiTest, AnUnknownAccountRegistersAndEntersTheGame) {
    const Value account = Value::map({{"name", "fresh"}, {"password", "secret"}});
    // An unknown name has a status of its own, 311, so the client can tell it from a wrong
    // password and go on to register.
    EXPECT_EQ(call("login", account).integer("status"), 311);
    EXPECT_EQ(call("register", account).integer("status"), 0);
    EXPECT_NE(call("register", account).integer("status"), 0);
    EXPECT_NE(call("login", Value::map({{"name", "fresh"}, {"password", "guess"}})).integer("status"), 0);

    const Value login = call("login", account)["data"];
    EXPECT_EQ(login.text("current_server"), "");
    EXPECT_EQ(login["servers"][0].text("master_url"), server.address() + "/api");
    // The token of the login only opens the door to a server. make_user takes it in exchange for
    // another one, and that is what the game's requests need.
    const Value enter = Value::map({{"token", login["login_info"]["game_token"]}, {"server_id", "2"}});
    const std::string token = call("make_user", enter)["data"].text("game_token");
    // The account remembers the server it entered, so the next login names it.
    EXPECT_EQ(call("login", account)["data"].text("current_server"), "2");

    const Value opened = call("card_open", Value::map(), token);
    EXPECT_TRUE(opened["data"]["guide"]["guide_step"].empty());
    EXPECT_EQ(opened["data"]["builds"].size(), 28);
    EXPECT_EQ(opened["user_status"].integer("level"), 1);
    EXPECT_NE(call("card_open", Value::map(), "stolen").integer("status"), 0);
}

TEST_F(ApiTest, ProgressAndRedDotsOutliveASession) {
    const std::string token = enter("new");
    const Value progress = Value::map({{"1", 102}, {"2", 201}});
    call("guide_step", Value::map({{"step", progress}}), token);
    call("stage_guide_step", Value::map({{"stage_step", Value::map({{"4", 401}})}}), token);
    // Entering again as the same player opens a second session and thereby ends the first.
    // Progress belongs to the player and is still there; the old token is refused.
    const Value opened = call("card_open", Value::map(), enter("new"))["data"];
    EXPECT_EQ(opened["guide"]["guide_step"], progress);
    EXPECT_EQ(opened["guide"]["stage_step"].integer("4"), 401);
    EXPECT_NE(call("card_open", Value::map(), token).integer("status"), 0) << "the old session has ended";

    const std::string early = enter("early");
    EXPECT_EQ(call("check_main_town_badge", Value::map(), early)["data"].integer("missions"), 1);
    // The default of 9 makes a missing field fail the check instead of passing for 0.
    EXPECT_EQ(call("close_badge", Value::map({{"key", "mission"}}), early)["data"].integer("missions", 9), 0);
}

TEST_F(ApiTest, TheOpeningBringsOneCompanion) {
    const std::string token = enter("new");
    const std::size_t before = playerOf(token).characters.size();
    // The second choice is answered with success as well, but must add nobody: the count of
    // characters grows by one, not two.
    for (const int choice : {111, 121})
        EXPECT_EQ(call("guide_first_gacha", Value::map({{"gender", 1}, {"choice", choice}}), token)
                      .integer("status"),
                  0);
    EXPECT_EQ(playerOf(token).characters.size(), before + 1);
}

TEST_F(ApiTest, CostsArePaidWhollyOrNotAtAll) {
    const std::string token = enter("new");
    dev::World& world = server.world();
    dev::Player& player = playerOf(token);
    dev::give(world, player, goods({{1, 7, 50}, {2, 2901, 2}, {4, 20001, 1}, {3, 1011, 1}}));
    // Goods given outside a request travel with the next answer, whichever request it belongs to.
    // They are sent once, so the same request made again no longer carries them.
    const Value update = call("team_list", Value::map(), token)["data"]["_client_cache_update"];
    EXPECT_EQ(update["packages"]["2901"].integer("amount"), 2);
    EXPECT_EQ(update["characters"]["20001"].integer("level"), 1);
    EXPECT_EQ(update["equips"].size(), 1);
    EXPECT_FALSE(call("team_list", Value::map(), token)["data"].has("_client_cache_update"));

    // Item 2901 is listed twice, 1 and 2, which makes 3 where only 2 are owned. Each entry alone
    // could be paid, so the cost has to be added up first. The 100 crystal must stay as well,
    // leaving 150.
    EXPECT_FALSE(dev::pay(world, player, goods({{1, 7, 100}, {2, 2901, 1}, {2, 2901, 2}})));
    EXPECT_EQ(player.status["res"].integer("crystal"), 150);
    EXPECT_TRUE(dev::pay(world, player, goods({{1, 7, 100}, {2, 2901, 2}})));
    const Value paid = call("team_list", Value::map(), token);
    EXPECT_EQ(paid["user_status"]["res"].integer("crystal"), 50);
    // A used-up item is still reported, with the amount 0, or the client would go on showing the
    // old one; the default of 9 catches a missing entry.
    EXPECT_EQ(paid["data"]["_client_cache_update"]["packages"]["2901"].integer("amount", 9), 0);
}

TEST_F(ApiTest, TimeFinishesBuildingsAndRestoresStamina) {
    const std::string token = enter("early");
    // Looks the building up anew at each call, because its level, status and time left change
    // between the checks.
    const auto state = [&](std::int64_t kind) {
        return dev::buildingForClient(server.world(), playerOf(token),
                                      dev::buildingOf(playerOf(token), kind));
    };
    EXPECT_EQ(state(8).integer("status"), 1);
    const std::int64_t left = state(8).integer("lefttime"), level = state(8).integer("level");
    frame(100);
    EXPECT_EQ(state(8).integer("lefttime"), left - 100);
    // Longer than what is left, so the building has risen. Nothing is requested between the skip
    // and the look at it.
    server.skip(3600);
    EXPECT_EQ(state(8).integer("level"), level + 1);
    EXPECT_EQ(state(8).integer("status"), 0);

    const Value before = call("build_list", Value::map(), token)["user_status"];
    server.skip(3600);
    const Value after = call("build_list", Value::map(), token)["user_status"];
    // One point of stamina takes 360 seconds, so 3600 seconds bring 10.
    EXPECT_EQ(after["res"].integer("power"), before["res"].integer("power") + 10);
    EXPECT_EQ(after.integer("server_time"), before.integer("server_time") + 3600);
    // At 360 seconds a point this would be over 2,700 points, but recovery stops at 120.
    server.skip(1e6);
    EXPECT_EQ(call("build_list", Value::map(), token)["user_status"]["res"].integer("power"), 120);
}

TEST_F(ApiTest, TechnologiesSpeedUpWhatTheySayAndADayBringsOneDrink) {
    const std::string token = enter("early");
    dev::Player& player = playerOf(token);
    const auto pause = [&] {
        return call("build_list", Value::map(), token)["user_status"].integer("power_internal");
    };
    const auto nextTime = [&] {
        return dev::buildingForClient(server.world(), player, dev::buildingOf(player, 9)).integer("nexttime");
    };
    const std::int64_t before = nextTime();
    EXPECT_EQ(pause(), 360);
    // Levels are learned one after another, five for each technology: 155 shortens the building
    // time, and 211 is there for the pause between points of stamina.
    for (int level = 1; level <= 5; ++level)
        for (const char* technology : {"155", "211"}) dev::learn(server.world(), player, technology);
    EXPECT_LT(nextTime(), before);
    server.skip(1e6);
    // 15% faster divides the time instead of taking 15% off: 360 * 100 / 115 = 313.04, rounded up
    // to 314. Taking 15% off would give 306.
    EXPECT_EQ(pause(), 314) << "15% faster";
    // More than eleven days have passed, yet there is one drink and not one for each day.
    EXPECT_EQ(player.packages["3205"].integer("amount"), 1) << "days go by, and nobody drinks";
}

TEST_F(ApiTest, WhatIsOverTakesNoSpeedUps) {
    const std::string token = enter("early");
    dev::Player& player = playerOf(token);
    dev::startResearch(server.world(), player, "105", 60);
    // Makes sure that there is an item to lose; with none in store the unchanged amount would
    // prove nothing.
    dev::give(server.world(), player, goods({{2, 1202, 1}}));
    const auto owned = [&] { return player.packages["1202"].integer("amount"); };
    const std::int64_t before = owned();
    // Exactly as long as the research takes, so the request comes at the first moment at which it
    // is over.
    server.skip(60);
    call("accelerate_tech_upgrade", Value::map({{"tech_id", "10501"}, {"item_id", "1202"}, {"num", 1}}),
         token);
    EXPECT_EQ(owned(), before);
}

TEST_F(ApiTest, SpeedUpsLeaveNoMoreToAskTheAllianceFor) {
    const std::string token = enter("early");
    dev::World& world = server.world();
    dev::Player& player = playerOf(token);
    dev::startResearch(world, player, "105", 3600);
    dev::startBath(world, player, "30003", 100, 3600);
    // Help is asked for at a building, not for the research or the bath itself: kind 3 goes with
    // research, kind 6 with bathers. The request needs that building's id.
    const std::pair<int, Value> works[] = {{dev::HELP_RESEARCH, dev::buildingOf(player, 3)},
                                           {dev::HELP_BATHERS, dev::buildingOf(player, 6)}};
    const auto ask = [&](int work, const Value& building) {
        return call("guild_help_request", Value::map({{"target_type", work}, {"target_id", building["id"]}}),
                    token)
            .integer("status");
    };
    // Both works can be helped while they run; this is what the refusals after the speed-ups are
    // measured against.
    for (const auto& [work, building] : works) EXPECT_EQ(ask(work, building), 0);
    dev::hastenResearch(world, player, 60);
    dev::hastenBath(world, player, "30003", 60);
    for (const auto& [work, building] : works) EXPECT_NE(ask(work, building), 0) << work;
}

TEST_F(ApiTest, TheAllianceHelpsWithWhatGoesOnInABuildingAlsoOnceItHasRisen) {
    const std::string token = enter("early");
    dev::World& world = server.world();
    dev::Player& player = playerOf(token);
    const Value school = dev::buildingOf(player, 3), spring = dev::buildingOf(player, 6);
    dev::startResearch(world, player, "105", 3600);
    // The research is already going on when its building starts to rise, and the bath starts in a
    // building that is rising. After 61 seconds both have risen while the hour of work inside goes
    // on, and help with that work must still be granted.
    for (const Value& building : {school, spring}) dev::startBuilding(world, player, building, 60);
    dev::startBath(world, player, "30003", 100, 3600);
    server.skip(61);
    for (const auto& [work, building] :
         {std::pair(dev::HELP_RESEARCH, school), std::pair(dev::HELP_BATHERS, spring)})
        EXPECT_EQ(call("guild_help_request",
                       Value::map({{"target_type", work}, {"target_id", building["id"]}}), token)
                      .integer("status"),
                  0)
            << work;
}

TEST_F(ApiTest, FieldsGrowAndFillWithTime) {
    const std::string token = enter("early");
    const auto harvest = [&](const Value& building) {
        return call("plant_harvest", Value::map({{"bid", building["id"]}}), token);
    };
    const Value plot = dev::buildingOf(playerOf(token), 7, 3), mine = dev::buildingOf(playerOf(token), 9);
    const Value seed = Value::map({{"bid", plot["id"]}, {"farm_id", "101"}});
    // The same seed is sent twice: the first sowing starts 300 seconds of growth, the second must
    // be refused because the plot is taken.
    EXPECT_EQ(call("plant_farm", seed, token)["data"].integer("res_left_time"), 300);
    EXPECT_NE(call("plant_farm", seed, token).integer("status"), 0) << "it holds one";
    EXPECT_NE(harvest(plot).integer("status"), 0) << "not ripe";
    server.skip(300);
    EXPECT_GE(harvest(plot)["data"]["harvest"][2].integer(), 25);
    EXPECT_NE(harvest(plot).integer("status"), 0) << "it is taken";

    server.skip(1e6);
    // After 1e6 seconds the mine is full. Twice that time gives the same harvest, which shows the
    // limit.
    const double full = harvest(mine)["data"]["harvest"][2].num();
    server.skip(2e6);
    EXPECT_EQ(harvest(mine)["data"]["harvest"][2].num(), full) << "it holds no more";

    server.skip(1e6);
    // This copy shares its contents with the player's own record. Setting jade here changes what
    // the server sees, and the last check reads the harvested amount through it.
    Value goods = playerOf(token).status["res"];
    goods.set("jade", 1010000);  // what the store takes in
    // A harvest that doesn't fit is refused as a whole and stays in the mine. Once technology 112
    // has made room, the full amount comes out.
    EXPECT_NE(harvest(mine).integer("status"), 0);
    dev::learn(server.world(), playerOf(token), "112");  // a larger store
    EXPECT_EQ(harvest(mine)["data"]["harvest"][2].num(), full) << "nothing was lost meanwhile";
    EXPECT_EQ(goods.num("jade"), 1010000 + full);
}

TEST_F(ApiTest, MisbehavesAsToldAndThenRecovers) {
    const auto login = [&] { return fetch("/api/", {{"api_name", "login"}, {"api_args", "{}"}}); };
    // A fault is ordered for one kind of request and, as the end of the test shows, strikes once:
    // the login after the slow one goes through normally.
    const auto fault = [&](const std::string& kind, const std::string& value) {
        return fetch("/control/fault", {{"request", "login"}, {"kind", kind}, {"value", value}}).status;
    };
    EXPECT_EQ(fault("http", "503"), 200);
    EXPECT_EQ(login().status, 503);
    fault("refuse", "606");
    EXPECT_THAT(login().body, HasSubstr("606"));
    fault("garbage", "");
    EXPECT_FALSE(eng::parseJson(login().body));
    // These break the connection, so there is no HTTP status to check; the client reports an error
    // code of its own.
    for (const char* kind : {"cut", "drop"}) {
        fault(kind, "");
        EXPECT_NE(login().errorCode, 0) << kind;
    }
    fault("slow", "5");
    // Measured on the test's clock, the one that the delay of 5 seconds must move.
    const double start = clock.monotonic();
    EXPECT_EQ(login().status, 200);
    EXPECT_GE(clock.monotonic() - start, 5);
    EXPECT_EQ(login().status, 200);
    EXPECT_EQ(fault("nonsense", ""), 400);
    // Skipping is limited both ways: 1e9 seconds is too far, and time never runs backwards.
    for (const char* seconds : {"1e9", "-1"})
        EXPECT_EQ(fetch("/control/skip", {{"seconds", seconds}}).status, 400) << seconds;
}

struct UpdateTest : testing::Test {
    // The process id keeps test programs that run at the same time out of each other's folder.
    const std::string folder = TempDir() + "update" + std::to_string(getpid());
    UpdateTest() {
        std::filesystem::create_directories(folder + "/files/icon");
        std::ofstream(folder + "/files/icon/a.png") << "picture";
        // Lies beside the served folder, not in it. It has to exist, so that a 404 for it means
        // refused rather than not found.
        std::ofstream(folder + "/private") << "secret";
    }
    ~UpdateTest() override { std::filesystem::remove_all(folder); }
};

TEST_F(UpdateTest, ListsAndServesItsFolderAndNothingElse) {
    Play play({.update = folder + "/files"});
    const Value manifest = eng::parseJson(play.fetch("/update/version.json").body).valueOr({});
    // The second entry is the size in bytes, 7 for "picture"; the first is a text of 32
    // characters.
    EXPECT_EQ(manifest["assets"]["icon/a.png"][1].integer(), 7);
    EXPECT_EQ(manifest["assets"]["icon/a.png"][0].text().size(), 32);
    EXPECT_EQ(play.fetch("/update/icon/a.png").body, "picture");
    // Besides a missing file, these try to climb out with encoded dots, to name an absolute path
    // after a double slash, and to fetch the folder itself.
    for (const char* path : {"/update/none.png", "/update/%2e%2e/private", "/update//etc/passwd", "/update/"})
        EXPECT_EQ(play.fetch(path).status, 404) << path;
}

}  // namespace
