/*
 * Fills the three pages of the upgrade window from the model. onCreate() looks up the widgets once
 * and installs row renderers that index into m_changes and m_unmet, so refresh() has to fill those
 * vectors before the lists draw. Clicks are only posted as messages; nothing is bought or raised
 * here.
 */
#include "app/ui/build_lvup/view.h"

#include "app/ui/cost_label.h"
#include "app/ui/cost_row.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/buildings.h"

namespace app::ui::build_lvup {

using namespace eng;

namespace {

// Of the layout's controller "c1", which serves technologies, too.
constexpr int PAGE_COSTS = 3, PAGE_CONDITIONS = 4, PAGE_WORKING = 5;

// Holds the widgets of one effect row, so that the renderer need not look them up by name at each
// drawing.
struct BonusRow {
    explicit BonusRow(Component& row)
        : name(row.get<Text>("title")),
          value(row.get<Text>("lb_value")),
          divider(row.get<Widget>("sp_line")) {}
    Ref<Text> name, value;
    Ref<Widget> divider;
};

}  // namespace

void View::onCreate() {
    addGrayBg();
    m_level = get<Text>("lb_level");
    m_nextLevel = get<Text>("lb_next_level");
    m_effects = get<List>("list_effect");
    m_costs = get<List>("list_cost");
    m_conditions = get<List>("list_condition");
    m_conditionCosts = get<List>("list_condition_cost");
    m_atOnce = get<Component>("btn_now");
    m_upgrade = get<Component>("btn_lvup");
    m_progress = get<ProgressBar>("prog_working");

    postOnClick("btn_info", "show_lvinfo"_k);
    postOnClick(m_atOnce, "upgrade1"_k);
    postOnClick(m_upgrade, "upgrade2"_k);
    m_effects->onRender<BonusRow>([this](int index, BonusRow& row) {
        const BonusChange& change = m_changes[index];
        row.name->setText(change.name);
        row.value->setText(change.value);
        // The last row has no divider: with 3 changes, index 2 gives 3 < 3 and hides it.
        row.divider->setVisible(index + 1 < static_cast<int>(m_changes.size()));
    });
    m_conditions->onRender([this](int index, Component& row) {
        // A copy, because the click handler below outlives this call while refresh() replaces
        // m_unmet.
        const config::BuildGate gate = m_unmet[index];
        // Null when the table has no such level; the title then goes without a name.
        const config::BuildLv* needed = buildings::level(gate.kind, gate.level);
        row.setIcon(buildings::thumbnail(gate.kind));
        row.setTitle((needed ? needed->name : "") + _("alliance_science_lv") + std::to_string(gate.level));
        row.get<Widget>("btn_goto")->onClick([this, gate] {
            post("goto"_k, Value::list({gate.kind, gate.level}));
        });
    });
}

void View::refresh() {
    // Without a row for the current and the next level there is nothing to compare, and showHead()
    // dereferences both.
    if (!model().now() || !model().next()) return;
    showHead();
    m_unmet = model().unmetGates();
    // Running work comes before the conditions, so a building already under way shows its progress
    // even if a gate is unmet.
    if (model().upgrading()) {
        u_view->controller("c1").select(PAGE_WORKING);
        showProgress();
    } else if (m_unmet.empty()) {
        u_view->controller("c1").select(PAGE_COSTS);
        showCostRows(*m_costs, model().now()->need_item);
        showPrices();
    } else {
        u_view->controller("c1").select(PAGE_CONDITIONS);
        m_conditions->setCount([this] { return std::ssize(m_unmet); });
        showCostRows(*m_conditionCosts, model().now()->need_item);
    }
}

void View::showProgress() { m_progress->setValue(model().progress()); }

void View::showHead() {
    // At level 4 the title and m_nextLevel say 5, and m_level says 4.
    const int level = model().level();
    setPopInfoWindow(*u_view, richText("build_update_to", {model().now()->name, level + 1}),
                     [this] { post(MSG_CLOSE); });
    get<Picture>("icon")->setUrl(buildings::thumbnail(model().kind()));
    m_level->setText(_("common_level2") + std::to_string(level));
    m_nextLevel->setText(level + 1);
    m_changes = bonusChanges(*model().now(), *model().next());
    m_effects->setCount([this] { return std::ssize(m_changes); });
}

// The two buttons stand for two ways to pay: crystal for finishing at once, time for the ordinary
// upgrade.
void View::showPrices() {
    const rules::Goods crystal = rules::crystal(model().instantPrice());
    updateCostPrefab(*m_atOnce, crystal);
    updateCostPrefab(*m_upgrade,
                     {.num = time_util::convertSecondToString(static_cast<double>(model().nextTime()),
                                                              time_util::DurationStyle::PlainWords),
                      .icon = "ui://Common/common_sp_shalou"});
}

}  // namespace app::ui::build_lvup
