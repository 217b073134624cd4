#pragma once

#include <vector>

#include "app/frame/view_base.h"
#include "app/ui/daily/model.h"
#include "app/ui/item_fly.h"
#include "engine/ui/ui.h"

namespace app::ui::daily {

// Messages of the view. The first carries the page, the next two the task or the chest.
enum class Msg { ShowPage = 1, ClaimTask = 3, OpenChest = 4, GoOn };
enum class Page { Line = 1, Daily = 2 };

class View : public PopOf<Model> {
  public:
    void loadSubTask(Page page, std::vector<Task> tasks);
    void loadDailyScore();
    void updateDailyCountdown();

    // The rewards of a task on their way from its row; of a daily one also `score`.
    std::vector<FlyEntry> flights(const Task& task, std::int64_t score = 0) const;

    // What the tutorial points at: the buttons of the first row. Null without rows.
    eng::Ref<eng::Widget> skipButton() const { return buttonOfFirst("btn_task_skip"); }
    eng::Ref<eng::Widget> rewardButton() const { return buttonOfFirst("btn_task_reward"); }

  private:
    void onCreate() override;
    void showTask(int index, eng::Component& row);
    static eng::Markup getTaskDesc(const Task& task);
    static void loadTaskItemReward(eng::List& list, const std::vector<rules::Goods>& reward);
    void showBoxRewardDetail(const Chest& chest, const eng::Widget& box);
    eng::Ref<eng::Widget> buttonOfFirst(const char* name) const;
    eng::Ref<eng::Component> rowOf(const Task& task) const;

    eng::Ref<eng::List> m_list;
    std::vector<Task> m_tasks;
};

}  // namespace app::ui::daily
