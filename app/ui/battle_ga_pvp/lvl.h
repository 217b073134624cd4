#pragma once

#include "app/ui/battle_ga_pvp/base_vs.h"

namespace app::ui::battle_ga_pvp {

// The leaders' duel. What they take is shown as fast as it comes; the server ends the stage.
class LVL : public BaseVS {
  public:
    using BaseVS::BaseVS;
    void start() override;
    void handleLog(const Value& log) override;

  private:
    RolePtr m_leaders[2];
};

}  // namespace app::ui::battle_ga_pvp
