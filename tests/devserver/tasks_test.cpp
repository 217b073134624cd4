// What players do counts for their tasks.
#include <gtest/gtest.h>

#include "devserver/world/alliance/science.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/map/scouts.h"
#include "devserver/world/players/sessions.h"
#include "devserver/world/players/tasks.h"
#include "devserver/world/town/buildings.h"
#include "devserver/world/town/research.h"
#include "tests/devserver/client.h"

namespace {

// Signs in a player who has already got somewhere in the game. Orders go through calls, while
// `player` lets a test change or read the world without them.
struct TasksOfAPlayer : testing::Test, Play {
    Value ask(const char* api, const Value& args = Value::map()) { return call(api, args, token); }
    // Asks for today's list anew each time. The result is -1 when the task is not on it, which
    // differs from 0, a task that is there but not begun.
    double progress(int task) {
        const Value day = ask("task_daily_list")["data"];
        for (const Value& record : day["daily_task"].items())
            if (record.integer("task_id") == task) return record.num("count");
        return -1;
    }

    std::string token = enter("early");
    dev::Player& player = *dev::playerOfSession(server.world(), token);
};

TEST_F(TasksOfAPlayer, CountWhatIsDoneToday) {
    EXPECT_EQ(progress(301), 0);
    dev::give(server.world(), player, dev::listOf(dev::Goods::Item, "1501", 1));
    dev::give(server.world(), player, dev::listOf(dev::Goods::Item, "1503", 1));
    ask("package_item_use", Value::map({{"config_id", "1503"}, {"num", 1}}));
    EXPECT_EQ(progress(301), 0) << "another item of the same sort";
    ask("package_item_use", Value::map({{"config_id", "1501"}, {"num", 1}}));
    EXPECT_EQ(progress(301), 1);

    // Fills each of these currencies, so the first goods of the shop can be paid whichever of them
    // they cost.
    for (const int currency : {3, 4, 5, 6, 7, 19})
        dev::give(server.world(), player, dev::listOf(dev::Goods::Currency, currency, 1e8));
    const Value goods = ask("mystery_shop_list")["data"]["mystery_shop"]["goods_list"];
    ask("buy_mystery_goods", Value::map({{"config_id", goods[0]}, {"num", 1}}));
    EXPECT_EQ(progress(1701), 1);

    dev::startBuilding(server.world(), player, dev::buildingOf(player, 5), 0);
    // Counts as soon as the work starts, as no time has passed yet.
    EXPECT_EQ(progress(101), 1);

    server.skip(86400);
    for (const int task : {301, 1701, 101}) EXPECT_EQ(progress(task), 0) << "a new day";
}

TEST_F(TasksOfAPlayer, AskNobodyForMoreThanThereIs) {
    // Raises each building as far as the table goes: one with `config_id` 11 at level 3 looks for
    // the row "11-4" and stops when there is none. The two loops below do the same for the
    // research of the player and of the alliance.
    for (const auto& [id, building] : player.buildings.entries())
        while (server.world()
                   .table("build_lv")[building.text("config_id") + "-" +
                                      std::to_string(building.integer("level") + 1)]
                   .isMap())
            Value(building).set("level", building.integer("level") + 1);
    for (auto& [technology, level] : player.part<dev::Research>().levels)
        while (dev::technologyRow(server.world(), technology, level + 1).isMap()) ++level;
    for (auto& [technology, known] : dev::scienceOf(server.world(), player.alliance()).technologies)
        while (dev::guildTechRow(server.world(), technology, known.level + 1).isMap()) ++known.level;
    for (const auto& [id, character] : player.characters.entries())
        Value(character).merge(Value::map({{"level", 60}, {"skillcount", 17}}));
    // Five blocks remain, enough for task 2001, which asks for three, so this one must still be
    // offered while 2002 must not.
    player.part<dev::Scouts>().explored = dev::blocksToExplore(server.world()) - 5;

    // The next day brings a new list, which has to be chosen by what is now left to do.
    server.skip(86400);
    for (const int task : {101, 201, 401, 1601, 1602, 2002, 2201}) EXPECT_EQ(progress(task), -1) << task;
    EXPECT_EQ(progress(2001), 0) << "five blocks are left, and it asks for three";
    // Adds up what all tasks on offer are worth, since leaving some out must not put the last
    // chest, at 100 points, out of reach.
    double score = 0;
    const Value tasks = ask("task_daily_list")["data"]["daily_task"];
    for (const Value& record : tasks.items())
        score += server.world().table("daily_task")[record.text("task_id")].num("score");
    EXPECT_GE(score, 100) << "every chest can be reached";
}

// What the alliance and the player's own card are for.
TEST_F(TasksOfAPlayer, CountWhatPlayersDoTogether) {
    // Taken before the deeds, so the test only asks for a rise and does not depend on where the
    // counts stand.
    const double donated = progress(1601), helped = progress(1501);
    ask("test_item_update", Value::map({{"config_id", "2908"}, {"num", 1}}));
    for (const char* currency : {"food", "wood", "jade", "reiki"})
        ask("test_role_update", Value::map({{currency, 1e8}}));
    ask("donate_guild_tech", Value::map({{"tech_id", 100503}}));
    ask("guild_help_all");
    EXPECT_GT(progress(1501), helped);
    EXPECT_GT(progress(1601), donated);
}

TEST_F(TasksOfAPlayer, PayOnceAndOnlyWhenDone) {
    struct Case {
        const char *api, *id;
        bool paid;
    };
    // The order matters, because all cases share one player: 701 is paid once and refused the
    // second time. 703 is not done, 9999 does not exist, and the 5 points from 701 are too few for
    // the first chest.
    const Case cases[] = {{"task_daily_reward", "701", true},
                          {"task_daily_reward", "701", false},
                          {"task_daily_reward", "703", false},
                          {"task_daily_reward", "9999", false},
                          {"task_daily_score_reward", "1", false}};
    for (const Case& each : cases) {
        // The two calls name their argument differently, `reward_id` for a chest and `task_id` for
        // a task.
        const bool chest = std::string(each.api) == "task_daily_score_reward";
        const double food = player.status["res"].num("food");
        const Value answer = ask(each.api, Value::map({{chest ? "reward_id" : "task_id", each.id}}));
        EXPECT_EQ(answer.integer("status") == 0, each.paid) << each.api << " " << each.id;
        EXPECT_EQ(player.status["res"].num("food") > food, each.paid) << each.api << " " << each.id;
    }
    EXPECT_EQ(ask("task_daily_list")["data"].integer("daily_score"), 5);
}

TEST_F(TasksOfAPlayer, AskForANameRightAfterTheTutorial) {
    // A reference to the player's current main task, so it moves on when the reward is claimed.
    // `claimed` therefore returns the kind of deed that the following task asks for.
    auto& main = player.part<dev::Tasks>().main;
    const auto claimed = [&](dev::Deed::Kind done) {
        // Counts the deed five times at once, so that the task is done and its reward can be
        // claimed.
        dev::countDeed(player, done, 5);
        ask("task_reward", Value::map({{"task_type", "main"}, {"task_id", main}}));
        return server.world().table("main_task")[main]["condition"][0][0].integer();
    };
    main = 5;
    EXPECT_EQ(claimed(dev::Deed::RecoverVigour), dev::Deed::ChooseName);
    EXPECT_EQ(claimed(dev::Deed::ChooseName), dev::Deed::RaiseBuilding);
}

TEST_F(TasksOfAPlayer, TheRedDotGoesWithTheLastReward) {
    // A claimed reward can bring up a next task that is already done, so the lists are asked for
    // again each time. The limit of 30 ends the loop if the dot never goes, and the check after it
    // then fails.
    for (int claims = 0; player.redDots.integer("ms_task") == 1 && claims < 30; ++claims) {
        const Value all = ask("task_all_list")["data"];
        if (dev::isDone(all["main_task"]))
            ask("task_reward", Value::map({{"task_type", "main"}, {"task_id", all["main_task"]["task_id"]}}));
        for (const Value& task : all["sub_task"].items())
            if (dev::isDone(task))
                ask("task_reward", Value::map({{"task_type", "sub"}, {"task_id", task["task_id"]}}));
    }
    EXPECT_EQ(player.redDots.integer("ms_task"), 0);
    // Starting a building gives the player something to claim again, and the dot has to come back
    // when the badge is asked for.
    dev::startBuilding(server.world(), player, dev::buildingOf(player, 3), 0);
    ask("check_main_town_badge");
    EXPECT_EQ(player.redDots.integer("ms_task"), 1);
}

}  // namespace
