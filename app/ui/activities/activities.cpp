// The activities that run for a time: a tab for each, and beside the tabs the page of the selected one, which
// is a screen of its own.
#include <algorithm>
#include <cmath>
#include <string>
#include <string_view>
#include <vector>

#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "engine/ui/ui.h"

namespace app::ui::activities {

namespace {

// Ties an activity id of the server to the name of the screen that shows it. The table below is
// all that this client can present: onEnter drops an activity without a row, and closePages walks
// the same rows, so a page opened from here must have one.
struct Page {
    std::int64_t activity;
    std::string_view screen;
};
constexpr Page PAGES[] = {{1, "activities.lucky_roll"}};

struct Activity {
    std::int64_t id = 0;
    // Views the literal in PAGES, so it stays valid in copies and after the entry has left the
    // list.
    std::string_view page;
    std::int64_t end = 0;  // the server's time
};

class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    const std::vector<Activity>& activities() const { return m_activities; }
    std::int64_t selected() const { return m_selected; }  // 0: none
    void select(std::int64_t activity) { m_selected = activity; }

    // Takes out what has ended before this moment and gives it.
    std::vector<Activity> takeEnded(std::int64_t now) {
        std::vector<Activity> ended;
        std::erase_if(m_activities, [&](const Activity& activity) {
            // An activity still runs in the second of its end: with end 100 it stays at 100 and
            // goes at 101. The predicate also fills the result and clears the selection, which
            // works because erase_if calls it once per element.
            if (activity.end >= now) return false;
            if (activity.id == m_selected) m_selected = 0;
            ended.push_back(activity);
            return true;
        });
        return ended;
    }

  private:
    void onCreate() override { getData("lucky_gacha_get_activity_list"); }
    // A newer server may run activities that this client has no page for.
    void onEnter() override {
        // The list is built anew from the data, so entering again doesn't double the tabs.
        m_activities.clear();
        for (const Value& entry : data().items())
            for (const Page& page : PAGES)
                if (page.activity == entry.integer("activity_id"_k))
                    m_activities.push_back({page.activity, page.screen, entry.integer("duration_time"_k)});
    }

    std::vector<Activity> m_activities;
    std::int64_t m_selected = 0;
};

class View : public PopOf<Model> {
  public:
    void refresh() {
        const auto count = model().activities().size();
        // The count given to the list must match the model's, since the render callback indexes
        // activities() without a check.
        u_view->controller("state").select(count > 0 ? "running" : "none");
        m_tabs->setCount(static_cast<std::ptrdiff_t>(count));
    }

  private:
    void onCreate() override {
        addGrayBg();
        postOnClick("btn_back", MSG_CLOSE);
        m_tabs = get<eng::List>("list_btns");
        m_tabs->onRender([this](int index, eng::Component& tab) {
            const Activity& activity = model().activities()[index];
            const std::string id = std::to_string(activity.id);
            const bool selected = activity.id == model().selected();
            tab.controller("state").select(selected ? "selected" : "up");
            tab.setIcon(selected ? "ui://Activities/activity_btn_sel" : "ui://Activities/activity_btn_nor");
            // Picture and text are found by the id: activity 1 needs activity_icon_1 in the
            // package and the text activities_type_1. A new row in PAGES needs both.
            tab.get<eng::Picture>("icon2")->setUrl("ui://Activities/activity_icon_" + id);
            tab.setTitle(_("activities_type_" + id));
            // Positions in the message count from 1, as change() expects; the third tab has index
            // 2 and posts 3.
            tab.onClick([this, index] { post("change"_k, index + 1); });
        });
    }

    eng::Ref<eng::List> m_tabs;
};

// Keeps the selected tab and the open page in step, and hands the pages their time. The pages
// learn of time and of closing only by messages sent to their screen names.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        onTab("change"_k, [this](const Value& position) { change(position.integer()); });
        on(MSG_CLOSE, [this] {
            closePages();
            closeView();
        });
    }

    void onEnter() override {
        view().refresh();
        if (model().activities().empty()) closePages();  // one may be left from before the screen came anew
        change(1);
        setTimer(1, [this](double) { tick(); });
    }

    void change(std::int64_t position) {
        const auto& activities = model().activities();
        // This also covers the empty list, for which onEnter still asks for position 1.
        if (position < 1 || position > static_cast<std::int64_t>(activities.size())) return;
        const Activity activity = activities[position - 1];
        if (activity.id == model().selected()) return;
        model().select(activity.id);
        view().refresh();
        // The other pages are told to close before the new one opens; the new one is left out, or
        // it would get the message as well.
        closePages(activity.page);
        openView(activity.page);
        // Sends the time left now; the timer alone would leave the page without it for up to a
        // second.
        tick();
    }

    // A page closes itself, so that it can end what it is in the middle of.
    void closePages(std::string_view butFor = {}) {
        for (const Page& page : PAGES)
            if (page.screen != butFor) updateMsg(MSG_CLOSE, {}, page.screen, {}, true);
    }

    void tick() {
        // Rounded down, so 100.9 still counts as 100 and an activity that ends at 100 keeps its
        // whole last second.
        const auto now = static_cast<std::int64_t>(std::floor(time_util::serverTime()));
        // Ended activities go first, so what is sent below is never negative: the least is 0, in
        // the last second.
        const std::vector<Activity> ended = model().takeEnded(now);
        for (const Activity& activity : ended) updateMsg(MSG_CLOSE, {}, activity.page);
        for (const Activity& activity : model().activities())
            updateMsg("tick"_k, activity.end - now, activity.page);
        // The tabs are drawn again only when one has gone, not once a second.
        if (!ended.empty()) view().refresh();
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Activities", .component = "main_frame"});
}

}  // namespace app::ui::activities
