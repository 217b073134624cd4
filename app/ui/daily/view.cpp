/*
 * Shows the task page: a list of tasks with their rewards, and the chests of the day's score.
 * Tasks are handed in through loadSubTask and kept in m_tasks, from which the list draws its rows
 * by index, while loadDailyScore reads the chests from the model itself. Taps change no data here;
 * they go out as messages that carry a copy of the task or chest. A claimed task also carries its
 * button, by which flights later finds the row where the rewards start.
 */
#include "app/ui/daily/view.h"

#include "app/config_utils/config_tables.h"
#include "app/config_utils/task_type.h"
#include "app/rules/numbers.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/detail_tips.h"
#include "app/ui/goods_cell.h"
#include "app/ui/ui_effect.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"
#include "engine/scene/director.h"

namespace app::ui::daily {

namespace {

using rules::GOODS_TYPE::TYPE_CURRENCY;
using Side = eng::UiRoot::Side;

constexpr int ABOUT_SCORE = 23, ABOUT_RESET = 24, SCORE = 25;  // rows of the table "notice"

void explain(const eng::Widget& beside, int notice, Side side, float arrow = 0) {
    commonDetailTips(beside, {.text = eng::Markup::source(getTableConfig("notice")[notice]["word"_k].text()),
                              .popupDirection = side,
                              .offsetX_arrow = arrow});
}

// A currency shows its icon, other goods their cell.
void showGoods(const rules::Goods& goods, eng::Picture& icon, eng::Component& cell) {
    // Icon and cell are both set in either case, so a row that is drawn again for other goods
    // keeps nothing of the former ones.
    const bool currency = goods.type == TYPE_CURRENCY;
    icon.setUrl(currency ? res_utils::getIcon(getItemCfg(goods).icon) : "");
    cell.setVisible(!currency);
    if (!currency) createMaterial(goods, cell, {.hideName = true, .hideNum = true});
}

// The animation is found again by its name, so repeated loads add only one to a chest. The result
// is null if the animation can't be made, and the caller has to check for that.
eng::Ref<eng::Skeleton> boxOf(eng::Component& chest) {
    constexpr const char* NAME = "box";
    if (auto made = std::dynamic_pointer_cast<eng::Skeleton>(chest.child(NAME))) return made;
    auto box = createAnim("renwu_box3");
    if (!box) return nullptr;
    box->setName(NAME);
    box->setPosition(eng::atXY(41, 50));
    chest.add(box);
    return box;
}

}  // namespace

void View::onCreate() {
    addGrayBg();
    postOnClick("btn_back", MSG_CLOSE);
    postOnClick("btn_go_on", Msg::GoOn);

    auto menu = get<eng::List>("daily_menu_list");
    // The list counts from 0 and Page from 1: a tap on index 1 sends 2, which is Page::Daily.
    // loadSubTask takes the 1 off again.
    menu->onClickItem([this](int index, eng::Component&) { post(Msg::ShowPage, index + 1); });
    // In the order of the tabs, as the row's index picks the key; a further tab needs its key
    // here.
    const char* const redDots[] = {ui_const::RD_TASK_LINE, ui_const::RD_TASK_DAILY};
    menu->eachRow([&](int index, eng::Component& tab) {
        game_data->reddotData->registerButtonWithKey(
            std::static_pointer_cast<eng::Node>(tab.shared_from_this()), redDots[index], {},
            {.right = 15, .top = 15});
    });

    m_list = get<eng::List>("list_content");
    // showTask reads m_tasks by this index, so the tasks must be in place before the list gets its
    // count.
    m_list->onRender([this](int index, eng::Component& row) { showTask(index, row); });

    get<eng::Widget>("btn_score_help")->onClick([this] {
        explain(*get<eng::Widget>("lbl_daily_score_title"), ABOUT_SCORE, Side::Below);
    });
    get<eng::Widget>("btn_countdown_help")->onClick([this] {
        explain(*get<eng::Widget>("btn_countdown_help"), ABOUT_RESET, Side::Below, 25);
    });
}

// --- tasks

void View::loadSubTask(Page page, std::vector<Task> tasks) {
    u_view->controller("page").select(page == Page::Line ? "line" : "daily");
    get<eng::List>("daily_menu_list")->select(static_cast<int>(page) - 1);
    m_tasks = std::move(tasks);
    m_list->scroll().setDraggable(game_guide_controller->isOver());  // the tutorial points at the first row
    m_list->setCount([this] { return std::ssize(m_tasks); });
    get<eng::Widget>("group_done")->setVisible(m_tasks.empty());
}

void View::showTask(int index, eng::Component& row) {
    const Task& task = m_tasks[index];
    row.controller("task_type").select(static_cast<int>(task.type));
    row.controller("status").select(task.done() ? "done" : "open");

    // The first task of a kind stands below its heading.
    constexpr float HEIGHT = 130, HEADING = 35;
    // Tasks of a kind must come in one run, as getSubTaskList delivers them. For main, side, side
    // the rows 0 and 1 get a heading and are 165 high, and row 2 is 130 high. Daily tasks go
    // without headings.
    const bool first = index == 0 || m_tasks[index - 1].type != task.type;
    const bool heads = first && task.type != TaskType::Daily;
    row.get<eng::Widget>("group_task_type")->setVisible(heads);
    row.get<eng::Widget>("group_task_main_content")->setY(heads ? HEADING : 0);
    row.setHeight(heads ? HEIGHT + HEADING : HEIGHT);

    row.get<eng::Picture>("loader_task_icon")->setUrl(res_utils::getIcon(task.config["task_icon"_k].text()));
    row.get<eng::Text>("lbl_task_name")->setText(task.config["name"_k].text());
    row.get<eng::Text>("lbl_task_story")->setText(getTaskDesc(task));
    const std::int64_t score = task.config["score"_k].integer();
    row.get<eng::Widget>("group_task_score")->setVisible(score > 0);
    row.get<eng::Text>("lbl_task_score")->setText(std::to_string(score));
    loadTaskItemReward(*row.get<eng::List>("list_task_reward"), task.reward());

    auto claim = row.get<eng::Widget>("btn_task_reward");
    // The handler owns a copy of the task, because m_tasks may have been replaced by the time of
    // the tap. The button is held as a plain pointer: a counted one inside the button's own
    // handler would keep the button alive for good.
    claim->onClick([this, task, button = claim.get()] {
        // Captured values are const in this lambda, so the button is written into a second copy.
        // rowOf compares it with the buttons of the rows.
        Task claimed = task;
        claimed.item = std::static_pointer_cast<eng::Widget>(button->shared_from_this());
        post(Msg::ClaimTask, Value::object(std::make_shared<Task>(std::move(claimed))));
    });
    row.get<eng::Widget>("btn_task_skip")->onClick([this, task] {
        post("to_mission"_k, Value::object(std::make_shared<Task>(task)));
    });
    auto icon = row.get<eng::Widget>("btn_task_score");
    icon->onClick([icon = icon.get()] { explain(*icon, SCORE, Side::Above); });
}

// A task without a purpose is described by its story. Progress goes in front only if the kind
// named by the condition's first entry is known and marked to be shown.
eng::Markup View::getTaskDesc(const Task& task) {
    const Value &purpose = task.config["purpose"_k], &goal = task.config["condition"_k][0];
    std::string text = purpose.isNone() ? task.config["story"_k].text() : purpose.text();
    const auto* kind = config_tables->find<config::TaskType>(goal[0].text());
    if (!kind || !kind->is_show) return text;
    // The amount to reach is the condition's last entry, however many stand between: from a kind
    // followed by 5 and 10 it takes 10. With a count of 3 the progress text then gets 3 and 10.
    const Value& amount = goal[static_cast<int>(goal.size()) - 1];
    return _("task_progress",
             {rules::withSeparators(task.data.num("count"_k)), rules::withSeparators(amount.num())}) +
           text;
}

void View::loadTaskItemReward(eng::List& list, const std::vector<rules::Goods>& reward) {
    // Captured by value, since showTask passes a temporary that is gone after the call, while the
    // handler stays with the list.
    list.onRender([reward](int index, eng::Component& cell) {
        const rules::Goods& goods = reward[index];
        showGoods(goods, *cell.get<eng::Picture>("icon"), *cell.get<eng::Component>("com_material"));
        cell.setTitle(std::to_string(goods.count));
    });
    list.setCount(static_cast<std::ptrdiff_t>(reward.size()));
}

eng::Ref<eng::Component> View::rowOf(const Task& task) const {
    eng::Ref<eng::Component> found;
    m_list->eachRow([&](int, eng::Component& row) {
        // Compares the button itself and not the task's id, so the task must be the one sent with
        // ClaimTask. The result is null when none of the present rows has that button.
        if (row.get<eng::Widget>("btn_task_reward") == task.item)
            found = std::static_pointer_cast<eng::Component>(row.shared_from_this());
    });
    return found;
}

std::vector<FlyEntry> View::flights(const Task& task, std::int64_t score) const {
    std::vector<FlyEntry> flights;
    const auto row = rowOf(task);
    // Without its row there is no place to start from, so nothing flies, not even the score.
    if (!row) return flights;
    const std::vector<rules::Goods> reward = task.reward();
    row->get<eng::List>("list_task_reward")->eachRow([&](int index, eng::Component& cell) {
        // Cell and reward share the index because loadTaskItemReward filled this list from the
        // same reward in the same order. The call therefore has to come while the row still shows
        // the claimed task.
        flights.push_back({reward[index], cell.get<eng::Widget>("icon")->worldMiddle()});
    });
    if (score > 0) {
        const float screen = eng::context().director->size().height;
        // The label's middle is given with the screen's height taken off: y 900 on a screen 1000
        // high becomes -100.
        flights.push_back({{ui_const::TYPE_DAILY_SCORE, 1, score},
                           row->get<eng::Widget>("btn_task_score")->worldMiddle(),
                           get<eng::Widget>("lbl_daily_score")->worldMiddle() - eng::Vec2{0, screen}});
    }
    return flights;
}

eng::Ref<eng::Widget> View::buttonOfFirst(const char* name) const {
    // The count is checked first, so that row 0 is not asked of an empty list.
    const auto row = m_list->count() > 0 ? m_list->row(0) : nullptr;
    return row ? row->get<eng::Widget>(name) : nullptr;
}

// --- the day

void View::loadDailyScore() {
    const std::int64_t score = model().dailyScore();
    get<eng::ProgressBar>("prog_daily_score")->setValue(static_cast<double>(score));
    get<eng::Text>("lbl_daily_score")->setVar("score", std::to_string(score));
    int number = 0;
    for (const Chest& chest : model().getDailyScore()) {
        // Chests fill the layout's boxes from com_score_1 on, in the order of the server's list,
        // so the layout needs a box for each chest sent.
        auto box = get<eng::Component>("com_score_" + std::to_string(++number));
        // Reaching the threshold exactly is enough: a score of 40 opens a chest of 40.
        const bool reached = score >= chest.threshold();
        box->setTitle(std::to_string(chest.threshold()));
        if (auto picture = boxOf(*box)) {
            // Opened is tested first, because an opened chest has as a rule been reached too.
            const char* action = chest.opened() ? "action3" : reached ? "action2" : "action";
            // Started only on a change, so that loading the same state again does not set the loop
            // back to its beginning.
            if (picture->playing() != action) picture->play(action, true);
        }
        // The handler keeps the chest and the score as they are at this load. After either has
        // changed, loadDailyScore must run again, or a tap still acts on the former state.
        box->onClick([this, chest, reached, box = box.get()] {
            if (reached && !chest.opened())
                post(Msg::OpenChest, Value::object(std::make_shared<Chest>(chest)));
            else
                showBoxRewardDetail(chest, *box);
        });
    }
}

void View::showBoxRewardDetail(const Chest& chest, const eng::Widget& box) {
    auto pop = createObject("Daily", "daily_popup_reward_detail");
    auto list = pop->get<eng::List>("list_reward");
    // What the popup needs around its list, taken before the list is resized. With a popup of 300
    // and a list of 200 it is 100, so a list that shrinks to 120 makes the popup 220 high.
    const float frame = pop->height() - list->height();
    list->onRender([reward = chest.reward(), opened = chest.opened()](int index, eng::Component& row) {
        const rules::Goods& goods = reward[index];
        showGoods(goods, *row.get<eng::Picture>("loader_icon"), *row.get<eng::Component>("com_material"));
        row.get<eng::Text>("lbl_name")->setText(getItemCfg(goods).name);
        row.get<eng::Text>("lbl_num")->setText(std::to_string(goods.count));
        row.setGrey(opened);
    });
    list->setCount(static_cast<std::ptrdiff_t>(chest.reward().size()));
    list->sizeToContent();
    pop->setHeight(frame + list->height());
    pop->get<eng::Text>("lbl_reward_status")
        ->setText(_(chest.opened() ? "task_chest_opened" : "task_chest_closed"));

    // From the middle of its lower edge on, as far as the screen reaches.
    auto root = u_view->root();
    // Shown first, so that the position set below is the one that stands. The height must be final
    // by now, as the lower limit is reckoned from it: a popup 220 high on a root of 1000 starts at
    // 780 at the lowest.
    root->showPopup(pop, box, Side::Below);
    const eng::Vec2 corner = box.toScreen({box.width() / 2, box.height()});
    pop->setXY(std::min(corner.x, root->width() - pop->width()),
               std::min(corner.y, root->height() - pop->height()));
}

// Writes the time left once and starts no timer, so the caller has to repeat it for a running
// countdown.
void View::updateDailyCountdown() {
    get<eng::Text>("lbl_daily_countdown")->setText(time_util::getTodayLeftStr());
}

}  // namespace app::ui::daily
