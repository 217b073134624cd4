#pragma once

#include <set>
#include <string>
#include <vector>

#include "app/vo/team.h"

namespace app {

// What one screen or service learns and another, opened later, needs. For this run only.
class UiData {
  public:
    // The teams as last reported, to find a battle's leader.
    void setKeepQueue(std::vector<Team> teams) { keepQueue = std::move(teams); }
    const std::vector<Team>& getKeepQueue() const { return keepQueue; }
    std::string getOneKeepLeaderId() const;  // of the last team that has a leader, else ""
    // The first fighter on the player's side of a battle's team record who leads one of the teams, else "".
    std::string getTeamLeaderIDByTeam(const Value& battleTeam) const;

    // The battle whose log the player watches.
    void setWatchBattleId(std::string id) { watchBattleId = std::move(id); }
    const std::string& getWatchBattleId() const { return watchBattleId; }

    // The world-map block last opened, for sharing its position in the chat.
    struct BlockInfo {
        Value blockID;
        Value titleGID;  // the tile under the tap
    };
    void setCurrentBlockInfo(Value blockID, Value titleGID) {
        currentBlockInfo = {std::move(blockID), std::move(titleGID)};
    }
    const BlockInfo& getCurrentBlockInfo() const { return currentBlockInfo; }

    // Mail categories with mail that came since the mail box last chose one.
    void receiveNewMailCat(int category) { mailNewCatMap.insert(category); }
    void clearNewMailCat() { mailNewCatMap.clear(); }
    const std::set<int>& getNewMailCat() const { return mailNewCatMap; }

    void setTeamEvent(Value event) { formationTeamEvent = std::move(event); }
    const Value& getTeamEvent() const { return formationTeamEvent; }

  private:
    std::vector<Team> keepQueue;
    std::string watchBattleId;
    BlockInfo currentBlockInfo;
    std::set<int> mailNewCatMap;
    Value formationTeamEvent;
};

}  // namespace app
