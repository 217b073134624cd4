#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

#include "app/services/data_base.h"
#include "app/vo/alliance_data.h"

namespace app::ui::alliance::shop {

// The server numbers its records in the same way.
enum Tab { BUY = 1, STOCK, SELL };
inline constexpr int TABS = 3;

using Entry = AllianceData::ShopEntry;

// So many of some goods, at the price of one.
struct Deal {
    Tab tab;
    Entry entry;
    std::int64_t num;

    rules::Goods price() const { return {entry.cost.type, entry.cost.id, entry.cost.count * num}; }
};

class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    using Groups = std::vector<AllianceData::Section>;
    struct Place {
        std::size_t group = 0, index = 0;
        bool operator==(const Place&) const = default;
    };

    Tab cur_tab() const { return m_tab; }
    void openTab(Tab tab);
    const Groups& groups() const { return m_groups[m_tab - 1]; }

    // Begins anew with one piece of what stands there. Without a place, or when it is empty, what stands
    // where the last choice was.
    void select(std::optional<Place> wanted);
    const Place& place() const { return m_place; }
    const Entry* selected() const { return at(m_place); }
    Deal deal() const { return {m_tab, *selected(), m_num}; }

    std::int64_t sel_nums() const { return m_num; }
    void less();
    void more();
    void setNum(std::int64_t num);  // as the player typed it

    // What is paid on this tab: the alliance's coin for its stock, else the player's own points.
    rules::Goods balance() const;
    bool affordable() const { return m_tab == SELL || deal().price().count <= balance().count; }
    std::int64_t inStock(const rules::Goods& goods) const;

    // What an answer has changed.
    void setStock(const Value& stock);
    void refreshSales();
    void setCoin(std::int64_t coin) { m_coin = coin; }

  private:
    void onCreate() override { getData("guild_shop_list"); }
    void onEnter() override;

    void setGroups(Tab tab, Groups groups);
    const Entry* at(const Place& place) const;
    std::int64_t getMaxCost() const;

    std::array<Groups, TABS> m_groups;
    Tab m_tab = BUY;
    Place m_place;
    std::int64_t m_num = 1, m_coin = 0;
};

}  // namespace app::ui::alliance::shop
