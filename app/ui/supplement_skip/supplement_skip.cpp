// Where an item comes from, with the way there.
#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/go_to.h"
#include "app/ui/goods_cell.h"
#include "app/ui/supplement_skip/sources.h"
#include "app/ui/ui_elements.h"
#include "app/utils/event_mgr.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"
#include "app/vo/game_data.h"
#include "app/vo/missing_goods.h"
#include "app/vo/player.h"
#include "engine/ui/ui.h"

namespace app::ui::supplement_skip {

namespace {

using rules::GOODS_TYPE::TYPE_ITEM;
using Kind = Source::Kind;

// Keeps two goals: `m_wanted`, what the pop was opened for, and `m_target`, what it shows now.
// They differ while the player gathers the parts of the wanted item.
class Model : public dataBase {
  public:
    // Its count is what the player needs; 0 for no goal.
    const rules::Goods& target() const { return m_target; }
    std::int64_t owned() const { return game_data->player->countItemForId(m_target.id); }
    const std::vector<Source>& itemSourceList() const { return m_sources; }

    void refresh() {
        // Ends the search for parts once there are enough. If a drawing takes 30 chips, the target
        // stays on the chips at 29 and returns to the drawing at 30. This comes before the lookup
        // below, so that the sources belong to the new target.
        if (m_target != m_wanted && owned() >= m_target.count) m_target = m_wanted;
        const auto* item = config_tables->find<config::Item>(m_target.key());
        // An item without a config gets an empty list, which the view shows as its empty text.
        m_sources = item ? sourcesOf(*item) : std::vector<Source>();
    }
    // Until there are enough of these, of which the wanted one is made.
    void lookFor(const rules::Goods& parts) {
        m_target = parts;
        refresh();
    }

  private:
    void onEnter() override {
        // Equal goals mean that no parts are being looked for, so `refresh` leaves the target
        // alone.
        m_target = m_wanted = {TYPE_ITEM, params().integer("itemid"_k), params().integer("needNum"_k)};
        refresh();
    }

    rules::Goods m_target, m_wanted;
    std::vector<Source> m_sources;
};

// Draws what the model holds and changes none of it. A tap on a row posts "act" with that row's
// source, and the control decides what follows.
class View : public PopOf<Model> {
  public:
    void refresh() {
        const GoodsInfo item = getItemCfg(model().target());
        createMaterial(model().target(), *get<eng::Component>("matView"),
                       {.hideName = true, .hideNum = true});
        get<eng::Text>("lbname")->setText(item.name);
        get<eng::Text>("lbdesc")->setText(item.story);
        const auto needed = static_cast<double>(model().target().count);
        // A need of 0 selects the page without a goal. The bar is filled in either case.
        u_view->controller("c1").select(needed > 0 ? "goal" : "free");
        auto bar = get<eng::ProgressBar>("loader_progress");
        bar->setMax(needed);
        bar->setValue(static_cast<double>(model().owned()));
        bar->setTitle(util::shortNumberCombat(model().owned()) + "/" + util::shortNumberCombat(needed));
        m_list->setCount([this] { return std::ssize(model().itemSourceList()); });
        get<eng::Widget>("lb_empty")->setVisible(model().itemSourceList().empty());
    }

  private:
    void onCreate() override {
        window("");
        m_list = get<eng::List>("list_materials");
        m_list->onRender([this](int index, eng::Component& row) { showSource(index, row); });
    }

    void showSource(int index, eng::Component& row) {
        const Source& source = model().itemSourceList()[index];
        // The number of the `Kind` is the page's index in the row's layout.
        row.controller("c1").select(static_cast<int>(source.actionType));
        // `skip` is set just for sources that lead to another view; combining and boxes leave it
        // null and are described by their item.
        if (source.skip)
            showText(row, source.skip->title, source.skip->des);
        else
            showItem(source, row);
        // Rows for items get an empty icon, so that one set earlier for a link doesn't remain.
        row.setIcon(source.skip ? res_utils::getIcon(source.skip->icon) : "");
        // The handler holds a copy, as a refresh of the model replaces the list that `source`
        // refers to.
        row.get<eng::Widget>("btn_use")->onClick(
            [this, source] { post("act"_k, Value::object(std::make_shared<Source>(source))); });
    }

    static void showText(eng::Component& row, const std::string& title, const std::string& story) {
        row.setTitle(title);
        row.get<eng::Text>("desc")->setText(story);
    }

    static void showItem(const Source& source, eng::Component& row) {
        const GoodsInfo item = getItemCfg(source.item);
        showText(row, item.name, item.story);
        const bool combines = source.actionType == Kind::Combine;
        createMaterial(source.item, *row.get<eng::Component>("comMaterial"),
                       {.hideName = true, .hideNum = true});
        const std::string owned = util::shortNumberCombat(game_data->player->countItemForId(source.item.id));
        // Combining shows owned and needed, such as 12/30. For a box there is just the owned
        // number, because its `count` is that number and no goal.
        row.get<eng::Text>("lbNum")->setText(_("backpack_t1") + owned +
                                             (combines ? "/" + std::to_string(source.item.count) : ""));
        // The button says whether a tap will combine or look for the chips. `Control::combine`
        // makes the same `canPay` check again when it is tapped.
        if (combines)
            row.get<eng::Component>("btn_use")->setTitle(
                _(canPay({source.item}) ? "supplement_combine" : "equip_draw_chip_source"));
    }

    eng::Ref<eng::List> m_list;
};

// Carries out the tapped source and redraws after the server's reply or a change of goods. Looking
// for chips needs no request: it just gives the model another target.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(MSG_CLOSE, [this] {
            // The callback comes from the model's parameters, so it is called before the view
            // closes.
            model().params()["callback"_k]();
            closeView();
        });
        on("act"_k, [this](const Value& source) { act(*source.object<Source>()); });
        // Goods gained elsewhere arrive here too. This is also how the pop returns from the chips
        // to the drawing, through `Model::refresh`.
        on(UI_EVENT::GOODS_CHANGED, &Control::refresh);
    }
    void onEnter() override { view().refresh(); }

    void act(const Source& source) {
        switch (source.actionType) {
            case Kind::Skip:
                return goTo(*source.skip);
            case Kind::Combine:
                return combine(source.item);
            case Kind::Use:
                return openBox(source);
        }
    }

    void goTo(const config::Skip& link) {
        const rules::Goods& item = model().target();
        // The view behind this link gets the current target and its count, which may be the chips
        // and not the item the pop was opened for. Other links get an empty value.
        const bool exchange = link.id == "300";  // it asks which item it is about
        ui_util::skipToView(link.id,
                            exchange ? Value::map({{"exchangeID", item.id}, {"need", item.count}}) : Value());
    }

    void combine(const rules::Goods& chips) {
        // With too few chips nothing is sent. The chips become the target, with the needed number
        // as their count, and the pop lists where to get them.
        if (!canPay({chips})) {
            model().lookFor(chips);
            return view().refresh();
        }
        model().getNetData(
            "equipment_material_combine",
            Value::map({{"num", 1}, {"src_item_id", chips.id}, {"target_item_id", model().target().id}}),
            [this](const Value&) { refresh(); });
    }

    void openBox(const Source& box) {
        model().getNetData(
            "package_item_use",
            Value::map({{"config_id", box.item.key()}, {"target", box.choice.value()}, {"num", 1}}),
            [this, name = getItemCfg(box.item).name](const Value&) {
                updateMsg(MSG_CLOSE, {}, "backpack.box");
                refresh();
                addMoveTips(_("backpack_use_item_tips_2") + " \"" + name + "\"");
            });
    }

    void refresh() {
        // The model goes first: the view reads the target and the sources that this step may
        // change.
        model().refresh();
        view().refresh();
    }
};

}  // namespace

// Joins the three classes into a screen. The layout is a component of the "Supplement" package.
Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Supplement", .component = "supplement_skip", .transfer = true, .hud = {"rt"}});
}

}  // namespace app::ui::supplement_skip
