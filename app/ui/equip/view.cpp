/*
 * Draws the equipment screen with its two pages, one to forge and one of owned pieces, and plays
 * the forging. The drawing runs downwards: showPage() ends up in showList(), that in select(), and
 * that in loadEquipInfo(), so a caller starts at the widest part that changed. Taps on rows, tabs,
 * filters and orders only post a Msg; what they change is read back from model(). The forging
 * starts with playForging() or showFurnaceOpen(), goes on with playFinish() and is undone by
 * endForging(). The flag m_hideIcon joins the two paths, so that drawing does not bring the
 * picture back too early.
 */
#include "app/ui/equip/view.h"

#include "app/config_utils/config_tables.h"
#include "app/rules/currencies.h"
#include "app/ui/detail_tips.h"
#include "app/ui/equip_info.h"
#include "app/ui/goods_cell.h"
#include "app/ui/portraits.h"
#include "app/ui/ui_effect.h"
#include "app/ui/ui_elements.h"
#include "app/utils/game_const.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"
#include "engine/scene/action.h"

namespace app::ui::equip {

namespace {

constexpr eng::Color SHORT{184, 72, 58}, ENOUGH{47, 127, 107};

// A grade that has no Quality gets the default colour instead of failing.
eng::Color colourOf(const Row& equip) {
    const Quality* quality = qualityOf(equip["quality"_k].integer());
    return quality ? quality->color : eng::Color();
}

}  // namespace

void EquipView::onCreate() {
    m_rows = get<eng::List>("list_equip");
    m_rows->onRender([this](int index, eng::Component& row) { showRow(index, row); });
    m_rows->onClickItem([this](int index, eng::Component&) { post(Msg::Select, index); });
    m_needs = get<eng::List>("list_need");
    m_wearers = get<eng::List>("list_wearers");
    m_icon = get<eng::Picture>("icon_equip");
    createPages();
    setCurrencyGroup(*get<eng::Component>("currency"), {rules::DEW});
    postOnClick("btn_back", MSG_CLOSE);
    postOnClick("btn_action", Msg::Action);
    get<eng::Widget>("btn_help")->onClick([this] {
        // The help text depends on the page at the time of the tap: row 4 of the notices for
        // forging, row 5 for the owned pieces.
        const Value& word = getTableConfig("notice")[model().page() == FORGE ? 4 : 5]["word"_k];
        commonDetailTips(
            *get<eng::Widget>("btn_help"),
            {.text = eng::Markup::source(word.text()), .popupDirection = eng::UiRoot::Side::Below, .w = 420});
    });
    if (auto furnace = createAnim("BTG-butiange")) {
        get<eng::Component>("furnace")->add(furnace);
        // The opening action plays once and then hands over to the looping one. The callback takes
        // a bare pointer, so the animation does not hold a Ref to itself.
        furnace->play("action1", [furnace = furnace.get()] { furnace->play("action2", true); });
    }
    // This may come back null, and the forging must still work without it. Each method that uses
    // m_forge therefore checks it first.
    m_forge = createAnim("effect_duanzao");
    if (m_forge) {
        m_forge->setVisible(false);
        get<eng::Component>("forge")->add(m_forge);
    }
}

void EquipView::createPages() {
    for (int page : {FORGE, OWNED})
        get<eng::Button>("btn_page" + std::to_string(page))->onClick([this, page] { post(Msg::Page, page); });
    m_filters = get<eng::List>("list_filter");
    m_filters->onRender([this](int index, eng::Component& row) {
        // The name carries state and index: filter 2 while chosen gives
        // "equip_sp_selected_sort_filter_2", and any other filter the "normal" picture.
        row.setIcon(std::string("ui://EquipCardCommon/equip_sp_") +
                    (index == model().filter() ? "selected" : "normal") + "_sort_filter_" +
                    std::to_string(index));
    });
    m_filters->onClickItem([this](int index, eng::Component&) { post(Msg::Filter, index); });
    m_orders = get<eng::ComboBox>("combo_order");
    m_orders->onSelect([this](int order) { post(Msg::Order, order); });
}

void EquipView::showPage() {
    // Pages count from 0 but the string keys from 1, so page 0 reads its orders from
    // "equip_spinner_filter_1".
    const std::string number = std::to_string(model().page() + 1);
    u_view->controller("status").select(model().page());
    for (int page : {FORGE, OWNED})
        get<eng::Button>("btn_page" + std::to_string(page))->setSelected(page == model().page());
    const std::vector<std::string> orders = texts("equip_spinner_filter_" + number);
    // The items go in before the index, because the index refers to the orders of the new page.
    m_orders->setItems({orders.begin(), orders.end()});
    m_orders->setSelectedIndex(model().order());
    showList();
    // Comes after showList(), when the rows are those of the new page.
    m_rows->scroll().toTop();
}

// --- list

void EquipView::showList() {
    const std::vector<std::string> names = texts("equip_pos_array_" + std::to_string(model().page() + 1));
    m_filters->setCount(std::ssize(names));
    const auto filter = static_cast<std::size_t>(model().filter());
    // A filter beyond the names leaves the label empty rather than reading past the end.
    get<eng::Text>("lb_filter")->setText(filter < names.size() ? names[filter] : "");
    // The list by suits offers no choice of order.
    m_orders->setVisible(model().filter() != FILTER_SUITS);
    // The count is given as a function, so it reads the model's present list whenever it is asked
    // for.
    m_rows->setCount([this] { return std::ssize(model().equipList()); });
    // An empty list is explained on the owned page under every filter, but on the forging page
    // only when nothing is filtered out.
    const bool tells = model().page() == OWNED || model().filter() == FILTER_ALL;
    auto empty = get<eng::Component>("lb_empty");
    empty->setVisible(model().equipList().empty() && tells);
    empty->setTitle(_("equip_none_tip_" + std::to_string(model().page())));
    select(model().getDafultSelectIndex());
}

void EquipView::select(int index) {
    // An index without an entry, as in an empty list, clears the choice with -1.
    m_rows->select(model().at(index) ? index : -1);
    // showRow() marks the chosen row by asking m_rows, so the rows are redrawn after the choice is
    // set. loadEquipInfo() reads the same choice and follows for that reason.
    m_rows->refresh();
    loadEquipInfo();
}

void EquipView::showRow(int index, eng::Component& row) {
    const Entry& entry = model().equipList()[index];
    row.controller("kind").select(entry.heading() ? "heading" : "piece");
    // Set before the heading returns below, so a row used again does not keep an old mark.
    row.controller("selected").select(index == m_rows->selected() ? 1 : 0);
    row.get<eng::Text>("lb_suit")->setText(entry.suit_name);
    // A heading has only the name of its suit; everything below belongs to a piece.
    if (entry.heading()) return;
    row.setTitle(entry.config["name"_k].text());
    row.get<eng::Text>("lb_position")->setText(equipPosition(entry.config));
    row.setIcon(res_utils::getIcon(entry.config["icon"_k].text()));
    row.get<eng::Picture>("sp_quality")
        ->setUrl("ui://Common/common_material_bg_" + entry.config["quality"_k].text());

    // Indexed by the number of the status, so the order here must follow ForgeStatus. Statuses 1
    // and 2 have no mark, and 3 shows "equip_mark_1". A new status needs an entry here, or the
    // index runs past the end.
    const char* const marks[] = {"equip_mark_0", "", "", "equip_mark_1", "equip_mark_2"};
    const std::string mark = model().page() == FORGE ? marks[static_cast<int>(entry.status)] : "";
    row.get<eng::Picture>("sp_mark")->setUrl(mark.empty() ? "" : "ui://Equip/" + mark);
    const std::string wearer = entry.data.text("character_id"_k);
    auto head = row.get<eng::Component>("head");
    head->setVisible(!wearer.empty());
    if (!wearer.empty()) setPfbHead(*head, wearer);
    // 0 until the player has chosen the race of a new piece.
    const std::int64_t race =
        entry.data.integer("exclusive"_k) == 1 ? entry.data.integer("exclusive_country"_k) : 0;
    // Race 3 shows "common_text_cnt_3"; 0 clears the picture, so nothing stays from the piece
    // drawn here before.
    row.get<eng::Picture>("sp_race")->setUrl(race ? "ui://Common/common_text_cnt_" + std::to_string(race)
                                                  : "");
}

// --- the chosen one

void EquipView::loadEquipInfo() {
    const Entry* entry = model().at(m_rows->selected());
    u_view->controller("chosen").select(entry ? 1 : 0);
    // During the forging of an exclusive piece a redraw must not bring the picture back, whatever
    // row is chosen.
    m_icon->setVisible(entry && !m_hideIcon);
    // With nothing chosen the texts and lists below keep their last content; only the controller
    // and the picture change.
    if (!entry) return;
    m_icon->setUrl(res_utils::getIcon(entry->config["icon"_k].text()));
    get<eng::Text>("lb_big_name")->setText(inColor(colourOf(entry->config), entry->config["name"_k].text()));
    showEquipInfo(*get<eng::Component>("info"), entry->config, entry->data);
    showNeeds(*entry);
    showWearers(*entry);
    get<eng::Button>("btn_action")
        ->setTitle(model().page() == OWNED
                       ? _("equip_dissolve")
                       : _("equip_synthesize_action_" + std::to_string(static_cast<int>(entry->status))));
}

void EquipView::showNeeds(const Entry& entry) {
    // Both pages share one list, so its renderer is exchanged along with its count: needs when
    // forging, and what dissolving returns for an owned piece. Each renderer holds a copy, as the
    // entry may be gone by the time a cell is drawn.
    if (model().page() == FORGE) {
        m_needs->onRender(
            [this, needs = entry.need](int index, eng::Component& cell) { showNeed(needs[index], cell); });
        return m_needs->setCount(std::ssize(entry.need));
    }
    const auto yield = getDissolveGot(entry);
    m_needs->onRender([this, yield](int index, eng::Component& cell) { showYield(yield[index], cell); });
    m_needs->setCount(std::ssize(yield));
}

// A missing drawing shows as its chips once the player has some.
void EquipView::showNeed(const Need& need, eng::Component& cell) {
    const bool chips = need.chips && !need.enough() && need.chipsOwned > 0;
    const rules::Goods shown = chips ? need.chips : need.goods;
    const std::int64_t owned = chips ? need.chipsOwned : need.owned;
    createMaterial(shown, *cell.get<eng::Component>("cell"),
                   {.hideName = true, .hideNum = true, .notip = true});
    // Measured against what is shown. With 30 of 50 chips the cell reads 30/50 in the short
    // colour; with 50 it turns to the other one, although the drawing itself is still missing.
    const bool enough = owned >= shown.count;
    // For the currency the number is the price, and only its colour tells whether the player has
    // enough. For other goods it is the owned amount, followed by the needed one.
    const auto number = need.currency() ? util::shortNumberCombat(shown.count) : std::to_string(owned);
    eng::Markup count = inColor(enough ? ENOUGH : SHORT, number);
    if (!need.currency()) count += "/" + std::to_string(shown.count);
    cell.get<eng::Text>("lb_count")->setText(count);
    // A tap leads to the goods that are needed, even while the cell shows their chips.
    cell.onClick([goods = need.goods] { skipSupplementView(goods); });
}

void EquipView::showYield(const rules::Goods& goods, eng::Component& cell) {
    createMaterial(goods, *cell.get<eng::Component>("cell"),
                   {.hideName = true, .hideNum = true, .notip = true});
    cell.get<eng::Text>("lb_count")->setText("+" + util::shortNumberCombat(goods.count));
    cell.onClick([goods] { skipSupplementView(goods); });
}

void EquipView::showWearers(const Entry& entry) {
    std::vector<std::string> wearers = entry.wear_cards;
    // An owned piece that someone wears shows that one character in place of the entry's
    // wear_cards.
    if (const std::string wearer = entry.data.text("character_id"_k); !wearer.empty()) wearers = {wearer};
    get<eng::Widget>("group_wearers")->setVisible(!wearers.empty());
    m_wearers->onRender([wearers](int index, eng::Component& row) {
        setPfbHead(*row.get<eng::Component>("head"), wearers[index]);
    });
    m_wearers->setCount(std::ssize(wearers));
}

// --- forging

void EquipView::playFurnace(const char* action, bool loop) {
    if (!m_forge) return;
    m_forge->setVisible(true);
    m_forge->play(action, loop);
}

// `ended` is called once, after the melting action, or at once when there is no animation. The
// picture is left shrinking to nothing, so playFinish() or endForging() has to follow to bring its
// size back.
void EquipView::playForging(std::function<void()> ended) {
    constexpr float melting = 2;
    constexpr int riding = 5;
    u_view->transition("t0").play();
    m_icon->run(eng::scaleTo(melting, 0, eng::ease::quadIn));
    if (!m_forge) return ended();
    const Entry* entry = model().at(m_rows->selected());
    // The animation has five slots, icon1 to icon5. Seven needs fill all five and drop the last
    // two; three needs fill the first three. With nothing chosen it plays without materials.
    for (int i = 0; entry && i < std::min<int>(riding, static_cast<int>(entry->need.size())); ++i) {
        auto cell = createMaterial(entry->need[i].goods,
                                   {.hideName = true, .hideNum = true, .scale = 0.6f, .notip = true});
        if (!cell) continue;
        // Centres the cell on its slot: a cell 100 wide is drawn 60 wide at scale 0.6, so it moves
        // left by 30.
        cell->setXY(-cell->width() * 0.3f, -cell->height() * 0.3f);
        m_forge->slot("icon" + std::to_string(i + 1))->add(cell);
    }
    m_forge->setVisible(true);
    m_forge->play("action1", [forge = m_forge.get(), ended = std::move(ended)] {
        // The slots are emptied before `ended` runs, or these materials would still hang there at
        // the next forging.
        for (int i = 1; i <= riding; ++i) forge->slot("icon" + std::to_string(i))->removeChildren();
        ended();
    });
}

void EquipView::showFurnaceOpen() {
    u_view->transition("t0").play();
    playFurnace("action3", true);
}

void EquipView::playFinish(const eng::Ref<eng::Node>& icon) {
    eng::Node& grows = icon ? *icon : *m_icon;
    // The shrinking of playForging() may still be running and would pull against the growth.
    grows.stopActions();
    grows.run(eng::scaleTo(0.3f, 1, eng::ease::elasticOut));
    if (!m_forge) return;
    m_forge->setVisible(true);
    m_forge->play("action2", [forge = m_forge.get()] { forge->play("action3", true); });
}

void EquipView::hideForExclusive() {
    // The flag goes with the hiding, since loadEquipInfo() would otherwise show the picture again.
    m_hideIcon = true;
    m_icon->setVisible(false);
    if (m_forge) m_forge->setVisible(false);
    get<eng::Widget>("btn_back")->setVisible(false);
}

// Takes back what the forging changed, whichever way it began. The picture gets its full size
// here, but after hideForExclusive() it becomes visible only with the next loadEquipInfo().
void EquipView::endForging() {
    m_hideIcon = false;
    // Stopped first, or a running action would change the scale again after it is set.
    m_icon->stopActions();
    m_icon->setScale(1);
    get<eng::Widget>("btn_back")->setVisible(true);
    if (m_forge) {
        m_forge->stopAll();
        m_forge->setVisible(false);
    }
    u_view->transition("t0").playBackwards();
}

}  // namespace app::ui::equip
