// Gifts that every member gets when one of them buys a pack or defeats a king of the seal monsters. What is
// in them fills the treasure that the whole alliance shares.
#include "app/frame/toast.h"
#include "app/ui/alliance/gift/view.h"
#include "app/ui/game_tips.h"
#include "app/ui/goods_cell.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"

namespace app::ui::alliance::gift {

namespace {

// What a gift holds beside the points; nothing for one that holds only those.
rules::Goods itemOf(const Value& reward) {
    rules::Goods item;
    for (const rules::Goods& goods : rules::readGoodsList(reward))
        if (goods.type != KEY_POINTS.type || (goods.id != KEY_POINTS.id && goods.id != GIFT_POINTS.id))
            item = goods;
    return item;
}

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        onTab("change"_k, [this](const Value& tab) {
            cur_tab = tab.integer() == PACKS ? PACKS : KINGS;
            view().changeTab(cur_tab);
        });
        on("award"_k, &Control::claim);
        on("oneKeyAward"_k, &Control::claimAll);
        on("oneKeyClear"_k, &Control::askToClear);
        on("awardSuper"_k, &Control::openTreasure);
    }

    void onEnter() override {
        view().changeTab(cur_tab);
        view().showBars();
        setTimer(1, [this](double) {
            model().expire();
            view().showTimes();
        });
    }

    void take(const Value& list) {
        model().initGameData(list);
        view().changeTab(cur_tab);
        view().showBars();
    }

    void claim(const Value& gift) {
        model().getNetData("guild_gift_sure", Value::map({{"instance_id", gift}}),
                           [this, gift](const Value& data) {
                               view().fly(gift, itemOf(data["reward"_k]));
                               take(data["guild_gifts"_k]);
                           });
    }

    void claimAll() {
        ask("guild_gift_sure_all", Value::map({{"quality", PACKS}}), [this](const Value& data) {
            model().initGameData(data["guild_gifts"_k]);
            view().showGifts();
            view().hideClaimAll();
            view().showBars();
        });
    }

    void openTreasure() {
        if (!model().treasureReady) return addMoveTips(_("common_unreceived"));
        ask("guild_super_gift_sure", {}, [this](const Value& data) { take(data["guild_gifts"_k]); });
    }

    // The HUD counts up once the player has seen what was won.
    void ask(const char* api, Value params, std::function<void(const Value& data)> answered) {
        model().getReward(api, std::move(params), [answered = std::move(answered)](const Value& answer) {
            answered(answer);
            rewardsTip(rules::readGoodsList(answer["reward"_k]));
        });
    }

    void askToClear() {
        openGameTips(
            {.content = richText("alliance_gift_clean_tips"), .callback = life().bind([this](bool yes) {
                 if (yes) clear();
             })});
    }
    void clear() {
        model().getNetData("guild_gift_clear_all", Value::map({{"quality", cur_tab}}),
                           [this](const Value& answer) { take(answer); });
    }

    Tab cur_tab = KINGS;
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "AllianceFavours", .component = "allGift", .transfer = true});
}

}  // namespace app::ui::alliance::gift
