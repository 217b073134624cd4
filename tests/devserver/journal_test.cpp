// What players did before the server ended is there when it starts again.
#include <gmock/gmock.h>

#include <sys/resource.h>

#include <csignal>
#include <filesystem>
#include <fstream>

#include "engine/store/folder.h"
#include "tests/base/temp_folder.h"
#include "tests/devserver/client.h"

namespace {

constexpr const char* PASSWORD = "Sesame-Sesame";

struct Kept : testing::Test {
    // The token of a new player's account, which is registered at the first time.
    static std::string signIn(Play& play) {
        const Value who = Value::map({{"name", "keeper"}, {"password", PASSWORD}});
        play.call("register", who);
        const Value login = play.call("login", who);
        const Value made =
            play.call("make_user",
                      Value::map({{"token", login["data"]["login_info"]["game_token"]}, {"server_id", "1"}}));
        return made["data"].text("game_token");
    }

    TempFolder folder;
    const std::string file = folder.path() + "/world.journal";
};

TEST_F(Kept, ATownIsAsItWasLeft) {
    std::string token, buildings;
    {
        Play play({.journal = file});
        token = signIn(play);
        play.call("update_role", Value::map({{"nickname", "归人"}}), token);
        play.call("building_levelup", Value::map({{"bid", 11}}), token);
        play.server.skip(86400);
        play.call("seals_list", Value::map(), token);
        const Value state = play.call("card_open", Value::map(), token);
        EXPECT_EQ(state["status"].integer(), 0);
        buildings = eng::writeJson(play.call("seals_list", Value::map(), token)["data"]["seal_id_list"]);
    }
    Play again({.seed = 99, .journal = file});
    EXPECT_EQ(again.call("card_open", Value::map(), token).integer("status"), 103) << "tokens end with it";
    const std::string anew = signIn(again);
    const Value state = again.call("seals_list", Value::map(), anew);
    EXPECT_EQ(state["user_status"].text("nickname"), "归人");
    EXPECT_EQ(eng::writeJson(state["data"]["seal_id_list"]), buildings) << "chance, too, is as it was";

    const std::string text = *eng::readFile(file);
    for (const std::string& secret : {std::string(PASSWORD), token, anew})
        EXPECT_THAT(text, testing::Not(testing::HasSubstr(secret)));
}

TEST_F(Kept, ADiskThatIsFullForAWhileCostsNothing) {
    signal(SIGXFSZ, SIG_IGN);
    const auto room = [this](std::optional<rlim_t> bytes) {
        rlimit limit{};
        getrlimit(RLIMIT_FSIZE, &limit);
        limit.rlim_cur = bytes ? std::filesystem::file_size(file) + *bytes : limit.rlim_max;
        setrlimit(RLIMIT_FSIZE, &limit);
    };
    {
        Play play({.journal = file});
        const std::string token = signIn(play);
        room(50);
        play.call("update_role", Value::map({{"nickname", "归人"}}), token);
        play.call("seals_list", Value::map(), token);
        room({});
        play.frame();
        EXPECT_THAT(*eng::readFile(file), testing::HasSubstr("归人")) << "also when no more is asked";
    }
    Play again({.journal = file});
    EXPECT_EQ(again.call("card_open", Value::map(), signIn(again))["user_status"].text("nickname"), "归人");
}

TEST_F(Kept, ADamagedLineCostsWhatStandsInIt) {
    {
        Play play({.journal = file});
        const std::string token = signIn(play);
        play.call("building_levelup", Value::map({{"bid", 11}}), token);
        play.call("building_levelup", Value::map({{"bid", 11}}), token);  // refused, as it is being built
        play.call("update_role", Value::map({{"nickname", "归人"}}), token);
    }
    std::string text = *eng::readFile(file);
    text.erase(text.find("building_levelup"), 30);
    std::ofstream(file) << text;
    Play again({.journal = file});
    EXPECT_EQ(again.call("card_open", Value::map(), signIn(again))["user_status"].text("nickname"), "归人");
}

TEST_F(Kept, WhoseBeginningIsDamagedIsMissedByNobody) {
    {
        Play play({.journal = file});
        signIn(play);
    }
    std::string text = *eng::readFile(file);
    text.erase(text.find("\"enter\""), 5);
    const double moment = eng::parseJson(text.substr(0, text.find('\n')))->num("t");
    for (const char* acts : {"came", "march"})  // of players who aren't there
        text += eng::writeJson(Value::map({{acts, 999999}, {"to", "16-18"}, {"t", moment + 60}})) + "\n";
    std::ofstream(file) << text;
    Play again({.journal = file});
    EXPECT_EQ(again.call("card_open", Value::map(), signIn(again)).integer("status"), 0);
}

TEST_F(Kept, AJournalThatFitsNoMoreIsSetAside) {
    { Play play({.journal = file}); }
    std::ofstream(file, std::ios::app)
        << R"({"player":100001,"api":"no_such_request","args":{},"status":0,"t":2000000000})" << '\n';
    eng::VirtualClock clock;
    eng::context().clock = &clock;
    EXPECT_TRUE(dev::startServer({.journal = file}));
    eng::context() = {};
    EXPECT_THAT(*eng::readFile(file + ".old"), testing::HasSubstr("no_such_request"));
    EXPECT_THAT(*eng::readFile(file), testing::Not(testing::HasSubstr("no_such_request")));
}

}  // namespace
