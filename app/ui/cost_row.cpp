#include "app/ui/cost_row.h"

#include "app/config_utils/goods_info.h"
#include "app/config_utils/missing_goods.h"
#include "app/utils/res_utils.h"
#include "app/utils/util.h"
#include "engine/ui/list.h"
#include "engine/ui/text.h"

namespace app {

namespace {
constexpr eng::Color ENOUGH{122, 115, 132}, TOO_LITTLE{255, 0, 0};
}

void showCostRows(eng::List& list, const std::vector<rules::Goods>& costs) {
    list.onRender([costs](int index, eng::Component& row) {
        const rules::Goods& cost = costs[static_cast<std::size_t>(index)];
        row.setIcon(res_utils::getIcon(getItemCfg(cost).icon));
        auto amount = row.get<eng::Text>("title");
        amount->setText(util::shortNumber(cost.count));
        amount->setColor(missingGoods({cost}).empty() ? ENOUGH : TOO_LITTLE);
    });
    list.setCount(costs.size());
}

}  // namespace app
