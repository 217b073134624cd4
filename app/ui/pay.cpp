/*
 * Puts the questions and checks that come before a purchase. Crystal goes from pay to askAndPay,
 * everything else straight to withEnough, and a confirmed question ends in withEnough too. So the
 * balance is looked at after the answer, and `buy` runs only if it suffices at that moment.
 * Nothing is deducted here; that is left to the callback.
 */
#include "app/ui/pay.h"

#include "app/config_utils/goods_info.h"
#include "app/frame/toast.h"
#include "app/ui/game_tips.h"
#include "app/ui/supplement.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/missing_goods.h"

namespace app {

void withEnough(const rules::Goods& price, const std::function<void()>& goOn) {
    canPay({price}) ? goOn() : openSupplement({price});
}

void pay(controlBase& screen, const rules::Goods& price, std::function<void()> buy) {
    const bool crystal = price.type == rules::GOODS_TYPE::TYPE_CURRENCY && price.id == rules::CRYSTAL;
    crystal ? askAndPay(screen, price, std::move(buy)) : withEnough(price, buy);
}

void askAndPay(controlBase& screen, const rules::Goods& price, std::function<void()> buy, bool everyTime) {
    // Price and callback are held by value, since the answer may come after this function has
    // returned.
    auto answered = [price, buy = std::move(buy)](bool confirmed) {
        if (confirmed) withEnough(price, buy);
    };
    openGameTips({.content = richText("common_alert_cost2",
                                      {static_cast<double>(price.count), getItemCfg(price).name}),
                  .callback = screen.life().bind(std::move(answered)),
                  .cost = price,
                  .checkbox_key = everyTime ? "" : ui_const::CACHE_KEY::STAR_COST_CRYSTAL});
}

void askAtOnce(controlBase& screen, std::int64_t crystal, std::function<void()> buy) {
    const rules::Goods price = rules::crystal(crystal);
    // Looked at before the question, so a short player gets a brief tip here instead of the
    // supplement that withEnough would open.
    if (!canPay({price})) return addMoveTips(_("common_currency_not_enough"));
    askAndPay(screen, price, std::move(buy));
}

}  // namespace app
