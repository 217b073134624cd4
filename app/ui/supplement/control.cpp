/*
 * Turns the player's taps on the supplement screen into requests and shows what comes of them.
 * Using and buying both go through request() to the model, and the answer arrives in changed(),
 * which takes over new prices, rebuilds the rows and lets the rewards fly. After a use,
 * offerMore() proposes further amounts of the same item. The view is only given what the model has
 * worked out, so the model has to be refreshed before the view is updated.
 */
#include "app/ui/supplement/control.h"

#include "app/config_utils/config_tables.h"
#include "app/frame/toast.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/game_tips.h"
#include "app/ui/item_fly.h"
#include "app/ui/supplement/yield.h"
#include "app/utils/event_mgr.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/missing_goods.h"
#include "app/vo/player.h"

namespace app {

using Msg = SupplementView::Msg;

void SupplementControl::onCreate() {
    on(MSG_CLOSE, &SupplementControl::close);
    on(Msg::SelectTab, [this](const Value& index) {
        model().select(index.integer());
        updateProgress();
        view().updateMaterialList(model().selected().exchangeList);
    });
    on(Msg::Use, [this](const Value& data) { use(SupplementChoice::of(data)); });
    // The same as a single use, since the number of pieces travels in the choice.
    on(Msg::UseMany, [this](const Value& data) { use(SupplementChoice::of(data)); });
    on(Msg::BuyAndUse, [this](const Value& data) { buyAndUse(SupplementChoice::of(data)); });
    on(Msg::GetLimited, [this](const Value& data) { getLimited(SupplementChoice::of(data)); });
    on(UI_EVENT::GOODS_CHANGED, &SupplementControl::refresh);
    // The rows are rebuilt only when the new prices are there. A model that holds no map of prices
    // asks for none, and then nothing is refreshed.
    on(UI_EVENT::NEW_DAY, [this] { model().askPrices([this] { refresh(); }); });
}

void SupplementControl::onEnter() {
    // A needed item without a row in the shop would leave its tab empty, so the screen closes
    // again. This goes through close(), so the opener's callback runs here too.
    if (const std::string item = model().unsoldItem(); !item.empty()) {
        showFault("error no sold by itemid " + item);
        return close();
    }
    std::vector<std::string> names;
    for (const SupplementModel::Need& need : model().needs()) names.push_back(need.name);
    view().updateMaterialTypeList(names, model().selectedIndex());
    updateProgress();
    view().updateMaterialList(model().selected().exchangeList);
}

// The opener hears of it first: it may open this very screen again, which stays.
void SupplementControl::close() {
    model().params()["callback"_k]();
    closeView();
    game_guide_controller->repeat();  // the tutorial has given way, see openSupplement
}

void SupplementControl::refresh() {
    // First the list, as the lines below read it. The selected tab stays valid because the list is
    // rebuilt with one entry for each need, in the same order.
    model().refreshSupplementList();
    updateProgress();
    view().updateMaterialList(model().selected().exchangeList);
}

void SupplementControl::updateProgress() {
    const SupplementModel::ExchangeInfo info = model().getExchangeInfo();
    view().setProgressVisible(info.need.has_value());
    if (!info.need) return;
    view().setLoaderIcon(info.icon);
    view().updateProgress(info.have, *info.need);
}

// --- what the player does

void SupplementControl::use(const SupplementChoice& choice) {
    const auto* item = config_tables->find<config::Item>(choice.row.id);
    Value params = Value::map({{"config_id", choice.row.id}, {"num", choice.num}});
    // Only an item that gives the goods by way of a pack has to name its target. For a pack with
    // the id 410 and a count of 1 the text is "[2, 410, 1]".
    if (const auto yield = ui::supplement::yieldOf(*item, model().selected().goods); yield.pack)
        params.set("target"_k, "[2, " + yield.pack->id + ", " + std::to_string(yield.choice.count) + "]");
    // The choice is captured by value, as the answer comes after use() has returned.
    request("package_item_use_to_final", params, [this, choice](const Value& data) {
        changed(choice, data);
        // Last, because the offers are reckoned from what the player has once the use is done.
        offerMore(choice.row.id);
    });
}

void SupplementControl::buyAndUse(const SupplementChoice& choice) {
    auto buy = [this, choice](bool confirmed) {
        if (!confirmed) return;
        request("package_buy_from_normalshop_to_final", Value::map({{"config_id", choice.row.id}}),
                [this, choice](const Value& data) { changed(choice, data); });
    };
    // Checked before the question is asked, so the player isn't made to confirm a purchase that
    // can't be paid. The price is that of the row, which may differ from the one in the shop
    // table.
    if (!canPay({rules::crystal(choice.row.price)})) return addMoveTips(_("common_currency_not_enough"));
    // The answer can come when this control is gone, and `buy` uses `this`; life().bind() ties the
    // callback to the control's life.
    openGameTips(
        {.content = richText("supplement_buy_and_use_confirm", {static_cast<double>(choice.row.price)}),
         .callback = life().bind(buy),
         .checkbox_key = ui_const::CACHE_KEY::STAR_COST_CRYSTAL});
}

// Stamina above the limit stays, but none grows meanwhile.
void SupplementControl::getLimited(const SupplementChoice& choice) {
    // Items of another sort are ignored here.
    if (config_tables->find<config::Item>(choice.row.id)->item_sort != config::ITEM_SORT::STAMINA) return;
    const std::int64_t room =
        game_data->getUserStatusByKey("power_max"_k).integer() - game_data->getStamina();
    // With a limit of 120 and 100 in hand there is room for 20, and the item is used without a
    // question, even if it gives more than that. At 120 or above the player is asked first.
    if (room > 0) return use(choice);
    openGameTips({.content = richText("profile_power_get_overflow"),
                  .callback = life().bind([this, choice](bool confirmed) {
                      if (confirmed) use(choice);
                  })});
}

// The HUD keeps its amounts until the rewards have flown in.
void SupplementControl::request(const char* api, Value params, std::function<void(const Value&)> answered) {
    model().getReward(api, std::move(params), std::move(answered));
}

// --- what comes of it

void SupplementControl::changed(const SupplementChoice& choice, const Value& data) {
    // The prices go first, since refresh() builds the rows from them. The other way round the rows
    // would show the old price until the next refresh.
    model().updateItemPrice(data);
    refresh();
    // Does nothing in this class; a derived control can react to the answer here, after the rows
    // are up to date.
    refreshView(data);
    flyRewards(choice.icon, rules::readGoodsList(data["reward"_k]));
}

void SupplementControl::flyRewards(eng::Vec2 from, const std::vector<rules::Goods>& rewards) {
    ItemFly fly;
    for (const rules::Goods& reward : rewards) fly.data_list.push_back({.item = reward, .start_pos = from});
    openItemFly(fly);
}

void SupplementControl::offerMore(const std::string& id) {
    const SupplementModel::ExchangeInfo info = model().getExchangeInfo();
    // With 300 of 1000 this is 700. It is zero or negative once the goal is reached, and empty
    // when there is no goal.
    const auto missing = info.need ? std::optional(*info.need - info.have) : std::nullopt;
    const auto yield =
        ui::supplement::yieldOf(*config_tables->find<config::Item>(id), model().selected().goods);
    const std::vector<std::int64_t> counts =
        ui::supplement::quickUse(game_data->player->countItemForId(id), yield.amount, missing);
    std::vector<SupplementView::Offer> offers;
    for (std::int64_t count : counts) offers.push_back({count, "x" + std::to_string(count)});
    // Counts of 12 and 5 read as the text for the maximum and "x5". Only the label changes: the
    // first offer still stands for 12. A single offer keeps its number, and without any offer the
    // view gets an empty list.
    if (offers.size() > 1) offers[0].text = _("supplement_max");
    view().showQuickSupplement(id, offers);
}

}  // namespace app

namespace app::ui::supplement {

Screen screen() {
    return screenOf<SupplementModel, SupplementControl, SupplementView>(
        {.package = "Supplement", .component = "Main", .transfer = true, .hud = {"rt"}});
}

}  // namespace app::ui::supplement
