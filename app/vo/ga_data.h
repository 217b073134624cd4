#pragma once

#include <optional>
#include <string>

#include "app/game_context.h"

namespace app {

// The running rallies, in the server's order. A rally: {ga_id, aim_info {aim_type: a TEAM_EVENT, aim_id,
// sub_id, owner}, members: the first is the creator, battle_id, suggest_cnt, duration_index …}. Where the
// list turns out not to be the server's any more, it is asked for anew.
class GaData {
  public:
    void syncList(const Value& rallies);
    bool addToGaList(const Value& rally);
    // Changes the fields that the record has. The stored rally; none for half a rally that nobody knows.
    const Value& updateGa(const Value& rally);
    bool removeFromGaList(const Value& ga_id);
    void syncSuggestCountry(const Value& ga_id, const Value& flags);

    const Value& getGaList() const { return ga_info_list; }
    const Value& getGaInfoById(const Value& ga_id) const;
    const Value& getBattleIdOfBuilding(const Value& templeId) const;  // the rally that fights for a temple

    // A rally without its id or its creator is of no use to anybody.
    static bool isWhole(const Value& rally) { return rally.has("ga_id"_k) && !rally["members"_k].empty(); }

    static const Value& creatorOf(const Value& rally) { return rally["members"_k][0]["usr"_k]; }
    static bool isOwn(const Value& rally);  // the player has called for it

    // How the target of a rally or garrison is shown. Names are plain text.
    struct AimShowInfo {
        std::string name = "未知目标名";
        std::string icon;
        std::string character_id;         // shown instead of the icon
        std::optional<std::string> flag;  // an alliance's, shown instead of the icon: see getFlagNode
        std::string areaName;
        std::string map_id;  // the block
    };
    AimShowInfo getGaAimShowInfo(const Value& aim) const;
    void updateSlotNameAndIcon(AimShowInfo& info, const Value& blockId) const;

  private:
    Value ga_info_list = Value::list();
};

}  // namespace app
