/*
 * Draws the costume screen from its model and turns clicks into messages; apart from the preview
 * switch, which it flips itself, it decides nothing. The lists are set up once in onCreate with
 * callbacks that read the model when a row is drawn, so after a change in the model the matching
 * show method has to be called. showTab covers a change of tab and includes showList, which is
 * enough when only the entries changed.
 */
#include "app/ui/fashion/view.h"

#include "app/config_utils/config_tables.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"

namespace app::ui::fashion {

namespace {

// Indexed by tab number less one, so the order must follow the tab numbers: CLOTHES is 3 and finds
// "cloth" at index 2.
const char* const TAB_ICONS[TABS] = {"hair", "face", "cloth", "ornament", "socks", "shoe", "suit"};

}  // namespace

void View::onCreate() {
    postOnClick("btn_back", MSG_CLOSE);
    postOnClick("btn_save", Msg::Save);
    postOnClick("btn_restore", Msg::Restore);
    postOnClick("btn_search", Msg::Search);
    get<eng::Widget>("btn_preview")->onClick([this] {
        eng::Controller& preview = u_view->controller("preview");
        // Flips between pages 0 and 1.
        preview.select(1 - preview.page());
    });
    m_mask = get<eng::Widget>("mask");
    m_list = get<eng::List>("list_content");
    m_list->onRender([this](int index, eng::Component& cell) { showEntry(model().list()[index], cell); });
    m_list->onClickItem([this](int index, eng::Component&) { post(Msg::Dress, index); });
    createTabs();
}

void View::createTabs() {
    m_tabs = get<eng::List>("list_tabs");
    m_tabs->onRender([](int index, eng::Component& tab) {
        // Rows count from 0 and tabs from 1: row 0 takes its title from "fashion_filter_btn1" and
        // posts tab 1 when clicked.
        tab.setTitle(_("fashion_filter_btn" + std::to_string(index + 1)));
        tab.setIcon(std::string("ui://Fashion/Fashion_btn_") + TAB_ICONS[index]);
    });
    m_tabs->onClickItem([this](int index, eng::Component&) { post(Msg::SelectTab, index + 1); });
    m_tabs->setCount(TABS);

    m_kinds = get<eng::List>("list_kinds");
    m_kinds->onRender(
        [this](int index, eng::Component& kind) { kind.setTitle(_(kindsOf(model().tab())[index].title)); });
    m_kinds->onClickItem([this](int index, eng::Component&) { post(Msg::SelectKind, index); });
}

void View::onEnter() {
    u_view->transition("in").play([this] {
        // Set only when the slide has ended, and before the guide is asked to run, so that
        // entered() is already true for whoever handles the message.
        m_entered = true;
        post("execGuide"_k);
    });
}

void View::leave(std::function<void()> left) {
    // The mask goes back up for the slide out, undoing takeTouches.
    m_mask->setVisible(true);
    u_view->transition("out").play(std::move(left));
}

void View::showTab() {
    const auto kinds = kindsOf(model().tab());
    m_tabs->select(model().tab() - 1);
    u_view->controller("kinds").select(kinds.empty() ? "none" : "several");
    m_kinds->setCount(std::ssize(kinds));
    // Matches Model::selectTab, which has just chosen the first kind.
    m_kinds->select(0);
    showList();
    // Done here and not in showList, so that redrawing the same tab keeps the player's place.
    m_list->scroll().toTop();
}

void View::showList() {
    m_list->setCount([this] { return std::ssize(model().list()); });
    u_view->controller("list").select(model().list().empty() ? "empty" : "filled");
}

void View::showCharacter() {
    const std::string& id = model().character();
    u_view->controller("search").select(id.empty() ? 0 : 1);
    get<eng::Component>("btn_search")
        ->setTitle(id.empty() ? _("fashion_search_by_card_name")
                              : getTableConfig("character_detail")[id]["name"_k].text());
}

void View::showEntry(const Entry& entry, eng::Component& cell) const {
    eng::Controller& stars = cell.controller("stars");
    eng::Controller& worn = cell.controller("worn");
    // The entry's piece index means nothing for a suit. Stars and the worn mark are set back
    // explicitly because a cell may have shown a piece before.
    if (entry.suit) {
        cell.setTitle(entry.suit->suit_name);
        cell.setIcon(res_utils::getIcon(entry.suit->icon));
        stars.select(0);
        worn.select(0);
        return;
    }
    const Piece& piece = model().wardrobe().pieces()[entry.piece];
    const config::FashionDetail& design = *piece.design;
    const bool male = game_data->isMale();
    cell.setTitle(male ? design.name_male : design.name);
    // A male player gets the general icon where the design has no male one.
    cell.setIcon(res_utils::getIcon(male && !design.icon_male.empty() ? design.icon_male : design.icon));
    stars.select(design.quality);
    worn.select(piece.worn ? 1 : 0);
}

eng::Ref<eng::Node> View::cell(int index) const {
    if (auto cell = m_list->row(index)) return cell;
    return m_list;
}

}  // namespace app::ui::fashion
