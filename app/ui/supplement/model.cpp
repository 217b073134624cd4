/*
 * Holds the needs of the supplement screen as tabs, each with the rows that help to meet it.
 * onCreate() settles the needs and asks for data, onEnter() takes the answer as prices, builds the
 * tabs and selects one. Later changes come from the control, which passes in new prices and then
 * has the list rebuilt. Rows are computed from the tables and the player's stock each time, so
 * they are out of date until refreshSupplementList() runs.
 */
#include "app/ui/supplement/model.h"

#include <algorithm>
#include <tuple>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/currency.h"
#include "app/config_utils/goods_info.h"
#include "app/rules/currencies.h"
#include "app/ui/supplement/yield.h"
#include "app/utils/res_utils.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app {

namespace {

using namespace rules::GOODS_TYPE;
using Way = SupplementRow::Way;

constexpr int NO_GOAL = -1;
const char* const LIMITED_ITEM = "3205";

std::int64_t shopPrice(const std::string& item) {
    return getTableConfig("normal_shop")[item]["price"_k].integer();
}

// Stamina and privilege points are asked for before the table lookup because they are kept apart
// from the other currencies, which lie under "res" by their server name. An unknown currency
// counts as 0.
std::int64_t owned(const rules::Goods& goods) {
    if (goods.type == TYPE_ITEM) return game_data->player->countItemForId(goods.id);
    if (goods.id == rules::STAMINA) return game_data->getStamina();
    if (goods.id == rules::PRIVILEGE_POINTS) return game_data->getUserStatusByKey("vip"_k, "exp"_k).integer();
    const auto* currency = config_tables->find<config::Currency>(goods.key());
    return currency ? game_data->getUserStatusByKey("res"_k)[currency->name_server].integer() : 0;
}

// Ids are ordered as texts.
auto place(const SupplementRow& row) {
    const auto* item = config_tables->find<config::Item>(row.id);
    return std::make_tuple(row.gotType, item->item_sort, std::string_view(row.id));
}

}  // namespace

void SupplementModel::onCreate() {
    needItems = rules::readGoodsList(params()["needItems"_k]);
    // Goods without a configuration have no name or icon to show, and getItemCfg() is dereferenced
    // for both later on.
    std::erase_if(needItems, [](const rules::Goods& need) { return !getItemCfg(need); });
    // Also reached when all the given needs were dropped above. From here on there is at least one
    // need, which needItems[0] below and selected() rely on.
    if (needItems.empty())
        for (int resource : {3, 4, 5, 6}) needItems.push_back({TYPE_CURRENCY, resource, NO_GOAL});
    // Only the first need decides this: stamina further down the list doesn't lead to a request
    // for its prices.
    const bool stamina = needItems[0].type == TYPE_CURRENCY && needItems[0].id == rules::STAMINA;
    getData(stamina ? "get_power_items" : "");
}

void SupplementModel::onEnter() {
    // A copy of its own, as updateItemPrice() writes to it.
    itemPrices = data().clone();
    refreshSupplementList();
    // After the refresh, because select() limits the index by the length of the list. The
    // parameter counts from 1: 2 becomes 1, and 9 with four tabs ends at 3.
    select(static_cast<int>(params().integer("index"_k, 1)) - 1);
}

void SupplementModel::select(int index) {
    // Needs a list with entries: with an empty one the upper limit would be -1, below the lower
    // one, which std::clamp doesn't allow.
    selectIndex = std::clamp(index, 0, static_cast<int>(supplementList.size()) - 1);
}

void SupplementModel::refreshSupplementList() {
    supplementList.clear();
    for (const rules::Goods& need : needItems)
        supplementList.push_back({need, getItemCfg(need).name,
                                  need.type == TYPE_ITEM ? getExchangeList2(need) : getExchangeList(need)});
}

std::vector<SupplementRow> SupplementModel::getExchangeList(const rules::Goods& currency) const {
    const auto* config = config_tables->find<config::Currency>(currency.key());
    std::vector<SupplementRow> rows;
    for (const config::Item& item : config_tables->all<config::Item>()) {
        // A currency that isn't in the table passes over each item and so ends with no rows.
        if (!config || std::ranges::find(config->from_sort, item.item_sort) == config->from_sort.end())
            continue;
        SupplementRow row{.id = item.id, .amount = game_data->player->countItemForId(item.id)};
        if (const auto* pack = ui::supplement::yieldOf(item, currency).pack) row.story = pack->story;

        row.gotType = item.id != LIMITED_ITEM ? Way::Use : row.amount > 0 ? Way::Limited : Way::LimitedOut;
        // The row is stored as a copy before it gets a price, so the one to use stays at 0. The
        // code below turns the same row into a purchase, and an item that is both owned and sold
        // appears twice.
        if (row.amount > 0 || row.gotType == Way::LimitedOut) rows.push_back(row);
        if (const std::int64_t price = shopPrice(item.id)) {
            row.gotType = Way::BuyAndUse;
            // A price from the server's answer goes before the one in the shop table.
            row.price = itemPrices[item.id].integerOr(price);
            rows.push_back(row);
        }
    }
    std::ranges::sort(rows, {}, place);
    return rows;
}

std::vector<SupplementRow> SupplementModel::getExchangeList2(const rules::Goods& item) const {
    const std::int64_t price = shopPrice(item.key());
    if (price == 0) return {};
    return {{.gotType = Way::BuyAndUse, .id = item.key(), .price = price}};
}

std::string SupplementModel::unsoldItem() const {
    // Only needed items are looked at; a currency may have an empty tab. If several items are
    // unsold, the first one is returned.
    for (const Need& need : supplementList)
        if (need.goods.type == TYPE_ITEM && need.exchangeList.empty()) return need.goods.key();
    return "";
}

SupplementModel::ExchangeInfo SupplementModel::getExchangeInfo() const {
    const rules::Goods& need = selected().goods;
    return {.have = owned(need),
            .need = need.count == NO_GOAL ? std::nullopt : std::optional(need.count),
            .icon = res_utils::getIcon(getItemCfg(need).icon)};
}

void SupplementModel::askPrices(std::function<void()> came) {
    // Without a map there are no prices to renew, and `came` isn't called.
    if (!itemPrices.isMap()) return;
    getNetData("get_power_items", {}, [this, came = std::move(came)](const Value& answer) {
        itemPrices = answer.clone();
        came();
    });
}

void SupplementModel::updateItemPrice(const Value& changed) {
    for (const auto& [item, price] : changed.entries())
        if (itemPrices.has(item)) itemPrices.set(item, price);
}

}  // namespace app
