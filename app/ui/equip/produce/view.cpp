/*
 * Draws the three pages from the model and posts what the player taps; it sends no requests
 * itself. showPage() sets the page and tab buttons and goes on to showGoods(), which fills either
 * the queue page or the stock with the detail of the chosen item. List rows read the model when
 * they are rendered, so the model has to be refreshed before a show method is called. After a
 * success the control calls offerMore() for a repeat, and a resolve first runs playResolved(),
 * whose callback tells the control that the parts have landed.
 */
#include "app/ui/equip/produce/view.h"

#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/config_utils/item.h"
#include "app/rules/currencies.h"
#include "app/rules/duration.h"
#include "app/ui/cost_label.h"
#include "app/ui/detail_tips.h"
#include "app/ui/goods_cell.h"
#include "app/ui/ui_effect.h"
#include "app/ui/ui_elements.h"
#include "app/utils/game_const.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/scene/action.h"
#include "engine/scene/sprite.h"

namespace app::ui::equip::produce {

using namespace eng;

namespace {

constexpr Color RED{184, 72, 58};

// Config ids are text, while goods carry a number, hence the conversion.
rules::Goods goodsOf(const std::string& item, std::int64_t count = 1) {
    return {rules::GOODS_TYPE::TYPE_ITEM, Value(item).integer(), count};
}

const config::Item& itemOf(const config::MaterialLv& recipe) {
    return *config_tables->find<config::Item>(recipe.id);
}

Markup nameOf(const rules::Goods& goods) {
    const auto& item = getItemCfg(goods);
    const Quality* quality = qualityOf(item.quality);
    // A quality without an entry leaves the name in the default colour.
    return quality ? inColor(quality->onPaper, item.name) : Markup(item.name);
}

// In the middle of a cell, or nothing without its artwork.
eng::Ref<Skeleton> effectOn(Component& cell, const char* name) {
    auto effect = createAnim(name);
    if (!effect) return nullptr;
    effect->setPosition(atXY(cell.width() / 2, cell.height() / 2));
    effect->play("action1", true);
    cell.add(effect);
    return effect;
}

}  // namespace

void View::onCreate() {
    window("");
    // The numbers in the button names are the values of Page, from 1, and those of the tabs below
    // are the values of Kind, from 0. The control casts them back, so names and enums must agree.
    for (int page = 1; page <= 3; ++page)
        get<Button>("btn_page" + std::to_string(page))->onClick([this, page] { post(Msg::OpenPage, page); });
    for (int tab = 0; tab <= 1; ++tab)
        get<Button>("btn_tab" + std::to_string(tab))->onClick([this, tab] { post(Msg::OpenTab, tab); });
    get<Widget>("btn_help")->onClick([this] {
        // Read at the tap, so the help text is that of the page shown then.
        const Value& word = getTableConfig("notice")[static_cast<int>(model().page())]["word"_k];
        commonDetailTips(
            *get<Widget>("btn_help"),
            {.text = Markup::source(word.text()), .popupDirection = UiRoot::Side::Below, .w = 420});
    });

    auto produce = get<List>("list_produce");
    produce->onRender([this](int index, Component& row) {
        const config::MaterialLv& recipe = *model().producible()[index];
        createMaterial(goodsOf(recipe.id, game_data->player->countItemForId(recipe.id)),
                       *row.get<Component>("cell"), {.hideName = true, .notip = true});
        row.setTitle(itemOf(recipe).name);
    });
    produce->onClickItem([this](int index, Component&) { post(Msg::Produce, index); });
    // The components count from slot1, the queue from 0: a tap on slot1 posts 0, the job being
    // made.
    for (int slot = 0; slot < Model::SLOTS; ++slot)
        get<Component>("slot" + std::to_string(slot + 1))->onClick([this, slot] { post(Msg::Cancel, slot); });
    m_making = effectOn(*get<Component>("slot1/cell"), "effect_cailiaoshengchan");

    m_stock = get<List>("list_stock");
    m_stock->onRender([this](int index, Component& row) { showGroup(index, row); });
    m_needed = get<List>("list_needed");
    m_parts = get<List>("list_parts");
    // Either effect may be null when its artwork is missing, so each later use checks it first.
    m_combining = effectOn(*get<Component>("target"), "effect_cailiaohecheng");
    m_resolving = effectOn(*get<Component>("material"), "effect_cailiaofenjie");
    get<Widget>("btn_combine")->onClick([this] { postWork(1); });
    get<Widget>("btn_resolve")->onClick([this] { postWork(1); });
    m_offer = get<Component>("offer");
    // Keeps a touch on the offer from reaching the root view, whose handler below would hide the
    // offer under the player's finger.
    m_offer->onTouchBegin([](UiEvent& event) { event.stop(); });
    getRootView()->onTouchBegin([this] { hideOffer(); });
}

void View::postWork(std::int64_t times) const {
    // The work buttons and the offer share this; the page shown decides which work the count is
    // for.
    post(model().page() == Page::Combine ? Msg::Combine : Msg::Resolve, times);
}

void View::showPage() {
    const char* const pages[] = {"queue", "combine", "resolve"};
    // Page counts from 1 and the array from 0, so the names must stand in the order of the enum.
    u_view->controller("page").select(pages[static_cast<int>(model().page()) - 1]);
    for (int page = 1; page <= 3; ++page)
        get<Button>("btn_page" + std::to_string(page))->setSelected(page == static_cast<int>(model().page()));
    for (int tab = 0; tab <= 1; ++tab)
        get<Button>("btn_tab" + std::to_string(tab))->setSelected(tab == static_cast<int>(model().tab()));
    showGoods();
    // After the list has been filled, so another page or tab starts at its first group. A mere
    // refresh goes through showGoods() and leaves the scroll position alone.
    m_stock->scroll().toTop();
}

void View::showGoods() {
    // The stock pages leave the queue page undrawn; showPage() brings it up to date when it is
    // opened.
    if (model().page() != Page::Queue) return showStock();
    get<List>("list_produce")->setCount([this] { return std::ssize(model().producible()); });
    showQueue();
}

// --- queue

void View::showQueue() {
    // Goes through all slots and not just the jobs, so that a slot whose job is done or cancelled
    // turns empty again.
    for (int slot = 0; slot < Model::SLOTS; ++slot) showSlot(slot);
    showTime();
}

void View::showSlot(int slot) {
    auto component = get<Component>("slot" + std::to_string(slot + 1));
    // A slot beyond the end of the queue yields none and is drawn as empty.
    const Value& job = model().queue()[slot];
    const bool busy = !job.isNone();
    component->controller("state").select(busy ? "busy" : "empty");
    component->setSubject(job.text("_instance_id"_k));
    if (!busy) return;
    const rules::Goods made = goodsOf(job.text("config_id"_k), job.integer("num"_k));
    createMaterial(made, *component->get<Component>("cell"), {.hideName = true, .notip = true});
    component->setTitle(getItemCfg(made).name);
}

void View::showTime() {
    get<Text>("lb_time")->setText(
        time_util::calcLastHMS(static_cast<double>(model().timeLeft() % rules::DAY)));
}

// --- stock

void View::showStock() {
    m_stock->setCount([this] { return std::ssize(model().groups()); });
    showDetail();
}

void View::showGroup(int index, Component& row) {
    constexpr std::size_t perLine = 5;
    constexpr float title = 42, line = 104, none = 40;
    const Group& group = model().groups()[index];
    row.get<Text>("title")->setText(group.name);
    row.get<Widget>("lb_none")->setVisible(group.items.empty());
    // Rounded up to whole lines: 7 items take 2 lines, so the row is 42 + 2 * 104 = 250 high. An
    // empty group has no lines and is 42 + 40 = 82 high, with room for lb_none.
    const auto lines = static_cast<float>((group.items.size() + perLine - 1) / perLine);
    row.setHeight(title + (group.items.empty() ? none : lines * line));
    auto items = row.get<List>("items");
    items->setHeight(lines * line);
    // Captures the index and not the group: refreshStock() replaces the vector of groups, and a
    // reference kept by the list would dangle.
    items->onRender([this, index](int item, Component& cellRow) {
        const Place place{index, item};
        const config::MaterialLv& recipe = *itemAt(model().groups(), place);
        auto cell = cellRow.get<Component>("cell");
        createMaterial(goodsOf(recipe.id, game_data->player->countItemForId(recipe.id)), *cell,
                       {.hideName = true, .notip = true});
        // Compares places, not items, so a chip that stands in two groups is marked only where it
        // was chosen.
        cell->get<Widget>("material_item_sp_selected_bg")->setVisible(place == model().selection());
    });
    items->onClickItem([this, index](int item, Component&) {
        post(Msg::Select, Value::list({index, item}));
    });
    items->setCount(group.items.size());
}

void View::showDetail() {
    const config::MaterialLv* recipe = model().selected();
    u_view->controller("detail").select(recipe ? "item" : "none");
    if (!recipe) return;
    for (const char* button : {"btn_combine", "btn_resolve"}) get<Widget>(button)->setSubject(recipe->id);
    if (model().page() == Page::Combine)
        showCombine(*recipe);
    else
        showResolve(*recipe);
}

void View::showCombine(const config::MaterialLv& recipe) {
    constexpr int many = 10;
    // A recipe that makes nothing is the last tier: there is no target to show, and the button is
    // grey.
    const bool final = recipe.made() == 0;
    const std::int64_t owned = model().owned();
    const bool enough = owned >= recipe.takes();
    auto target = get<Component>("target");
    target->setVisible(!final);
    get<Widget>("lb_final")->setVisible(final);
    const rules::Goods made = goodsOf(std::to_string(recipe.made()));
    if (!final) createMaterial(made, *target, {.hideName = true, .hideNum = true});
    get<Text>("lb_target")->setText(final ? Markup() : nameOf(made));
    // The effect runs only when the work could be done right now.
    if (m_combining) m_combining->setVisible(enough && !final);

    // The reference is to the row of the config table and not to a local of the caller, so the
    // list can render after this method has returned.
    m_needed->onRender([&recipe](int, Component& row) {
        createMaterial(goodsOf(recipe.id), *row.get<Component>("cell"), {.hideName = true, .hideNum = true});
    });
    // The cells are only a picture of the need: 4 of them up to 10 pieces, 8 above that. The true
    // number stands in lb_needed.
    m_needed->setCount(recipe.takes() > many ? 8 : 4);
    const std::string takes = std::to_string(recipe.takes());
    // With enough in stock both sides show the need, so 25 owned of 10 reads 10/10. With 3 owned
    // it reads 3/10, the 3 in red.
    get<Text>("lb_needed")
        ->setText(enough ? Markup(takes + "/" + takes) : inColor(RED, std::to_string(owned)) + "/" + takes);

    // For a chip that falls short the button changes its title and stays lit, since the control
    // then opens the supplement instead of combining. Other materials that fall short turn it
    // grey.
    const bool sources = !enough && itemOf(recipe).item_sort == config::ITEM_SORT::EQUIP_DRAW_CHIP;
    auto button = get<Component>("btn_combine");
    button->setTitle(_(sources ? "equip_draw_chip_source" : "backpack_btn_use3"));
    button->setGrey(final || (!enough && !sources));
}

void View::showResolve(const config::MaterialLv& recipe) {
    createMaterial(goodsOf(recipe.id), *get<Component>("material"), {.hideName = true, .hideNum = true});
    const rules::Goods parts = recipe.parts();
    if (m_resolving) m_resolving->setVisible(static_cast<bool>(parts));
    get<Widget>("lb_whole")->setVisible(!parts);
    // parts is a local, so the renderer keeps its own copy.
    m_parts->onRender([parts](int, Component& row) {
        createMaterial({parts.type, parts.id, 1}, *row.get<Component>("cell"),
                       {.hideName = true, .hideNum = true});
    });
    // One cell for each part, each showing a single piece; flyParts() later sends one icon from
    // every cell it finds.
    m_parts->setCount(static_cast<std::size_t>(parts.count));
    get<Text>("lb_parts")->setText(parts ? nameOf(parts) : Markup());

    auto button = get<Component>("btn_resolve");
    // The price of a single resolve. For a repeat from the offer the control multiplies it.
    updateCostPrefab(*button, {rules::GOODS_TYPE::TYPE_CURRENCY, rules::DEW, recipe.coin_number});
    button->setGrey(!parts);
}

// --- the same again

void View::offerMore() {
    constexpr std::int64_t some = 10;
    const std::int64_t all = model().batches();
    // A single repeat needs no offer, as the ordinary button does just that.
    if (all < 2) return hideOffer();
    auto offer = [this](const char* name, std::int64_t times, const std::string& title) {
        auto button = m_offer->get<Component>(name);
        button->setTitle(title);
        button->onClick([this, times] {
            postWork(times);
            hideOffer();
        });
    };
    // btn_1 does everything and btn_2 does ten. With 7 batches only btn_1 shows, as x7, in the
    // narrow box; with 25 it reads as the maximum and posts 25, with x10 beside it in the wide
    // one.
    offer("btn_1", all, all > some ? _("supplement_max") : "x" + std::to_string(all));
    offer("btn_2", some, "x" + std::to_string(some));
    m_offer->get<Widget>("btn_2")->setVisible(all > some);
    m_offer->setWidth(all > some ? 262 : 138);
    m_offer->setVisible(true);
    // A hide that is still fading ends by making the offer invisible; unless it is stopped, it
    // would take away the offer just shown.
    m_offer->stopActions();
    m_offer->run(together(scaleTo(0.1f, 1, ease::backInOut), fadeIn(0.1f)));
}

void View::hideOffer() {
    if (!m_offer->visible()) return;
    m_offer->stopActions();
    // The offer remains visible until the fade is over, and only then does the last step switch it
    // off. The model's state is not touched by this.
    m_offer->run(sequence(together(scaleTo(0.1f, 0.9f), fadeOut(0.1f)),
                          call([offer = m_offer.get()] { offer->setVisible(false); })));
}

void View::playResolved(std::function<void()> ended) {
    // An icon rises for 1 and flies for 0.5, so the first one lands at 1.5; the stock is redrawn
    // just after that, while later icons may still be on their way.
    constexpr double flight = 1.55;
    // The callback must run on this path too, because the control ignores stock changes until it
    // does.
    if (!m_resolving) return ended();
    m_resolving->play("action2", [this, ended = std::move(ended)] {
        m_resolving->play("action1", true);
        flyParts();
        u_view->after(flight, ended);
    });
}

// To the cell where the lower tier stands: the next one of its group.
void View::flyParts() {
    const auto group = m_stock->row(model().selection().group);
    const config::MaterialLv* recipe = model().selected();
    // Without a row for the group no icons fly, but playResolved() still calls back after the same
    // time.
    if (!group || !recipe) return;
    auto items = group->get<List>("items");
    auto goal = items->row(model().selection().item + 1);
    // The last item of a group has no next cell, so the icons go to its own.
    if (!goal) goal = items->row(model().selection().item);
    if (!goal) return;
    // The parts and the stock lie in different lists, so both positions are brought into the space
    // of u_view, where the icons are added.
    auto middle = [this](const Widget& cell) { return u_view->localPoint(cell.worldMiddle()); };
    for (int i = 0; const auto part = m_parts->row(i); ++i) {
        auto icon = make<Sprite>(res_utils::getIcon(getItemCfg(recipe->parts()).icon));
        icon->setPosition(middle(*part));
        // Each icon starts 0.1 after the one before: the third waits 0.2. The last step removes
        // the icon, so nothing has to keep track of it.
        icon->run(sequence(delay(0.1f * static_cast<float>(i)),
                           together(scaleTo(0.15f, 0.5f), moveBy(1, {-5, 70})), moveTo(0.5f, middle(*goal)),
                           fadeOut(0.2f), disposeNode()));
        u_view->add(icon);
    }
}

}  // namespace app::ui::equip::produce
