/*
 * Draws the gifts of one tab, the two bars and the icons that fly to them after a claim. Clicks
 * are posted as messages to the controller, which changes the model and then calls back into the
 * methods here. The rows are found by their index in the model's list for m_tab, so a changed list
 * has to be shown again before those indexes are used. Between such changes showTimes refreshes
 * just the parts of a row that depend on time.
 */
#include "app/ui/alliance/gift/view.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/ui/detail_tips.h"
#include "app/ui/goods_cell.h"
#include "app/ui/ui_elements.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"
#include "engine/scene/action.h"
#include "engine/scene/sprite.h"

namespace app::ui::alliance::gift {

namespace {

using Side = eng::UiRoot::Side;

constexpr int ABOUT_GIFTS = 6, ABOUT_TREASURE = 7;  // rows of the table "notice"

std::string iconOf(const rules::Goods& goods) { return res_utils::getIcon(getItemCfg(goods).icon); }

void showPointIcons(const eng::Component& layout) {
    layout.get<eng::Picture>("icon_keys")->setUrl(iconOf(KEY_POINTS));
    layout.get<eng::Picture>("icon_points")->setUrl(iconOf(GIFT_POINTS));
}

}  // namespace

void View::onCreate() {
    window(richText("alliance_gift_title"));
    get<eng::Picture>("btn_keys/icon_keys")->setUrl(iconOf(KEY_POINTS));
    get<eng::Picture>("icon_points")->setUrl(iconOf(GIFT_POINTS));
    explain("btn_info", ABOUT_GIFTS, Side::Below);
    explain("btn_keys", ABOUT_TREASURE, Side::Above);

    postOnClick("btn_super", "awardSuper"_k);
    postOnClick("btn_claim_all", "oneKeyAward"_k);
    postOnClick("btn_clear", "oneKeyClear"_k);
    // The enum's values are part of the widget names: PACKS is "btn_tab1" and KINGS "btn_tab2".
    for (Tab tab : {PACKS, KINGS})
        get<eng::Widget>("btn_tab" + std::to_string(tab))->onClick([this, tab] { post("change"_k, tab); });

    auto& redDots = *game_data->reddotData;
    redDots.registerButtonWithKey(get<eng::Widget>("btn_super"), ui_const::RD_ALLIANCE_GIFT_SUPER, {},
                                  {.right = 44, .top = 56});
    redDots.registerButtonWithKey(get<eng::Widget>("btn_tab1"), ui_const::RD_ALLIANCE_GIFT_TYPE1, {},
                                  {.right = 12, .top = 10});
    redDots.registerButtonWithKey(get<eng::Widget>("btn_tab2"), ui_const::RD_ALLIANCE_GIFT_TYPE2, {},
                                  {.right = 12, .top = 10});

    m_list = get<eng::List>("list_gifts");
    m_list->onRender([this](int index, eng::Component& row) { initCell(index, row); });
}

void View::explain(const char* button, int notice, Side side) {
    auto widget = get<eng::Widget>(button);
    // The widget stores this handler, so a plain pointer back to it is enough and no Ref to itself
    // is kept. The text is looked up at the click, not here.
    widget->onClick([widget = widget.get(), notice, side] {
        const std::string word = getTableConfig("notice")[notice]["word"_k].text();
        commonDetailTips(*widget, {.text = eng::Markup::source(word), .popupDirection = side});
    });
}

// --- the gifts

void View::changeTab(Tab tab) {
    // Has to come first: showGifts and the row renderer read m_tab to choose their list. The
    // controller's pages count from 0, so tab 2 selects page 1.
    m_tab = tab;
    u_view->controller("tab").select(tab - 1);
    showGifts();
    m_list->scroll().toTop();
    const bool any = std::ranges::any_of(model().gifts(tab),
                                         [](const Gift& gift) { return gift.status != Gift::CLAIMED; });
    // Only packs can be claimed together, in line with the controller, whose request for all of
    // them names PACKS.
    get<eng::Widget>("btn_claim_all")->setVisible(tab == PACKS && any);
}

void View::showGifts() {
    const std::vector<Gift>& gifts = model().gifts(m_tab);
    // The count is given as a function over the model, not as a number fixed now, and it follows
    // m_tab.
    m_list->setCount([this] { return std::ssize(model().gifts(m_tab)); });
    get<eng::Widget>("lb_none")->setVisible(gifts.empty());
}

void View::initCell(int index, eng::Component& row) {
    const Gift& gift = model().gifts(m_tab)[index];
    row.setTitle(gift.config["name"_k].text());
    showPointIcons(row);
    row.get<eng::Text>("lb_keys")->setText(gift.points(0));
    row.get<eng::Text>("lb_points")->setText(gift.points(1));

    auto cell = row.get<eng::Component>("cell");
    // createMaterial is tried only for a gift with a known reward, and its result decides what is
    // seen: the item's cell on success, otherwise the chest, never both.
    const bool opened = gift.reward && createMaterial(gift.reward, *cell, {.hideName = true, .scale = 0.7f});
    cell->setVisible(opened);
    auto chest = row.get<eng::Picture>("chest");
    chest->setUrl("ui://AllianceFavours/gift_" + std::to_string(m_tab));
    chest->setVisible(!opened);

    // The id is copied into the handler, since initGameData rebuilds the gift list and a reference
    // to this gift would dangle.
    row.get<eng::Widget>("btn_claim")->onClick([this, id = gift.instance_id] { post("award"_k, id); });
    row.get<eng::Widget>("lb_claimed")->setVisible(gift.status == Gift::CLAIMED);
    // The last row has no divider: of 3 rows, index 2 fails 2 + 1 < 3.
    row.get<eng::Widget>("divider")->setVisible(index + 1 < m_list->count());
    refreshItem(gift, row);
}

// Shared by the first drawing of a row and the tick of each second, so a gift that expires loses
// its claim button without a redraw of the list. A claimed gift gets an empty time.
void View::refreshItem(const Gift& gift, eng::Component& row) const {
    std::string time;
    if (gift.status == Gift::OPEN)
        time = time_util::calcLastHMS(static_cast<double>(gift.left())) + _("alliance_gift_left_beover");
    else if (gift.status != Gift::CLAIMED)
        time = _("alliance_gift_have_beover");
    row.get<eng::Text>("lb_time")->setText(time);
    row.get<eng::Widget>("btn_claim")->setVisible(gift.status == Gift::OPEN);
    row.get<eng::Widget>("points")->setVisible(gift.showsPoints());
}

void View::showTimes() {
    // Indexes still match here because expire changes a status without sorting again.
    m_list->eachRow(
        [this](int index, eng::Component& row) { refreshItem(model().gifts(m_tab)[index], row); });
}

// --- what they bring

void View::showBars() {
    auto show = [this](const char* name, const Model::Bar& bar) {
        auto progress = get<eng::ProgressBar>(name);
        progress->setMax(bar.max);
        progress->setValue(bar.value);
    };
    show("prog_level", model().level);
    show("btn_keys/prog_super", model().treasure);
    get<eng::Text>("lb_level")->setText(_("alliance_gift_cur_lv") + std::to_string(model().level.level));
    get<eng::Component>("btn_super")->controller("state").select(model().treasureReady ? "ready" : "filling");
}

// Must run before the answer's list is taken into the model, as the controller does, because the
// start point comes from the row where the gift still stands. Nothing flies if the gift is not in
// the current tab, say after a switch during the request, or if the list gives no row for it.
void View::fly(const Value& gift, const rules::Goods& item) {
    const auto& gifts = model().gifts(m_tab);
    const auto place = std::ranges::find(gifts, gift, &Gift::instance_id);
    const auto row =
        place == gifts.end() ? nullptr : m_list->row(static_cast<int>(std::distance(gifts.begin(), place)));
    if (!row) return;
    // World positions are converted to the view's own space, because the icons become its
    // children.
    const eng::Vec2 start = u_view->localPoint(row->get<eng::Widget>("chest")->worldMiddle());
    auto send = [&](const rules::Goods& goods, eng::Vec2 end) {
        constexpr float SECONDS = 1;
        auto icon = eng::make<eng::Sprite>(iconOf(goods));
        icon->setScale(0.5f);
        icon->setPosition(start);
        u_view->add(icon);
        // Each icon removes itself once its one second of flight is over.
        icon->run(eng::sequence(eng::moveTo(SECONDS, end, eng::ease::quadIn), eng::disposeNode()));
    };
    send(KEY_POINTS, u_view->localPoint(get<eng::Widget>("btn_keys")->worldMiddle()));
    send(GIFT_POINTS, u_view->localPoint(get<eng::Widget>("icon_points")->worldMiddle()));
    // A gift that held only points comes with an empty item, and then just the two point icons
    // fly.
    if (item) send(item, eng::atXY(u_view->width() - 500, u_view->height() - 50));
}

}  // namespace app::ui::alliance::gift
