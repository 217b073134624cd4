// The two builders: what they work on, how to speed that up, and how to hire the second one.
#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/rules/builders.h"
#include "app/rules/deeds.h"
#include "app/ui/builder/model.h"
#include "app/ui/cost_label.h"
#include "app/ui/game_skip_mng.h"
#include "app/ui/game_tips.h"
#include "app/ui/pay.h"
#include "app/ui/ui_elements.h"
#include "app/utils/event_mgr.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/buildings.h"
#include "engine/ui/ui.h"

namespace app::ui::builder {

namespace {

using State = Model::State;

// Slot 0 is the first builder, slot 1 the one who can be hired. The layout counts from 1: slot 0
// is "item_1".
constexpr int SLOTS = 2;

std::string clockText(std::int64_t seconds) {
    return time_util::convertSecondToString(static_cast<double>(seconds),
                                            time_util::DurationStyle::DaysClock);
}

// Draws each builder from the model's state for that slot. refresh() redraws everything after an
// answer of the server, refreshSlot() a single builder when only a clock has moved on.
class View : public PopOf<Model> {
  public:
    void refresh() {
        for (int slot = 0; slot < SLOTS; ++slot) refreshSlot(slot);
        // The model gives a row number of the table; with 0 there is no advice to give.
        const Value& advice = getTableConfig("notice")[model().advice()]["word"_k];
        m_advice->setText(eng::Markup::source(advice.text()));
    }

    void refreshSlot(int slot) {
        eng::Component& item = *m_slots[slot];
        const State state = model().state(slot);
        // The value of the state is the page number, so the enum and the layout's pages must keep
        // the same order: Working is page 1, Locked page 2.
        item.controller("state").select(static_cast<int>(state));
        item.setIcon(state == State::Locked ? "ui://Builder/builder_lock"
                                            : buildings::thumbnail(buildings::KIND_BUILDERS));
        // showWork() replaces the icon set above with that of the building; the other states keep
        // it.
        if (state == State::Working)
            showWork(item, model().building(slot));
        else
            item.setTitle(_(state == State::Locked ? "builder_sub_title2" : "builder_free"));
        if (state == State::Locked) updateCostPrefab(*item.get<eng::Component>("btn_employ"), hireCost());
        // Only the second builder can be hired, so the first is never given a remaining time.
        item.get<eng::Text>("lb_des")->setText(told(state, slot > 0 ? model().hiredFor() : 0));
    }

    // Used both for the button's label and for the question in employ(), so that the two agree. A
    // token takes the place of the crystal price.
    rules::Goods hireCost() const {
        using namespace rules::GOODS_TYPE;
        if (model().hasHireToken()) return {TYPE_ITEM, Value(Model::HIRE_TOKEN).integer(), 1};
        return rules::crystal(model().hirePrice());
    }

  private:
    void onCreate() override {
        window(richText("builder_title"));
        m_advice = get<eng::Text>("lb_advice");
        for (int slot = 0; slot < SLOTS; ++slot) {
            auto item = get<eng::Component>("item_" + std::to_string(slot + 1));
            postOnClick(item->get<eng::Widget>("btn_build"), "skipToBuild"_k);
            // The slot travels with the message, because both builders share one handler.
            item->get<eng::Widget>("btn_speedup")->onClick([this, slot] { post("speedup"_k, slot); });
            postOnClick(item->get<eng::Widget>("btn_employ"), "employBuilder"_k);
            m_slots.push_back(item);
        }
    }

    // The order matters: a hired builder shows how long he stays even while he works, and only
    // without such a time does the state choose the text.
    static std::string told(State state, std::int64_t hiredFor) {
        if (hiredFor > 0) return _("builder_working_lefttime") + clockText(hiredFor);
        if (state == State::Locked) return _("builder_employ_des", {rules::BUILDER_DAYS});
        return _(state == State::Working ? "builder_working_des" : "builder_free_des");
    }

    // The record still has the level the building is leaving, so the title adds 1: work on a level
    // 4 building is announced as level 5.
    static void showWork(eng::Component& item, const Value& record) {
        const int kind = record.integer("config_id"_k);
        const int level = record.integer("level"_k);
        const std::int64_t left = record.integer("lefttime"_k);
        const config::BuildLv* step = buildings::level(kind, level);
        // Never less than what is left, so the bar cannot fall below 0. With 100 seconds in total
        // and 30 left it stands at 70.
        const double total = std::max(buildings::stepSeconds(record), static_cast<double>(left));
        item.setIcon(buildings::thumbnail(kind));
        item.setTitle(_("common_level2") + std::to_string(level + 1) + (step ? step->name : "") +
                      _("builder_working"));
        auto progress = item.get<eng::ProgressBar>("progress");
        progress->setMax(total);
        progress->setValue(total - static_cast<double>(left));
        updateCostPrefab(*item.get<eng::Component>("btn_speedup"),
                         {.num = clockText(left), .icon = "ui://Common/common_sp_shalou"});
    }

    std::vector<eng::Ref<eng::Component>> m_slots;
    eng::Ref<eng::Text> m_advice;
};

// Asks the server for the builders and passes each answer through show(). Between answers it moves
// the clocks on from the building records and a timer of its own.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("update_tick"_k, [this](const Value& record) {
            // Work on a building that neither builder holds gives -1 and is ignored.
            if (const int slot = model().slotOf(record); slot >= 0) view().refreshSlot(slot);
        });
        // The finished building frees a builder, and who works on what comes from the server, so
        // the list is fetched anew.
        on("end_tick"_k, &Control::reload);
        on(UI_EVENT::GOODS_CHANGED, [this] { view().refresh(); });  // a token may have come
        on("skipToBuild"_k, [] { game_skip_mng::skipTo(Value::list({rules::Deed::RaiseAnyBuilding, 1})); });
        on("speedup"_k, [this](const Value& slot) { openView("speedup", model().building(slot.integer())); });
        on("employBuilder"_k, &Control::employ);
    }

    void onEnter() override {
        view().refresh();
        // The end of a hire is asked for first: it is reported once and needs a new list.
        // Otherwise only the second builder's remaining time is redrawn, and without a hire
        // nothing is.
        setTimer(1, [this](double) {
            if (model().takeHireEnd())
                reload();
            else if (model().hiredFor() > 0)
                view().refreshSlot(1);
        });
    }

    void reload() {
        model().getNetData("builder_list", {}, [this](const Value& answer) { show(answer); });
    }

    // The model has to read the answer first, as the view draws from it.
    void show(const Value& answer) {
        model().read(answer);
        view().refresh();
    }

    // A token is spent without a question.
    void employ() {
        if (model().hasHireToken()) return hire();
        // Fixed here, so that the question, the check of the player's means and the displayed cost
        // all use the same amount.
        const rules::Goods cost = view().hireCost();
        openGameTips(
            {.content = richText("builder_working_buy",
                                 {std::to_string(cost.count) + getItemCfg(cost).name, rules::BUILDER_DAYS}),
             .callback = life().bind([this, cost](bool confirmed) {
                 // A refusal ends here; after a yes, withEnough() comes before the request.
                 if (confirmed) withEnough(cost, [this] { hire(); });
             }),
             .cost = cost});
    }

    // The answer has the same form as that of "builder_list", so it goes through show() and no
    // second request is needed.
    void hire() {
        model().getNetData("buy_builder", {}, [this](const Value& answer) {
            addMoveTips(_("builder_working_bought_ok"));
            show(answer);
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Builder", .component = "Main", .transfer = true});
}

}  // namespace app::ui::builder
