/*
 * Runs the window that lists ways to get more of an item, with tabs, a progress bar and a bubble
 * for using several at once. The owner pushes data in through the update methods; taps come out as
 * messages and change no amounts here. `materialList` is the shared state: rendering, messages and
 * the bubble read it by row index. `onCreate` has to run first, since it fetches the parts that
 * the other methods use.
 */
#include "app/ui/supplement/supplement_view.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/frame/root_controller.h"
#include "app/ui/cost_label.h"
#include "app/ui/goods_cell.h"
#include "app/ui/ui_effect.h"
#include "app/ui/ui_elements.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"
#include "engine/scene/action.h"
#include "engine/scene/label.h"

namespace app {

using namespace eng;

namespace {

constexpr float BUBBLE_SECONDS = 0.1f;

// The named parts of one row. Rendering fills them, and `postChoice` and `useButton` later find
// the picture and the button of a visible row through the same struct.
struct RowParts {
    explicit RowParts(Component& row)
        : cell(row.get<Component>("loader_material")),
          name(row.get<Text>("lbl_material_name")),
          story(row.get<Text>("lbl_material_story")),
          have(row.get<Text>("lbl_material_have_num")),
          remain(row.get<Text>("lbl_material_remain_cnt")),
          use(row.get<Widget>("btn_use")),
          buy(row.get<Component>("btn_buy_and_use")),
          get(row.get<Widget>("btn_get")) {}
    Ref<Component> cell;
    Ref<Text> name, story, have, remain;
    Ref<Widget> use;
    Ref<Component> buy;
    Ref<Widget> get;
};

}  // namespace

void SupplementView::onCreate() {
    window("");
    if (std::string title = getTitle(); !title.empty()) get<Text>("lbl_title")->setText(title);
    m_emptyTip = get<Text>("lbl_empty_tips");
    m_emptyTip->setText(getEmptyTip());
    m_way = get<Component>("btn_way");
    m_way->setTitle(getWay());
    m_way->onClick([this] { leadOn(); });
    loader_progress = get<ProgressBar>("loader_progress");
    loader_icon = get<Picture>("loader_icon");

    m_tabs = get<List>("list_material_type");
    m_tabs->onClickItem([this](int index, Component&) { post(Msg::SelectTab, index); });
    m_rows = get<List>("list_materials");
    m_rows->onRender([this](int index, Component& row) { renderListItem(index, row); });

    m_quick = get<Component>("quickSupplement");
    // The layout's full width is kept because `showQuickSupplement` narrows the bubble when there
    // is one offer.
    m_quickWidth = m_quick->width();
    // A touch that begins on the bubble stops here. Otherwise it would reach the root's handler
    // below, which takes the bubble away before its button is clicked.
    m_quick->onTouchBegin([](UiEvent& event) { event.stop(); });
    getRootView()->onTouchBegin([this] { hideQuickSupplement(); });
    // Comes last, so that an override can use the bar, the icon and the lists.
    initView();
}

std::string SupplementView::getEmptyTip() const { return _("supplement_empty"); }
std::string SupplementView::getWay() const { return _("supplement_to_tasks"); }
void SupplementView::leadOn() const { rootController->openView("daily"); }

void SupplementView::setProgressVisible(bool visible) {
    u_view->controller("progress").select(visible ? "shown" : "hidden");
}

void SupplementView::updateProgress(std::int64_t current, std::int64_t max) {
    // Reaching the goal counts as done: 199 of 200 is yellow, 200 of 200 is green. More than the
    // goal stays green, and the title shows the real amount, such as 250/200.
    loader_progress->controller("color").select(current < max ? "yellow" : "green");
    loader_progress->setMax(static_cast<double>(max));
    loader_progress->setValue(static_cast<double>(current));
    loader_progress->setTitle(util::shortNumberCombat(current) + "/" + util::shortNumberCombat(max));
}

// --- lists

void SupplementView::updateMaterialTypeList(const std::vector<std::string>& names, int selected) {
    u_view->controller("tabs").select(names.size() > 1 ? "several" : "one");
    // The names are captured by copy, because the list keeps this renderer after the caller's
    // vector may be gone.
    m_tabs->onRender([names](int index, Component& tab) { tab.setTitle(names[index]); });
    m_tabs->setCount(names.size());
    m_tabs->select(selected);
}

void SupplementView::updateMaterialList(std::vector<SupplementRow> rows) {
    // The rows must be in place before `setCount`, since rendering reads `materialList` by index.
    materialList = std::move(rows);
    m_rows->setCount(materialList.size());
    m_emptyTip->setVisible(materialList.empty());
    m_way->setVisible(materialList.empty());
    // New rows can shift the item that the open bubble belongs to. The bubble moves along with its
    // use button, or hides when that button can't be found.
    if (m_quick->visible() && !placeQuickSupplement()) hideQuickSupplement();
    listSourceChanged();
}

void SupplementView::renderListItem(int index, Component& item) {
    const SupplementRow& row = materialList[index];
    RowParts& parts = item.parts<RowParts>();
    item.setSubject(row.id);
    // The enum's number is the page index, so the order of `Way` has to match the pages of the
    // layout.
    item.controller("itemType").select(static_cast<int>(row.gotType));
    // The count is 0 because the cell hides its number; the player's amount goes into the row's
    // own texts below.
    createMaterial(rules::Goods::read(Value::list({rules::GOODS_TYPE::TYPE_ITEM, row.id, 0})), *parts.cell,
                   {.hideName = true, .hideNum = true});
    if (const auto* config = config_tables->find<config::Item>(row.id)) {
        parts.name->setText(config->name);
        parts.story->setText(row.story.empty() ? config->story : row.story);
    }
    parts.have->setVar("have", util::shortNumberCombat(row.amount));
    parts.remain->setVar("have", util::shortNumberCombat(row.amount));
    updateCostPrefab(*parts.buy, rules::crystal(row.price));
    // The handlers keep the index and not the row. `postChoice` looks the row up at the tap, so
    // the message carries the amount and price of that moment.
    parts.use->onClick([this, index] { postChoice(Msg::Use, index); });
    parts.buy->onClick([this, index] { postChoice(Msg::BuyAndUse, index); });
    parts.get->onClick([this, index] { postChoice(Msg::GetLimited, index); });
}

void SupplementView::postChoice(Msg msg, int index, std::int64_t num) const {
    const auto row = m_rows->row(index);
    // A row out of view has no picture to take a position from, so nothing is posted.
    if (!row) return;
    const Component& cell = *row->parts<RowParts>().cell;
    // The message owns a copy of the row, which stays valid when `updateMaterialList` replaces the
    // list while the message is handled.
    post(msg, Value::object(std::make_shared<SupplementChoice>(
                  SupplementChoice{.row = materialList[index], .num = num, .icon = cell.worldMiddle()})));
}

eng::Ref<Widget> SupplementView::useButton(int index) const {
    const auto row = m_rows->row(index);
    return row ? row->parts<RowParts>().use : nullptr;
}

void SupplementView::playGain(Component& holder, std::int64_t amount) {
    auto gain = createAnimation(
        "zongjingyan", {.action = "action", .loop = false, .folder = "res/anim_effect", .removeSelf = true});
    if (!gain) return;
    auto label = make<Label>("+" + util::shortNumberCombat(amount), 22, "common_fnt_title_label");
    label->setColor({96, 214, 130});
    gain->slot("jingyan")->add(label);
    holder.add(gain);
}

// --- using several at once

void SupplementView::showQuickSupplement(const std::string& item, const std::vector<Offer>& offers) {
    // Has to be set before the check below: `placeQuickSupplement` finds the row through
    // `offeredRow`, which compares with this id.
    m_offered = item;
    if (offers.empty() || !placeQuickSupplement()) return;
    const char* const names[] = {"btn_1", "btn_2"};
    for (std::size_t i = 0; i < std::size(names); ++i) {
        auto button = m_quick->get<Component>(names[i]);
        button->setVisible(i < offers.size());
        // With one offer the second button is hidden and keeps whatever title and handler it had.
        if (i >= offers.size()) continue;
        button->setTitle(offers[i].text);
        button->onClick([this, num = offers[i].num] {
            // The row is searched again at the tap, because goods that arrived since the bubble
            // opened may have moved it.
            postChoice(Msg::UseMany, offeredRow(), num);
            hideQuickSupplement();
        });
    }
    const float second = m_quick->get<Widget>("btn_2")->width();
    // Worked out from the stored layout width and not the current one, so repeated calls don't
    // shrink the bubble further. With a layout width of 300 and a second button of 120, one offer
    // gives 180 and two give 300.
    m_quick->setWidth(m_quickWidth - (offers.size() < 2 ? second : 0));
    m_quick->setVisible(true);
    m_quick->setTouchable(true);
    // A fade-out that is still running would end by hiding the bubble, so it is stopped before the
    // bubble is shown again.
    m_quick->stopActions();
    m_quick->run(together(scaleTo(BUBBLE_SECONDS, 1, ease::backInOut), fadeIn(BUBBLE_SECONDS)));
}

// Goods that come meanwhile move the rows.
int SupplementView::offeredRow() const {
    // An item can be owned and also be for sale. Rows that buy are passed over, as the offer is
    // about items the player has.
    const auto row = std::ranges::find_if(materialList, [this](const SupplementRow& row) {
        return row.id == m_offered && row.gotType != SupplementRow::Way::BuyAndUse;
    });
    // Without a match this is `materialList.size()`, one past the last row.
    return static_cast<int>(row - materialList.begin());
}

bool SupplementView::placeQuickSupplement() {
    const auto use = useButton(offeredRow());
    if (!use) return false;
    // Takes the left edge of the use button at half its height and converts it through screen
    // coordinates, as button and bubble have different parents.
    const Vec2 at = u_view->fromScreen(use->toScreen({0, use->height() / 2}));
    m_quick->setXY(at.x, at.y);
    return true;
}

void SupplementView::hideQuickSupplement() {
    if (!m_quick->visible()) return;
    // Touch goes off at once, while the bubble is still fading, so that a quick second tap can't
    // use the items twice.
    m_quick->setTouchable(false);
    m_quick->stopActions();
    // The bubble becomes invisible when the fade is over; `updateMaterialList` goes by that flag.
    // It is left at scale 0.9, from which the next show grows back to 1.
    m_quick->run(sequence(together(scaleTo(BUBBLE_SECONDS, 0.9f), fadeOut(BUBBLE_SECONDS)),
                          call([bubble = m_quick.get()] { bubble->setVisible(false); })));
}

}  // namespace app
