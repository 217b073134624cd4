/*
 * Builds the alliance shop's tabs and answers questions about the player's own alliance. Design
 * table rows become shop entries first; two of the tabs then join them with live data, the
 * server's stock or the player's holdings, and entries are filed into sections by type. The
 * player's status and holdings come from game_data, which must be filled before.
 */
#include "app/vo/alliance_data.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app {

namespace {

using ShopEntry = AllianceData::ShopEntry;

// The rows that have a price in this field.
std::vector<ShopEntry> readShop(const Table& table, Key price) {
    std::vector<ShopEntry> entries;
    for (Row row : table) {
        auto items = rules::readGoodsList(row["item"_k]), costs = rules::readGoodsList(row[price]);
        // Both lists must hold something, since only the first goods of each are used.
        if (!items.empty() && !costs.empty())
            entries.push_back({items[0], costs[0], static_cast<int>(row["type"_k].integer())});
    }
    return entries;
}

template <std::size_t COUNT>
void file(std::array<AllianceData::Section, COUNT>& sections, const ShopEntry& entry) {
    // Types count from 1 and array places from 0: with 4 sections type 4 goes to place 3, and type
    // 0 or 5 is dropped.
    if (entry.type >= 1 && entry.type <= static_cast<int>(COUNT)) sections[entry.type - 1].push_back(entry);
}

// Packs of the same item in different sizes compare equal, so the stable sort keeps them in the
// order they were filed.
void sort(std::array<AllianceData::Section, 4>& sections) {
    for (auto& section : sections)
        std::stable_sort(section.begin(), section.end(), [](const ShopEntry& a, const ShopEntry& b) {
            return std::pair(a.item.type, a.item.id) < std::pair(b.item.type, b.item.id);
        });
}

}  // namespace

std::string withAlliance(const std::string& short_name, const std::string& name) {
    return short_name.empty() ? name : "[" + short_name + "]" + name;
}

int AllianceData::ownLevel() const {
    const std::string player = game_data->getUserStatusByKey("role_id"_k).text();
    // The record's `official` maps role ids to levels, so the player's id is the key.
    return m_record["official"_k].integer(player);
}

bool AllianceData::isOwn(const Value& guild_id) {
    return game_data->hasGuild() && eng::sameId(guild_id, game_data->getUserStatusByKey("guild_id"_k));
}

Value AllianceData::own() { return Value::map({{"guild_id", game_data->getUserStatusByKey("guild_id"_k)}}); }

std::map<std::string, config::GuildTech> AllianceData::getTechCfg() const {
    std::map<std::string, config::GuildTech> rows;
    for (const auto& row : config_tables->all<config::GuildTech>()) rows[row.id] = row;
    return rows;
}

const std::vector<config::Item>& AllianceData::getItemsCfg() const {
    return config_tables->all<config::Item>();
}

std::vector<ShopEntry> AllianceData::get_cfg_shangdian() const {
    return readShop(getTableConfig("guild_shop"), "buy_price"_k);
}

std::vector<ShopEntry> AllianceData::get_cfg_kucun() const {
    return readShop(getTableConfig("guild_shop"), "add_price"_k);
}

std::vector<ShopEntry> AllianceData::get_cfg_huishou() const {
    return readShop(getTableConfig("guild_shop_recycle"), "sell_price"_k);
}

std::array<AllianceData::Section, 4> AllianceData::get_data_shangdian(const Value& stock) const {
    std::array<Section, 4> sections;
    const auto shop = get_cfg_shangdian();
    for (const rules::Goods& goods : rules::readGoodsList(stock)) {
        // A pack of that size has a row of its own; others are priced by the piece.
        auto sells = [&](std::int64_t count) {
            return std::find_if(shop.begin(), shop.end(), [&, count](const ShopEntry& entry) {
                return entry.item == rules::Goods{goods.type, goods.id, count};
            });
        };
        auto found = sells(goods.count);
        // With a stock of 5, a row for 5 wins and its cost is for the whole pack; failing that the
        // row for 1 serves, and the entry shows 5 pieces with the price of one. Goods with neither
        // row are left out.
        if (found == shop.end()) found = sells(1);
        if (found != shop.end()) file(sections, {goods, found->cost, found->type});
    }
    sort(sections);
    return sections;
}

std::array<AllianceData::Section, 4> AllianceData::get_data_kucun() const {
    std::array<Section, 4> sections;
    for (const ShopEntry& entry : get_cfg_kucun()) file(sections, entry);
    sort(sections);
    return sections;
}

std::array<AllianceData::Section, 2> AllianceData::get_data_huishou() const {
    std::array<Section, 2> sections;
    for (ShopEntry entry : get_cfg_huishou()) {
        // The table's count gives way to what the player holds; the order of the table stays, as
        // this tab is not sorted.
        entry.item.count = game_data->player->countForType(entry.item.type, entry.item.id);
        if (entry.item.count > 0) file(sections, entry);
    }
    return sections;
}

}  // namespace app
