#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "app/rules/goods.h"
#include "app/services/data_base.h"
#include "app/ui/supplement/supplement_view.h"

namespace app {

// What is short, with all that gives more of it. Opened with `needItems`, goods with the amounts to reach or
// -1 for no goal; without them these are the four resources. `index` is the tab to begin with, from 1.
class SupplementModel : public dataBase {
  public:
    struct Need {
        rules::Goods goods;
        std::string name;
        std::vector<SupplementRow> exchangeList;
    };
    const std::vector<Need>& needs() const { return supplementList; }
    const Need& selected() const { return supplementList[selectIndex]; }
    int selectedIndex() const { return selectIndex; }  // from 0
    void select(int index);

    // What the bar shows of the selected need. No goal: no bar.
    struct ExchangeInfo {
        std::int64_t have = 0;
        std::optional<std::int64_t> need;
        std::string icon;
    };
    virtual ExchangeInfo getExchangeInfo() const;

    void refreshSupplementList();                // by what the player has now
    void updateItemPrice(const Value& changed);  // prices that rise with each purchase
    void askPrices(std::function<void()> came);  // of those
    std::string unsoldItem() const;              // a needed item that nobody sells, or empty

  protected:
    void onCreate() override;
    void onEnter() override;

  private:
    std::vector<SupplementRow> getExchangeList(const rules::Goods& currency) const;
    std::vector<SupplementRow> getExchangeList2(const rules::Goods& item) const;

    std::vector<rules::Goods> needItems;
    std::vector<Need> supplementList;
    Value itemPrices;
    int selectIndex = 0;
};

}  // namespace app
