// The player's tasks, played through the client.
#include <gmock/gmock.h>

#include "app/config_utils/config_tables.h"
#include "app/rules/currencies.h"
#include "app/services/game_guide_controller.h"
#include "app/utils/game_const.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/reddot_data.h"
#include "devserver/world/map/scouts.h"
#include "devserver/world/players/tasks.h"
#include "devserver/world/town/buildings.h"
#include "engine/skeleton/skeleton.h"
#include "engine/ui/list.h"
#include "tools/drive/in_town.h"

using app::getTableConfig;
using eng::Value;
using eng::operator""_k;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using app::rules::FOOD;

// Plays against a development server that runs in the same process, so a test can change the
// player's state on the server and then check what the client shows. `tap` takes paths below
// "daily/", whereas the methods of `client` take whole paths.
class Daily : public drive::InTown {
  protected:
    Daily() : InTown({.below = "daily/"}) {}

    // Signs in and finds the server's side of the same player, so it must run before a test uses
    // `player`. The alliance window may open by itself over the town and is closed when it does.
    void enter(const char* account, const char* nickname) {
        client.signIn(account, account);
        player = client.server().world().playerNamed(nickname);
        client.open("mainscene");
        client.wait(1);
        if (client.isOpen("alliance_recommend")) client.tap("alliance_recommend/btn_win_close");
    }
    void enterEarly() { enter("early", "青崖"); }
    void open() {
        client.open("daily");
        client.wait(1);
    }
    void openDay() {
        open();
        tap("daily_menu_list/#1");
    }
    std::string row(int index, const char* part) {
        return client.text("daily/list_content/#" + std::to_string(index) + "/" + part);
    }
    // The cast is not checked, so the window must be open and show its list.
    int rows() { return std::dynamic_pointer_cast<eng::List>(client.widget("daily/list_content"))->count(); }
    // A chest's state can be seen only in its animation: "action" is out of reach, "action2" can
    // be opened and "action3" has been opened.
    std::string chest(int number) {
        const auto box = client.widget("daily/com_score_" + std::to_string(number))->child("box");
        return std::dynamic_pointer_cast<eng::Skeleton>(box)->playing();
    }
    // Reads the client's count, so a reward shows here only once the client has taken it in.
    static std::int64_t food() { return app::game_data->player->countForType(1, FOOD); }

    // Belongs to the server's world; null until `enter`.
    dev::Player* player = nullptr;
};

TEST_F(Daily, AClaimedTaskPaysAndMakesRoomForTheNext) {
    enterEarly();
    open();
    EXPECT_EQ(row(0, "lbl_task_name"), "仙府五重");
    EXPECT_EQ(row(0, "lbl_task_story"), "将仙府升至5级") << "levels show no progress";
    // The expected amount is the third element of the first reward, taken from the table so that a
    // new balance does not break the test.
    const std::int64_t before = food(), pays = getTableConfig("main_task")["13"]["reward"_k][0][2].integer();
    // The short wait catches the flying items while they are on screen; the longer one after it
    // lets them land before the food is compared.
    tap("list_content/#0/btn_task_reward", 0.2);
    EXPECT_TRUE(client.isOpen("item_fly"));
    client.wait(2);
    EXPECT_EQ(food(), before + pays);
    EXPECT_EQ(row(0, "lbl_task_story"), "解锁玄玉矿");

    // Side tasks: the ones that are done come first, and each is followed by the next of its chain.
    EXPECT_EQ(row(1, "lbl_task_name"), "蝶铃三重");
    tap("list_content/#1/btn_task_reward", 2);
    EXPECT_EQ(food(), before + pays + 1400);
    EXPECT_EQ(row(1, "lbl_task_name"), "修炼四重");
    // The heading of the side tasks stands on the first of them and not on the second.
    EXPECT_TRUE(client.has("daily/list_content/#1/group_task_type"));
    EXPECT_FALSE(client.has("daily/list_content/#2/group_task_type"));
}

TEST_F(Daily, ARefusedClaimChangesNothing) {
    enterEarly();
    open();
    const std::int64_t before = food();
    // The server refuses the claim, so the client must not pay out or move on ahead of the answer.
    client.server().faults().add({.request = "task_reward", .kind = dev::Fault::Kind::Refuse, .value = 120});
    tap("list_content/#0/btn_task_reward");
    EXPECT_FALSE(client.isOpen("item_fly"));
    EXPECT_EQ(row(0, "lbl_task_name"), "仙府五重");
    EXPECT_EQ(food(), before);
}

TEST_F(Daily, TasksOfTheDayFillTheChests) {
    enterEarly();
    // Changed on the server before the window opens, since the client asks for the day's tasks at
    // that moment.
    dev::Tasks::Day& today = player->part<dev::Tasks>().today;
    today.score = 55;
    today.opened = {"1"};
    openDay();
    const int open = rows();
    const std::int64_t before = food();
    tap("list_content/#0/btn_task_reward", 2.5);
    // A claimed task of the day leaves the list without a successor, unlike main and side tasks.
    EXPECT_EQ(rows(), open - 1);
    EXPECT_EQ(food(), before + 1000);
    EXPECT_EQ(client.text("daily/lbl_daily_score"), "60");
    const auto chests = [&] { return std::vector{chest(1), chest(2), chest(3), chest(4), chest(5)}; };
    // The task's 5 points lift the score from 55 to 60: chest 1 was opened before, 2 and 3 are
    // within reach, 4 and 5 are not.
    EXPECT_THAT(chests(), ElementsAre("action3", "action2", "action2", "action", "action"));

    tap("com_score_2");
    EXPECT_TRUE(client.untilOpen("common.rewards_pop"));
    EXPECT_THAT(chests(), ElementsAre("action3", "action3", "action2", "action", "action"));
    closeRewards();
    // 1000 came from the task, so the chest itself paid 4000.
    EXPECT_EQ(food(), before + 5000);

    // A chest that can't be opened now shows a popup with the reason instead; the tap at the
    // corner of the screen closes it.
    for (const auto& [box, status] :
         {std::pair{"com_score_2", "奖励已领取"}, {"com_score_4", "奖励未领取"}}) {
        tap(box);
        EXPECT_EQ(client.text("popup/lbl_reward_status"), status);
        client.engine().tap({20, 20});
        client.wait(0.3);
    }
}

TEST_F(Daily, TheDayIsAskedForOnceAnOpening) {
    enterEarly();
    openDay();
    const int all = rows();
    // Added after the first answer has arrived. If changing tabs asked again, the refusal would
    // show in the rows; it has to wait for the next opening of the window.
    client.server().faults().add(
        {.request = "task_daily_list", .kind = dev::Fault::Kind::Refuse, .value = 104});
    tap("daily_menu_list/#0");
    tap("daily_menu_list/#1");
    EXPECT_EQ(rows(), all);
    EXPECT_TRUE(client.has("daily/prog_daily_score"));
    tap("btn_back");
    EXPECT_FALSE(client.isOpen("daily"));
    openDay();
    EXPECT_FALSE(client.has("daily/prog_daily_score")) << "this time it asked, and was refused";
}

TEST_F(Daily, ATaskLeadsToWhereItIsDoneAndItsDotFollowsTheProgress) {
    enter("new", "无名道友");
    EXPECT_FALSE(app::game_data->reddotData->get_redot_task_line());
    client.tap("widget/btn_task");
    ASSERT_TRUE(client.untilOpen("daily"));
    client.wait(1);
    tap("list_content/#0/btn_task_skip", 2);
    EXPECT_FALSE(client.isOpen("daily"));
    EXPECT_TRUE(client.isOpen("skip_view")) << "a ring marks the button that raises the building";

    // The building is raised directly on the server, in place of the taps the ring asks for. The
    // reopened window then offers the reward, and the dot appears.
    dev::startBuilding(client.server().world(), *player, dev::buildingOf(*player, 1), 0);
    client.open("daily");
    client.wait(1);
    EXPECT_TRUE(app::game_data->reddotData->get_redot_task_line());
    EXPECT_TRUE(client.has("daily/list_content/#0/btn_task_reward"));
}

TEST_F(Daily, AWindowWithoutTasksSaysSoAndLeadsOn) {
    enterEarly();
    // A number beyond the main tasks leaves none of them open.
    player->part<dev::Tasks>().main = 100000;
    // Each round marks one side task as done and asks again, because its successor may take its
    // place. The loop ends when no chain has a task left.
    for (Value open = dev::sideTasks(world(), *player); !open.empty();
         open = dev::sideTasks(world(), *player))
        player->part<dev::Tasks>().side.insert(open[0].text("task_id"));  // others follow it
    open();
    EXPECT_EQ(rows(), 0);
    tap("btn_go_on");
    EXPECT_GT(rows(), 0) << "those of the day";
    EXPECT_FALSE(client.has("daily/btn_go_on"));
}

TEST_F(Daily, ANewDayBringsNewTasks) {
    enterEarly();
    player->part<dev::Tasks>().today.score = 55;
    openDay();
    ASSERT_EQ(client.text("daily/lbl_daily_score"), "55");
    // Moves the server on by one day in seconds while the window is open; the score must reset
    // without reopening it.
    client.server().skip(86400);
    client.wait(3);
    EXPECT_EQ(client.text("daily/lbl_daily_score"), "0");
}

// Runs with the tutorial switched on. The switch is global, so the destructor sets it back for the
// tests that follow.
class DailyTutorial : public Daily {
  protected:
    DailyTutorial() { app::game_switches().GUIDE_SKIP = false; }
    ~DailyTutorial() override { app::game_switches().GUIDE_SKIP = true; }

    // A step's number holds its guide in front: 3501 / 100 is guide 35. Task and step must be set
    // before the window opens, as opening it is what moves the guide on.
    void openAt(int task, int step) {
        enter("new", "无名道友");
        player->part<dev::Tasks>().main = task;
        app::game_guide_controller->setGuideId(step / 100, step);
        open();
    }
    static int step() { return app::game_guide_controller->getGuideId(); }
};

TEST_F(DailyTutorial, PointsAtTheRewardAndThenAtTheNextTask) {
    // Signing in first creates the player on the server, so that the scouting can be set before
    // `openAt` enters the town.
    client.signIn("new", "new");
    client.server().world().playerNamed("无名道友")->part<dev::Scouts>().explored = 1;
    openAt(3, 3501);
    EXPECT_EQ(step(), 3502);
    ASSERT_TRUE(client.isOpen("guide_pop"));
    tap("list_content/#0/btn_task_reward", 2);
    EXPECT_EQ(player->part<dev::Tasks>().main, 4);
    // The claim finishes guide 35 on the server at 3503, while the client already stands in guide
    // 36.
    EXPECT_EQ(player->guide["guide_step"]["35"].integer(), 3503);
    EXPECT_EQ(step(), 3603) << "the pointer stands at the go-to button of the fourth task";
    tap("list_content/#0/btn_task_skip", 1);
    EXPECT_FALSE(client.isOpen("daily"));
}

// With step 4401 opening the window neither moves the guide nor shows a pointer.
TEST_F(DailyTutorial, LeavesLaterTasksToTheCurrentStep) {
    openAt(6, 4401);
    EXPECT_EQ(step(), 4401);
    EXPECT_FALSE(client.isOpen("guide_pop"));
}

}  // namespace
