/*
 * Writes a price into the "pfb_cost" of a component, either as a finished label or as goods. Goods
 * are turned into a label first and then watched, so that the colour follows what the player has;
 * a finished label and hiding both end such a watch.
 */
#include "app/ui/cost_label.h"

#include "app/config_utils/goods_info.h"
#include "app/ui/purse.h"
#include "app/utils/res_utils.h"
#include "app/utils/util.h"
#include "app/vo/missing_goods.h"
#include "engine/ui/component.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"

namespace app {

// A count of 99999999 still takes the combat form of the number, 100000000 takes the other.
CostLabel CostLabel::of(const rules::Goods& goods) {
    constexpr std::int64_t widest = 99999999;  // that buttons have room for
    return {
        .num = goods.count > widest ? util::shortNumber(goods.count) : util::shortNumberCombat(goods.count),
        .icon = res_utils::getIcon(getItemCfg(goods).icon)};
}

namespace {

// Only currencies and items are compared with what the player has; a price of another type is
// never red.
bool lacks(const rules::Goods& price) {
    using namespace rules::GOODS_TYPE;
    return (price.type == TYPE_CURRENCY || price.type == TYPE_ITEM) && !canPay({price});
}

}  // namespace

void updateCostPrefab(eng::Component& parent, const rules::Goods& price) {
    updateCostPrefab(parent, CostLabel::of(price));
    auto label = parent.get<eng::Component>("pfb_cost");
    // Set up after the plain overload, which clears the watch and resets the colour. The price is
    // captured by value, since the caller's may be gone when the goods change.
    const auto show = [title = label->get<eng::Text>("title").get(), price] {
        title->setColor(lacks(price) ? CostLabel::TOO_DEAR : CostLabel::AFFORDABLE);
    };
    show();
    whenGoodsChange(*label, show);
}

void updateCostPrefab(eng::Component& parent, const CostLabel& cost) {
    auto label = parent.get<eng::Component>("pfb_cost");
    // Ends the watch of a former price, which would otherwise recolour the new text.
    whenGoodsChange(*label, {});
    auto title = label->get<eng::Text>("title");
    parent.controller("cost").select("cost");
    label->setVisible(true);
    if (!cost.icon.empty()) label->get<eng::Picture>("icon")->setUrl(cost.icon);
    title->setText(cost.num);
    title->setColor(cost.fontcolor);
    // Measured after the text is set: a title at 40 that is 60 wide makes the label 100 wide.
    label->setWidth(title->x() + title->width());  // it lies by its middle
}

void hideCostPrefab(eng::Component& parent) {
    parent.controller("cost").select("none");
    auto label = parent.get<eng::Component>("pfb_cost");
    whenGoodsChange(*label, {});
    label->setVisible(false);
}

}  // namespace app
