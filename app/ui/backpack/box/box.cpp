// A box of which the player takes one of several things. Whoever opened it is told what, and closes it once
// the choice has arrived.
#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/frame/view_base.h"
#include "app/rules/goods.h"
#include "app/services/data_base.h"
#include "app/ui/goods_cell.h"
#include "app/ui/ui_elements.h"
#include "app/utils/event_mgr.h"
#include "app/utils/rich_text.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/ui/ui.h"

namespace app::ui::backpack::box {

namespace {

enum class Msg { Use = 1, Select };

// Opened with `itemID`, how many boxes are opened, `useNum`, and who hears of the choice, `fromView`.
class Model : public dataBase {
  public:
    std::int64_t useNum() const { return m_useNum; }
    // The number only goes down here, and may reach 0, on which the control closes the window. The
    // options have to be read again, as their amounts are already multiplied: an option of 500
    // shows 1500 for three boxes and 1000 once two are left.
    void limitUseNum() {  // to the boxes that the player has
        m_useNum = std::min(m_useNum, game_data->player->countItemForId(params().text("itemID"_k)));
        readOptions();
    }
    const std::vector<rules::Goods>& options() const { return m_options; }
    int selected() const { return m_selected; }
    void select(int option) { m_selected = option; }

  private:
    void onEnter() override {
        m_useNum = params().integer("useNum"_k, 1);
        readOptions();
    }
    void readOptions() {
        if (const auto* item = config_tables->find<config::Item>(params().text("itemID"_k)))
            m_options = rules::readGoodsList(item->use_effect);
        // Each amount is for all the boxes together, so useNum must be set before this runs.
        for (rules::Goods& option : m_options) option.count *= useNum();
    }

    std::int64_t m_useNum = 1;
    std::vector<rules::Goods> m_options;
    // The first option is selected from the start, so that Use has a choice to send even if no row
    // was touched.
    int m_selected = 0;
};

class View : public PopOf<Model> {
  public:
    void refresh() {
        // Also how a new selection gets drawn: the mark is set while a row renders, so the rows
        // must be rendered again.
        m_list->setCount([this] { return std::ssize(model().options()); });
    }

  private:
    void onCreate() override {
        window(richText("backpack_box_title"));
        setAutoClose(get<eng::Widget>("common_pop_normal_1"));
        m_list = get<eng::List>("list_content");
        m_list->onRender([this](int index, eng::Component& row) { showOption(index, row); });
        m_list->onClickItem([this](int index, eng::Component&) { post(Msg::Select, index); });
        postOnClick("btn_use", Msg::Use);
    }

    void showOption(int index, eng::Component& row) const {
        constexpr int pageBox = 1;
        const rules::Goods& option = model().options()[index];
        auto cell = row.get<eng::Component>("cell");
        // This must come before the label and the marks below, which adjust the cell that it has
        // filled. A thing that is no item keeps the label from here.
        createMaterial(option, *cell, {.pageId = pageBox, .notip = true});
        if (const auto* item = config_tables->find<config::Item>(option.key()))
            cell->get<eng::Text>("material_item_label_name")->setText(item->gacha_name);
        cell->get<eng::Widget>("group_use_effect")->setVisible(false);
        cell->get<eng::Widget>("material_item_sp_selected_bg")->setVisible(index == model().selected());
    }

    eng::Ref<eng::List> m_list;
};

// Sends no request itself. It passes the choice on to the view that asked, the bag if none is
// named, and stays open until that view sends MSG_CLOSE.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::Select, [this](const Value& option) {
            model().select(option.integer());
            view().refresh();
        });
        on(Msg::Use, [this] {
            // The index is sent from 1, and the bag takes 1 off again: row 2 goes out as 3 and
            // ends at use_effect[2]. This relies on the options standing in the order of the
            // item's effects.
            updateMsg("useBox"_k,
                      Value::map({{"id", model().params()["itemID"_k]},
                                  {"index", model().selected() + 1},
                                  {"num", model().useNum()}}),
                      model().params().text("fromView"_k, "backpack"));
        });
        // The boxes may be used up elsewhere while this window is open. With none left it closes,
        // and returns before drawing options multiplied by 0.
        on(UI_EVENT::GOODS_CHANGED, [this] {
            model().limitUseNum();
            if (model().useNum() < 1) return closeView();
            view().refresh();
        });
    }
    // The first filling of the list: onCreate() sets its callbacks but no count.
    void onEnter() override { view().refresh(); }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Backpack", .component = "backpack_box_reward_select", .transfer = true});
}

}  // namespace app::ui::backpack::box
