#pragma once

#include "app/ui/battle_ga_pvp/base_vs.h"

namespace app::ui::battle_ga_pvp {

// The winner of the duel holds the middle behind its shield, and the other camp's members come one at a time.
// First the attack is seen, then what the round has brought both.
class MV1 : public BaseVS {
  public:
    MV1(BattleMPVPControl& control, RolePtr leader);
    void start() override;
    void handleLog(const Value& log) override;
    void onAnchor(const eng::SkeletonEvent& event, const RolePtr& role) override;
    void onActionEnd(const std::string& action, const RolePtr& role) override;

  private:
    int camp() const { return -m_leader->camp; }  // of the members
    void leap();
    void partEnded();  // of the attack: its action, or a bullet
    void fall();
    void fallen();

    RolePtr m_leader, m_attacker;
    int m_playing = 0;  // parts of the attack that are still to be seen
};

}  // namespace app::ui::battle_ga_pvp
