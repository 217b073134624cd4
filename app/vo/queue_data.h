#pragma once

#include <memory>
#include <vector>

#include "app/vo/team.h"

namespace app {

// The player's teams, and the scouts that explore the world map. Each report of the server replaces the teams
// and tells the HUD, the team list, the world map and the formation screen.
class QueueData {
  public:
    QueueData();

    void setPublicQueueData(const Value& info);
    void updateMainUIData();  // tells the HUD and the team list only

    // Messages carry the same object: "update_teamlist" and "Team_Status_Changed" hold
    // data.object<TeamInfo>().
    const TeamInfo& getQueueInfo() const { return *m_info; }
    std::vector<Team> getMainUIQueueList() const { return m_info->existing(); }
    int getMaxQueueNum() const { return m_info->maxnum; }
    int getDefaultSelQueueIndex() const;  // the first idle number, -1 without one
    bool hasIdleQueue() const { return getDefaultSelQueueIndex() != -1; }

    // Block id → list of {leaderCId, status} of the teams that stand on it. A block that was just left holds
    // an empty list until the next report, so that the map takes its markers away.
    const Value& getMapQueueData() const { return mapQueueCache; }
    const Value& getQueueOnMine(const Value& blockId) const { return mapQueueCache[blockId.text()]; }

    // Scouts: {id, status (0 idle, 1 exploring, 2 scouting), target_id, start_time, complete_time}. The
    // stored records.
    void setExploreQueue(const Value& scouts);
    const Value& getExploreQueue() const { return exploreQueue; }
    void updateExploreData(const Value& scout);  // replaces the one of the same id
    void completeExplore(const Value& scoutId);  // the scout is back and idle

  private:
    Value findStandingTeams() const;

    std::shared_ptr<TeamInfo> m_info;
    Value mapQueueCache = Value::map();
    Value exploreQueue = Value::list();
};

}  // namespace app
