/*
 * Fills the cell that shows goods, and answers taps on it. createMaterial looks the goods up,
 * notes them in the MaterialCell that belongs to the cell, and then lets one helper after the
 * other set the icon, frame, count, name, badges and tap. Since cells are used again, a helper
 * also has to undo what an earlier fill did, so each sets its part in the plain case too. The tap
 * handler reads the MaterialCell when the tap comes, and so acts on the latest fill.
 */
#include "app/ui/goods_cell.h"
#include "app/rules/added_up.h"

#include <algorithm>

#include "app/config_utils/item.h"
#include "app/frame/root_controller.h"
#include "app/ui/detail_tips.h"
#include "app/ui/portraits.h"
#include "app/ui/supplement.h"
#include "app/utils/game_const.h"
#include "app/utils/time_util.h"
#include "app/utils/util.h"
#include "engine/base/context.h"
#include "engine/store/files.h"
#include "engine/ui/list.h"
#include "engine/ui/packages.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"

namespace app {

namespace {

using namespace rules::GOODS_TYPE;

constexpr int PAGE_CURRENCY = 2;

// --- the cell and its taps

struct MaterialCell {
    // Page, scale and name colour are read from the cell as it is now, so this has to run before
    // the first fill changes them; createMaterial therefore asks for the parts first.
    explicit MaterialCell(eng::Component& cell)
        : icon(cell.get<eng::Picture>("material_item_sp_icon")),
          quality(cell.get<eng::Picture>("material_item_sp_quality")),
          count(cell.get<eng::Text>("material_item_label_num")),
          name(cell.get<eng::Text>("material_item_label_name")),
          nameGround(cell.get<eng::Widget>("sp_name_bg")),
          selected(cell.get<eng::Widget>("material_item_sp_selected_bg")),
          effect(cell.get<eng::Widget>("group_use_effect")),
          effectAmount(cell.get<eng::Text>("material_item_label_use_effect_num")),
          badge(cell.get<eng::Picture>("sp_blue_prints_fragment_badge")),
          discount(cell.get<eng::Widget>("sp_selloff")),
          discountText(cell.get<eng::Text>("lb_selloff")),
          head(cell.get<eng::Component>("cardHead")),
          page(cell.controller("c1").page()),
          scale(cell.scale()),
          nameColor(name->color()) {}

    eng::Ref<eng::Picture> icon, quality;
    eng::Ref<eng::Text> count, name;
    eng::Ref<eng::Widget> nameGround, selected, effect;
    eng::Ref<eng::Text> effectAmount;
    eng::Ref<eng::Picture> badge;
    eng::Ref<eng::Widget> discount;
    eng::Ref<eng::Text> discountText;
    eng::Ref<eng::Component> head;
    // Of the layout, for fills that ask for no other.
    int page;
    eng::Vec2 scale;
    eng::Color nameColor;

    // What the latest fill left for tapped().
    rules::Goods goods;
    bool tips = false;
    std::function<void()> supplement;
};

// The cell is itself a row of a list whose owner hears taps on rows.
bool isRowThatIsHeard(const eng::Widget& cell) {
    // The nearest list or component above decides. A component on the way means that the cell is
    // only a piece of a row, and then the tap is the cell's own.
    for (const eng::Node* node = cell.parent(); node; node = node->parent()) {
        if (auto* list = dynamic_cast<const eng::List*>(node)) return list->hasClickItem();
        if (dynamic_cast<const eng::Component*>(node)) return false;
    }
    return false;
}

// More supply goes before the tip. When neither applies, the event isn't stopped, so that the
// owner of the list can still hear it.
void tapped(eng::Component& cell, eng::UiEvent& event) {
    const MaterialCell& parts = cell.parts<MaterialCell>();
    // A copy, since the call may lead to a new fill of this cell, which would replace the function
    // while it runs.
    if (auto supplement = parts.supplement) {
        event.stop();
        supplement();
    } else if (parts.tips && !isRowThatIsHeard(cell)) {
        event.stop();
        commonDetailTipsPop(cell, parts.goods);
    }
}

void setTap(eng::Component& cell, MaterialCell& parts, const MaterialOptions& options) {
    parts.tips = !options.notip;
    parts.supplement = nullptr;
    // Goods and callback are copied into the function because the options needn't outlive this
    // call. Without a supplementItem it takes parts.goods, which must be those of this fill by
    // now.
    if (options.supplement)
        parts.supplement = [goods = options.supplementItem.value_or(parts.goods),
                            callback = options.supplementcb] { skipSupplementView(goods, callback); };
    // A handler that is there is ours from an earlier fill, or the screen's, which comes first.
    if ((parts.tips || parts.supplement) && !cell.hasClick())
        cell.onClick([&cell](eng::UiEvent& event) { tapped(cell, event); });
}

// --- what it shows

void showIcon(MaterialCell& cell, const GoodsInfo& info, const MaterialOptions& options) {
    auto path = [](const std::string& name) { return "res/icon/" + name + ".png"; };
    const bool currency = cell.goods.type == TYPE_CURRENCY;
    const bool exists = eng::context().files->exists(path(info.icon));
    if (!exists)
        cell.icon->setUrl("res/resource_not_found.png");
    else if (currency && options.bigicon)
        cell.icon->setUrl(path(info.row["bigicon"_k].textOr("icon_item_101")));
    else
        cell.icon->setUrl(path(info.icon));
    // A plain currency icon keeps its size when the caller scales the cell: at a scale of 0.5 the
    // icon gets 1 / 0.5 = 2, and 2 * 0.5 is 1 again. The test for more than 0 keeps the division
    // from a zero. In the other cases the scale goes back to 1, as an earlier fill may have
    // changed it.
    const bool keepsSize = exists && currency && !options.bigicon && options.scale.value_or(0) > 0;
    cell.icon->setScale(keepsSize ? 1 / *options.scale : 1);
}

void showQuality(MaterialCell& cell, const GoodsInfo& info, const MaterialOptions& options) {
    // Quality 0 or less has no frame. Quality 3 takes the picture common_material_bg_3.
    const bool shown = cell.goods.type != TYPE_CURRENCY && !options.hideQuality && info.quality > 0;
    cell.quality->setVisible(shown);
    if (shown) cell.quality->setUrl("ui://Common/common_material_bg_" + std::to_string(info.quality));
}

void showCount(MaterialCell& cell, const MaterialOptions& options) {
    const bool currency = cell.goods.type == TYPE_CURRENCY;
    cell.count->setVisible(!options.hideNum);
    cell.count->setText(util::shortNumberCombat(cell.goods.count));
    cell.count->setAlign(currency ? eng::Align::Center : eng::Align::Right);
}

void showName(MaterialCell& cell, const GoodsInfo& info, const MaterialOptions& options) {
    // The colour of the name is the caller's if there is one, then that of the quality, then that
    // of the layout. Currencies and cells with a page of the caller's choice skip the quality, and
    // so does a quality that qualityOf doesn't know.
    const bool graded = cell.goods.type != TYPE_CURRENCY && !options.pageId;
    const Quality* quality = graded ? qualityOf(info.quality) : nullptr;
    cell.name->setVisible(!options.hideName);
    cell.nameGround->setVisible(!options.hideName);
    cell.name->setText(info.name);
    cell.name->setColor(options.nameColor.value_or(quality ? quality->color : cell.nameColor));
}

// What using the item gives: an amount, or how long it lasts. Empty for an item that doesn't say it.
std::string effectText(const GoodsInfo& info) {
    // Only the first effect counts. Its entry 2 holds the amount or the seconds, but for a buff
    // the seconds are in entry 5. A missing entry gives an empty text, which hides the effect.
    const Value& effect = info.row["use_effect"_k][0];
    auto amount = [](const Value& value) { return value.isNone() ? "" : util::shortNumberCombat(value); };
    auto duration = [](const Value& seconds) {
        return seconds.isNone() ? "" : time_util::convertSecondToString(seconds.num());
    };
    switch (info.row["item_sort"_k].integer()) {
        case 1:  // packs of currencies
        case 2:
        case 3:
        case 4:
        case 5:
        case 6:
        case 28:
        case 32:
            return amount(effect[2]);
        case 9:  // speed-ups
        case 10:
        case 11:
        case 12:
            return duration(effect[2]);
        case config::ITEM_SORT::BUFF:
            return duration(effect[5]);
        default:
            return "";
    }
}

// Tells a character's soul from the character, and what equipment is made of from the piece: their pictures
// are the same.
const char* badgeOf(std::int64_t itemSort) {
    switch (itemSort) {
        case config::ITEM_SORT::FRAGMENT:
            return "ui://Common/common_material_soul";
        case config::ITEM_SORT::EQUIP_DRAW:
            return "ui://Common/common_material_drawing";
        case config::ITEM_SORT::EQUIP_DRAW_CHIP:
            return "ui://Common/common_material_chip";
        default:
            return "";
    }
}

void showBadges(MaterialCell& cell, const GoodsInfo& info, const MaterialOptions& options) {
    // The sort is read for items alone; other goods get an empty text and an empty picture, which
    // also clears what the cell showed before.
    const bool item = cell.goods.type == TYPE_ITEM;
    const std::string effect = item ? effectText(info) : "";
    cell.effect->setVisible(!effect.empty());
    cell.effectAmount->setText(effect);
    cell.badge->setUrl(item ? badgeOf(info.row["item_sort"_k].integer()) : "");
    cell.discount->setVisible(!options.selloff.empty());
    cell.discountText->setText(options.selloff);
    cell.head->setVisible(!options.character_id.empty());
    if (!options.character_id.empty()) setPfbHead(*cell.head, options.character_id);
}

}  // namespace

bool createMaterial(const rules::Goods& goods, eng::Component& cell, const MaterialOptions& options) {
    // Looked up before anything is touched, so that unknown goods leave the cell unchanged.
    const GoodsInfo info = getItemCfg(goods);
    if (!info) return false;
    MaterialCell& parts = cell.parts<MaterialCell>();
    // Must come before the helpers, which take the type and the count from here and not from an
    // argument.
    parts.goods = goods;
    const eng::Vec2 scale = options.scale ? eng::Vec2{*options.scale, *options.scale} : parts.scale;
    cell.setScale(scale.x, scale.y);
    cell.controller("c1").select(goods.type == TYPE_CURRENCY ? PAGE_CURRENCY
                                                             : options.pageId.value_or(parts.page));
    // The bounds belong to the upper step: 0.75 is still "usual", 0.6 is "large", and 0.5 is
    // "largest". Without a scale in the options that of the layout decides.
    cell.controller("caption").select(scale.x >= 0.75f ? "usual" : scale.x >= 0.6f ? "large" : "largest");
    parts.selected->setVisible(false);
    showIcon(parts, info, options);
    showQuality(parts, info, options);
    showCount(parts, options);
    showName(parts, info, options);
    showBadges(parts, info, options);
    setTap(cell, parts, options);
    return true;
}

eng::Ref<eng::Component> createMaterial(const rules::Goods& goods, const MaterialOptions& options) {
    // Asked here first, so that no cell is made for unknown goods; the result of the fill below
    // then needs no check.
    if (!getItemCfg(goods)) return nullptr;
    auto cell = eng::context().packages->create("Common", "common_material_item");
    createMaterial(goods, *cell, options);
    return cell;
}

void skipSupplementView(const rules::Goods& goods, std::function<void()> callback) {
    constexpr int noGoal = -1;
    // Goods have one type, so the callback is moved at most once. For types other than these two
    // nothing opens and the callback is dropped without a call.
    if (goods.type == TYPE_CURRENCY) openSupplement({{goods.type, goods.id, noGoal}}, std::move(callback));
    if (goods.type == TYPE_ITEM) openSupplementSkip(goods.id, 0, std::move(callback));
}

void rewardsTip(const std::vector<rules::Goods>& rewards) {
    if (rewards.empty()) return;
    Value list = Value::list();
    for (const rules::Goods& reward : rules::addedUp(rewards)) list.push(reward.value());
    rootController->openView("common.rewards_pop", Value::map({{"rewardList", list}, {"transfer", "scale"}}));
}

}  // namespace app
