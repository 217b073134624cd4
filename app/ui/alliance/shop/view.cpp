/*
 * Draws the shop from the model and turns clicks and typing into messages for the control; it
 * keeps widgets but no goods or counts. The redraws are nested: showTab() calls refresh(), which
 * calls refreshRight(), which calls changeNum(), which calls showPrice(). The control picks the
 * smallest that covers what has changed. The model must be up to date before any of them runs.
 * Only the rules are shown without going through the control.
 */
#include "app/ui/alliance/shop/view.h"

#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/ui/cost_label.h"
#include "app/ui/detail_tips.h"
#include "app/ui/goods_cell.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"
#include "engine/base/text.h"

namespace app::ui::alliance::shop {

namespace {

std::string iconOf(const rules::Goods& goods) { return res_utils::getIcon(getItemCfg(goods).icon); }

// The icon goes in as markup and the count is appended to it, so both stand in one line of text.
eng::Markup withIcon(const rules::Goods& goods) {
    return eng::Markup::source("<img src='" + iconOf(goods) + "' width='30' height='30'/> ") + goods.count;
}

}  // namespace

void View::onCreate() {
    addGrayBg();
    postOnClick("btn_back", MSG_CLOSE);
    postOnClick("btn_record", Msg::Records);
    get<eng::Widget>("btn_rules")->onClick([this] { explain(); });
    // Posts 1 to TABS, the values of Tab, which the control casts back.
    for (int tab = 1; tab <= TABS; ++tab)
        get<eng::Widget>("btn_tab" + std::to_string(tab))->onClick([this, tab] { post("change"_k, tab); });
    m_groups = get<eng::List>("list_content");
    m_groups->onRender(
        [this](int index, eng::Component& row) { showGroup(static_cast<std::size_t>(index), row); });

    m_num = get<eng::TextInput>("input_num");
    // Posts the raw text; whether it is a number, and how large it may be, is decided by the
    // control and the model.
    m_num->onChange([this] { post("typed"_k, eng::trim(m_num->text())); });
    m_num->onEnd([this] { changeNum(); });  // it may have been left empty
    m_submit = get<eng::Component>("btn_submit");
    postOnClick(m_submit, "submit"_k);
    postOnClick("btn_sub", "selsub"_k);
    postOnClick("btn_add", "seladd"_k);
}

// The controller's pages count from 0 and the tabs from 1. Scrolling comes after the refresh, when
// the list has the new tab's rows.
void View::showTab() {
    u_view->controller("tab").select(model().cur_tab() - 1);
    refresh();
    m_groups->scroll().toTop();
}

// Leaves the scroll position alone, so that choosing or buying goods far down doesn't throw the
// player back to the top.
void View::refresh() {
    m_groups->setCount([this] { return std::ssize(model().groups()); });
    showBalance();
    refreshRight();
}

void View::showBalance() {
    const rules::Goods balance = model().balance();
    get<eng::Picture>("sp_balance")->setUrl(iconOf(balance));
    get<eng::Text>("lb_balance")->setText(util::shortNumber(balance.count));
}

// Draws one section with a grid of goods inside it. The row's height is worked out by hand from
// the number of lines, so the constants must agree with the layout of four cells to a line.
void View::showGroup(std::size_t number, eng::Component& row) {
    constexpr std::size_t perLine = 4;
    constexpr float empty = 150, title = 50, line = 180;
    const auto& group = model().groups()[number];
    const bool sales = model().cur_tab() == SELL;
    row.get<eng::Component>("heading")->setTitle(
        _((sales ? "alliance_shop_huishou_item_title_" : "alliance_shop_item_title_") +
          std::to_string(number + 1)));
    row.get<eng::Text>("lb_none")->setText(
        !group.empty() ? "" : _(sales ? "alliance_shop_item_none" : "alliance_shop_item_none2"));
    // Rounds up to whole lines: 5 goods give (5 + 3) / 4 = 2 lines, 360 high, and the row is 410
    // with its title. An empty section has no lines and takes the fixed height instead.
    const auto height = line * static_cast<float>((group.size() + perLine - 1) / perLine);
    row.setHeight(group.empty() ? empty : title + height);

    auto items = row.get<eng::List>("list_items");
    items->setHeight(height);
    // Captures the section's number, not the reference to its goods: the model replaces the lists
    // after a trade, and the number is looked up again at each drawing.
    items->onRender([this, number](int index, eng::Component& shelf) {
        const Model::Place place{number, static_cast<std::size_t>(index)};
        // One board serves a whole line, so only the first cell of each shows it: indexes 0, 4, 8
        // and so on.
        shelf.get<eng::Widget>("board")->setVisible(place.index % perLine == 0);
        auto cell = shelf.get<eng::Component>("cell");
        createMaterial(model().groups()[number][place.index].item, *cell, {.hideName = true, .notip = true});
        cell->get<eng::Widget>("material_item_sp_selected_bg")->setVisible(place == model().place());
    });
    items->onClickItem([this, number](int index, eng::Component&) {
        // Section first, then the index within it; the control reads them back in this order.
        post("selItem"_k, Value::list({static_cast<std::int64_t>(number), index}));
    });
    items->setCount(static_cast<std::ptrdiff_t>(group.size()));
}

// With nothing chosen, it switches to the empty page and stops, as the rest reads the entry.
void View::refreshRight() {
    const Entry* entry = model().selected();
    u_view->controller("detail").select(entry ? "goods" : "none");
    if (!entry) return;
    const GoodsInfo goods = getItemCfg(entry->item);
    createMaterial(entry->item, *get<eng::Component>("pfb_item"), {.hideName = true});
    get<eng::Text>("lb_name")->setText(goods.name);
    get<eng::Text>("lb_story")->setText(goods.story);
    m_submit->setTitle(_("alliance_shop_btn" + std::to_string(model().cur_tab())));
    changeNum();
}

// Also runs when editing ends, to write the model's count over an empty or unreadable box. It
// needs the test for a choice because info() and showPrice() use the selected entry.
void View::changeNum() {
    if (!model().selected()) return;
    m_num->setText(std::to_string(model().sel_nums()));
    get<eng::Text>("lb_info")->setText(_("alliance_shop_des" + std::to_string(model().cur_tab())) + info());
    showPrice();
}

// A sale costs nothing, so its button shows no price; info() shows the proceeds instead. A
// purchase leaves the label to work from the price alone, while stocking sets the colour here, by
// the alliance's coin.
void View::showPrice() {
    if (model().cur_tab() == SELL) return hideCostPrefab(*m_submit);
    const rules::Goods price = model().deal().price();
    if (model().cur_tab() == BUY) return updateCostPrefab(*m_submit, price);
    CostLabel cost = CostLabel::of(price);  // the alliance pays, not the player
    if (!model().affordable()) cost.fontcolor = CostLabel::TOO_DEAR;
    updateCostPrefab(*m_submit, cost);
}

// The player's points, how many the shop has, or what the sale brings.
eng::Markup View::info() const {
    switch (model().cur_tab()) {
        case BUY:
            return withIcon(model().balance());
        case STOCK:
            // Counts what the shop already offers of these goods, looked up by type and id among
            // the goods for sale.
            return model().inStock(model().selected()->item);
        case SELL:
            // The total, not the price of one: 3 pieces at 20 show 60.
            return withIcon(model().deal().price());
    }
    return {};
}

void View::explain() {
    constexpr int ABOUT_SALES = 9, ABOUT_SHOP = 10;
    const int row = model().cur_tab() == SELL ? ABOUT_SALES : ABOUT_SHOP;
    commonDetailTips(*get<eng::Widget>("btn_rules"),
                     {.text = eng::Markup::source(getTableConfig("notice")[row]["word"_k].text()),
                      .popupDirection = eng::UiRoot::Side::Below,
                      .w = 480});
}

}  // namespace app::ui::alliance::shop
