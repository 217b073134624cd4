#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/vo/rally.h"

namespace app {

// The running rallies, in the server's order. Where the list turns out not to be the server's any more, it is
// asked for anew.
class GaData {
  public:
    void syncList(const Value& rallies);
    bool addToGaList(const Rally& rally);
    // Changes the fields that the record has. None for half a rally that nobody knows.
    const Rally* updateGa(const Value& record);
    bool removeFromGaList(const std::string& ga_id);
    void syncSuggestCountry(const std::string& ga_id, const Value& flags);

    const std::vector<Rally>& getGaList() const { return ga_info_list; }
    const Rally* getGaInfoById(const std::string& ga_id) const;             // none once it is over
    const Rally* getBattleIdOfBuilding(const std::string& templeId) const;  // the one that fights for it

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
    std::vector<Rally> ga_info_list;
};

}  // namespace app
