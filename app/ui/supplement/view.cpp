/*
 * Shows the needs as tabs and the ways to meet the selected one as rows, with a bar above and a
 * bubble for using several at once. Taps become messages with a copy of the row; the control
 * answers them by calling the update methods again. Tabs count from 1 outside this class and from
 * 0 in its lists, and the conversion happens here. `materialList` backs rendering, messages and
 * the bubble, and the parts exist once `onCreate` has run.
 */
#include "app/ui/supplement/view.h"

#include <algorithm>

#include "app/ui/goods_cell.h"
#include "app/ui/ui_elements.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"
#include "engine/scene/action.h"
#include "engine/ui/text.h"

namespace app {

using namespace eng;

namespace {

// The parts of one row, found by their layout names. The price is a text inside the buy button,
// hence the path with a slash.
struct RowParts {
    explicit RowParts(Component& row)
        : icon(row.get<Component>("loader_material")),
          name(row.get<Text>("lbl_material_name")),
          story(row.get<Text>("lbl_material_story")),
          owned(row.get<Text>("lbl_material_have_num")),
          left(row.get<Text>("lbl_material_remain_cnt")),
          price(row.get<Text>("btn_buy_and_use/title_attachment")),
          use(row.get<Widget>("btn_use")),
          buy(row.get<Widget>("btn_buy_and_use")),
          daily(row.get<Widget>("btn_get")) {}

    Ref<Component> icon;
    Ref<Text> name, story, owned, left, price;
    Ref<Widget> use, buy, daily;
};

}  // namespace

void SupplementView::onCreate() {
    addGrayBg();
    setPopInfoWindow(*u_view, "", [this] { post(Key(MSG_CLOSE)); });
    if (const std::string title = getTitle(); !title.empty()) get<Text>("lbl_title")->setText(title);
    get<Text>("lbl_empty_tips")->setText(getEmptyTip());
    loader_progress = get<ProgressBar>("loader_progress");
    loader_icon = get<Loader>("loader_icon");

    m_tabs = get<List>("list_material_type");
    // The list counts from 0 and the message from 1, so a tap on the first tab posts 1.
    // `updateMaterialTypeList` takes the same numbering and subtracts it again.
    m_tabs->onClickItem([this](int index, Component&) { post(SupplementMsg::SelectTab, index + 1); });
    m_rows = get<List>("list_materials");
    m_rows->onRender([this](int index, Component& row) {
        // Gives a row a known page before the hook runs. An override of `renderListItem` that
        // selects none gets the page for using; the base version replaces it with the row's own.
        row.controller("itemType").select(static_cast<int>(SupplementRow::Kind::Use));
        renderListItem(index, row);
    });

    m_offer = get<Component>("quickSupplement");
    // Kept as the base for `showQuickSupplement`, which sets a narrower width when there is one
    // count to offer.
    m_offerWidth = m_offer->width();
    m_offer->setVisible(false);
    // Keeps touches on the bubble from the root's handler below, which would start hiding it.
    m_offer->onTouchBegin([](UiEvent& event) { event.stop(); });
    getRootView()->onTouchBegin([this] { hideSupplementPopAnim(); });
    // Called after the parts are set up, so overrides may use them.
    initView();
}

// --- tabs and rows

void SupplementView::updateMaterialTypeList(const std::vector<SupplementNeed>& needs, int selected) {
    u_view->controller("tabs").select(needs.size() > 1 ? "several" : "one");
    // The renderer holds its own copy of the needs, as the list calls it after this method has
    // returned.
    m_tabs->onRender(
        [needs](int index, Component& tab) { tab.setTitle(needs[static_cast<std::size_t>(index)].name); });
    m_tabs->setCount(needs.size());
    m_tabs->select(selected - 1);
    // With three needs and `selected` 2, this shows the rows of `needs[1]`. Without needs there is
    // nothing to index, and an empty list brings up the tip instead.
    updateMaterialList(needs.empty() ? std::vector<SupplementRow>()
                                     : needs[static_cast<std::size_t>(selected - 1)].exchangeList);
}

void SupplementView::updateMaterialList(std::vector<SupplementRow> rows) {
    // Replaced before `setCount`, because rendering a row reads `materialList` at its index.
    materialList = std::move(rows);
    m_rows->setCount(materialList.size());
    get<Text>("lbl_empty_tips")->setVisible(materialList.empty());
    listSourceChanged();
}

void SupplementView::renderListItem(int index, Component& row) {
    const SupplementRow& material = materialList[static_cast<std::size_t>(index)];
    RowParts& parts = row.parts<RowParts>();
    // The number of the `Kind` is the page's index, so a change to the enum's order needs the same
    // change in the layout.
    row.controller("itemType").select(static_cast<int>(material.gotType));
    // The count of 0 is not seen: the cell's number is hidden, and the amount stands in the row's
    // texts.
    const Value item = Value::list({rules::GOODS_TYPE::TYPE_ITEM, material.config->id, 0});
    createMaterial(rules::Goods::read(item), *parts.icon, {.hideName = true, .hideNum = true});
    parts.name->setText(material.config->name);
    parts.story->setText(material.story.empty() ? material.config->story : material.story);
    parts.owned->setVar("have", util::shortNumberCombat(material.amount));
    parts.left->setVar("have", util::shortNumberCombat(material.amount));
    parts.price->setText(util::shortNumberCombat(material.price));
    // Captures the index, so that `postTap` copies the row as it is at the tap and not as it was
    // when drawn.
    parts.use->onClick([this, index] { postTap(SupplementMsg::Use, index); });
    parts.buy->onClick([this, index] { postTap(SupplementMsg::BuyAndUse, index); });
    parts.daily->onClick([this, index] { postTap(SupplementMsg::UseDaily, index); });
}

void SupplementView::postTap(SupplementMsg msg, int index, std::int64_t num) const {
    auto row = m_rows->row(index);
    // Nothing is posted for a row that is out of view, or for an index beyond a list that has
    // become shorter.
    if (!row || index >= static_cast<int>(materialList.size())) return;
    const auto& icon = *row->parts<RowParts>().icon;
    post(msg, Value::object(std::make_shared<SupplementTap>(
                  SupplementTap{.row = materialList[static_cast<std::size_t>(index)],
                                .num = num,
                                .icon = icon.worldPoint({icon.width() / 2, -icon.height() / 2})})));
}

std::shared_ptr<Widget> SupplementView::useButton(int index) const {
    auto row = m_rows->row(index);
    return row ? row->parts<RowParts>().use : nullptr;
}

// --- the bar

void SupplementView::setProgressVisible(bool visible) {
    u_view->controller("progress").select(visible ? "shown" : "hidden");
}

void SupplementView::setLoaderURL(std::string_view icon) { loader_icon->setUrl(icon); }

void SupplementView::updateProgress(std::int64_t current, std::int64_t max) {
    loader_progress->setMax(static_cast<double>(max));
    loader_progress->setValue(static_cast<double>(current));
    // The goal itself is green: 9 of 10 is yellow, 10 of 10 and 12 of 10 are green.
    loader_progress->controller("color").select(current < max ? "yellow" : "green");
    loader_progress->setTitle(util::shortNumberCombat(current) + "/" + util::shortNumberCombat(max));
}

// --- using several at once

void SupplementView::showQuickSupplement(std::string_view item, const rules::QuickUse& offer) {
    auto isOffered = [&](const SupplementRow& row) {
        // The same item may also stand in a row that buys it. That one is skipped, since the offer
        // uses up items already owned.
        return row.config->id == item && row.gotType != SupplementRow::Kind::Buy;
    };
    const auto found = std::ranges::find_if(materialList, isOffered);
    const int index = static_cast<int>(found - materialList.begin());
    auto button = found == materialList.end() ? nullptr : useButton(index);
    // There is no bubble when the item has no such row, when its button is out of view, or when
    // the first count is 0.
    if (!button || offer.first == 0) return;

    showOffer("btn_1", index, offer.first);
    showOffer("btn_2", index, offer.second);
    const float second = m_offer->get<Widget>("btn_2")->width();
    // Always starts from the layout's width, so calls in a row don't add up. If that is 260 and
    // the second button takes 100, a single offer is 160 wide.
    m_offer->setWidth(offer.second == 0 ? m_offerWidth - second : m_offerWidth);
    const Vec2 place = u_view->fromScreen(button->toScreen({0, button->height() / 2}));
    m_offer->setXY(place.x, place.y);
    m_offer->setVisible(true);
    m_offer->setTouchable(true);
    // Stops a fade-out in progress, whose last step would make the bubble invisible again.
    m_offer->stopActions();
    m_offer->run(together(scaleTo(0.1f, 1, ease::backInOut), fadeIn(0.1f)));
}

// Sets up one button of the bubble. A count of 0 hides it, 10 reads "x10", and `ALL` gets its own
// text.
void SupplementView::showOffer(const char* name, int index, std::int64_t num) {
    auto button = m_offer->get<Component>(name);
    button->setVisible(num != 0);
    button->setTitle(num == rules::QuickUse::ALL ? _("supplement_max") : "x" + std::to_string(num));
    button->onClick([this, index, num] {
        // `ALL` is a marker and not a count, so it is replaced by the amount in the row when the
        // button is tapped.
        const std::int64_t amount = materialList[static_cast<std::size_t>(index)].amount;
        postTap(SupplementMsg::UseMany, index, num == rules::QuickUse::ALL ? amount : num);
        hideSupplementPopAnim();
    });
}

void SupplementView::hideSupplementPopAnim() {
    // An untouchable bubble is already on its way out; starting over at each touch on the root
    // would prolong the fade.
    if (!m_offer->visible() || !m_offer->touchable()) return;
    // Blocks further taps during the fade. `showQuickSupplement` turns touch on again.
    m_offer->setTouchable(false);
    m_offer->stopActions();
    m_offer->run(
        sequence(together(scaleTo(0.1f, 0.9f), fadeOut(0.1f)), call([this] { m_offer->setVisible(false); })));
}

}  // namespace app
