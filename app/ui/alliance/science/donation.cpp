/*
 * Draws what members can give for a technology or a skill and decides whether the player can give
 * right now. It keeps no state: the windows pass in a Donation and a Giving and call again when
 * these change. showDonation sets every part and ends with showChance, which can also run alone
 * each second to move the countdown. The two checks send no donation; they tell the player what is
 * missing and leave the sending to the caller.
 */
#include "app/ui/alliance/science/donation.h"

#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/frame/toast.h"
#include "app/rules/alliance.h"
#include "app/rules/common_rows.h"
#include "app/ui/cost_label.h"
#include "app/ui/cost_row.h"
#include "app/ui/supplement_tips/supplement_tips.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/missing_goods.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::science {

namespace {

// One look for both ways to give; only the price differs.
void showPrice(eng::Component& button, const rules::Goods& price) {
    button.setTitle(_("alliance_science_donate"));
    updateCostPrefab(button, price);
}

}  // namespace

rules::Goods crystalPrice(const Giving& giving) { return rules::crystal(giving.donate_price); }

void showDonation(eng::Component& window, const Donation& donation, const Giving& giving) {
    window.get<eng::Picture>("icon_point")
        ->setUrl(
            res_utils::getIcon(getItemCfg(rules::GOODS_TYPE::TYPE_GUILD_CURRENCY, donation.currency).icon));
    auto progress = window.get<eng::ProgressBar>("prog_donate");
    progress->setMax(static_cast<double>(donation.target));
    // Points may exceed the target, so the bar is capped: 620 points of 500 show as 500.
    progress->setValue(static_cast<double>(std::min(donation.points, donation.target)));

    // With full points both buttons and the count of chances disappear, which leaves their place
    // to what the calling window shows next.
    const bool open = !donation.isFull();
    for (const char* part : {"btn_donate1", "btn_donate2", "lb_times"})
        window.get<eng::Widget>(part)->setVisible(open);
    showPrice(*window.get<eng::Component>("btn_donate1"), crystalPrice(giving));
    showPrice(*window.get<eng::Component>("btn_donate2"), donation.goods);
    // Grey is only the look. A tap still posts "donate2", and canGiveGoods then explains why it
    // can't be done. The crystal button doesn't depend on the chances.
    window.get<eng::Widget>("btn_donate2")->setGrey(giving.donate_count <= 0);
    window.get<eng::Text>("lb_times")
        ->setText(_("alliance_science_donate_times", {giving.donate_count, rules::MOST_DONATIONS}));
    window.get<eng::Component>("heading_donate")->setTitle(_("alliance_science_willget"));
    showGoodsRows(*window.get<eng::List>("list_reward"),
                  rules::readGoodsList(
                      getTableConfig("guild_common")[rules::GUILD_COMMON::TECHNOLOGY_GIFT]["common"_k]));
    showChance(window, donation, giving);
}

void showChance(eng::Component& window, const Donation& donation, const Giving& giving) {
    auto label = window.get<eng::Text>("lb_countdown");
    // A countdown makes sense only while a next chance has a time, the chances are below their
    // maximum and points are still wanted. The text is set even when the label is hidden.
    label->setVisible(giving.fresh > 0 && giving.donate_count < rules::MOST_DONATIONS && !donation.isFull());
    label->setText(time_util::calcLastHMS(static_cast<double>(leftUntil(giving.fresh))) +
                   _("alliance_science_willget_onechance"));
}

bool canGiveCrystal(const Giving& giving) {
    if (canPay({crystalPrice(giving)})) return true;
    addMoveTips(_("common_currency_not_enough"));
    return false;
}

bool canGiveGoods(const Donation& donation, const Giving& giving, std::function<void()> refreshed) {
    // Chances come before goods, so a player without one isn't sent off to get goods that can't be
    // given yet.
    if (giving.donate_count <= 0) {
        addMoveTips(_("alliance_science_donate_times_none"));
        return false;
    }
    if (canPay({donation.goods})) return true;
    // The result is false even if the player obtains the goods there: `refreshed` only lets the
    // window catch up, and giving takes another tap.
    openSupplementTips({donation.goods}, std::move(refreshed));
    return false;
}

}  // namespace app::ui::alliance::science
