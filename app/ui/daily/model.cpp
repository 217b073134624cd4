/*
 * Joins the server's task records with the config rows their ids name, and hands them out as typed
 * lists. The records are kept as they came and joined anew at each call, so whatever a setter
 * stores shows in the next list asked for. The day's part is fetched on demand, and m_day being a
 * map is the sign that it is there.
 */
#include "app/ui/daily/model.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/utils/util.h"

namespace app::ui::daily {

namespace {

Task taskOf(TaskType type, const Value& record) {
    // Indexed by the value of TaskType, so the two orders must stay the same.
    constexpr TableName TABLES[] = {"main_task", "side_task", "daily_task"};
    return {type, getTableConfig(TABLES[static_cast<int>(type)])[record.text("task_id"_k)], record};
}

void sortTasks(std::vector<Task>& tasks) {
    // False sorts before true: a done task 7 gives (false, 7) and precedes an open task 3 with
    // (true, 3).
    std::ranges::sort(
        tasks, {}, [](const Task& task) { return std::pair(!task.done(), task.data.integer("task_id"_k)); });
}

}  // namespace

std::optional<Task> Model::getMainTask() const {
    const Value& record = m_tasks["main_task"_k];
    return record.isMap() ? std::optional(taskOf(TaskType::Main, record)) : std::nullopt;
}

std::vector<Task> Model::getSubTaskList() const {
    std::vector<Task> tasks;
    for (const Value& record : util::eachOf(m_tasks["sub_task"_k]))
        tasks.push_back(taskOf(TaskType::Side, record));
    sortTasks(tasks);
    // Put in after the sorting, so that the main task leads even while it is open and side tasks
    // are done.
    if (auto main = getMainTask()) tasks.insert(tasks.begin(), std::move(*main));
    return tasks;
}

void Model::fetchDailyTask(std::function<void()> fetched) {
    // After forgetDay the value is no map, and the next call asks the server again.
    if (m_day.isMap()) return fetched();
    getNetData("task_daily_list", {}, [this, fetched = std::move(fetched)](const Value& answer) {
        updateDailyTask(answer);
        fetched();
    });
}

std::vector<Task> Model::getDailyTask() const {
    std::vector<Task> tasks;
    for (const Value& record : util::eachOf(m_day["daily_task"_k]))
        if (record.integer("own"_k) != 1) tasks.push_back(taskOf(TaskType::Daily, record));
    sortTasks(tasks);
    return tasks;
}

std::vector<Chest> Model::getDailyScore() const {
    std::vector<Chest> chests;
    for (const Value& record : util::eachOf(m_day["daily_rewards"_k]))
        chests.push_back({getTableConfig("daily_task_reward")[record.text("reward_id"_k)], record});
    return chests;
}

}  // namespace app::ui::daily
