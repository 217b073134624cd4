// Which of the two scouts shall go, and how long it will take. The screen that asks gets the scout's number.
#include <algorithm>
#include <cmath>

#include "app/config_utils/config_tables.h"
#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/rules/bonus_kinds.h"
#include "app/rules/team_status.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/game_tips.h"
#include "app/ui/guide_steps.h"
#include "app/ui/mine/scout/scouts.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/utils/ui_const.h"
#include "app/vo/buildings.h"
#include "engine/ui/ui.h"

namespace app::ui::mine::scout::select {

namespace {

enum class Msg { Send, Select };

class Model : public ScoutModel {
  public:
    // The caller's "type" parameter decides between the two ways of estimating; whatever isn't
    // EXPLORING counts as scouting.
    bool explores() const { return params().integer("type"_k) == rules::SCOUT_STATUS::EXPLORING; }

    // The seconds of the task; none for an exploration past the last that the tables know.
    std::optional<std::int64_t> estimate() const { return explores() ? exploringTime() : scoutingTime(); }

    // The first idle scout, so a busy one followed by an idle one gives row 1. With none idle, or
    // no scouts at all, it is row 0.
    int defaultRow() const {
        const auto idle = std::ranges::find(scouts(), 0, &Scout::status);
        return idle == scouts().end() ? 0 : static_cast<int>(idle - scouts().begin());
    }

  private:
    std::optional<std::int64_t> exploringTime() const {
        // The time depends on how many explorations came before: after 7 the next is number 8, and
        // the band that contains 8 gives the seconds. Both ends of a band belong to it.
        const std::int64_t number = explored() + 1;
        for (Row row : getTableConfig("explore_time")) {
            const Value& band = row["num"_k][0];
            if (band[0].integer() <= number && number <= band[1].integer()) return row["time"_k].integer();
        }
        // Past the last band there is no time, and the view shows "--:--".
        return {};
    }

    // The effect of the scouts' building at the player's level, applied to a base of 0, is the
    // time itself. Without such a level, or when nothing above 0 comes out, the usual 300 seconds
    // hold.
    static std::int64_t scoutingTime() {
        constexpr std::int64_t USUAL = 300;
        const auto* level =
            buildings::level(buildings::KIND_SCOUTS, buildings::playerLevel(buildings::KIND_SCOUTS));
        const double seconds = level ? rules::changed(rules::Measure::ScoutSeconds, 0, level->effect) : 0;
        return seconds > 0 ? std::llround(seconds) : USUAL;
    }
};

class View : public PopOf<Model> {
  public:
    void refresh() {
        m_list->setCount([this] { return std::ssize(model().scouts()); });
    }

    // The estimate doesn't depend on the row: it is the same for each scout.
    void select(int row) {
        selectRow(*u_view, row);
        const auto seconds = model().estimate();
        get<eng::Text>("lbl_estimate")
            ->setText(seconds ? time_util::convertSecondToString(static_cast<double>(*seconds),
                                                                 time_util::DurationStyle::MinutesClock)
                              : "--:--");
    }

    // A busy scout gets its clock on a second line, so this has to be called again as time passes.
    void showStatus(const Scout& scout) {
        get<eng::Text>("lbl_status")
            ->setText(scout.status == 0
                          ? _("explore_status_0")
                          : _("explore_status_" + std::to_string(scout.status)) + "\n" + scout.clock());
    }

    eng::Ref<eng::Widget> button() const { return get<eng::Widget>("btn_scouting"); }

  private:
    void onCreate() override {
        addGrayBg();
        postOnClick("loader_click", MSG_CLOSE);
        postOnClick(button(), Msg::Send);
        m_list = get<eng::List>("list_scouting_queue");
        // The row count comes from the same vector, so each index has its scout and the null case
        // of showScout doesn't occur here.
        m_list->onRender(
            [this](int index, eng::Component& row) { showScout(row, index, &model().scouts()[index]); });
        m_list->onClickItem([this](int index, eng::Component&) { post(Msg::Select, index + 1); });
    }

    eng::Ref<eng::List> m_list;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::Send, [this] { send(true); });
        on(Msg::Select, [this](const Value& row) { select(static_cast<int>(row.integer()) - 1); });
        // Also the way the window closes after the first guided sending, which leaves it open on
        // purpose.
        on(ui_const::MSG_WILD::SYNC_EXPLORE, [this] { closeView(); });  // the scout is on its way
        // Sending failed: the guided button accepts a tap again, and the guide points at it once
        // more if its step is still present.
        on("scoutError"_k, [this] {
            m_pending = false;
            guide();
        });
    }

    void onEnter() override {
        view().refresh();
        select(model().defaultRow());
        setTimer(1, [this](double) {
            // The rows show no clock, so they are drawn again only when a scout has returned. The
            // status text below does have one and is renewed at each tick.
            if (model().letReturn()) view().refresh();
            showStatus();
        });
        guide();
    }

    // Null when the list is empty, since m_row is 0 even then.
    const Scout* selected() const {
        return m_row < std::ssize(model().scouts()) ? &model().scouts()[m_row] : nullptr;
    }

    void select(int row) {
        // Has to come before showStatus, which finds the scout through m_row.
        m_row = row;
        view().select(row);
        showStatus();
    }

    void showStatus() {
        if (const Scout* scout = selected()) view().showStatus(*scout);
    }

    // A scout that explores is only called away when the player says so.
    void send(bool closes) {
        const Scout* scout = selected();
        if (!scout) return;
        // Keeps the scout's number and not the pointer, because the player's answer may come much
        // later. The screen that opens this one must supply "callback" in its parameters.
        auto handOver = [this, id = scout->id, closes] {
            model().params()["callback"_k](id);
            if (closes) closeView();
        };
        // Idle scouts go at once, and so do those busy with anything but exploring.
        if (scout->status != rules::SCOUT_STATUS::EXPLORING) return handOver();
        openGameTips({.content = richText("explore_do_task_tips"),
                      .callback = [handOver, alive = life().alive()](bool confirmed) {
                          // The window may be gone by the time the player answers, and handOver
                          // uses it.
                          if (confirmed && alive) handOver();
                      }});
    }

    // Does nothing outside the two guide steps. The first hands the scout over and waits with the
    // window open; the second closes it directly.
    void guide() {
        constexpr int FIRST_SCOUT = 3206, SECOND_SCOUT = 3308;
        const int id = guide::present();
        if (id == FIRST_SCOUT)
            pointAtButton(id, FIRST_SCOUT, [this] {
                // The server's answer closes the window; until then further taps do nothing.
                if (!std::exchange(m_pending, true)) send(false);
            });
        else if (id == SECOND_SCOUT)
            pointAtButton(id, SECOND_SCOUT + 1, [this] { send(true); });
    }

    // The action of the step runs first; only then does the guide go on.
    void pointAtButton(int step, int saves, std::function<void()> tapped) {
        guide::pointAt(*this, {.step = step,
                               .saves = saves,
                               .target = view().button(),
                               .tapped =
                                   [tapped = std::move(tapped)] {
                                       tapped();
                                       game_guide_controller->goOn();
                                   },
                               .params = Value::map({{"guide_remain_arrow", true}})});
    }

    // Counted from 0, unlike the row in Msg::Select.
    int m_row = 0;
    // A guided sending waits for its answer. Sending without the guide doesn't touch this.
    bool m_pending = false;
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Mine", .component = "com_scouting_select_queue_popup", .comesBack = false});
}

}  // namespace app::ui::mine::scout::select
