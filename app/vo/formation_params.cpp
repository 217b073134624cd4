/*
 * Carries a request for a team between screens: params() packs it into a plain record and read()
 * builds it again on the other side. The target of the request and the rally to join travel
 * separately, so both survive the trip.
 */
#include "app/vo/formation_params.h"

#include "app/utils/log.h"

namespace app {

FormationParams::FormationParams(int team_event, std::string team_action, Value aim_id)
    : team_event(team_event),
      team_action(std::move(team_action)),
      aim_info(Value::map({{"aim_id", std::move(aim_id)}, {"aim_type", team_event}})) {
    log::dump("te", team_event);
    // The parameter of the same name has been moved from by now; only the member has the text.
    log::dump("ta", this->team_action);
    log::dump("ai", aim_info["aim_id"_k]);
}

FormationParams FormationParams::read(const Value& params) {
    FormationParams request(params.integer("team_event"_k, ui_const::TEAM_EVENT::PVE_MISSION),
                            params.text("team_action"_k), params["aim_id"_k]);
    // Must come before ga_info is set: setAimSubId writes to the target in use, which from then on
    // would be the rally's.
    if (params.has("sub_id"_k)) request.setAimSubId(params["sub_id"_k]);
    request.ga_info = Rally::read(params["ga_info"_k]);
    request.from_view = params.text("from_view"_k);
    if (params.has("extra"_k)) request.extra = params["extra"_k];
    return request;
}

Value FormationParams::params() const {
    // Takes the request's own target, even when a rally's is in use; that one goes along inside
    // ga_info.
    Value params = Value::map({{"team_event", team_event},
                               {"team_action", team_action},
                               {"aim_id", aim_info["aim_id"_k]},
                               {"ga_info", ga_info.record},
                               {"from_view", from_view},
                               {"extra", extra}});
    if (aim_info.has("sub_id"_k)) params.set("sub_id"_k, aim_info["sub_id"_k]);
    return params;
}

void FormationParams::setTeamEvent(int event) {
    team_event = event;
    // The event is stored twice, here and in team_event, and both have to change together.
    aim_info.set("aim_type"_k, event);
}

}  // namespace app
