#pragma once

#include <memory>
#include <vector>

#include "app/frame/view_base.h"
#include "app/ui/build_lvup/bonus_change.h"
#include "app/ui/build_lvup/model.h"
#include "engine/ui/ui.h"

namespace app::ui::build_lvup {

// The next level of a building: on one page what it costs, on another what it lacks, on the third how far it
// is.
class View : public PopOf<Model> {
  public:
    void refresh();
    void showProgress();
    eng::Ref<eng::Component> upgradeButton() const { return m_upgrade; }

  private:
    void onCreate() override;
    void onEnter() override { u_view->transition("t0").play(); }

    void showHead();
    void showPrices();

    eng::Ref<eng::Text> m_level, m_nextLevel;
    eng::Ref<eng::List> m_effects, m_costs, m_conditions, m_conditionCosts;
    eng::Ref<eng::Component> m_atOnce, m_upgrade;
    eng::Ref<eng::ProgressBar> m_progress;
    std::vector<BonusChange> m_changes;
    std::vector<config::BuildGate> m_unmet;
};

}  // namespace app::ui::build_lvup
