#pragma once

#include "app/frame/control_base.h"
#include "app/rules/battle/rally_queue.h"
#include "app/ui/battle_ga_pvp/view.h"

namespace app::ui::battle_ga_pvp {

class BaseVS;

// Plays a rally's battle round by round, one after the other, in three stages: the leaders duel; the winner
// meets the other camp's members one at a time; what is left of both camps fights side by side.
class BattleMPVPControl : public ControlOf<BattleMPVPModel, BattleMPVPView> {
  public:
    BattleMPVPControl();
    ~BattleMPVPControl() override;

    // --- for the stages
    void getLogOnce();  // the round has been shown: the next one may come
    Team& campTeam(int camp) { return camp == BATTLE_CONST::CAMP1 ? m_attackers : m_defenders; }
    void takeRoleToFight(const Team& roles, int camp);      // they leave their queue, which closes up
    void sbtNullPos(int camp, std::function<void()> then);  // the queue closes up first
    void addDeadBenchs(const Team& benchs, int camp);       // back to the end of the queue
    void roleDefeated(const rules::RoleModel& loser, const RolePtr& by);  // for the ranking

    // --- from the figures
    void handleRoleAnimationEvent(const RolePtr& role, const eng::SkeletonEvent& event) const;
    void handleRoleAnimationComplete(const RolePtr& role, const std::string& action) const;

  private:
    void onCreate() override;
    void onEnter() override;

    void createCamps();
    void tick();
    bool checkBattleEnd();
    void playLog(const Value& log);
    void changeStage(int stage, int winCamp);
    void startStage(int stage);
    void section1BattleEnd(int winCamp);
    void section2BattleEnd(int winCamp);
    void startLVL();
    void startMV1();
    void start1V1();
    void showRank();
    void watchAnew();
    rules::RallyQueue& queue(int camp) { return camp == BATTLE_CONST::CAMP1 ? *m_queue1 : *m_queue2; }

    Team m_attackers, m_defenders;  // the leader first, then as they queue
    std::optional<rules::RallyQueue> m_queue1, m_queue2;
    int m_s1WinCamp = BATTLE_CONST::CAMP1;
    std::unique_ptr<BaseVS> m_skillObj;
    bool m_locked = false;  // a round is being shown, or a stage prepared
    bool m_over = false;
    std::map<std::string, BattleMPVPView::Score> m_scores;  // by player
};

}  // namespace app::ui::battle_ga_pvp
