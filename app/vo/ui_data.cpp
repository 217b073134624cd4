#include "app/vo/ui_data.h"

#include "app/utils/log.h"

namespace app {

namespace {

constexpr int FACETO_LEFT = 1;  // the side of the player's own fighters

}  // namespace

std::string UiData::getOneKeepLeaderId() const {
    std::string leader;
    for (const Team& team : keepQueue)
        if (!team.cpt().empty()) leader = team.cpt();
    return leader;
}

std::string UiData::getTeamLeaderIDByTeam(const Value& battleTeam) const {
    std::set<std::string> leaders;
    for (const Team& team : keepQueue) leaders.insert(team.cpt());
    leaders.erase("");

    auto leads = [&](const Value& fighter) {
        return fighter.num("side"_k) == FACETO_LEFT && leaders.contains(fighter.text("config_id"_k));
    };
    // Fighters come as a list or by their place on the field.
    for (const Value& fighter : battleTeam.items())
        if (leads(fighter)) return fighter.text("config_id"_k);
    for (const auto& [place, fighter] : battleTeam.entries())
        if (leads(fighter)) return fighter.text("config_id"_k);
    log::dump("no leader of the player's teams in", battleTeam);
    return "";
}

}  // namespace app
