// A building that does not stand yet: what it needs first, and then what it costs to build it. Opened with
// the `id` of its record; a go-to link adds its pointer `callback`.
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/rules/deeds.h"
#include "app/rules/refusals.h"
#include "app/services/data_base.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/build_lvup/raise_building.h"
#include "app/ui/cost_row.h"
#include "app/ui/game_skip_mng.h"
#include "app/ui/go_to.h"
#include "app/ui/guide_steps.h"
#include "app/ui/supplement_tips/supplement_tips.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/time_util.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "app/vo/missing_goods.h"
#include "engine/ui/list.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"

namespace app::ui::build_unlock {

namespace {

// The step of the guide at which it points to the confirm button; unlocked() moves on from it.
constexpr int GUIDED_STEP = 2705;
// Limits the display only; unlock() checks the full list of costs.
constexpr std::size_t COSTS_SHOWN = 3;

// Reads the building's record and the level tables into plain fields. The view draws from these
// fields, so refresh() must have run before a form is built, and again whenever a building
// changes.
class Model : public dataBase {
  public:
    const Value& id() const { return params()["id"_k]; }
    int kind = 0;
    const config::BuildLv* now = nullptr;
    double seconds = 0;
    std::vector<config::BuildGate> needs;
    bool canBuild = false;
    bool stands = false;  // or is being built

    // Hands out the pointer once: it is erased from the parameters, and a later call gets an empty
    // value.
    Value takePointer() {
        const Value pointer = params()["callback"_k];
        m_params.erase("callback"_k);
        return pointer;
    }

    void refresh() {
        const Value& record = game_data->getBuildingDataBybId(id());
        // A record at level 0 with 30 seconds left is already under construction and counts as
        // standing.
        stands = record.integer("level"_k) > 0 || record.integer("lefttime"_k) > 0;
        const int level = record.integer("level"_k);
        kind = record.integer("config_id"_k);
        now = buildings::level(kind, level);
        // The conditions come from the row of the level to be reached, while costs, story and time
        // come from the current one: for an unbuilt building, rows 1 and 0.
        if (const config::BuildLv* next = buildings::level(kind, level + 1)) needs = next->build_id;
        // The record's own time goes first; the table's is the fallback, and 0 if there is no row.
        seconds = record.num("nexttime"_k, now ? now->need_time : 0);
        // True only with a row in `now`, which is why showCosts() and unlock() may dereference it
        // unchecked.
        canBuild = now && buildings::canReach(kind, level + 1);
    }

  private:
    void onEnter() override { refresh(); }
};

class View : public PopOf<Model> {
  public:
    eng::Ref<eng::Widget> confirmButton() const { return m_confirm; }

    // Each form has a layout of its own.
    void showForm() {
        // The form is replaced as a whole when the building becomes reachable. The old one has to
        // go first, or both would lie in the window; m_confirm then refers to the new button.
        if (m_form) m_form->dispose();
        m_form = createObject("MainScene", model().canBuild ? "build_open2" : "build_open1", true);
        u_view->add(m_form);
        setPopInfoWindow(*m_form, model().now ? model().now->name : "", [this] { post(MSG_CLOSE); });
        m_form->get<eng::Picture>("icon")->setUrl(buildings::thumbnail(model().kind));
        m_form->get<eng::Text>("lb_story")->setText(model().now ? model().now->story : "");
        m_confirm = m_form->get<eng::Widget>("btn_confirm");
        // One button, two messages: the choice is made at the click, from what the model holds by
        // then.
        m_confirm->onClick([this] { post(model().canBuild ? "unlock"_k : "goto"_k); });
        if (model().canBuild)
            showCosts(*m_form);
        else
            m_form->get<eng::Text>("lb_need")->setText(needs());
    }

  private:
    void onCreate() override {
        addGrayBg();
        showForm();
    }

    // Writes one line for each gate, met or not. A gate without a table row is left out, and since
    // the line break depends on the text so far, it leaves no blank line.
    eng::Markup needs() const {
        eng::Markup lines;
        for (const config::BuildGate& gate : model().needs)
            if (const auto* needed = buildings::level(gate.kind, gate.level))
                lines += (lines.empty() ? "" : "\n") +
                         richText("common_need_unlock", {needed->name, needed->level});
        return lines;
    }

    void showCosts(eng::Component& form) const {
        // A copy, so that cutting it to three leaves the table row whole.
        std::vector<rules::Goods> costs = model().now->need_item;
        if (costs.size() > COSTS_SHOWN) costs.resize(COSTS_SHOWN);
        showCostRows(*form.get<eng::List>("list_cost"), costs);
        form.get<eng::Text>("lb_time")->setText(
            richText("main_scene_unlock_time") +
            time_util::convertSecondToString(model().seconds, time_util::DurationStyle::Seconds));
    }

    eng::Ref<eng::Component> m_form;
    eng::Ref<eng::Widget> m_confirm;
};

// Takes the button's messages and the news of other buildings, and decides between sending the
// player to a missing condition, asking for missing goods and starting the work.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(MSG_CLOSE, &Control::close);
        on("goto"_k, &Control::goToFirstNeed);
        on("unlock"_k, &Control::unlock);
        for (Key changed : {"end_tick"_k, "outdated"_k}) on(changed, &Control::buildingRose);
    }

    // It may meet a condition of this one, or be this one.
    void buildingRose() {
        // Kept from before the refresh, since only a change of this flag calls for the other
        // layout. If it stays the same, the form is left as it is.
        const bool couldBuild = model().canBuild;
        model().refresh();
        if (model().stands) return close();
        if (model().canBuild != couldBuild) view().showForm();
    }

    void onEnter() override {
        // Taken even if the guide goes first, so that it does not linger in the parameters.
        const Value pointer = model().takePointer();
        if (guide::present() == GUIDED_STEP)
            guide::pointAt(*this,
                           {.step = GUIDED_STEP, .saves = GUIDED_STEP, .target = view().confirmButton()});
        else if (model().canBuild)
            pointAt(pointer, view().confirmButton());
    }

    void close() {
        rootController->updateMsg("closeBtnPop"_k, {}, "home");
        rootController->updateMsg("closeBtnPop"_k, {}, "parent");
        closeView();
    }

    void goToFirstNeed() {
        // Worked out anew at the click and for level 1, as the building is unbuilt. If all gates
        // have been met meanwhile, nothing happens.
        const auto unmet = buildings::unmetGates(model().kind, 1);
        if (!unmet.empty())
            game_skip_mng::skipTo(
                Value::list({rules::Deed::RaiseBuilding, unmet.front().kind, unmet.front().level}));
    }

    void unlock() {
        const auto& costs = model().now->need_item;
        // Goods that are short lead to the supplement window, and no request is sent.
        if (!canPay(costs)) return openSupplementTips(costs);
        // Without a price this is the ordinary way, with costs, time and a builder.
        raiseBuilding(
            model(), model().id(), {}, [this] { unlocked(); },
            [this](const Refusal& refusal) {
                if (refusal.status != rules::REFUSAL::NO_BUILDER) addMoveTips(refusal.msg);
                openView("builder", Value::map({{"isfull", true}}));
            });
    }

    void unlocked() {
        // Moves the guide from 2705 to 2706 before the window closes, and only if the player came
        // here by that step.
        if (guide::present() == GUIDED_STEP) guide::hold(GUIDED_STEP + 1);
        close();
    }
};

}  // namespace

Screen screen() {
    Layout layout;
    // showForm() creates its layouts from this package, so it has to be there along with the
    // screen.
    layout.alsoUses = {"MainScene"};
    return screenOf<Model, Control, View>(layout);
}

}  // namespace app::ui::build_unlock
