/*
 * Shows the player what a purchase brought, with toasts for the reward and a flight of the goods
 * out of a cell.
 */
#include "app/ui/shop/trade.h"

#include "app/config_utils/goods_info.h"
#include "app/frame/toast.h"
#include "app/ui/item_fly.h"
#include "app/utils/string_config.h"
#include "engine/ui/component.h"

namespace app::ui::shop {

void tellBought(const Value& reward) {
    // One toast for each entry of the reward, so an empty reward shows none.
    for (const rules::Goods& goods : rules::readGoodsList(reward))
        addMoveTips(_("shop_buy_success2", {getItemCfg(goods).name, goods.count}));
}

void flyFrom(const eng::Component& cell, const rules::Goods& goods) {
    // The start is in world coordinates, independent of where the cell sits in its list.
    openItemFly({.data_list = {{.item = goods, .start_pos = cell.worldMiddle()}}, .first_T = 0});
}

}  // namespace app::ui::shop
