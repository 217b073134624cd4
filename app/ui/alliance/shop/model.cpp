/*
 * Holds the state of the shop's screen: the goods of the three tabs, the chosen place, the count
 * and the alliance's coin. Entering fills all the tabs; later setStock() and refreshSales()
 * replace one tab each and carry the choice over by type and id. Tabs count from 1 and m_groups
 * from 0, hence the "- 1" at each access. The limits on the count depend on the open tab and
 * differ between the buttons and typed input.
 */
#include "app/ui/alliance/shop/model.h"

#include <algorithm>

#include "app/rules/currencies.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::alliance::shop {

namespace {

Model::Groups listOf(const auto& sections) { return {sections.begin(), sections.end()}; }

std::int64_t owned(const rules::Goods& goods) {
    return game_data->player->countForType(goods.type, goods.id);
}

}  // namespace

void Model::onEnter() {
    m_coin = game_data->allianceData->getAllianceData()["guild_res"_k].integer("coin"_k);
    setStock(data());
    m_groups[STOCK - 1] = listOf(game_data->allianceData->get_data_kucun());
    refreshSales();
}

void Model::setStock(const Value& stock) {
    setGroups(BUY, listOf(game_data->allianceData->get_data_shangdian(stock)));
}

void Model::refreshSales() { setGroups(SELL, listOf(game_data->allianceData->get_data_huishou())); }

// The chosen goods stay chosen, wherever they stand now.
void Model::setGroups(Tab tab, Groups groups) {
    // Copies the goods before the lists are replaced, since selected() points into the list that
    // is about to go. Changes to a tab that isn't open leave the choice alone.
    const auto chosen = tab == m_tab && selected() ? std::optional(selected()->item) : std::nullopt;
    m_groups[tab - 1] = std::move(groups);
    if (!chosen) return;
    const auto isChosen = [&](const Entry& entry) {
        return entry.item.type == chosen->type && entry.item.id == chosen->id;
    };
    for (std::size_t group = 0; group < this->groups().size(); ++group) {
        const auto& entries = this->groups()[group];
        const auto found = std::ranges::find_if(entries, isChosen);
        if (found == entries.end()) continue;
        // Only the place moves; the count stays, unlike in select().
        m_place = {group, static_cast<std::size_t>(found - entries.begin())};
        return;
    }
    select({});
}

void Model::openTab(Tab tab) {
    m_tab = tab;
    select(Place());
}

const Entry* Model::at(const Place& place) const {
    if (place.group >= groups().size()) return nullptr;
    const auto& group = groups()[place.group];
    return place.index < group.size() ? &group[place.index] : nullptr;
}

// Sets the count to 1 even if the place stays. If the wanted place is empty, the last one is kept
// where it still exists: {1, 5} becomes {1, 0} once section 1 has only four entries. If that
// section is empty, selected() gives null.
void Model::select(std::optional<Place> wanted) {
    m_num = 1;
    if (wanted && at(*wanted)) {
        m_place = *wanted;
        return;
    }
    if (m_place.group >= groups().size()) m_place.group = 0;
    if (!at(m_place)) m_place.index = 0;
}

rules::Goods Model::balance() const {
    if (m_tab == STOCK) return {rules::GOODS_TYPE::TYPE_GUILD_CURRENCY, rules::ALLIANCE_COIN, m_coin};
    const rules::Goods points{rules::GOODS_TYPE::TYPE_CURRENCY, rules::PERSONAL_POINTS, 0};
    return {points.type, points.id, owned(points)};
}

std::int64_t Model::inStock(const rules::Goods& goods) const {
    for (const auto& group : m_groups[BUY - 1])
        for (const Entry& entry : group)
            if (entry.item.type == goods.type && entry.item.id == goods.id) return entry.item.count;
    return 0;
}

// A purchase that is too dear may be counted, and shows its price in red.
std::int64_t Model::getMaxCost() const {
    // Buying is limited by stock and points, not by the price: with 50 points and 8 in stock the
    // limit is 8, even at 20 points each. Stocking does divide: 100 coin at 30 each allow 3. The
    // max() keeps a price of 0 from dividing by zero.
    const Entry* entry = selected();
    if (!entry) return 0;
    switch (m_tab) {
        case BUY:
            return std::min(balance().count, entry->item.count);
        case STOCK:
            return m_coin / std::max<std::int64_t>(1, entry->cost.count);
        case SELL:
            return owned(entry->item);
    }
    return 0;
}

void Model::less() { m_num = std::max<std::int64_t>(1, m_num - 1); }
// A typed count beyond the limit drops back to it here, and a limit of 0 gives 0.
void Model::more() { m_num = std::min(m_num + 1, getMaxCost()); }

// What is too dear for the alliance stays as typed: its price tells how much is missing.
void Model::setNum(std::int64_t num) {
    // Zero is let through, as it may be the start of an edit; submitting refuses it.
    m_num = std::max<std::int64_t>(0, m_tab == STOCK ? num : std::min(num, getMaxCost()));
}

}  // namespace app::ui::alliance::shop
