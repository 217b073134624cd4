// Tasks: what there is to do, and the rewards for what is done.
#include "devserver/world/players/tasks.h"

#include <algorithm>

#include "devserver/handlers/api.h"
#include "devserver/world/goods/goods.h"

namespace dev {

namespace {

constexpr std::int64_t HIGHEST_SCORE = 100;

Answer notDone() { return refuse(120, "任务尚未完成"); }

// They are done in the order of their rows.
std::int64_t mainTaskAfter(World& world, const std::string& id) {
    // The order of the keys is the order of the tasks, so moving a row changes which task follows.
    const std::vector<std::string>& tasks = world.table("main_task").keys();
    // The id must be in the table: for an unknown one, find gives the end, and stepping past that
    // is undefined. task_reward keeps to this by passing only the id of the present main task.
    // After the last row the result is 0.
    const auto next = std::ranges::find(tasks, id) + 1;
    return next == tasks.end() ? 0 : Value(*next).integer();
}

// An empty Value means not found, and callers test for it with isMap().
Value taskNamed(const Value& tasks, const std::string& id) {
    for (const Value& task : tasks.items())
        if (task.text("task_id") == id) return task;
    return {};
}

}  // namespace

Answer api::task_all_list(World& world, Player& player, const Value&) {
    return Value::map({{"main_task", mainTask(world, player)}, {"sub_task", sideTasks(world, player)}});
}

Answer api::task_daily_list(World& world, Player& player, const Value&) { return dailyTasks(world, player); }

Answer api::task_reward(World& world, Player& player, const Value& args) {
    const std::string type = args.text("task_type"), id = args.text("task_id");
    if (type != "main" && type != "sub") return wrongArguments();
    const bool main = type == "main";
    // The single main task is wrapped in a list so that one search serves both types. Only a task
    // that the player has at present can be rewarded, not any id in the table.
    const Value present = main ? Value::list({mainTask(world, player)}) : sideTasks(world, player);
    const Value task = taskNamed(present, id);
    if (!task.isMap()) return wrongArguments();
    if (!isDone(task)) return notDone();

    Tasks& tasks = player.part<Tasks>();
    // A main task moves a pointer on to the next row, while side tasks are collected in a set,
    // since they have no single order to follow.
    if (main)
        tasks.main = mainTaskAfter(world, id);
    else
        tasks.side.insert(id);
    give(world, player, world.table(main ? "main_task" : "side_task")[id]["reward"]);
    // The tasks are read again here, because `present` still shows the state before the reward.
    return Value::map({{"task", main ? mainTask(world, player) : sideTasks(world, player)}});
}

Answer api::task_daily_reward(World& world, Player& player, const Value& args) {
    const std::string id = args.text("task_id");
    const Value day = dailyTasks(world, player);
    const Value task = taskNamed(day["daily_task"], id);
    // "own" is 1 for a reward already taken; that and an unknown id are refused alike.
    if (!task.isMap() || task.integer("own") == 1) return wrongArguments();
    if (!isDone(task)) return notDone();

    const Value& row = world.table("daily_task")[id];
    Tasks::Day& today = player.part<Tasks>().today;
    today.claimed.insert(id);
    // The score stops at the cap: 90 and a task worth 20 make 100, not 110. The answer still names
    // the full 20 of the row as "daily_score".
    today.score = std::min(HIGHEST_SCORE, today.score + row.integer("score"));
    give(world, player, row["reward"]);
    return Value::map({{"task", dailyTasks(world, player)}, {"daily_score", row["score"]}});
}

Answer api::task_daily_score_reward(World& world, Player& player, const Value& args) {
    const std::string chest = args.text("reward_id");
    Tasks::Day& today = player.part<Tasks>().today;
    // canOpen decides from the day's record, so the chest is entered there before its reward is
    // given.
    if (!canOpen(world, today, chest)) return refuse(121, "宝箱无法领取");
    today.opened.insert(chest);
    give(world, player, world.table("daily_task_reward")[chest]["reward"]);
    return Value::map({{"task", dailyTasks(world, player)}});
}

}  // namespace dev
