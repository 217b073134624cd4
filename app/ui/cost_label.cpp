#include "app/ui/cost_label.h"

#include "app/config_utils/goods_info.h"
#include "app/utils/res_utils.h"
#include "app/utils/util.h"
#include "engine/ui/component.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"

namespace app {

CostLabel CostLabel::of(const rules::Goods& goods) {
    return {.num = util::shortNumberCombat(goods.count), .icon = res_utils::getIcon(getItemCfg(goods).icon)};
}

void updateCostPrefab(eng::Component& parent, const CostLabel& cost) {
    auto label = parent.get<eng::Component>("pfb_cost");
    auto title = label->get<eng::Text>("title");
    parent.controller("cost").select("cost");
    label->setVisible(true);
    if (!cost.icon.empty()) label->get<eng::Picture>("icon")->setUrl(cost.icon);
    title->setText(cost.num);
    title->setColor(cost.fontcolor);
    label->setWidth(title->x() + title->width());  // it lies by its middle
}

void hideCostPrefab(eng::Component& parent) {
    parent.controller("cost").select("none");
    parent.get<eng::Component>("pfb_cost")->setVisible(false);
}

}  // namespace app
