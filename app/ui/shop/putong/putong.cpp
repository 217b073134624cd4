// The normal shop: everyday items for crystal, as many as one likes.
#include <algorithm>
#include <array>
#include <string>
#include <vector>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/cost_label.h"
#include "app/ui/goods_cell.h"
#include "app/ui/pay.h"
#include "app/ui/shop/putong/shelves.h"
#include "app/ui/shop/trade.h"
#include "app/ui/ui_elements.h"
#include "app/utils/event_mgr.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/ui/ui.h"

namespace app::ui::shop::putong {

namespace {

// Holds what is on sale and what the player has chosen: the tab, the row and the amount. The
// chosen article is worked out from tab and row when asked for, so it can't disagree with them.
class Model : public dataBase {
  public:
    int tab() const { return m_tab; }  // from 1
    void openTab(int tab) {
        // Keeps the index m_tab - 1 inside m_shelves: 0 becomes 1, and 9 becomes TABS, 5.
        m_tab = std::clamp(tab, 1, TABS);
        // The old row belongs to the list of the old tab, so row and amount start over.
        select(0);
    }
    const std::vector<Article>& list() const { return m_shelves[m_tab - 1]; }

    // The amount goes back to 1 even if the same row is selected again; bought() relies on that.
    void select(int row) {
        m_row = row;
        m_num = 1;
    }
    int row() const { return m_row; }
    // Null if the row lies past the end of the list, as row 0 does under an empty tab. The pointer
    // leads into m_shelves, so it lasts only until onEnter() fills them again.
    const Article* selected() const {
        return m_row < static_cast<int>(list().size()) ? &list()[m_row] : nullptr;
    }

    std::int64_t num() const { return m_num; }
    // Never below 1: from 1, a step of -1 gives 0, which is lifted back to 1. There is no upper
    // limit here. The template argument gives the int literal and the 64-bit sum one type.
    void changeNum(int by) { m_num = std::max<std::int64_t>(1, m_num + by); }

  private:
    void onCreate() override { getData("normal_shop_list"); }
    // The shelves are built from the config tables; the answer to normal_shop_list isn't read
    // here.
    void onEnter() override { m_shelves = fillShelves(); }

    std::array<std::vector<Article>, TABS> m_shelves;
    int m_tab = 1, m_row = 0;
    std::int64_t m_num = 1;
};

class View : public PopOf<Model> {
  public:
    void refreshList() {
        // Sets all the tabs, not just the new one, so that the one lit before goes out.
        for (int tab = 1; tab <= TABS; ++tab) tabButton(tab)->setSelected(tab == model().tab());
        m_list->setCount([this] { return std::ssize(model().list()); });
        // A new tab starts with row 0 selected, so that row has to be in sight.
        m_list->scroll().toTop();
        refreshRight();
    }

    void refreshSelection() {
        // The selected background is set in the row renderer, so both the row left and the row
        // entered must be drawn again.
        m_list->refresh();
        refreshRight();
    }

    void refreshRight() {
        const Article* article = model().selected();
        // An empty tab has no article: the panel changes to its empty state and the rest, which
        // needs one, is skipped.
        u_view->controller("detail").select(article ? "article" : "empty");
        if (!article) return;
        createMaterial(article->goods(), *m_cell, {.hideName = true, .hideNum = true});
        // Used without a null test because fillShelves() lets in only ids that this table knows.
        const auto* item = config_tables->find<config::Item>(article->id);
        get<eng::Text>("lb_title")->setText(item->name);
        get<eng::Text>("lb_des")->setText(item->story);
        showOwned();
        refreshNumctl();
    }

    // Stands apart from refreshRight() because GOODS_CHANGED calls it alone, which may happen
    // under an empty tab; hence its own test.
    void showOwned() {
        if (const Article* article = model().selected())
            get<eng::Text>("lb_last1")
                ->setText(_("shop_putong_has") +
                          std::to_string(game_data->player->countItemForId(article->id)));
    }

    void refreshNumctl() {
        get<eng::Text>("lb_num")->setText(std::to_string(model().num()));
        // The button shows the cost of the whole amount: 3 pieces at 20 crystal show 60.
        updateCostPrefab(*get<eng::Component>("btn_confirm"), model().selected()->price(model().num()));
    }

    const eng::Component& cell() const { return *m_cell; }

  private:
    void onCreate() override {
        window(richText("shop_putong_title"));
        for (int tab = 1; tab <= TABS; ++tab) {
            tabButton(tab)->setTitle(_("shop_nor_btn_t" + std::to_string(tab)));
            tabButton(tab)->onClick([this, tab] { post("changeList"_k, tab); });
        }
        m_cell = get<eng::Component>("pfb_item");
        m_list = get<eng::List>("list_content");
        // Reads the model at the time of drawing, so one renderer serves whichever tab is open.
        m_list->onRender([this](int index, eng::Component& row) {
            auto cell = row.get<eng::Component>("cell");
            createMaterial(model().list()[index].goods(), *cell,
                           {.hideName = true, .hideNum = true, .notip = true});
            cell->get<eng::Widget>("material_item_sp_selected_bg")->setVisible(index == model().row());
        });
        m_list->onClickItem([this](int index, eng::Component&) { post("select"_k, index); });
        postOnClick("btn_sub", "sub"_k);
        postOnClick("btn_add", "add"_k);
        postOnClick("btn_confirm", "buy"_k);
    }

    eng::Ref<eng::Button> tabButton(int tab) const {
        return get<eng::Button>("btn_tab" + std::to_string(tab));
    }

    eng::Ref<eng::List> m_list;
    eng::Ref<eng::Component> m_cell;
};

// Each handler changes the model first and then tells the view, which draws from the model; the
// other way round the screen would lag one step behind.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("changeList"_k, [this](const Value& tab) {
            // A tap on the open tab would otherwise lose the selected row, the amount and the
            // scroll position.
            if (tab.integer() == model().tab()) return;
            model().openTab(tab.integer());
            view().refreshList();
        });
        on("select"_k, [this](const Value& row) {
            model().select(row.integer());
            view().refreshSelection();
        });
        on("sub"_k, [this] { changeNum(-1); });
        on("add"_k, [this] { changeNum(1); });
        on("buy"_k, &Control::buy);
        // Only the owned count depends on the player's goods here, so the chosen amount is left
        // alone.
        on(UI_EVENT::GOODS_CHANGED, [this] { view().showOwned(); });
    }

    void onEnter() override { view().refreshList(); }

    void changeNum(int by) {
        model().changeNum(by);
        view().refreshNumctl();
    }

    void buy() {
        if (!model().selected()) return;
        // A copy, as the player may select something else before the callbacks run, and the
        // pointer would not outlast new shelves.
        const Article article = *model().selected();
        // The amount is captured together with the article, so what is ordered matches the price
        // asked, whatever the buttons do meanwhile.
        pay(*this, article.price(model().num()), [this, article, num = model().num()] {
            model().getNetData("buy_normal_goods",
                               Value::map({{"config_id", article.goods().id}, {"num", num}}),
                               [this, article](const Value& answer) { bought(article, answer["reward"_k]); });
        });
    }

    void bought(const Article& article, const Value& reward) {
        // Selects the current row again just to put the amount back to 1. It may be another row
        // than the one bought, so the flight below uses the captured article.
        model().select(model().row());
        view().refreshRight();
        flyFrom(view().cell(), article.goods());
        tellBought(reward);
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Shop", .component = "Main_putong", .hud = {"rt"}});
}

}  // namespace app::ui::shop::putong
