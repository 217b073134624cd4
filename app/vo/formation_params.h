#pragma once

#include <string>

#include "app/utils/ui_const.h"
#include "app/vo/rally.h"

namespace app {

// What the player is asked to pick a team for: made by the screen that asks, which opens "formation_mul" with
// its params(). That screen answers "Team_Created" with the team's number to `from_view`.
class FormationParams {
  public:
    // `team_event` is one of TEAM_EVENT, `team_action` of TEAM_ACTION or "" for an ordinary errand; the
    // target is a block, a seal monster or none.
    explicit FormationParams(int team_event = ui_const::TEAM_EVENT::PVE_MISSION, std::string team_action = {},
                             Value aim_id = {});

    static FormationParams read(const Value& params);  // without any: the campaign's next battle
    Value params() const;

    void setTeamEvent(int event);
    int getTeamEvent() const { return team_event; }
    void setTeamAction(std::string action) { team_action = std::move(action); }
    const std::string& getTeamAction() const { return team_action; }

    // The rally to join. From now on its target is the one in use.
    void setGaInfo(const Rally& rally) { ga_info = rally; }
    const Rally& getGaInfo() const { return ga_info; }
    const Value& getAimInfo() const { return ga_info.record.isMap() ? ga_info.aim_info : aim_info; }
    void setAimId(const Value& id) { aim_info.set("aim_id"_k, id); }  // of this request, not of a rally
    const Value& getAimId() const { return getAimInfo()["aim_id"_k]; }
    void setAimSubId(const Value& id) { Value(getAimInfo()).set("sub_id"_k, id); }

    void setFromView(std::string screen) { from_view = std::move(screen); }  // hears "Team_Created"
    const std::string& getFromView() const { return from_view; }
    void setExtra(const Value& data) { extra = data; }  // goes with the creation of a rally
    const Value& getExtra() const { return extra; }

  private:
    int team_event;
    std::string team_action;
    Value aim_info;
    Rally ga_info;
    std::string from_view;
    Value extra = "";
};

}  // namespace app
