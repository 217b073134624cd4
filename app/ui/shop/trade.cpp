#include "app/ui/shop/trade.h"

#include "app/config_utils/goods_info.h"
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/ui/game_tips.h"
#include "app/ui/item_fly.h"
#include "app/ui/supplement.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/ui/component.h"

namespace app::ui::shop {

namespace {

void buyOrGetMore(const rules::Goods& price, const std::function<void()>& buy) {
    if (game_data->player->countForType(price.type, price.id) >= price.count) return buy();
    openSupplement({price}, updateHud);
}

}  // namespace

void updateHud() { rootController->updateMsg("updateNameCard"_k, {}, "widget"); }

void pay(controlBase& shop, const rules::Goods& price, std::function<void()> buy) {
    const bool crystal = price.type == rules::GOODS_TYPE::TYPE_CURRENCY && price.id == rules::CRYSTAL;
    crystal ? askAndPay(shop, price, std::move(buy)) : buyOrGetMore(price, buy);
}

void askAndPay(controlBase& shop, const rules::Goods& price, std::function<void()> buy) {
    auto answered = [price, buy = std::move(buy)](bool confirmed) {
        if (confirmed) buyOrGetMore(price, buy);
    };
    openGameTips({.content = richText("common_alert_cost2",
                                      {static_cast<double>(price.count), getItemCfg(price).name}),
                  .callback = shop.life().bind(std::move(answered)),
                  .cost = price,
                  .checkbox_key = ui_const::CACHE_KEY::STAR_COST_CRYSTAL});
}

void tellBought(const Value& reward) {
    for (const rules::Goods& goods : rules::readGoodsList(reward))
        addMoveTips(_("shop_buy_success2", {getItemCfg(goods).name, goods.count}));
}

void flyFrom(const eng::Component& cell, const rules::Goods& goods) {
    openItemFly({.data_list = {{.item = goods, .start_pos = cell.worldMiddle()}}, .first_T = 0});
}

void Restock::set(const Value& seconds) {
    if (!seconds.isNone()) m_left = seconds.integer() + 1;
}

void Restock::start() {
    if (m_timer) return;
    m_timer = m_shop.setTimer(1, [this](double) { tick(); });
    tick();
}

void Restock::tick() {
    if (m_left == 0) return;
    if (--m_left > 0) return m_show(m_left);
    m_shop.removeTimer(std::exchange(m_timer, 0));
    m_over();
}

}  // namespace app::ui::shop
