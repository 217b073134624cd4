/*
 * Draws the bag from the model and turns touches into messages; nothing here changes the model.
 * The drawing is nested: showTab() calls showList(), that calls showDetails(), and that ends in
 * showUseNum(). A caller therefore needs just the widest one that its change touches, after the
 * model has changed.
 */
#include "app/ui/backpack/view.h"

#include "app/config_utils/goods_info.h"
#include "app/ui/equip_info.h"
#include "app/ui/goods_cell.h"
#include "app/ui/guide_target.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"

namespace app::ui::backpack {

using config::ITEM_SORT::EQUIP_DRAW;

namespace {

// In the order of the tabs, and the ends of their icons' names: the fourth tab takes
// backpack_menu_icon_eq.
const char* const TAB_ICONS[TABS] = {"res", "time", "buff", "eq", "other", "flower"};

}  // namespace

void View::onCreate() {
    window(richText("backpack_title"));
    m_tabs = get<eng::List>("list_menu");
    m_tabs->onRender([titles = texts("backpack_menu_list")](int index, eng::Component& tab) {
        const auto place = static_cast<std::size_t>(index);
        // With fewer titles in the texts than tabs, the rest stay blank instead of reading past
        // the end.
        tab.setTitle(place < titles.size() ? titles[place] : "");
        tab.setIcon(std::string("ui://Backpack/backpack_menu_icon_") + TAB_ICONS[place]);
    });
    // Rows count from 0, tabs from 1: the key for row 0 is 1, the one that the control listens to
    // for the first tab.
    m_tabs->onClickItem([this](int index, eng::Component&) { post(Key(index + 1)); });
    m_tabs->setCount(TABS);

    m_list = get<eng::List>("list_content");
    m_list->onRender([this](int index, eng::Component& row) { showEntry(index, row); });
    m_list->onClickItem([this](int index, eng::Component&) { post(Msg::Select, index); });

    m_num = get<eng::TextInput>("input_num");
    // Sent when typing ends, not at each digit. What isn't a number counts as 1, and the control
    // sets the limits.
    m_num->onEnd([this] { post(Msg::SetNum, Value(m_num->text()).integerOr(1)); });
    postOnClick("btn_sub", Msg::Less);
    postOnClick("btn_add", Msg::More);
    postOnClick("btn_max", Msg::All);
    postOnClick("btn_use", Msg::Use);
}

// --- the tabs and what is in them

void View::showTab() {
    m_tabs->select(model().tab() - 1);
    showList();
    // Scrolls here and not in showList(), which also runs after each selection and use, where a
    // jump to the top would lose the player's place.
    m_list->scroll().toTop();
}

void View::showList() {
    m_list->setCount([this] { return std::ssize(model().list()); });
    showDetails();
}

void View::showEntry(int index, eng::Component& row) const {
    const Entry& entry = model().list()[index];
    auto cell = row.get<eng::Component>("cell");
    createMaterial(entry.goods, *cell, {.hideName = true, .character_id = entry.character_id, .notip = true});
    cell->get<eng::Widget>("material_item_sp_selected_bg")->setVisible(index == model().row());
}

Value View::firstCellTarget() const {
    const auto first = m_list->row(0);
    // In an empty tab there is no first row, and the hint gets an empty value.
    return first ? hintTarget(*u_view, *first) : Value();
}

// --- the selected one

void View::showDetails() {
    const Entry* entry = model().selected();
    // Only drawings and their chips have both an item and a row of equipment. A piece has the row
    // alone, other items have none, and this tells the three layouts apart.
    const bool drawing = entry && entry->item && entry->equip;
    u_view->controller("detail").select(!entry         ? "empty"
                                        : drawing      ? "drawing"
                                        : entry->equip ? "equipment"
                                                       : "plain");
    if (!entry) return;
    const GoodsInfo info = getItemCfg(entry->goods);
    createMaterial(entry->goods, *get<eng::Component>("pfb_item"),
                   {.hideName = true, .hideNum = true, .character_id = entry->character_id});
    get<eng::Text>("lb_name")->setText(info.name);
    get<eng::Text>("lb_has")->setText(_("backpack_t1") + util::shortNumberCombat(entry->goods.count));
    // Tells a drawing from a chip; it is used only if the entry is one of them.
    const char* purpose = entry->sort() == EQUIP_DRAW ? "backpack_tuzhi_desc" : "backpack_suipian_desc";
    get<eng::Text>("lb_story")
        ->setText(drawing ? richText(purpose, {entry->equip["name"_k].text()}) : eng::Markup(info.story));
    if (entry->equip) showEquipTraits(*u_view, entry->equip);

    const int button = entry->button();
    // The number can be chosen only where button is 1, and not for a bonus, which the control uses
    // one at a time.
    const bool counts = button == 1 && entry->sort() != config::ITEM_SORT::BUFF;
    u_view->controller("use").select(button == 0 ? "none" : counts ? "several" : "one");
    auto use = get<eng::Component>("btn_use");
    // Button 2 takes the text backpack_btn_use2; 0 and 1 share the common one, though at 0 the
    // controller above is on "none".
    use->setTitle(button > 1 ? _("backpack_btn_use" + std::to_string(button)) : _("supplement_use"));
    use->setSubject(entry->id);
    showUseNum();
}

// What is being typed stays as it is.
void View::showUseNum() {
    // The control calls this after each change of the number, which would otherwise overwrite the
    // field under the player's fingers.
    if (!m_num->focused()) m_num->setText(std::to_string(model().currentUseNum()));
}

}  // namespace app::ui::backpack
