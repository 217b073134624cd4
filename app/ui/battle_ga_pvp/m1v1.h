#pragma once

#include <array>

#include "app/ui/battle_ga_pvp/base_vs.h"

namespace app::ui::battle_ga_pvp {

// Up to three fights side by side. In each round the attackers strike, then the defenders, and then all see
// what it has brought them; who falls makes room for the next in the queue.
class M1V1 : public BaseVS {
  public:
    explicit M1V1(BattleMPVPControl& control);
    void start() override;
    void handleLog(const Value& log) override;
    void onAnchor(const eng::SkeletonEvent& event, const RolePtr& role) override;
    void onActionEnd(const std::string& action, const RolePtr& role) override;

  private:
    using Holes = std::array<RolePtr, BATTLE_CONST::MAX_LINE_NUM>;
    struct One {  // of the present round
        RolePtr role, partner;
        Value entry;
    };
    Holes& holes(int camp) { return m_fightCampHoles[camp == BATTLE_CONST::CAMP1 ? 0 : 1]; }
    eng::Vec2 placeOf(int camp, std::size_t hole) const;
    RolePtr opposite(const RolePtr& role);
    void fillHoles(int camp);
    void enter(const RolePtr& role, std::size_t hole, float seconds, float height);
    void takeTurn(int camp);
    void partEnded();
    void showResults();
    void removeFallen();

    std::array<Holes, 2> m_fightCampHoles;
    std::vector<One> m_vsRoles;
    Team m_fallen;
    int m_vsPlayingAttackNum = 0;
    bool m_defendersStruck = false, m_falling = false;
};

}  // namespace app::ui::battle_ga_pvp
