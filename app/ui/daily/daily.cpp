// The player's tasks: the main one, side tasks, and those of the day with the chests of its activity score.
#include <algorithm>

#include "app/rules/deeds.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/daily/view.h"
#include "app/ui/game_skip_mng.h"
#include "app/ui/goods_cell.h"
#include "app/ui/guide_steps.h"
#include "app/utils/event_mgr.h"

namespace app::ui::daily {

namespace {

using Step = GameGuideController::Step;

// The tutorial follows the first five main tasks: where each one stands, open and done.
struct TaskSteps {
    int open, done;
};
// Indexed by the number of the main task less one: task 3 stands at 3002 while it is open and at
// 3502 once it is done.
constexpr TaskSteps TASK_STEPS[] = {{2405, 2502}, {2701, 2902}, {3002, 3502}, {3602, 3802}, {3902, 4002}};
constexpr int LAST_CLAIM = 4002;

// From the last step of a team, or one of the two after it, the tutorial leads away by the go-to button.
struct WayOut {
    int afterTeam, first, second;
    int recorded, shown;
};
// With the first entry, steps 2701 and 2702 and the last one of team 26 all show step 2702 and
// save 2704.
constexpr WayOut WAYS_OUT[] = {{26, 2701, 2702, 2704, 2702},
                               {29, 3001, 3002, 3003, 3002},
                               {35, 3601, 3602, 3603, 3602},
                               {38, 3901, 3902, 3903, 3902}};

// Every list on this screen follows the server's answers: a claim or an opened chest changes the
// model only once the reply is there, and then the page is drawn again. The tutorial is looked at
// after loading, after a claim from the line and on request, always from the main task's present
// state.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::ShowPage, [this](const Value& page) { showPage(static_cast<Page>(page.integer())); });
        on(Msg::ClaimTask, [this](const Value& task) { claim(*task.object<Task>()); });
        on(Msg::OpenChest, [this](const Value& chest) { open(*chest.object<Chest>()); });
        on("to_mission"_k,
           [](const Value& task) { game_skip_mng::skipTo(task.object<Task>()->data["condition"_k]); });
        on("execGuide"_k, &Control::guide);
        on(MSG_CLOSE, &Control::leave);
        on(Msg::GoOn, &Control::goOn);
        // All three mean that what is shown may no longer hold, so they share one way of loading
        // again.
        for (Key news : {"end_tick"_k, "outdated"_k, Key(UI_EVENT::NEW_DAY)}) on(news, &Control::reload);
    }

    // Nothing is drawn before the task list has arrived. The countdown is written once at once, as
    // the timer's first call comes a second later, and the tutorial waits half a second more.
    void onEnter() override {
        load([this] {
            showPage(Page::Line);
            view().updateDailyCountdown();
            setTimer(1, [this](double) { view().updateDailyCountdown(); });
            after(0.5, [this] { guide(); });
        });
    }

    void load(std::function<void()> loaded) {
        model().getNetData("task_all_list", {}, [this, loaded = std::move(loaded)](const Value& answer) {
            model().setTaskListData(answer);
            loaded();
        });
    }

    // Something may be done by now, or a new day has begun.
    void reload() {
        model().forgetDay();
        // Returns to the page that is open when the answer comes, not to the one open when it was
        // asked for.
        load([this] { showPage(m_page); });
    }

    void showPage(Page page) {
        // Stored before the fetch, since the answer is checked against it.
        m_page = page;
        if (page == Page::Line) return view().loadSubTask(page, model().getSubTaskList());
        model().fetchDailyTask([this] {
            // The player may have turned to the other page before the answer came; without this
            // test the daily tasks would be drawn over it.
            if (m_page != Page::Daily) return;
            view().loadSubTask(Page::Daily, model().getDailyTask());
            view().loadDailyScore();
        });
    }

    // Nothing is left to do on this page.
    void goOn() {
        // From the line the way leads to the daily tasks, and from there out of this screen to the
        // chapters.
        if (m_page == Page::Line) return showPage(Page::Daily);
        game_skip_mng::skipTo(Value::list({rules::Deed::PassChapter}));
    }

    // --- rewards

    void claim(const Task& task) {
        // Daily tasks have a request of their own and do not touch the tutorial. Main and side
        // tasks share one and differ in the type sent and in the part of the model that takes the
        // next task.
        if (task.type == TaskType::Daily) return claimDaily(task);
        const bool main = task.type == TaskType::Main;
        const Value params =
            Value::map({{"task_type", main ? "main" : "sub"}, {"task_id", task.data["task_id"_k]}});
        // The task is captured by value: the reference belongs to the message or to claimFirst,
        // and both are over before the answer arrives.
        model().getNetData("task_reward", params, [this, main, task](const Value& answer) {
            // The flights are taken before showPage fills the list anew, while the claimed task's
            // row is still in place.
            openItemFly({.data_list = view().flights(task)});
            const Value& next = answer["task"_k];
            if (main)
                model().updateMainTaskData(next);
            else
                model().updateSubTaskList(next);
            showPage(Page::Line);
            goOnAfterClaim();
        });
    }

    void claimDaily(const Task& task) {
        ask("task_daily_reward", {{"task_id", task.data["task_id"_k]}}, [this, task](const Value& data) {
            // The activity score gained comes with the answer and not with the task, so it is
            // handed over separately.
            openItemFly({.data_list = view().flights(task, data.integer("daily_score"_k))});
            model().updateDailyTask(data["task"_k]);
            showPage(Page::Daily);
        });
    }

    // The chest is copied for the later answer, like a claimed task. Only the score and its chests
    // are redrawn, as the tasks themselves have not changed.
    void open(const Chest& chest) {
        const Value id = chest.data["reward_id"_k];
        ask("task_daily_score_reward", {{"reward_id", id}}, [this, chest](const Value& data) {
            rewardsTip(chest.reward());
            model().updateDailyTask(data["task"_k]);
            view().loadDailyScore();
        });
    }

    // The HUD counts up when the rewards arrive there.
    void ask(const char* api, std::initializer_list<std::pair<Key, Value>> params,
             std::function<void(const Value& data)> answered) {
        model().getReward(api, Value::map(params), std::move(answered));
    }

    // --- the tutorial

    void leave() {
        // The screen is closed first, so that the tutorial goes on with what lies beneath it.
        closeView();
        game_guide_controller->goOn();
    }

    // The first and the last claim lead out of this screen to a fixed step. After 2902, 3502 and
    // 3802 the tutorial moves on by one, for example to 2903, and then, as with any other step,
    // guide decides whether there is something to point at.
    void goOnAfterClaim() {
        constexpr int FIRST_CLAIM = 2502;
        const int id = guide::present();
        if (id == FIRST_CLAIM) {
            closeView();
            return game_guide_controller->gameGuide(Step::Set, 25, 2503);
        }
        if (id == LAST_CLAIM) {
            closeView();
            // The last claim goes on from beneath the home screen, so that is closed as well.
            closeView("home");
            return game_guide_controller->gameGuide(Step::Set, 41, 4102, {}, 4101);
        }
        if (id == 2902 || id == 3502 || id == 3802) guide::reach(id + 1);
        guide();
    }

    void guide() {
        if (!getGuideOpen()) return;
        // Comes before the present step is read, because it may move the tutorial to match the
        // main task.
        recordProgress();
        const int id = guide::present();
        // Claimed before, when the line broke off; or there was nobody to bathe, as everybody had rested.
        if (id == LAST_CLAIM && !mainTaskDone()) return goOnAfterClaim();
        // The very first task is only pointed to; a tap saves 2406 and leaves by the go-to button.
        if (id == TASK_STEPS[0].open) return pointAt(view().skipButton(), id, 2406, [this] { leave(); });
        // Without a reward to claim the player is left free to do the task.
        if (std::ranges::find(TASK_STEPS, id, &TaskSteps::done) != std::end(TASK_STEPS) && mainTaskDone())
            return pointAt(view().rewardButton(), id, id, [this] { claimFirst(); });
        // The first entry that fits is taken and ends the search; if none fits, nothing is pointed
        // at.
        for (const WayOut& way : WAYS_OUT)
            if (id == way.first || id == way.second ||
                id == game_guide_controller->getMaxIdByTeam(way.afterTeam))
                return pointAt(view().skipButton(), way.shown, way.recorded, [this] { leave(); });
    }

    void pointAt(const eng::Ref<eng::Widget>& target, int step, int saves, std::function<void()> tapped) {
        guide::pointAt(*this, {.step = step, .saves = saves, .target = target, .tapped = std::move(tapped)});
    }

    // False also when there is no main task left.
    bool mainTaskDone() const {
        const std::optional<Task> main = model().getMainTask();
        return main && main->done();
    }

    void recordProgress() {
        const std::optional<Task> main = model().getMainTask();
        const std::int64_t number = main ? main->data.integer("task_id"_k) : 0;
        // No main task counts as 0, and that or a number above 5 leaves the tutorial where it is.
        // Task 2, when done, gives 2902.
        if (number < 1 || number > static_cast<std::int64_t>(std::size(TASK_STEPS))) return;
        const TaskSteps& steps = TASK_STEPS[number - 1];
        const int id = main->done() ? steps.done : steps.open;
        guide::moveTo(id);
    }

    // The task is read again at the tap, as it may have changed since the hint appeared. It gets
    // the reward button as its item, which a task taken straight from the model is not given here
    // otherwise, and then goes the usual way of a claim.
    void claimFirst() {
        std::optional<Task> main = model().getMainTask();
        if (!main) return;
        main->item = view().rewardButton();
        claim(*main);
    }

    Page m_page = Page::Line;
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Daily", .component = "Main", .transfer = true, .hud = {"rt"}});
}

}  // namespace app::ui::daily
