/*
 * Holds a window's own copy of the player's scouts and draws what the scout windows have in
 * common. ScoutModel requests the data when it is created and turns the records into Scout values
 * on entering. After that the copy changes only through letReturn, which the windows call from
 * their timers. showScout and selectRow keep no state and work on the row or view they are given.
 */
#include "app/ui/mine/scout/scouts.h"

#include "app/utils/res_utils.h"
#include "app/utils/time_util.h"
#include "app/vo/game_data.h"
#include "app/vo/team.h"
#include "engine/ui/ui.h"

namespace app::ui::mine::scout {

Scout Scout::read(const Value& record) {
    return {.id = static_cast<int>(record.integer("id"_k)),
            .status = static_cast<int>(record.integer("status"_k)),
            .target_id = record.text("target_id"_k),
            .start_time = record.integer("start_time"_k),
            .complete_time = record.integer("complete_time"_k)};
}

std::int64_t Scout::left() const {
    return std::max<std::int64_t>(0, complete_time - game_data->getServerTime());
}

std::string Scout::clock() const {
    return time_util::convertSecondToString(static_cast<double>(left()),
                                            time_util::DurationStyle::MinutesClock);
}

void ScoutModel::onEnter() {
    // Without this, entering a second time would list the scouts twice.
    m_scouts.clear();
    for (const Value& record : data()["explore_teams"_k].items()) m_scouts.push_back(Scout::read(record));
    letReturn();
}

bool ScoutModel::letReturn() {
    bool returned = false;
    for (Scout& scout : m_scouts) {
        // A scout due at 1300 is still busy at 1300, with its clock at 0, and becomes idle at
        // 1301.
        if (scout.status == 0 || scout.complete_time >= game_data->getServerTime()) continue;
        scout.status = 0;
        scout.target_id.clear();
        returned = true;
    }
    return returned;
}

void showScout(eng::Component& row, int index, const Scout* scout) {
    row.get<eng::Picture>("icon")->setUrl(
        res_utils::getIcon("character_explore_team_" + std::to_string(index + 1)));
    // The status is translated by scoutPicture first, as the pictures have numbers of their own.
    const std::string state = scout ? std::to_string(scoutPicture(scout->status)) : "lock";
    row.get<eng::Picture>("icon_status")->setUrl("ui://Common/common_teamlist_status_" + state);
}

void selectRow(eng::Component& view, int index) {
    constexpr float FIRST = 187, GAP = 110;
    // Moves the frame by fixed steps, so the rows in the layout have to keep this distance: row 0
    // is at 187, row 1 at 297.
    view.get<eng::Widget>("group_select_queue")->setY(FIRST + GAP * static_cast<float>(index));
}

}  // namespace app::ui::mine::scout
