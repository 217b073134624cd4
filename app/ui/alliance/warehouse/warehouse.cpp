// What the player's alliance has in store, what comes in, and what its members have spent.
#include <cmath>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/frame/view_base.h"
#include "app/rules/duration.h"
#include "app/services/data_base.h"
#include "app/ui/detail_tips.h"
#include "app/ui/portraits.h"
#include "app/ui/ui_elements.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/utils/util.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::warehouse {

namespace {

// The key is used in two ways: with "guild_" before it for the fields of the store, as in
// "guild_food", and bare for the amounts in a record of spending.
struct Resource {
    const char* key;
    int currency;
};
// Kept apart from the others because it has no maximum to show, and because it comes first among
// the panels but last among what was spent.
constexpr Resource COIN{"coin", 13};
constexpr Resource STORED[] = {{"food", 9}, {"wood", 10}, {"jade", 11}, {"reiki", 12}};

GoodsInfo infoOf(const Resource& resource) {
    return getItemCfg(rules::GOODS_TYPE::TYPE_CURRENCY, resource.currency);
}

class Model : public dataBase {
  public:
    const Value& g_data() const { return data(); }

  private:
    void onCreate() override { getData("get_guild_res"); }
};

class View : public PopOf<Model> {
  public:
    // Numbers the panels by the order of the table: coin is 1, food 2, wood 3, jade 4 and reiki 5.
    // Reordering STORED moves the resources to other panels. The records are only counted here;
    // their rows are drawn by the renderer set in onCreate().
    void refreshUI() {
        showPanel(1, COIN);
        int panel = 1;
        for (const Resource& resource : STORED) showPanel(++panel, resource);
        get<eng::List>("list_records")->setCount(std::ssize(records().items()));
    }

  private:
    const Value& records() const { return model().g_data()["guild_consume_recodes"_k]; }

    void onCreate() override {
        window(_("alliance_wareh_title"));
        auto info = get<eng::Widget>("btn_info");
        // A plain pointer is enough, since the handler belongs to the very widget that it points
        // to.
        info->onClick([info = info.get()] {
            constexpr int NOTICE = 11;
            commonDetailTips(*info,
                             {.text = eng::Markup::source(getTableConfig("notice")[NOTICE]["word"_k].text()),
                              .popupDirection = eng::UiRoot::Side::Below,
                              .offsetX_arrow = 25});
        });
        get<eng::List>("list_records")->onRender([this](int index, eng::Component& row) {
            initCell(records()[index], row);
            row.get<eng::Widget>("line")->setVisible(index + 1 < std::ssize(records().items()));
        });
    }

    // Name and icon are set in any case. The amount and the income are each written only if the
    // store has the field, so a missing one leaves its text untouched rather than showing 0.
    void showPanel(int number, const Resource& resource) {
        const Value& store = model().g_data();
        const std::string field = std::string("guild_") + resource.key;
        auto panel = get<eng::Component>("panel" + std::to_string(number));
        const GoodsInfo info = infoOf(resource);
        panel->setTitle(info.name);
        panel->setIcon(res_utils::getIcon(info.icon));
        if (store.has(field)) {
            std::string amount = util::shortNumber(store[field]);
            // Compares addresses, not contents, so the parameter must stay a reference: a copy of
            // COIN would be taken for a stored resource and given a maximum.
            if (&resource != &COIN) amount += "/" + util::shortNumber(store[field + "_max"]);
            panel->get<eng::Text>("lb_num")->setText(amount);
        }
        if (store.has(field + "_increase")) {
            // Turns the rate into an hourly one and rounds down. The small addition makes up for
            // inexact multiplication: a product that should be 30 but comes out as 29.9999999999
            // would otherwise show as 29.
            const double income = std::floor(store.num(field + "_increase") * rules::HOUR + 1e-6);
            panel->get<eng::Text>("lb_rate")->setText("+" + Value(income).text() + "/" +
                                                      _("common_time_hour2"));
        }
    }

    // Builds a row from one record: when, who did what to what, and the resources that it cost.
    // The three parts of the sentence are joined in a fixed order, names dark and larger, the
    // action lighter and smaller.
    static void initCell(const Value& record, eng::Component& row) {
        const eng::Color dark{59, 47, 36}, light{122, 99, 70};
        row.get<eng::Text>("lb_time")->setText(time_util::fmtTime(record.num("consume_time"_k)));
        row.get<eng::Text>("lb_line")->setText(inColor(dark, inSize(20, record.text("role_name"_k))) + " " +
                                               inColor(light, inSize(19, record.text("role_action"_k))) +
                                               " " +
                                               inColor(dark, inSize(20, record.text("action_object"_k))));
        updateAvatar(*row.get<eng::Component>("avatar"), record);
        // Collects only what was really spent, so the list has no zero entries: a record with 50
        // wood and 20 coin gives two items, "-50" and "-20". The pointers stay valid because they
        // point to the constants above, not to copies.
        std::vector<const Resource*> spent;
        for (const Resource& resource : STORED)
            if (record.num(resource.key) != 0) spent.push_back(&resource);
        if (record.num(COIN.key) != 0) spent.push_back(&COIN);
        auto list = row.get<eng::List>("list_spent");
        // The record and the list of pointers are captured by value, since the renderer stays with
        // the list after this function has returned.
        list->onRender([record, spent](int index, eng::Component& item) {
            const Resource& resource = *spent[index];
            item.setIcon(res_utils::getIcon(infoOf(resource).icon));
            item.setTitle("-" + record.text(resource.key));
        });
        list->setCount(std::ssize(spent));
    }
};

// Only starts the drawing: by then the view has set its renderer, and nothing on this screen sends
// a request of its own.
class Control : public ControlOf<Model, View> {
    void onEnter() override { view().refreshUI(); }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "AllianceHall", .component = "allWarehouse", .transfer = true});
}

}  // namespace app::ui::alliance::warehouse
