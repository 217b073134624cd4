// Prices: who can pay them sees it, also when that changes while they are shown.
#include "app/ui/cost_label.h"

#include "app/ui/cost_row.h"
#include "tests/toolkit/toolkit.h"

using namespace app;

namespace {

class Prices : public Toolkit {
  protected:
    void owns(int crystal) {
        game_data->setUserStatus(Value::map({{"res", Value::map({{"crystal", crystal}})}}));
        driver.step(2);
    }
    static eng::Color inkOf(eng::Component& price) { return price.get<eng::Text>("title")->style().color; }
};

TEST_F(Prices, AreRedAsLongAsThePlayerHasLess) {
    auto button = show("button_cost_gold");
    auto label = button->get<eng::Component>("pfb_cost");
    owns(50);
    updateCostPrefab(*button, rules::crystal(100));
    EXPECT_EQ(inkOf(*label), CostLabel::TOO_DEAR);
    owns(100);
    EXPECT_EQ(inkOf(*label), CostLabel::AFFORDABLE);

    updateCostPrefab(*button, {.num = "00:12"});  // a time now
    owns(0);
    EXPECT_EQ(inkOf(*label), CostLabel::AFFORDABLE);
}

}  // namespace
