#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "app/config_utils/table.h"
#include "app/rules/goods.h"
#include "app/services/data_base.h"
#include "engine/scene/ref.h"

namespace eng {
class Widget;
}

namespace app::ui::daily {

enum class TaskType { Main = 0, Side = 1, Daily = 2 };  // also the pages of a row's layout

struct Task {
    TaskType type;
    Row config;  // of the task's table
    Value data;  // the server's record

    eng::Ref<eng::Widget> item = {};  // the button that was tapped to claim it

    bool done() const { return data.integer("done"_k) == 1; }
    std::vector<rules::Goods> reward() const { return rules::readGoodsList(config["reward"_k]); }
};

// A chest of the day's activity score.
struct Chest {
    Row config;
    Value data;

    std::int64_t threshold() const { return config["score"_k].integer(); }
    bool opened() const { return data.integer("own"_k) == 1; }
    std::vector<rules::Goods> reward() const { return rules::readGoodsList(config["reward"_k]); }
};

class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    // --- main and side tasks
    void setTaskListData(const Value& data) { m_tasks = data; }
    void updateMainTaskData(const Value& task) { m_tasks.set("main_task"_k, task); }
    void updateSubTaskList(const Value& tasks) { m_tasks.set("sub_task"_k, tasks); }
    std::optional<Task> getMainTask() const;   // none once all are claimed
    std::vector<Task> getSubTaskList() const;  // the main task, then the side tasks, done ones first

    // --- the day
    void fetchDailyTask(std::function<void()> fetched);  // once; later calls go on at once
    void updateDailyTask(const Value& state) { m_day = state; }
    void forgetDay() { m_day = {}; }
    std::vector<Task> getDailyTask() const;  // those that are still to be claimed, done ones first
    std::int64_t dailyScore() const { return m_day.integer("daily_score"_k); }
    std::vector<Chest> getDailyScore() const;

  private:
    Value m_tasks = Value::map(), m_day;
};

}  // namespace app::ui::daily
