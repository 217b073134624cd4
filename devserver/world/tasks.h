#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "devserver/world/world.h"

// Main, side and daily tasks. How high buildings and characters stand is read off the player; what leaves no
// trace is counted when it happens.
namespace dev {

// Kinds of task goal that are counted: rows of the table "task_type".
enum class Deed {
    RecoverVigour = 1010,
    HastenBaths = 1011,  // seconds
    HarvestFood = 1012,
    HarvestWood = 1013,
    HarvestJade = 1014,
    HarvestReiki = 1015,
    Harvest = 1016,
    Sow = 1017,
    SowGrade = 1018,    // `what` is the grade; a better seed also counts for the lower ones
    GatherFood = 1019,  // on the world map; wood, jade and dew follow
    Gather = 1023,
    PassChapter = 1025,
    RaiseStar = 1029,
    RaiseSkill = 1030,
    HelpMember = 1031,
    Donate = 1032,
    BuyMystery = 1037,
    BuyNormal = 1038,
    BuyPrivilege = 1039,
    BuyFromAlliance = 1040,
    DefeatMonster = 1041,
    DefeatMonsterOfLevel = 1042,  // `what` is the level
    ChoosePortrait = 1043,
    UseItem = 1046,  // `what` is the item
    SpendCrystal = 1047,
    SpendFood = 1048,
    SpendWood = 1049,
    SpendJade = 1050,
    SpendReiki = 1051,
    Summon = 1052,
    MakeDrawing = 1053,
    Forge = 1054,  // `what` is the quality
    DefeatKing = 1079,
};
void countDeed(Player& player, Deed deed, double times = 1, const std::string& what = {});

struct Tasks {
    struct Day {
        std::map<std::string, double> before;  // by task: what had been done for it when the day began
        std::set<std::string> claimed;
        std::int64_t score = 0;
        std::vector<std::string> chests;
        std::set<std::string> opened;  // of the chests
    };

    std::int64_t main = 1;       // the present row; past the last one all are claimed
    std::set<std::string> side;  // claimed
    Day today;
    std::map<int, std::map<std::string, double>> deeds;  // by kind, then by what
};

// `seed`: the row of the main task, the side tasks that are still to be claimed, and the deeds of the day by
// kind.
void beginTasks(World& world, Player& player, const Value& seed);

// The first main task and all others anew, as for a new player.
void resetTasks(World& world, Player& player);

// As the client is told of them; none after the last main task.
Value mainTask(World& world, Player& player);
Value sideTasks(World& world, Player& player);  // the open ones
Value dailyTasks(World& world, Player& player);

bool isDone(const Value& task);
bool canOpen(World& world, const Tasks::Day& day, const std::string& chest);

void updateTaskBadges(World& world, Player& player);

}  // namespace dev
