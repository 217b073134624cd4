#include "app/ui/supplement/control.h"

#include "app/ui/game_tips.h"
#include "app/ui/item_fly.h"
#include "app/ui/toast.h"
#include "app/ui/ui_const.h"
#include "app/utils/rich_text.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app {

void SupplementControl::onCreate() {
    on(Key(MSG_CLOSE), [this](const Value&) { close(); });
    on(SupplementMsg::SelectTab, [this](const Value& tab) {
        model().select(static_cast<int>(tab.integer()));
        updateProgress();
        view().updateMaterialTypeList(model().supplementList(), model().selectIndex());
    });
    onTap(SupplementMsg::Use, [this](const SupplementTap& tap) { useMaterial(tap); });
    onTap(SupplementMsg::UseMany, [this](const SupplementTap& tap) { useMaterial(tap); });
    onTap(SupplementMsg::UseDaily, [this](const SupplementTap& tap) { useDaily(tap); });
    onTap(SupplementMsg::BuyAndUse, [this](const SupplementTap& tap) { buyAndUseMaterial(tap); });
}

void SupplementControl::onTap(SupplementMsg msg, std::function<void(const SupplementTap&)> handler) {
    on(msg, [handler = std::move(handler)](const Value& data) {
        if (auto tap = data.object<SupplementTap>()) handler(*tap);
    });
}

void SupplementControl::onEnter() {
    updateProgress();
    view().updateMaterialTypeList(model().supplementList(), model().selectIndex());
    if (auto item = model().unsold()) {
        addMoveTips("error no sold by itemid " + item->key());
        updateMsg(Key(MSG_CLOSE));
    }
}

// The callback may open this screen again, which has closed this one by then.
void SupplementControl::close() {
    model().callBackWhenClose();
    closeView();
}

void SupplementControl::updateProgress() {
    const ExchangeInfo info = model().getExchangeInfo();
    view().setProgressVisible(info.need != SupplementNeed::NO_GOAL);
    if (info.need == SupplementNeed::NO_GOAL) return;
    view().setLoaderURL(info.icon);
    view().updateProgress(info.have, info.need);
}

// --- using

void SupplementControl::useMaterial(const SupplementTap& tap) {
    model().use(tap.row, tap.num, [this, tap](const Value& data) {
        changed(tap, data);
        view().showQuickSupplement(tap.row.config->id, quickUseOf(*tap.row.config));
    });
}

void SupplementControl::useDaily(const SupplementTap& tap) {
    constexpr int staminaItem = 32;
    if (tap.row.config->item_sort != staminaItem) return;
    const double missing = game_data->getUserStatusByKey("power_max"_k).num() -
                           game_data->getUserStatusByKey("res"_k, "power"_k).num();
    if (missing > 0) return useMaterial(tap);
    openGameTips({.content = richText("profile_power_get_overflow", {0}),
                  .callback = life().bind(std::function<void(bool)>([this, tap](bool confirmed) {
                      if (confirmed) useMaterial(tap);
                  }))});
}

rules::QuickUse SupplementControl::quickUseOf(const config::Item& item) const {
    const std::int64_t owned = game_data->player->countItemForId(item.id);
    const ExchangeInfo info = model().getExchangeInfo();
    if (info.need == SupplementNeed::NO_GOAL) return rules::quickUse(owned);
    return rules::quickUseTowards(info.need - info.have, yieldOf(item, model().getNeedItem().goods), owned);
}

// --- buying

void SupplementControl::buyAndUseMaterial(const SupplementTap& tap) {
    openGameTips({.content = richText("supplement_buy_and_use_confirm", {static_cast<double>(tap.row.price)}),
                  .callback = life().bind(std::function<void(bool)>([this, tap](bool confirmed) {
                      if (!confirmed) return;
                      model().buyAndUse(tap.row, [this, tap](const Value& data) { changed(tap, data); });
                  })),
                  .checkbox_key = ui_const::CACHE_KEY::STAR_COST_CRYSTAL});
}

// --- afterwards

void SupplementControl::changed(const SupplementTap& tap, const Value& data) {
    updateMsg("updateNameCard"_k, {}, "widget");
    updateMsg("updateCurrency"_k, {}, "supplement_tips");
    updateProgress();
    view().updateMaterialList(model().getNeedItem().exchangeList);
    refreshView(data);
    flyRewards(tap.icon, rules::readGoodsList(data["reward"_k]));
}

void SupplementControl::flyRewards(eng::Vec2 from, const std::vector<rules::Goods>& rewards) {
    ItemFly fly;
    for (const rules::Goods& reward : rewards) fly.data_list.push_back({.item = reward, .start_pos = from});
    openItemFly(fly);
}

namespace ui::supplement {

Screen screen() {
    return screenOf<SupplementModel, SupplementControl, SupplementView>(SupplementView::layout());
}

}  // namespace ui::supplement

}  // namespace app
