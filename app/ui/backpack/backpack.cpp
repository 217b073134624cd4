// The bag: all items and equipment that the player has, what they are, and using them.
#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/frame/toast.h"
#include "app/ui/backpack/view.h"
#include "app/ui/game_tips.h"
#include "app/ui/go_to.h"
#include "app/ui/goods_cell.h"
#include "app/ui/guide_steps.h"
#include "app/ui/vip/privileges.h"
#include "app/utils/event_mgr.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::backpack {

namespace {

using namespace config::ITEM_SORT;

bool presentsRewards(int sort) { return isChoiceBox(sort) || isRandomBox(sort) || sort == LISTED_BOX; }

// Without a loot_detail there is nowhere to go, so such an item falls through to being used here
// like the others.
bool isUsedElsewhere(const config::Item& item) {
    constexpr int sorts[] = {EQUIP_MAT, EQUIP_DRAW, EQUIP_DRAW_CHIP, USED_ELSEWHERE};
    return std::ranges::find(sorts, item.item_sort) != std::end(sorts) && !item.loot_detail.empty();
}

// What the item gives is the same bonus as one that runs.
bool runsAlready(const config::Item& item) {
    // Compares the first three parts of the item's first effect with those of each running bonus.
    // All three must agree; parts after them, in either, don't count.
    const Value running = game_data->player->getTempBuffList();
    return std::ranges::any_of(running.items(), [&](const Value& buff) {
        return std::ranges::all_of(std::initializer_list<int>{0, 1, 2}, [&](int part) {
            return eng::sameId(buff[part], item.use_effect[0][part]);
        });
    });
}

// Messages from the view change the model first and redraw afterwards, because the view reads all
// that it shows from the model. Using an item goes on through the server: useSelected() decides
// how, use() or openBox() sends the request, and the answer leads to refresh().
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        for (int tab = 1; tab <= TABS; ++tab)
            on(Key(tab), [this, tab] {
                model().openTab(tab);
                view().showTab();
            });
        on(Msg::Select, [this](const Value& row) {
            model().select(row.integer());
            view().showList();
        });
        // Steps beyond the ends need no check here. At 1, Less asks for 0 and the model makes it 1
        // again.
        on(Msg::Less, [this] { setUseNum(model().currentUseNum() - 1); });
        on(Msg::More, [this] { setUseNum(model().currentUseNum() + 1); });
        on(Msg::All, [this] { setUseNum(model().selected() ? model().selected()->goods.count : 1); });
        on(Msg::SetNum, [this](const Value& num) { setUseNum(num.integer()); });
        on(Msg::Use, &Control::useSelected);
        on("useBox"_k, &Control::openBox);
        // The windows above, such as those for more of a currency, use items of the bag, too.
        on(UI_EVENT::GOODS_CHANGED, [this] {
            model().reload();
            view().showList();
        });
    }

    void onEnter() override {
        // The link comes first, since taking it may open another tab and select a row, which
        // showTab() then draws. scrollTo() has to follow showTab(), which scrolls the list to its
        // top.
        const Model::Link link = model().takeLink();
        view().showTab();
        view().scrollTo(model().row());
        // The cell is looked up when the delay is over, not now. Row -1 means that the player has
        // none of the linked items, and nothing is pointed at.
        if (link.row >= 0) after(0.1, [this, link] { pointAt(link.callback, view().cell(link.row)); });
        constexpr int ABOUT_THE_BAG = 1201, ABOUT_ITEMS = 1202;
        guide::explain(*this, ABOUT_THE_BAG, ABOUT_ITEMS,
                       [this](int hint) { return hint == ABOUT_ITEMS ? view().firstCellTarget() : Value(); });
    }

    void setUseNum(std::int64_t num) {
        const Entry* entry = model().selected();
        // Capped here by what the player has, then held within 1 to 9999 by the model. Of 30
        // items, 50 becomes 30 and 0 becomes 1; of 20000, All gives 9999.
        model().setUseNum(entry ? std::min(num, entry->goods.count) : num);
        view().showUseNum();
    }

    // --- using

    void useSelected() {
        const Entry* selected = model().selected();
        // A piece of equipment has no item and can't be used from here.
        if (!selected || !selected->item) return;
        const config::Item& item = *selected->item;
        if (vip::isForNothing(item)) return addMoveTips(_("common_enough_lvup"));
        if (isChoiceBox(item.item_sort))
            return openView("backpack.box",
                            Value::map({{"itemID", item.id}, {"useNum", model().currentUseNum()}}));
        if (isUsedElsewhere(item)) {
            ui_util::skipToView(item.loot_detail);
            return;
        }
        // A bonus is used one at a time, whatever number is set, and asks first if the same one
        // runs already. The other sorts take the chosen number.
        if (item.item_sort != BUFF) return use(item, model().currentUseNum());
        if (!runsAlready(item)) return use(item, 1);
        openGameTips({.content = richText("backpack_b1", {item.gacha_name}),
                      .callback = life().bind([this, &item](bool confirmed) {
                          if (confirmed) use(item, 1);
                      })});
    }

    void use(const config::Item& item, std::int64_t num) {
        // The callback keeps its own num, as the model's number may have changed by the time the
        // answer arrives. The item is the config record, not the entry of the bag, which reload()
        // replaces.
        model().getNetData("package_item_use", Value::map({{"config_id", item.id}, {"num", num}}),
                           [this, &item, num](const Value& data) {
                               tellUsed(item, num);
                               present(item, data);
                               refresh(item);
                           });
    }

    // The box stays open until its choice has arrived, so that after a failure the player can try again.
    void openBox(const Value& choice) {
        const auto* item = config_tables->find<config::Item>(choice.text("id"_k));
        if (!item) return;
        const std::int64_t num = choice.integer("num"_k);
        // The choice counts from 1, the effects from 0: index 3 takes use_effect[2], which is sent
        // as the target.
        const Value& target = item->use_effect[static_cast<int>(choice.integer("index"_k)) - 1];
        model().getReward("package_item_use",
                          Value::map({{"config_id", item->id}, {"target", target}, {"num", num}}),
                          [this, item, num](const Value& answer) {
                              updateMsg(MSG_CLOSE, {}, "backpack.box");
                              refresh(*item);
                              present(*item, answer);
                              tellUsed(*item, num);
                          });
    }

    void refresh(const config::Item& used) {
        // The model lowers its number to what is left and rebuilds the bag before the list is
        // drawn. The currencies stand in another view, so they are told by a message.
        model().used(used.id);
        view().showList();
        updateMsg("updateCurrency"_k, {}, "widget");
    }

    static void present(const config::Item& item, const Value& data) {
        if (presentsRewards(item.item_sort)) rewardsTip(rules::readGoodsList(data["reward"_k]));
    }

    static void tellUsed(const config::Item& item, std::int64_t num) {
        // For sorts up to this one the toast names the total gained: three packs of 1000 give 3000
        // and the currency's name. For others it names the item, with x3 only when more than one
        // was used.
        constexpr int lastPackOfCurrency = 5;
        if (item.item_sort <= lastPackOfCurrency) {
            const rules::Goods each = rules::Goods::read(item.use_effect[0]);
            return addMoveTips(_("backpack_use_item_tips_1") + std::to_string(each.count * num) +
                               getItemCfg(each).name);
        }
        addMoveTips(_("backpack_use_item_tips_2") + " \"" + item.name + "\"" +
                    (num > 1 ? "x" + std::to_string(num) : ""));
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Backpack", .component = "Main", .alsoUses = {"Equip"}, .hud = {"rt"}});
}

}  // namespace app::ui::backpack
