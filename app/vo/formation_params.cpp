#include "app/vo/formation_params.h"

#include "app/utils/log.h"

namespace app {

FormationParams::FormationParams(int team_event, std::string team_action, Value aim_id)
    : team_event(team_event),
      team_action(std::move(team_action)),
      aim_info(Value::map({{"aim_id", std::move(aim_id)}, {"aim_type", team_event}})) {
    log::dump("te", team_event);
    log::dump("ta", this->team_action);
    log::dump("ai", aim_info["aim_id"_k]);
}

void FormationParams::setTeamEvent(int event) {
    team_event = event;
    aim_info.set("aim_type"_k, event);
}

std::string FormationParams::getGaInfoSuggestCnt() const {
    std::string wished = ga_info.text("suggest_cnt"_k);
    return wished.size() < 4 ? "0000" : wished;
}

}  // namespace app
