/*
 * Builds bubbles that explain goods or a plain text, and fills the card of a seed. The bubbles
 * take the same path: the text is set, the bubble gets its size from it, and showBeside then
 * places it and turns its arrow. Size must come before place, since the place is reckoned from the
 * bubble's width. The seed's card is only made and filled here.
 */
#include "app/ui/detail_tips.h"

#include "app/config_utils/goods_info.h"
#include "app/rules/item_sorts.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "engine/base/context.h"
#include "engine/ui/packages.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"

namespace app {

namespace {

using Side = eng::UiRoot::Side;

// A text that is wider than its room wraps; without a given room it gets narrower until it makes a compact
// block.
eng::Size fitText(eng::Text& text, float room = 0) {
    constexpr float widest = 420, narrowest = 200, step = 22;
    const float most = room > 0 ? room : widest;
    if (text.width() > most) {
        // The width is fixed and the height follows from the wrapped text. A text that is narrower
        // than the given room keeps its own width.
        text.setFit(eng::TextFit::Height);
        text.setWidth(most);
    } else if (room <= 0 && text.width() > narrowest) {
        // Narrowing stops once the block is as high as it is wide. The limit is tested before the
        // step, so the width can end a little below it: a short text of 300 goes 278, 256, 234,
        // 212 and ends at 190.
        text.setFit(eng::TextFit::Height);
        while (text.height() < text.width() && text.width() > narrowest) text.setWidth(text.width() - step);
    }
    return text.size();
}

// Beside the target, held on the screen; the arrow stays over the target's middle.
void showBeside(const eng::Widget& target, const eng::Ref<eng::Component>& tip, Side side, float arrowShift) {
    auto root = target.root();
    // A target that is not on a root has no screen to show the tip on.
    if (!root) return;
    // The popup must be shown before the rest: its y is kept from here and later tells on which
    // side of the target it landed, while its x is replaced.
    root->showPopup(tip, target, side);
    const eng::Rect frame = target.screenFrame();
    const float middle = frame.centre().x, half = tip->width() / 2;
    // How far the tip must move to stay on the screen, negative to the left. With a root of 720, a
    // tip of 300 and a target's middle at 650, the right edge would be at 800, so the shift is -80
    // and x becomes 410.
    float shift = 0;
    if (middle + half >= root->width())
        shift = root->width() - (middle + half);
    else if (middle - half < 5)
        shift = 5 - (middle - half);
    tip->setX(middle - half + shift - 10);

    auto arrow = tip->get<eng::Widget>("arrow");
    // Takes the shift back, so that the arrow does not move along with the tip: in the example
    // above it stands at 150 + 80 = 230 within the tip.
    arrow->setX(half - shift - arrowShift);
    // Above the target the arrow stays as laid out. Otherwise it goes to the tip's upper edge and
    // is flipped to point up.
    if (tip->y() < frame.y) return;
    arrow->setY(0);
    arrow->setScale(1, -1);
}

eng::Ref<eng::Component> contentRow(const rules::Goods& goods, const GoodsInfo& info) {
    auto row = eng::context().packages->create("Common", "pfb_item_pop_tips_detail");
    row->setIcon(res_utils::getIcon(info.icon));
    row->setTitle(info.name);
    // The last digit of a drawing's id is the sort of its equipment.
    row->get<eng::Picture>("icon_sort")
        ->setUrl("ui://EquipCardCommon/equip_sp_normal_sort_filter_" + std::to_string(goods.id % 10));
    return row;
}

void showContents(const eng::Widget& target, const eng::Markup& text, const GoodsInfo& box) {
    auto tip = eng::context().packages->create("Common", "pop_tips_detail22");
    tip->get<eng::Text>("title")->setText(text);
    tip->get<eng::Text>("title2")->setText(richText("common_include_rewards"));
    // An empty node of the layout whose position is that of the first row.
    auto marker = tip->get<eng::Widget>("base_node");
    constexpr float line = 35, margin = 20;
    float y = marker->y();
    const char* const pictures = "ui/EquipCardCommon";
    // Every hold needs its release, so nothing between the two may leave the function.
    eng::context().packages->hold(pictures);  // until the rows have theirs
    for (const rules::Goods& goods : rules::readGoodsList(box.row["use_effect"_k])) {
        const GoodsInfo info = getItemCfg(goods);
        // Goods without config are left out before y moves on, so they leave no gap.
        if (!info) continue;
        auto row = contentRow(goods, info);
        row->setXY(marker->x(), y);
        tip->add(row);
        y += line;
    }
    eng::context().packages->release(pictures);
    // By now y is one line below the last row: from 60 on, three rows stand at 60, 95 and 130, y
    // is 165 and the tip 185 high.
    tip->setHeight(y + margin);
    showBeside(target, tip, Side::Auto, 0);
}

}  // namespace

void commonDetailTips(const eng::Widget& node_base, const DetailTip& tip) {
    auto bubble = eng::context().packages->create("Common", "pop_tips_detail");
    auto text = bubble->get<eng::Text>("title");
    text->setText(tip.text);
    const eng::Size size = fitText(*text, tip.w);
    // A given room sets the bubble's width even if the text is narrower. The added 70 and 50 are
    // the border: a text of 300 by 40 gets a bubble of 370 by 90.
    bubble->setSize((tip.w > 0 ? tip.w : size.width) + 70, size.height + 50);
    showBeside(node_base, bubble, tip.popupDirection, tip.offsetX_arrow);
}

void commonDetailTipsPop(const eng::Widget& node_base, const rules::Goods& goods) {
    const GoodsInfo info = getItemCfg(goods);
    // Goods without config bring up no bubble at all.
    if (!info) return;
    // Stories come with mark-up of their own.
    const eng::Markup text =
        eng::Markup(info.name) + "\n" + inColor({255, 252, 238}, inSize(14, eng::Markup::source(info.story)));
    if (info.row["item_sort"_k].integer() == rules::ITEM_SORT::LISTED_BOX)
        showContents(node_base, text, info);
    else
        commonDetailTips(node_base, {.text = text});
}

eng::Ref<eng::Component> createSeedCard() {
    return eng::context().packages->create("Common", "common_item_tips");
}

void showFieldItemTips(eng::Component& card, const Seed& seed) {
    // Writes to a child of the card by name. The card is kept and filled again for other seeds, so
    // the fields are written on each call, the empty one included.
    auto write = [&](const char* child, const eng::Markup& text) {
        card.get<eng::Text>(child)->setText(text);
    };
    eng::Markup name = inColor({255, 213, 137}, seed.name);
    if (seed.isgrowing) name += inColor({107, 231, 131}, "(" + _("field_growing") + ")");
    card.get<eng::Picture>("sp_iconbg")->setUrl(res_utils::getIcon(seed.icon));
    write("lb_name", name);
    write("lb_des", "");
    write("lb_des1", richText("field_seed_des1_k"));
    write("lb_des2", richText("field_seed_des2_k"));
    write("lb_des3", richText("field_seed_des3_k"));
    write("lb_des_v1", richText("field_seed_des1_v", {seed.build_lv}));
    write("lb_des_v2", richText("field_seed_des2_v", {static_cast<double>(seed.yield)}));
    write("lb_des_v3", richText("field_seed_des3_v", {time_util::calcLastHMS(seed.grow_time)}));
}

}  // namespace app
