/*
 * Fills a list with one row for each of the given goods, with icon and amount. Costs and gains
 * share the same code; only costs are compared with what the player has and redrawn when that
 * changes.
 */
#include "app/ui/cost_row.h"

#include "app/config_utils/goods_info.h"
#include "app/ui/cost_label.h"
#include "app/ui/purse.h"
#include "app/utils/res_utils.h"
#include "app/utils/util.h"
#include "app/vo/missing_goods.h"
#include "engine/ui/list.h"
#include "engine/ui/text.h"

namespace app {

namespace {
constexpr eng::Color ENOUGH{98, 92, 108};

void show(eng::List& list, const std::vector<rules::Goods>& goods, bool costs) {
    // The goods are copied into the handler, as rows are rendered again long after the caller's
    // vector may have gone.
    list.onRender([goods, costs](int index, eng::Component& row) {
        const rules::Goods& one = goods[index];
        row.setIcon(res_utils::getIcon(getItemCfg(one).icon));
        auto amount = row.get<eng::Text>("title");
        amount->setText(util::shortNumber(one.count));
        // Each row is judged by itself, not the sum of all costs.
        amount->setColor(costs && !canPay({one}) ? CostLabel::TOO_DEAR : ENOUGH);
    });
    list.setCount(goods.size());
    // Gains pass no handler, which also ends the watch if the same list showed costs before.
    whenGoodsChange(list, costs ? std::function([&list] { list.refresh(); }) : nullptr);
}

}  // namespace

void showCostRows(eng::List& list, const std::vector<rules::Goods>& costs) { show(list, costs, true); }
void showGoodsRows(eng::List& list, const std::vector<rules::Goods>& goods) { show(list, goods, false); }

}  // namespace app
