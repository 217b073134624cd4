#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/ui/battle/view.h"
#include "app/ui/mission/wave_model.h"
#include "engine/ui/ui.h"

namespace app::ui::mission {

// The player's teams go from wave to wave: the team that wins marches on, and where one falls the next jumps
// in.
class WaveView : public battle::battleView {
  public:
    void createRoles(battle::BattleUtils::Roles& roles, std::function<void()> createEnd) override;
    void setRound(int, int) override {}

    void startGo();                             // the march to the next wave
    void turnToBattlePosition();                // the jump into the fight
    void glide(const battle::RoleModel& role);  // to where its jump leads

  protected:
    void onCreate() override;

    const WaveModel& waves() const { return static_cast<const WaveModel&>(*modelBase()); }
    int teamsFallen() const { return m_teamsFallen; }
    virtual void refreshSoldierHeadStatus();
    // Auto mode: the march begins by itself.
    bool isAuto() const { return m_auto; }
    void setAuto(bool on);
    virtual void showAuto(bool on) = 0;
    virtual bool showsGoButton() const { return !m_auto; }  // to a team that waits

  private:
    using Group = std::vector<battle::RolePtr>;
    battle::RoleAnimation* viewOf(const battle::RolePtr& role) const { return getRoleAnimation(*role); }
    static void dropFallen(Group& group);
    battle::RolePtr carriedOver(const battle::RolePtr& record);
    void addDefender(const battle::RolePtr& role);
    void turnToExplorePosition(bool jumping);
    void jump(const battle::RolePtr& role, eng::Vec2 target, float seconds);
    void substituteTeamShow();
    void startBattle();
    void moveBg(float way, float seconds);
    void updateGoButtonVisible();
    void marchSoon();

    Group m_attackers, m_defenders;
    battle::RolePtr m_waveLeader;
    std::map<std::string, eng::Vec2, std::less<>> m_targets;  // of fighters that jump
    std::function<void()> m_start;
    std::vector<float> m_walked;  // by each layer of the land
    int m_wavesBeaten = 0, m_teamsFallen = 0;
    bool m_waiting = false, m_auto = false;
};

}  // namespace app::ui::mission
