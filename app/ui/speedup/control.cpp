/*
 * Runs the pop that hastens a countdown. Messages from the view and events of the game lead to
 * handlers that ask the player where needed and send a request about the model's target; the
 * answer then refreshes the list and the bar. A building's bar follows the tick events of the
 * building timers, while the other kinds are redrawn by a timer of this class. Closing comes from
 * the end of the countdown, on whichever of these paths it is noticed.
 */
#include "app/ui/speedup/control.h"

#include "app/ui/game_tips.h"
#include "app/ui/pay.h"
#include "app/utils/event_mgr.h"
#include "app/utils/rich_text.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::speedup {

namespace {

using Kind = SpeedUpTarget::Kind;
using Msg = SupplementView::Msg;

// A waste of exactly 300 still passes without a question; 301 asks.
constexpr std::int64_t WASTE_ALLOWED = 300;  // seconds

const char* const CRYSTAL_PICTURE = "<img src='ui://Common/common_currency_0007' width='35' height='35' />";

}  // namespace

void Control::onCreate() {
    on("update_tick"_k, [this](const Value& record) {
        if (isOwnKind(record)) updateTime();
    });
    on("end_tick"_k, [this](const Value& record) {
        if (isOwnKind(record)) closeView();
    });
    on("UpdatePersonalTech"_k, &Control::followResearch);
    on(UI_EVENT::GOODS_CHANGED, &Control::refreshItems);
    // The choice is captured by value, because the player may answer the question long after this
    // handler has returned.
    on(Msg::Use, [this](const Value& data) {
        const SupplementChoice choice = SupplementChoice::of(data);
        checkTimeLeakConfirm(choice, [this, choice] { use(choice); });
    });
    // Goes straight to use(), without the question about waste that a single use gets.
    on(Msg::UseMany, [this](const Value& data) { use(SupplementChoice::of(data)); });
    on(Msg::BuyAndUse, [this](const Value& data) {
        const SupplementChoice choice = SupplementChoice::of(data);
        // The gates stand in this order: enough crystals, the question about waste, then the
        // confirmation of the price in buyAndUse().
        withEnough(rules::crystal(choice.row.price),
                   [&] { checkTimeLeakConfirm(choice, [this, choice] { buyAndUse(choice); }); });
    });
}

void Control::onEnter() {
    refreshItems();
    updateTime();
    // A building needs no timer here, since update_tick redraws it and end_tick closes the pop.
    if (model().target().kind != Kind::Building) setTimer(1, [this](double) { tick(); });
}

bool Control::isOwnKind(const Value& record) const {
    const Value& own = game_data->getBuildingDataBybId(model().target().id);
    return eng::sameId(record["config_id"_k], own["config_id"_k]);
}

void Control::updateTime() {
    view().updateTime(model().icon(), model().getCurLeftTime(), model().totalTime());
}

void Control::tick() {
    updateTime();
    if (model().getCurLeftTime() <= 0) closeView();
}

// It was hastened, by items or by the alliance, or has ended.
void Control::followResearch() {
    if (model().target().kind != Kind::Research) return;
    const SpeedUpTarget now = SpeedUpTarget::runningResearch();
    // When another research runs, or none, the left time becomes 0, so the tick() below closes the
    // pop at once instead of a second later.
    model().setLeftTime(now.tech_id == model().target().tech_id ? now.left_time : 0);
    tick();
}

void Control::refreshItems() {
    model().refreshItems();
    view().updateMaterialList(model().getDataList());
}

// Using an item that is worth much more than what is left wants to be meant.
void Control::checkTimeLeakConfirm(const SupplementChoice& choice, std::function<void()> then) {
    // One item of 3600 seconds with 600 left wastes 3000, which is over the limit, so the tip asks
    // and names 50 minutes. Minutes are rounded down.
    const std::int64_t waste = secondsOf(choice.row.id) - model().getCurLeftTime();
    if (waste <= WASTE_ALLOWED) return then();
    openGameTips({.content = richText("build_speedup_cost_tip", {static_cast<double>(waste / 60)}),
                  .callback = life().bind([then = std::move(then)](bool confirmed) {
                      if (confirmed) then();
                  })});
}

void Control::use(const SupplementChoice& choice) {
    struct Request {
        const char *api, *item, *target;
    };
    // The rows stand in the order of Kind, which starts at 1: HotSpring is 3 and takes
    // requests[2]. A new kind needs its row at the matching place.
    static constexpr Request requests[] = {{"building_fast", "item_id", "bid"},
                                           {"accelerate_tech_upgrade", "item_id", "tech_id"},
                                           {"hotspring_fast", "config_id", "card_id"}};
    const Request& request = requests[static_cast<int>(model().target().kind) - 1];
    // The countdown is brought up to date before the quick offer, which is counted from what is
    // left then.
    model().getNetData(
        request.api,
        Value::map(
            {{request.item, choice.row.id}, {"num", choice.num}, {request.target, model().getTargetId()}}),
        [this, item = choice.row.id](const Value& answer) {
            updateAfterUseSpeedItem(answer);
            showQuickSupplement(item);
        });
}

void Control::buyAndUse(const SupplementChoice& choice) {
    auto buy = [this, choice](bool confirmed) {
        if (!confirmed) return;
        // One request serves all kinds, as target_type tells them apart. It carries no number of
        // items, and no quick offer follows its answer.
        model().getNetData("package_buy_accelerate_to_final",
                           Value::map({{"config_id", choice.row.id},
                                       {"target_type", static_cast<int>(model().target().kind)},
                                       {"target_id", model().getTargetId()}}),
                           [this](const Value& answer) { updateAfterUseSpeedItem(answer); });
    };
    const eng::Markup price = static_cast<double>(choice.row.price);
    openGameTips({.content = richText("supplement_buy_and_use_confirm",
                                      {price + eng::Markup::source(CRYSTAL_PICTURE)}),
                  .callback = life().bind(buy),
                  .checkbox_key = ui_const::CACHE_KEY::STAR_COST_CRYSTAL});
}

void Control::updateAfterUseSpeedItem(const Value& answer) {
    refreshItems();
    // Only a building is closed from the answer. The other kinds close in tick(), once their own
    // end has been reached.
    if (model().target().kind == Kind::Building && answer["bd"_k].integer("lefttime"_k) <= 0)
        return closeView();
    updateTime();
}

// As many more as fit into what is left, and as the player has.
void Control::showQuickSupplement(const std::string& item) {
    const std::int64_t seconds = secondsOf(item);
    // With 3600 seconds left, an item of 300 fits 12 times; a player who has 5 is offered x5. An
    // unknown item lasts 0 seconds and must not be divided by. When less than one item fits, the
    // count is 0 and nothing is offered.
    const std::int64_t fitting = seconds > 0 ? model().getCurLeftTime() / seconds : 0;
    const std::int64_t count = std::min(fitting, game_data->player->countItemForId(item));
    if (count > 0) view().showQuickSupplement(item, {{count, "x" + std::to_string(count)}});
}

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Supplement", .component = "Main", .transfer = true, .hud = {"rt"}});
}

}  // namespace app::ui::speedup
