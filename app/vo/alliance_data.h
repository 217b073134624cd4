#pragma once

#include <array>
#include <optional>
#include <vector>

#include "app/game_context.h"

namespace app {

// The player's alliance as the server last sent it, and the goods of the alliance shop for its three tabs.
class AllianceData {
  public:
    void setAllianceData(const Value& record) { m_record = record; }
    void setAllianceDataByKey(Key field, const Value& value) { m_record.set(field, value); }
    Value getAllianceData() const { return m_record.clone(); }  // none before the first answer
    void cleanData() { m_record = {}; }

    // Row key → the fields of the technology, free to change.
    Value getTechCfg() const;

    // Goods references: {goods type, id, count}.
    struct ShopEntry {
        Value item;
        Value cost;    // what one of them costs, or brings
        int type = 0;  // section of the tab, from 1
    };
    using Section = std::vector<ShopEntry>;
    std::array<Section, 4> get_data_shangdian(
        const Value& stock) const;                    // for sale: what the server has on offer
    std::array<Section, 4> get_data_kucun() const;    // what the shop can be stocked with
    std::array<Section, 2> get_data_huishou() const;  // what the player holds and it takes back

  private:
    Value m_record;
};

}  // namespace app
