#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "app/frame/data_base.h"
#include "app/ui/supplement/exchange.h"

namespace app {

// What the bar shows.
struct ExchangeInfo {
    std::string icon;
    std::int64_t need = SupplementNeed::NO_GOAL, have = 0;
};

// See openSupplement() for what it is opened with.
class SupplementModel : public dataBase {
  public:
    const std::vector<SupplementNeed>& supplementList() const { return m_needs; }
    int selectIndex() const { return m_selected; }  // from 1
    void select(int tab);
    const SupplementNeed& getNeedItem() const { return m_needs[static_cast<std::size_t>(m_selected - 1)]; }
    virtual ExchangeInfo getExchangeInfo() const;  // of the selected need

    void refreshSupplementList();  // anew, from what the player has now
    // An item that is needed but that the shop doesn't sell.
    std::optional<rules::Goods> unsold() const;
    void callBackWhenClose() const;

    // Both use the items at once. The callback gets the answer's payload; the HUD keeps its amounts until the
    // rewards have flown in.
    void use(const SupplementRow& row, std::int64_t num, std::function<void(const Value& data)> done);
    void buyAndUse(const SupplementRow& row, std::function<void(const Value& data)> done);

  protected:
    void onCreate() override;
    void onEnter() override;

  private:
    void request(const char* api, Value params, std::function<void(const Value&)> done);
    void updateItemPrice(const Value& data);

    std::vector<SupplementNeed> m_needs;
    int m_selected = 1;
    Value m_itemPrices = Value::map();  // by item, where they differ from the shop's
    ItemsBySort m_items;
};

}  // namespace app
