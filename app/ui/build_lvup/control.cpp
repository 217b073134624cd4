/*
 * Drives the pop in which a building is raised. Ticks and bonus answers go into the model first,
 * and then the view is redrawn from it. Both upgrade buttons lead to raise(), where an empty price
 * means the long way and a price the instant one; success goes on to raised(). During a guided
 * step execGuide() points at the button and leadOn() moves the guide past it.
 */
#include "app/ui/build_lvup/control.h"

#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/rules/contains.h"
#include "app/rules/deeds.h"
#include "app/rules/refusals.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/build_info/build_lvs/level_table.h"
#include "app/ui/build_lvup/raise_building.h"
#include "app/ui/game_skip_mng.h"
#include "app/ui/guide_steps.h"
#include "app/ui/pay.h"
#include "app/ui/supplement_tips/supplement_tips.h"
#include "app/utils/event_mgr.h"
#include "app/vo/buildings.h"
#include "app/vo/missing_goods.h"

namespace app::ui::build_lvup {

namespace {

using Guide = GameGuideController::Step;

constexpr int GUIDED_STEPS[] = {1106, 2408};  // point at the upgrade; the next step follows it

bool isGuided(int step) { return rules::contains(GUIDED_STEPS, step); }

}  // namespace

void Control::onCreate() {
    on("update_tick"_k, &Control::ticked);
    on("end_tick"_k, &Control::finished);
    on(UI_EVENT::GOODS_CHANGED, [this] { view().refresh(); });  // what is there needn't be bought
    on(UI_EVENT::BUFF_LIST_CHANGED, &Control::askForBonuses);
    on("outdated"_k, &Control::askForBonuses);  // the builders may have opened over it
    on("upgrade1"_k, &Control::upgradeAtOnce);
    on("upgrade2"_k, &Control::upgrade);
    on("execGuide"_k, &Control::execGuide);
    on("goto"_k, [](const Value& gate) {
        game_skip_mng::skipTo(Value::list({rules::Deed::RaiseBuilding, gate[0], gate[1]}));
    });
    on("show_lvinfo"_k, [this] {
        openView("build_info.build_lvs",
                 LevelTable{.config_id = model().kind(), .level = model().level()}.params());
    });
}

void Control::onEnter() {
    view().refresh();
    after(1.0 / 3, [this] { execGuide(); });
}

// Only running ticks of this building count. Whether it was already known to be upgrading must be
// asked before take() overwrites it: the first tick changes the whole pop, later ones just the
// progress.
void Control::ticked(const Value& record) {
    if (!eng::sameId(record["id"_k], model().id()) || record.num("status"_k) != 1) return;
    const bool known = model().upgrading();
    model().take(record);
    if (known)
        view().showProgress();
    else
        view().refresh();
}

// Another building may meet a condition of this one.
void Control::finished(const Value& record) {
    if (eng::sameId(record["id"_k], model().id())) model().take(record);
    // Checked after take(), since the level just reached may be the highest, with nothing left to
    // raise.
    if (!model().next()) return closeView();
    view().refresh();
}

void Control::upgrade() {
    if (!model().next()) return closeView();
    const auto& costs = model().now()->need_item;
    if (canPay(costs)) return raise({});
    openSupplementTips(costs);
}

void Control::upgradeAtOnce() {
    const std::int64_t price = model().instantPrice();
    // The price is captured, so the one the player agrees to is the one sent, even if bonuses or
    // goods change while the question is open.
    askAtOnce(*this, price, [this, price] { raise(price); });
}

void Control::raise(std::optional<std::int64_t> price) {
    raiseBuilding(
        model(), model().id(), price,
        [this, price, from = model().level()] { raised(price.has_value(), from); },
        [this](const Refusal& refusal) {
            if (refusal.status == rules::REFUSAL::NO_BUILDER)
                openView("builder", Value::map({{"isfull", true}}));
            // A dearer price means that the bonuses here are out of date; fetching them lets the
            // view show the present price, and the player decides again.
            if (refusal.status != rules::REFUSAL::DEARER) return;
            addMoveTips(refusal.msg);
            askForBonuses();
        });
}

void Control::askForBonuses() {
    auto request = std::make_shared<NetParams>("get_buff_list", Value(), [this](const Value& answer) {
        model().takeBonuses(answer);
        view().refresh();
    });
    request->setNoLoading();
    model().getNetData(request);
}

void Control::raised(bool atOnce, int fromLevel) {
    constexpr int hintFromLevel = 2;
    // An unchanged level means that the building is still rising. If it was sent at level 4 and
    // the model already says 5, the guide skips the waiting step.
    if (const int step = guide::present(); isGuided(step))
        return leadOn(step, model().level() == fromLevel);  // a late answer finds it risen
    if (model().kind() == buildings::KIND_MAIN && fromLevel == hintFromLevel && !atOnce)
        rootController->updateMsg("execTriggerGuide"_k, {}, "parent");
    closeView();
}

// The building may have been raised before, when the line broke off and the answer was lost.
void Control::execGuide() {
    const int step = guide::present();
    if (!isGuided(step)) return;
    // With the upgrade running or a condition unmet there is no button to point at, so the guide
    // moves on. A running upgrade counts as rising, an unmet condition as already risen.
    if (model().upgrading() || !model().unmetGates().empty()) return leadOn(step, model().upgrading());
    guide::pointAt(*this, {.step = step, .saves = step, .target = view().upgradeButton()});
}

// From step 1106 a rising building holds the guide at 1107, while a risen one moves it to 1108. In
// that case the guide goes on only after this pop has been closed.
void Control::leadOn(int step, bool rises) {
    constexpr int RISES = 1, HAS_RISEN = 2;  // steps further on
    if (rises)
        guide::hold(step + RISES);
    else
        guide::moveTo(step + HAS_RISEN);
    closeView();
    if (!rises) game_guide_controller->goOn();
}

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Common", .component = "pop_common_lvup", .transfer = true, .hud = {"rt"}});
}

}  // namespace app::ui::build_lvup
