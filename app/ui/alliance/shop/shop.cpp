// The alliance's shop: its officials stock it with the alliance's coin, members buy there with the points
// that they have earned, and sell what they don't need.
#include "app/config_utils/goods_info.h"
#include "app/frame/toast.h"
#include "app/ui/alliance/shop/view.h"
#include "app/ui/game_tips.h"
#include "app/utils/event_mgr.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/vo/alliance_data.h"
#include "engine/codec/json.h"

namespace app::ui::alliance::shop {

namespace {

// The text for a sale names the goods first and the price after, while the other two start with
// the price. The arguments must follow that order.
eng::Markup questionAbout(const Deal& deal) {
    const std::string goods = getItemCfg(deal.entry.item).name, currency = getItemCfg(deal.entry.cost).name;
    const std::int64_t price = deal.price().count;
    if (deal.tab == SELL) return richText("alliance_shop_buytips_3", {deal.num, goods, price, currency});
    return richText("alliance_shop_buytips_" + std::to_string(deal.tab), {price, currency, deal.num, goods});
}

// Each message changes the model first and redraws afterwards, because the view reads all it shows
// from the model. A new choice needs a full refresh; a new count needs only changeNum().
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::Records, [this] { openView("alliance.shop.info", model().cur_tab()); });
        onTab("change"_k, [this](const Value& tab) { change(static_cast<Tab>(tab.integer())); });
        on("selItem"_k, [this](const Value& place) {
            model().select(Model::Place{static_cast<std::size_t>(place[0].integer()),
                                        static_cast<std::size_t>(place[1].integer())});
            view().refresh();
        });
        on("selsub"_k, [this] {
            model().less();
            view().changeNum();
        });
        on("seladd"_k, [this] {
            model().more();
            view().changeNum();
        });
        on("typed"_k, [this](const Value& text) {
            constexpr std::int64_t noNumber = -1;
            // Empty or unreadable input is ignored and stays in the box until editing ends, when
            // the view writes the count back. A typed -1 can't be told from it and is ignored as
            // well.
            const std::int64_t num = text.integerOr(noNumber);
            if (num == noNumber) return;
            model().setNum(num);
            view().changeNum();
        });
        on("submit"_k, &Control::submit);
        on("outdated"_k, [this] {
            model().getNetData("guild_shop_list", {}, [this](const Value& answer) {
                model().setStock(answer);
                // setStock() has already kept the chosen goods if they are still there; this puts
                // the count back to 1 and redraws with it.
                model().select({});
                view().refresh();
            });
        });
        on(UI_EVENT::GOODS_CHANGED, [this] {  // what can be paid, and what there is to sell
            model().refreshSales();
            view().refresh();
        });
    }

    void onEnter() override {
        // Shows the first tab at once with the coin known so far. The answer below then corrects
        // the coin, and changeNum() follows because the colour of the price depends on it when
        // stocking.
        change(BUY);
        // Others spend the alliance's coin too, and its record may not be there at all.
        model().getNetData("guild_info", AllianceData::own(), [this](const Value& answer) {
            model().setCoin(answer["guild_res"_k].integer("coin"_k));
            view().showBalance();
            view().changeNum();
        });
    }

    void change(Tab tab) {
        model().openTab(tab);
        view().showTab();
    }

    // The test for a choice must come first, since affordable() and deal() both read the selected
    // entry without checking it.
    void submit() {
        if (!model().selected()) return;
        if (model().sel_nums() <= 0) return addMoveTips(_("alliance_shop_buy_none"));
        if (!model().affordable()) return addMoveTips(_("common_currency_not_enough"));
        // A copy of the tab, goods and count. What the player agrees to is what is sent, even if
        // the choice or the stock changes while the question is open.
        const Deal deal = model().deal();
        openGameTips({.content = questionAbout(deal), .callback = life().bind([this, deal](bool yes) {
                          if (yes) send(deal);
                      })});
    }

    void send(const Deal& deal) {
        // Stands in the order of Tab, which counts from 1, so the index is the tab less one.
        constexpr const char* REQUESTS[TABS] = {"guild_buy_item_from_shop", "guild_add_item_to_shop",
                                                "change_myitem_from_guild_shop"};
        // The count is changed on a copy, so that the deal reaches finish() as it was. How many
        // are traded travels separately, as "num".
        rules::Goods item = deal.entry.item;
        if (deal.tab != STOCK) item.count = 1;  // else it was how many there are
        model().getNetData(REQUESTS[deal.tab - 1],
                           Value::map({{"item", eng::writeJson(item.value())}, {"num", deal.num}}),
                           [this, deal](const Value& answer) { finish(deal, answer); });
    }

    // After a sale the list is read anew from the player's goods; after the other two the answer
    // brings the shop's new stock. Only stocking spends the alliance's coin, so only then is a new
    // amount read. All this precedes refresh(), which draws the balance and the lists together,
    // with the count back at 1.
    void finish(const Deal& deal, const Value& answer) {
        if (deal.tab == SELL) {
            model().refreshSales();
        } else {
            addMoveTips(_("alliance_shop_tips" + std::to_string(deal.tab),
                          {getItemCfg(deal.entry.item).name, deal.num}));
            model().setStock(answer["guild_shop"_k]);
        }
        if (deal.tab == STOCK) model().setCoin(answer.integer("guild_coin"_k));
        model().select({});
        view().refresh();
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "AllianceShop", .component = "allShop", .alsoUses = {"Alliance"}});
}

}  // namespace app::ui::alliance::shop
