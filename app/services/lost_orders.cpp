#include "app/services/lost_orders.h"

#include "app/services/net_params.h"
#include "app/services/requests.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app {

namespace {

double amountOf(const Holdings& held, const std::string& name) {
    const auto found = held.find(name);
    return found == held.end() ? 0 : found->second;
}

std::string itemName(const std::string& id) { return "item " + id; }

}  // namespace

// Stamina is left out: it grows by itself.
Holdings holdings() {
    const Player& player = *game_data->player;
    Holdings all;
    for (const auto& [currency, amount] : game_data->getUserStatusByKey("res"_k).entries())
        if (currency != "power"_k) all[currency.toText()] = amount.num();
    for (const auto& [id, record] : player.getItemsData().entries())
        all[itemName(id.toText())] = record.num("amount"_k);
    for (const auto& [id, record] : player.getAllEquip().entries()) all["equipment " + id.toText()] = 1;
    for (const auto& [id, record] : player.getCardList().entries()) all["character " + id.toText()] = 1;
    return all;
}

// Only an order takes something away. What has come may be a team's, say, and could hide what was paid.
Ending endingOf(const NetParams& order) {
    using Does = RequestEntry::Does;
    const RequestEntry* entry = findRequest(order.apiName);
    if (!entry || entry->does == Does::Each || entry->seenBy == RequestEntry::NOTHING) return Ending::Unknown;

    const Value& item = order.requestParams[entry->seenBy];
    const std::string only = item.isNone() ? std::string(entry->seenBy) : itemName(item.text());
    const Holdings now = holdings();
    Holdings all = order.had;
    all.insert(now.begin(), now.end());
    bool more = false;
    for (const auto& [name, amount] : all) {
        if (!only.empty() && name != only) continue;
        const double before = amountOf(order.had, name), after = amountOf(now, name);
        if (after < before) return order.alone ? Ending::Done : Ending::Unknown;
        more |= after > before;
    }
    return more ? Ending::Unknown : Ending::NotDone;
}

}  // namespace app
