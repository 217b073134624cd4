#include "app/ui/backpack/view.h"

#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/rules/effects.h"
#include "app/ui/equip_info.h"
#include "app/ui/goods_cell.h"
#include "app/ui/guide_target.h"
#include "app/ui/ui_elements.h"
#include "app/utils/game_const.h"
#include "app/utils/log.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"
#include "app/vo/equip_data.h"
#include "app/vo/game_data.h"

namespace app::ui::backpack {

using config::ITEM_SORT::EQUIP_DRAW;

namespace {

const char* const TAB_ICONS[TABS] = {"res", "time", "buff", "eq", "other", "flower"};

}  // namespace

void View::onCreate() {
    window(richText("backpack_title"));
    m_tabs = get<eng::List>("list_menu");
    m_tabs->onRender([titles = texts("backpack_menu_list")](int index, eng::Component& tab) {
        const auto place = static_cast<std::size_t>(index);
        tab.setTitle(place < titles.size() ? titles[place] : "");
        tab.setIcon(std::string("ui://Backpack/backpack_menu_icon_") + TAB_ICONS[place]);
    });
    m_tabs->onClickItem([this](int index, eng::Component&) { post(Key(index + 1)); });
    m_tabs->setCount(TABS);

    m_list = get<eng::List>("list_content");
    m_list->onRender([this](int index, eng::Component& row) { showEntry(index, row); });
    m_list->onClickItem([this](int index, eng::Component&) { post(Msg::Select, index); });

    m_num = get<eng::TextInput>("input_num");
    m_num->onEnd([this] { post(Msg::SetNum, Value(m_num->text()).integerOr(1)); });
    postOnClick("btn_sub", Msg::Less);
    postOnClick("btn_add", Msg::More);
    postOnClick("btn_max", Msg::All);
    postOnClick("btn_use", Msg::Use);

    m_suitNames = get<eng::Component>("suit_names");
    get<eng::Widget>("btn_suit")->onClick([this] { m_suitNames->setVisible(!m_suitNames->visible()); });
}

// --- the tabs and what is in them

void View::showTab() {
    m_tabs->select(model().tab() - 1);
    showList();
    m_list->scroll().toTop();
}

void View::showList() {
    m_list->setCount(model().list().size());
    showDetails();
}

void View::showEntry(int index, eng::Component& row) const {
    const Entry& entry = model().list()[static_cast<std::size_t>(index)];
    auto cell = row.get<eng::Component>("cell");
    createMaterial(entry.goods, *cell, {.hideName = true, .character_id = entry.character_id, .notip = true});
    cell->get<eng::Widget>("material_item_sp_selected_bg")->setVisible(index == model().row());
}

Value View::firstCellTarget() const {
    const auto first = m_list->row(0);
    return first ? hintTarget(*u_view, *first) : Value();
}

// --- the selected one

void View::showDetails() {
    m_suitNames->setVisible(false);
    const Entry* entry = model().selected();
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
    const char* purpose = entry->sort() == EQUIP_DRAW ? "backpack_tuzhi_desc" : "backpack_suipian_desc";
    get<eng::Text>("lb_story")
        ->setText(drawing ? richText(purpose, {entry->equip["name"_k].text()}) : eng::Markup(info.story));
    if (entry->equip) showEquipment(*entry);

    const int button = entry->button();
    const bool counts = button == 1 && entry->sort() != config::ITEM_SORT::BUFF;
    u_view->controller("use").select(button == 0 ? "none" : counts ? "several" : "one");
    get<eng::Component>("btn_use")->setTitle(button > 1 ? _("backpack_btn_use" + std::to_string(button))
                                                        : _("supplement_use"));
    showUseNum();
}

void View::showUseNum() { m_num->setText(std::to_string(model().currentUseNum())); }

void View::showEquipment(const Entry& entry) {
    const int grade = static_cast<int>(entry.equip["quality"_k].integer());
    if (const Quality* quality = qualityOf(grade)) {
        get<eng::Picture>("sp_quality")->setUrl("ui://Equip/equip_quality_rect_bg_" + std::to_string(grade));
        get<eng::Text>("lb_quality")->setText(quality->name);
    }
    get<eng::Text>("lb_level")->setVar("level", entry.equip["lv"_k].text());
    get<eng::Text>("lb_sort")->setVar("sort", equipPosition(entry.equip));
    showEquipAttributes(*get<eng::List>("list_attr"), entry.equip);
    showSuit(getTableConfig("equip_suit")[entry.equip["suit_id"_k].text()]);
}

void View::showSuit(Row suit) {
    auto button = get<eng::Component>("btn_suit");
    button->setVisible(static_cast<bool>(suit));
    if (!suit) return;
    button->setTitle(suit["name"_k].text());
    button->get<eng::Text>("lb_suit")->setText(game_data->getEquipData().getSuitInfoText(suit));

    std::string names;
    for (const Value& id : suit["equip_group"_k].items())
        names += (names.empty() ? "" : "\n") + getTableConfig("equip")[id.text()]["name"_k].text();
    auto text = m_suitNames->get<eng::Text>("lb_names");
    text->setText(names);
    m_suitNames->setHeight(text->textSize().height + 2 * text->y());
}

}  // namespace app::ui::backpack
