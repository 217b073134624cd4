#include "app/ui/supplement/model.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/utils/res_utils.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app {

namespace {

using namespace rules::GOODS_TYPE;

constexpr int STAMINA = 2, PRIVILEGE_POINTS = 18;

std::vector<rules::Goods> needItemsOf(const Value& params) {
    std::vector<rules::Goods> needs = rules::readGoodsList(params["needItems"_k]);
    std::erase_if(needs, [](const rules::Goods& need) { return !getItemCfg(need); });
    if (needs.empty())
        for (int currency : {3, 4, 5, 6}) needs.push_back({TYPE_CURRENCY, currency, SupplementNeed::NO_GOAL});
    return needs;
}

std::int64_t owned(const rules::Goods& goods) {
    if (goods.type == TYPE_ITEM) return game_data->player->countItemForId(goods.id);
    if (goods.id == PRIVILEGE_POINTS) return game_data->getUserStatusByKey("vip"_k, "exp"_k).integer();
    const auto* currency = config_tables->find<config::Currency>(goods.key());
    return currency ? game_data->getUserStatusByKey("res"_k)[currency->name_server].integer() : 0;
}

}  // namespace

void SupplementModel::onCreate() {
    const rules::Goods first = needItemsOf(params()).front();
    const bool stamina = first.type == TYPE_CURRENCY && first.id == STAMINA;
    getData(stamina ? "get_power_items" : "");  // stamina gets dearer with each purchase of a day
}

void SupplementModel::onEnter() {
    m_itemPrices = data()["data"_k].isMap() ? data()["data"_k].clone() : Value::map();
    m_items = itemsBySort();
    refreshSupplementList();
    select(static_cast<int>(params().integer("index"_k, 1)));
}

void SupplementModel::select(int tab) { m_selected = std::clamp(tab, 1, static_cast<int>(m_needs.size())); }

void SupplementModel::refreshSupplementList() {
    m_needs.clear();
    for (const rules::Goods& goods : needItemsOf(params())) {
        SupplementNeed need{.goods = goods, .name = getItemCfg(goods).name};
        if (goods.type == TYPE_ITEM)
            need.exchangeList = getExchangeList2(goods);
        else if (const auto* currency = config_tables->find<config::Currency>(goods.key()))
            need.exchangeList = getExchangeList(*currency, m_items, m_itemPrices);
        m_needs.push_back(std::move(need));
    }
}

std::optional<rules::Goods> SupplementModel::unsold() const {
    for (const SupplementNeed& need : m_needs)
        if (need.goods.type == TYPE_ITEM && need.exchangeList.empty()) return need.goods;
    return std::nullopt;
}

ExchangeInfo SupplementModel::getExchangeInfo() const {
    const rules::Goods& goods = getNeedItem().goods;
    return {.icon = res_utils::getIcon(getItemCfg(goods).icon), .need = goods.count, .have = owned(goods)};
}

void SupplementModel::callBackWhenClose() const { params()["callback"_k](); }

void SupplementModel::use(const SupplementRow& row, std::int64_t num,
                          std::function<void(const Value&)> done) {
    Value params = Value::map({{"config_id", row.config->id}, {"num", num}});
    if (const rules::Goods choice = choiceFor(*row.config, getNeedItem().goods)) {
        auto text = [](std::int64_t number) { return std::to_string(number); };
        params.set("target"_k,
                   "[" + text(choice.type) + ", " + text(choice.id) + ", " + text(choice.count) + "]");
    }
    request("package_item_use_to_final", params, std::move(done));
}

void SupplementModel::buyAndUse(const SupplementRow& row, std::function<void(const Value&)> done) {
    request("package_buy_from_normalshop_to_final", Value::map({{"config_id", row.config->id}}),
            std::move(done));
}

void SupplementModel::request(const char* api, Value params, std::function<void(const Value&)> done) {
    auto answered = [this, done = std::move(done)](const Value& answer) {
        updateItemPrice(answer["data"_k]);
        refreshSupplementList();
        done(answer["data"_k]);
    };
    auto request = std::make_shared<NetParams>(api, std::move(params), std::move(answered));
    request->notUpdateCurrency = true;
    getNetData(request);
}

void SupplementModel::updateItemPrice(const Value& data) {
    for (const auto& [item, price] : data.entries())
        if (m_itemPrices.has(item)) m_itemPrices.set(item, price);
}

}  // namespace app
