#pragma once

#include <map>
#include <string>

#include "app/rules/battle/rally_queue.h"
#include "app/services/data_base.h"
#include "app/vo/rally.h"

namespace app::ui::battle_ga_pvp {

// A rally's battle as the server tells it: the line-up with which the screen opens, then round after round.
class BattleMPVPModel : public dataBase {
  public:
    const Rally& rally() const { return m_rally; }

    // By camp: the fighters, the leader first, and the player who leads them; none at a target without owner.
    const Value& getBattleRoles(int camp) const { return m_teamLog[sideOf(camp)]; }
    const Value& getBattleLeaderInfo(int camp) const { return m_leaderInfo[sideOf(camp)]; }
    const Value& getFatigue() const { return m_teamLog["fatigue"_k]; }
    const Value& getMineFightTeam() const { return m_mineTeams; }
    int getMyCamp() const;  // that of the player who watches

    int getCurStage() const { return m_curStage; }
    void setCurStage(int stage) { m_curStage = stage; }
    int getS1WinCamp() const { return m_s1WinCamp; }

    struct Round {
        Value log;  // none: the round only tells the result
        int win = rules::NO_RESULT;
    };
    void cacheSyncLog(const Value& message);
    const Round* getNextLog();  // null until the next one has come

    // 0: the attackers have won, 1: the defenders.
    void setBattleWinTag(int tag) { m_battleWinTag = tag; }
    bool hasBattleResult() const { return m_battleWinTag == 0 || m_battleWinTag == 1; }
    int getBattleResult() const;  // as the watching player sees it: 0 is a victory

  private:
    void onCreate() override;
    void onEnter() override;
    static Key sideOf(int camp);

    Rally m_rally;
    Value m_teamLog, m_leaderInfo, m_mineTeams;
    std::map<std::int64_t, Round> m_battleLogs;
    std::int64_t m_curLogId = 0;  // the last round played
    int m_curStage = 1, m_s1WinCamp = 0, m_battleWinTag = rules::NO_RESULT;
};

}  // namespace app::ui::battle_ga_pvp
