/*
 * Reads the server's report into one Team for each number the player may use. Slots, leaders and
 * states come as separate lists with a common index, which TeamInfo::read joins.
 */
#include "app/vo/team.h"

#include <algorithm>

#include "app/utils/ui_const.h"

namespace app {

namespace {

// Screens tell only the first kinds of work apart.
int shownStatus(int status) {
    using namespace ui_const::TEAM_STATUS;
    switch (status) {
        case MINE_DEFEND:
            return GUARD;
        case BUILD_GUILD_RES:
            return BUILD_FLAG;
        case PICK_GUILD_RES:
        case PICK_RUNE:
            return PICK;
        case GA_JOIN:
        case GA_HEJI:
            return GA;
        default:
            return status;
    }
}

// A slot holds a character's id, its record, or 0.
std::string cardId(const Value& slot) {
    std::string id = slot.isMap() ? slot.text("id"_k) : slot.text();
    // The id 0 becomes "", the mark of a free slot.
    return id == "0" ? "" : id;
}

std::vector<std::string> readQueue(const Value& slots) {
    std::vector<std::string> queue;
    for (const Value& slot : slots.items()) queue.push_back(cardId(slot));
    // Free and closed slots alone make no team: "", "-1", "" gives an empty queue, and exists()
    // goes by that.
    bool anybody = std::any_of(queue.begin(), queue.end(),
                               [](const std::string& id) { return !id.empty() && id != Team::CLOSED_SLOT; });
    return anybody ? queue : std::vector<std::string>();
}

}  // namespace

std::string Team::cpt() const {
    // The leader counts from 1, so 2 means queue[1]. The check also covers 0 and a team without
    // slots.
    return leader >= 1 && leader <= static_cast<int>(queue.size()) ? queue[leader - 1] : "";
}

TeamInfo TeamInfo::read(const Value& info) {
    TeamInfo result;
    constexpr std::int64_t MOST = 100;  // no design comes near it; a damaged number would hold up the frame
    result.maxnum = std::clamp<std::int64_t>(info.integer("maxnum"_k), 0, MOST);
    // Goes by maxnum and not by the lists, so that team n is at teams[n - 1] even where no team
    // exists.
    for (int at = 0; at < result.maxnum; ++at) {
        const Value& state = info["queue_st"_k][at];
        Team team;
        team.index = at + 1;
        team.queue = readQueue(info["queue"_k][at]);
        team.leader = info["queue_li"_k][at].integer();
        team._status = state.integer("status"_k);
        // PICK_RUNE, for example, shows as PICK, while _status keeps the difference. A number
        // without a team keeps the status as sent.
        team.status = team.exists() ? shownStatus(team._status) : team._status;
        team.event_info = state["event_info"_k];
        result.teams.push_back(std::move(team));
    }
    return result;
}

std::vector<Team> TeamInfo::existing() const {
    std::vector<Team> result;
    std::copy_if(teams.begin(), teams.end(), std::back_inserter(result),
                 [](const Team& team) { return team.exists(); });
    return result;
}

}  // namespace app
