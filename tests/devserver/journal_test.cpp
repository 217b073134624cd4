// What players did before the server ended is there when it starts again.
#include <gmock/gmock.h>

#include <sys/resource.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "devserver/world/alliance/science.h"
#include "devserver/world/players/belongings.h"
#include "devserver/world/players/tasks.h"
#include "engine/base/errors.h"
#include "engine/store/folder.h"
#include "tests/base/temp_folder.h"
#include "tests/devserver/client.h"

namespace {

// The first test searches the journal for this text, so it has to be something that no record
// would hold by chance.
constexpr const char* PASSWORD = "Sesame-Sesame";

// Gives each test an empty folder and a journal path in it. A test starts a `Play` on that path,
// lets it go out of scope to end the server, and starts another on the same path to see what came
// back.
struct Kept : testing::Test {
    // The token of a new player's account, which is registered at the first time.
    static std::string signIn(Play& play) {
        // Three steps build on each other: the login gives a `game_token`, and `make_user` trades
        // it for the token that the player's later calls carry. The answer to `register` is not
        // looked at, so this serves a new world as well as one that already knows the account.
        const Value who = Value::map({{"name", "keeper"}, {"password", PASSWORD}});
        play.call("register", who);
        const Value login = play.call("login", who);
        const Value made =
            play.call("make_user",
                      Value::map({{"token", login["data"]["login_info"]["game_token"]}, {"server_id", "1"}}));
        return made["data"].text("game_token");
    }
    // Plays a while, and gives what the player has then.
    Value playOn() const {
        // The server lives in this local, so it has ended by the time the caller gets the town.
        // The journal is then free to be rewritten or read by the next start.
        Play play({.journal = file});
        const std::string token = signIn(play);
        const auto order = [&](const char* name, const Value& args) {
            EXPECT_EQ(play.call(name, args, token).integer("status"), 0) << name;
        };
        order("update_role", Value::map({{"nickname", "归人"}}));
        order("test_role_update", Value::map({{"crystal", 1200}, {"food", 20000}, {"wood", 20000}}));
        // Each building comes twice, so both rise by two levels. The 400 seconds after each order
        // let the work end before the next one; in all, the world moves on by 1600 seconds.
        for (int building : {11, 111, 11, 111}) {
            order("building_levelup", Value::map({{"bid", building}}));
            order("package_open_card", Value::map({{"config_id", "1001"}}));
            play.server.skip(400);
        }
        return townIn(play);
    }
    // Writing the belongings out and parsing them again gives a value that later changes to the
    // player cannot reach, in the same form a journal would hold. A player who was lost gives an
    // empty value, so the comparison fails instead of following a null pointer.
    static Value townIn(Play& play) {
        dev::Player* player = play.server.world().playerNamed("归人");
        return player ? *eng::parseJson(eng::writeJson(dev::belongingsOf(*player))) : Value();
    }
    // Each record anew, as `change` makes it; an empty one goes.
    void rewrite(const std::function<std::string(const std::string& record)>& change) const {
        std::istringstream records(*eng::readFile(file));
        // Opening the file for writing empties it, so the line above must have read the whole of
        // it first. Records are one to a line, and each one kept gets its newline back.
        std::ofstream out(file);
        for (std::string record; std::getline(records, record);)
            if (const std::string changed = change(record); !changed.empty()) out << changed << '\n';
    }

    // Must stay above `file`, whose initial value asks it for the path; members are set up in the
    // order they are declared.
    TempFolder folder;
    const std::string file = folder.path() + "/world.journal";
};

TEST_F(Kept, ATownIsAsItWasLeft) {
    // The stream is a temporary, so the text is written and the file closed before the server
    // opens it. The start below has to cope with half a record that has no newline.
    std::ofstream(file) << R"({"seed":)";  // a first start that was cut short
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
    std::string warnings;
    // Set before the server is made, because the journal is read while it starts, and taken away
    // right after, because the hook refers to a local string. Warnings as such do not fail the
    // test, only one that holds the word below.
    eng::setWarningHook([&](const std::string& warning) { warnings += warning; });
    // The first start named no seed and this one asks for 99, yet the seals must come out the
    // same. So what the journal holds has to win over the option.
    Play again({.seed = 99, .journal = file});
    eng::setWarningHook({});
    EXPECT_THAT(warnings, testing::Not(testing::HasSubstr("otherwise")));
    EXPECT_EQ(again.call("card_open", Value::map(), token).integer("status"), 103) << "tokens end with it";
    const std::string anew = signIn(again);
    const Value state = again.call("seals_list", Value::map(), anew);
    EXPECT_EQ(state["user_status"].text("nickname"), "归人");
    EXPECT_EQ(eng::writeJson(state["data"]["seal_id_list"]), buildings) << "chance, too, is as it was";

    // Read after the second sign-in, so the records of both sessions are searched, for the
    // password and for the old and the new token.
    const std::string text = *eng::readFile(file);
    for (const std::string& secret : {std::string(PASSWORD), token, anew})
        EXPECT_THAT(text, testing::Not(testing::HasSubstr(secret)));
}

TEST_F(Kept, ADiskThatIsFullForAWhileCostsNothing) {
    // By default this signal ends the process when a file would grow past its limit. Ignored, it
    // leaves the write to fail with an error, which is the case the server has to survive.
    signal(SIGXFSZ, SIG_IGN);
    const auto room = [this](std::optional<rlim_t> bytes) {
        rlimit limit{};
        getrlimit(RLIMIT_FSIZE, &limit);
        // Only the soft limit moves, which a process may raise again up to the hard one. With a
        // file of 4000 bytes, `room(50)` sets 4050, so a longer record no longer fits; an empty
        // option goes back to the hard limit.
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
        // A frame alone, without another call, has to bring the records that found no room into
        // the file.
        play.frame();
        EXPECT_THAT(*eng::readFile(file), testing::HasSubstr("归人")) << "also when no more is asked";
    }
    Play again({.journal = file});
    EXPECT_EQ(again.call("card_open", Value::map(), signIn(again))["user_status"].text("nickname"), "归人");
}

TEST_F(Kept, DamagedRecordsCostNothing) {
    const Value town = playOn();
    rewrite([](std::string record) {  // all but the last that tells what the player has
        // Flips the lowest bit of the middle character, so a record of 100 characters is changed
        // at index 50. Records with belongings stay whole, and the town must come back from them
        // although everything else is damaged.
        if (record.find("belongings") == record.npos) record[record.size() / 2] ^= 1;
        return record;
    });
    // Adds a record that breaks off in the middle and has no newline, as a server leaves it that
    // ends while writing.
    std::ofstream(file, std::ios::app) << R"({"player":100001,"api":"ca)";
    Play again({.journal = file});
    EXPECT_TRUE(townIn(again) == town);
    EXPECT_EQ(again.call("card_open", Value::map(), signIn(again)).integer("status"), 0);
}

TEST_F(Kept, WhatIsGivenBackIsNoMoreThanWasNoted) {
    Play play;
    dev::Player& player = *play.server.world().playerNamed("青崖");
    const auto deeds = [&] { return eng::writeJson(dev::belongingsOf(player)["deeds"]); };
    const std::string before = deeds();
    // Taken through JSON so that the deed counted next cannot change it as well.
    const Value noted = *eng::parseJson(eng::writeJson(dev::belongingsOf(player)));
    dev::countDeed(player, dev::Deed::HelpMember);
    ASSERT_NE(deeds(), before);
    // Giving back has to replace the counts, not add to them or keep the higher ones: the deed
    // counted after the note must be gone.
    dev::giveBack(play.server.world(), player, noted);
    EXPECT_EQ(deeds(), before);
}

// The next version of the game, with other prices, times and neighbours.
struct Updated : Kept {
    const std::string root = folder.path() + "/next";

    Updated() {
        namespace fs = std::filesystem;
        // The paths are relative, so the tests have to run from the folder that holds `res`,
        // `devserver` and `build`. Edits go to the copies alone.
        for (const char* copied : {"res/config", "res/map", "devserver/seed", "build/art/app/services"}) {
            fs::create_directories(root + "/" + copied);
            fs::copy(copied, root + "/" + copied, fs::copy_options::recursive);
        }
        change("res/config/build_lv.json", [](const Value& table) {
            constexpr int COSTS = 9, SECONDS = 10;
            // A `Value` copied from the table still refers to the same content, so setting it here
            // changes what `change` writes. An amount of 100 at index 2 of a cost becomes 200;
            // rows too short to have a time are left without one.
            for (Value row : table["rows"].items()) {
                for (Value cost : row[COSTS].items()) cost.set(2, cost[2].num() * 2);
                if (row.size() > SECONDS) row.set(SECONDS, row[SECONDS].num() * 2);
            }
        });
        change("devserver/seed/neighbours.json", [](Value neighbours) {
            // Cloned, as renaming the entry itself would rename the first neighbour too. The new
            // one goes to the front, so each of the others moves back by one place and a town must
            // not depend on that order.
            Value another = neighbours[0].clone();
            Value(another["status"]).set("nickname", "新邻");
            neighbours.insert(0, another);
        });
    }
    // Reads the file from the working folder, not from `root`, and writes the result to `root`.
    // Edits of the same file therefore do not add up: a second call replaces what the first one
    // wrote.
    void change(const std::string& name, const std::function<void(const Value&)>& edit) const {
        const Value content = *eng::parseJson(*eng::readFile(name));
        edit(content);
        std::ofstream(root + "/" + name) << eng::writeJson(content);
    }
};

TEST_F(Updated, ATownStaysAsItWas) {
    const Value town = playOn();
    // The second start reads a journal that the first start of the new version has already had in
    // hand, so a change made there would show.
    for (int start = 1; start <= 2; ++start) {
        Play next({.root = root, .journal = file});
        EXPECT_TRUE(townIn(next) == town) << start;
    }
}

TEST_F(Updated, WhatAnAllianceHasPaidForStays) {
    const auto level = [](Play& play) {
        return dev::scienceOf(play.server.world(), 1).technologies[2003].level;
    };
    {
        Play play({.journal = file});
        play.call("upgrade_guild_tech", Value::map({{"tech_id", 200301}}), play.enter("early"));
        play.server.skip(20000);
        ASSERT_EQ(level(play), 1);
    }
    // The upgrade was paid at the old price. A start that ordered it again at a hundred times that
    // could fail to pay, so the level has to come from what was noted.
    change("res/config/guild_tech.json", [](const Value& table) {
        constexpr int COSTS = 11;
        for (const Value& row : table["rows"].items())
            for (Value cost : row[COSTS].items()) cost.set(2, cost[2].num() * 100);
    });
    Play next({.root = root, .journal = file});
    EXPECT_EQ(level(next), 1);
}

TEST_F(Updated, WhatIsEmptyIsNamed) {
    change("res/config/card_library.json",
           [](const Value& table) { Value(table["rows"][0]).set(1, Value::list()); });
    change("devserver/seed/rallies.json",
           [](const Value& rallies) { Value(rallies[0]).set("members", Value::list()); });
    std::string reports;
    // Errors and warnings go into one string, since the test asks only that the empty pool and
    // rally are named. The hooks are set before the start, so what is reported then counts too.
    eng::setErrorHook([&](const eng::ErrorReport& report) { reports += report.message + "\n"; });
    eng::setWarningHook([&](const std::string& warning) { reports += warning + "\n"; });
    Play next({.root = root});
    const std::string token = next.enter("late");
    next.call("package_open_card", Value::map({{"config_id", "1001"}}), token);
    next.call("get_ga_by_id", Value::map({{"ga_id", "901"}}), token);
    eng::setErrorHook({});
    eng::setWarningHook({});
    EXPECT_THAT(reports, testing::AllOf(testing::HasSubstr("pool 1001"), testing::HasSubstr("rally 901")));
}

TEST_F(Updated, AnOrderThatBrokeOffIsNotTriedUntilItSucceeds) {
    const auto belongings = [](Play& play) {
        return eng::writeJson(dev::belongingsOf(*play.server.world().playerNamed("凌霄客")));
    };
    change("res/config/card_library.json",
           [](const Value& table) { Value(table["rows"][0]).set(1, Value::list()); });
    eng::setErrorHook([](const eng::ErrorReport&) {});
    std::string left;
    {
        Play play({.root = root, .journal = file});
        play.call("package_open_card", Value::map({{"config_id", "1001"}}), play.enter("late"));
        left = belongings(play);
    }
    // Without the belongings, the orders are all that is left to rebuild the player from. The one
    // that broke off must leave the same belongings when it is done again.
    rewrite([](const std::string& record) {  // the server was killed
        return record.find("belongings") == record.npos ? record : "";
    });
    Play again({.root = root, .journal = file});
    EXPECT_EQ(belongings(again), left);
    eng::setErrorHook({});
}

TEST_F(Updated, AnOlderJournalBringsItsTownAlong) {
    const Value town = playOn();
    rewrite([](const std::string& record) {
        // An older record has no `sum`, and its `enter` names no `player`. Belongings are dropped
        // as well, so the orders have to be carried out anew, under the new prices and times;
        // hence only levels and the number of characters are compared.
        Value older = *eng::parseJson(record);
        older.erase("sum");
        if (older.has("enter")) older.erase("player");
        return older.has("belongings") ? "" : eng::writeJson(older);
    });
    Play next({.root = root, .journal = file});
    const Value now = townIn(next);
    for (const char* building : {"11", "111"})
        EXPECT_EQ(now["buildings"][building].integer("level"), 3) << building;
    EXPECT_EQ(now["characters"].size(), town["characters"].size());
}

TEST_F(Kept, AClockThatWasWrongByYearsCostsNothing) {
    constexpr double DAY = 86400;
    playOn();
    std::string name = "归人";
    double left = 0;
    for (const char* next : {"故人", "后人", "来人"}) {
        // The first round moves all records back by 50 years, the others by one more day. If the
        // last session ended at 1,000,000, its records then say 913,600, and the next start has to
        // make up the missing 86,400 seconds to come near 1,000,000 again.
        const double away = left == 0 ? 50 * 365 * DAY : DAY;
        rewrite([away](const std::string& record) {
            Value earlier = *eng::parseJson(record);
            earlier.erase("sum");
            earlier.set("t", earlier.num("t") - away);
            return eng::writeJson(earlier);
        });
        Play play({.journal = file});
        if (left != 0) EXPECT_NEAR(play.server.world().now(), left, 60) << "a day has passed";
        const std::string token = signIn(play);
        EXPECT_EQ(play.call("card_open", Value::map(), token)["user_status"].text("nickname"), name);
        play.call("test_role_update", Value::map({{"crystal", 900}}), token);
        // Assigning `name` inside the call makes the next round expect this nickname, so each
        // start is checked against what the one before it did.
        play.call("update_role", Value::map({{"nickname", name = next}}), token);
        left = play.server.world().now();
    }
}

}  // namespace
