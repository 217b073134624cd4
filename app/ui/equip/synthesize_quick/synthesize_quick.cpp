// Forging with what makes up for a missing drawing or material.
#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/rules/currencies.h"
#include "app/services/data_base.h"
#include "app/ui/cost_label.h"
#include "app/ui/equip/forge.h"
#include "app/ui/equip_info.h"
#include "app/ui/goods_cell.h"
#include "app/ui/supplement.h"
#include "app/ui/ui_elements.h"
#include "app/utils/event_mgr.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/vo/missing_goods.h"
#include "engine/ui/ui.h"

namespace app::ui::equip::synthesize_quick {

namespace {

// Colour of an owned count that falls below what the piece needs.
constexpr eng::Color SHORT{184, 72, 58};

enum class Msg { Forge = 1 };

// Opened with the `id` of a kind of equipment.
class Model : public dataBase {
  public:
    const Entry& entry() const { return m_entry; }
    // The counts held in the entry go stale when the player's goods change, so this has to run
    // before anything reads them again.
    void refresh() { updateEquipNeed(m_entry); }  // by what the player has now
    // The currency closes the list of needs, and this relies on it. back() also needs a list that
    // is not empty, so refresh() must have filled it first.
    const rules::Goods& cost() const { return m_entry.need.back().goods; }
    // The first material that falls short, or null when all are covered. The currency is passed
    // over because forge() checks it separately through canPay(). The pointer leads into
    // m_entry.need, so use it before the next refresh().
    const Need* firstShort() const {
        const auto need = std::ranges::find_if(
            m_entry.need, [](const Need& each) { return !each.currency() && !each.enough(); });
        return need == m_entry.need.end() ? nullptr : &*need;
    }

  private:
    void onEnter() override {
        // The id picks the config row, and both stand in the entry before refresh() hands it on to
        // work out the needs.
        m_entry.id = params().text("id"_k);
        m_entry.config = getTableConfig("equip")[m_entry.id];
        refresh();
    }

    Entry m_entry;
};

class View : public PopOf<Model> {
  public:
    // Reads only what the model holds, so the model has to be refreshed before this is called.
    void refresh() {
        const bool lacks = model().entry().status == ForgeStatus::GetMaterial;
        get<eng::Component>("btn_action")
            ->setTitle(_(lacks ? "equip_synthesize_action_1_0" : "equip_synthesize_quick"));
        auto list = get<eng::List>("list_need");
        list->onRender(
            [this](int index, eng::Component& row) { showNeed(model().entry().need[index], row); });
        // Leaving out the last entry keeps the currency off the rows: three materials and the
        // currency make four needs and three rows. The price stands on the button instead.
        list->setCount(std::ssize(model().entry().need) - 1);  // the last one is the currency
    }

  private:
    void onCreate() override {
        window(_("equip_synthesize_quick"));
        showEquipInfo(*get<eng::Component>("info"), model().entry().config);
        postOnClick("btn_action", Msg::Forge);
        updateCostPrefab(*get<eng::Component>("btn_action"), model().cost());
        setCurrencyGroup(*get<eng::Component>("currency"), {rules::DEW});
        refresh();
    }

    static void showNeed(const Need& need, eng::Component& row) {
        createMaterial(need.goods, *row.get<eng::Component>("cell"), {.hideName = true, .hideNum = true});
        row.get<eng::Widget>("sp_enough")->setVisible(need.enough());
        const std::string owned = std::to_string(need.owned);
        // Only the owned number is coloured: 3 owned of 5 needed gives a red 3 followed by a plain
        // "/5".
        row.setTitle((need.enough() ? eng::Markup(owned) : inColor(SHORT, owned)) + "/" +
                     std::to_string(need.goods.count));
        // What the supplement makes up for, shown only while the player's own stock falls short.
        row.get<eng::Text>("lb_added")
            ->setText(need.enough() ? "" : "+" + std::to_string(need.supplement.covered));
        // There is room for four parts. Six kinds spent show the first four, two show both, and a
        // need that is already met shows none, whatever its supplement holds.
        constexpr std::size_t shown = 4;
        auto parts = row.get<eng::List>("list_parts");
        // The renderer keeps its own copy of the spent goods, as it may run after this call has
        // returned and the needs have been worked out anew.
        parts->onRender([spent = need.supplement.spent](int index, eng::Component& part) {
            createMaterial(spent[index], *part.get<eng::Component>("cell"), {.hideName = true});
        });
        parts->setCount(
            static_cast<std::ptrdiff_t>(need.enough() ? 0 : std::min(shown, need.supplement.spent.size())));
    }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::Forge, &Control::forge);
        // The model goes first, since the view draws from its entry.
        on(UI_EVENT::GOODS_CHANGED, [this] {
            model().refresh();
            view().refresh();
        });
    }

    void forge() {
        // The currency is settled before the materials: a player who cannot pay is sent to the
        // supplement for it and nothing is requested.
        if (!canPay({model().cost()})) return openSupplement({model().cost()});
        const Need* missing = model().firstShort();
        // Both must hold to stop here. A material may be short while the status is another one,
        // and then the request goes out.
        if (model().entry().status == ForgeStatus::GetMaterial && missing)
            return openSupplementSkip(missing->goods.id);
        model().getNetData("equipment_create",
                           Value::map({{"is_fast", true}, {"config_id", model().entry().id}}),
                           [this](const Value& answer) {
                               // The screen "equip" gets the answer before this one closes,
                               // because the forging is shown there.
                               updateMsg("EquipQuick"_k, answer, "equip");
                               closeView();
                           });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Equip", .component = "equip_com_synthesize_quick", .transfer = true});
}

}  // namespace app::ui::equip::synthesize_quick
