// The ten areas of the world. The player may move the home to another one, for an item or for crystal.
#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/rules/text_util.h"
#include "app/services/data_base.h"
#include "app/ui/game_tips.h"
#include "app/ui/goods_cell.h"
#include "app/utils/event_mgr.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/ui/ui.h"

namespace app::ui::mine::selectarea {

namespace {

// Areas are counted from 1 to 10, in the loops, in the messages and in the names of the buttons,
// "btn_area_1" to "btn_area_10".
constexpr int AREAS = 10, MOVING_ITEM = 2907;

std::string areaName(int area) { return getTableConfig("area")[area]["name"_k].text(); }

class Model : public dataBase {
  public:
    int myArea() const { return data().integer("area"_k); }
    // True only for areas that the server listed in "area_to_go"; an empty list leaves none open.
    bool canReach(int area) const {
        for (const Value& id : data()["area_to_go"_k].items())
            if (id.integer() == area) return true;
        return false;
    }
    static std::int64_t items() { return game_data->player->countItemForId(MOVING_ITEM); }

    // The item, or crystal where there is none.
    static rules::Goods cost() {
        using namespace rules::GOODS_TYPE;
        // An item in stock goes before crystal, and one is enough for a move, whatever the
        // distance.
        if (items() > 0) return {TYPE_ITEM, MOVING_ITEM, 1};
        // Without an item the move costs what the shop asks for one, so the price follows the
        // shop's table.
        const Value& price = getTableConfig("normal_shop")[std::to_string(MOVING_ITEM)]["price"_k];
        return rules::crystal(price.integer());
    }

  private:
    void onCreate() override { getData("get_area_to_go"); }
};

class View : public PopOf<Model> {
  public:
    void showAreas() {
        for (int area = 1; area <= AREAS; ++area) {
            auto button = areaButton(area);
            // Asked separately: an area can be the player's own and reachable too, and then
            // carries both marks.
            const bool mine = area == model().myArea(), open = model().canReach(area);
            button->controller("button").select(mine ? 3 : 0);
            button->get<eng::Widget>("icon_my_area")->setVisible(mine);
            button->get<eng::Widget>("icon_my_guild_area")->setVisible(open);
            button->get<eng::Text>("n2/title")->setText(util::stringToVertical(areaName(area)));
            // The opposite of the icon above: one of the two shows on each area.
            button->get<eng::Widget>("n2/n11")->setVisible(!open);
        }
    }

    // The question is a second page of the same window: page 0 of "status" holds the areas, page 1
    // this. The texts are filled in again for each chosen area.
    void showMoveConfirm(int area) {
        u_view->controller("status").select(1);
        showPrice();
        // Shows the moving item even when crystal will be paid; the real price is put in by
        // showPrice.
        createMaterial({rules::GOODS_TYPE::TYPE_ITEM, MOVING_ITEM, 1},
                       *m_confirm->get<eng::Component>("com_material"), {.hideName = true, .hideNum = true});
        auto tips = m_confirm->get<eng::Text>("lbl_move_tips");
        tips->setVar("start", areaName(model().myArea()));
        tips->setVar("end", areaName(area));
        m_confirm->get<eng::Widget>("btn_move")->onClick([this, area] { post("move"_k, area); });
    }

    // With two items in stock it shows a price of 1 and a stock of 2; with none, the crystal price
    // and 0. It can run while the question is hidden, because m_confirm is set from onCreate on.
    void showPrice() {
        const rules::Goods cost = Model::cost();
        m_confirm->get<eng::Picture>("loader_cost")->setUrl(res_utils::getIcon(getItemCfg(cost).icon));
        m_confirm->get<eng::Text>("lbl_cost")->setVar("price", std::to_string(cost.count));
        m_confirm->get<eng::Text>("lbl_num_have")->setVar("num", std::to_string(Model::items()));
    }

  private:
    void onCreate() override {
        addGrayBg();
        postOnClick("btn_close", MSG_CLOSE);
        m_confirm = get<eng::Component>("com_move_confirm");
        auto back = m_confirm->get<eng::Widget>("btn_close");
        // Leads back to the areas and leaves the window open, unlike the button of the same name
        // on the window itself.
        back->onClick([this] { u_view->controller("status").select(0); });
        back->setCommand(eng::Command::Leave);
        // The taps are set once here, so showAreas can be repeated without touching them.
        for (int area = 1; area <= AREAS; ++area)
            areaButton(area)->onClick([this, area] { post("choose"_k, area); });
        showAreas();
    }

    eng::Ref<eng::Component> areaButton(int area) const {
        return get<eng::Component>("btn_area_" + std::to_string(area));
    }

    eng::Ref<eng::Component> m_confirm;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("choose"_k, [this](const Value& area) { choose(area.integer()); });
        on("move"_k, [this](const Value& area) { move(area.integer()); });
        // Gaining or spending the item changes the stock and may switch the price between item and
        // crystal.
        on(UI_EVENT::GOODS_CHANGED, [this] { view().showPrice(); });
    }

    // The home area has nothing to move to, so it only gets a message and the areas are drawn
    // again.
    void choose(int area) {
        if (area != model().myArea()) return view().showMoveConfirm(area);
        addMoveTips("当前链接区域与目标区域相同，不可迁移。");
        view().showAreas();
    }

    void move(int area) {
        // Counts again at the tap instead of relying on the price on screen. With an item the move
        // starts at once, since the player has already confirmed it; crystal needs a second yes.
        if (Model::items() > 0) return changeArea(area);
        const rules::Goods cost = Model::cost();
        openGameTips(
            {.content = richText("common_alert_cost2", {std::to_string(cost.count), getItemCfg(cost).name}),
             .callback =
                 [this, area, alive = life().alive()](bool confirmed) {
                     // The question can outlast this window, so the move is only made while the
                     // window still lives.
                     if (confirmed && alive) changeArea(area);
                 },
             .cost = cost});
    }

    // The window stays until the answer to the request comes, and closes then.
    void changeArea(int area) {
        model().getNetData("change_area", Value::map({{"area", area}}),
                           [this](const Value&) { closeView(); });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Mine", .component = "mine_select_area", .transfer = true});
}

}  // namespace app::ui::mine::selectarea
