/*
 * Keeps the state of one research, from the server's records and the table of technologies.
 * Records go through setUpgradingTech, also before "UpdatePersonalTech" is announced, so that the
 * state is new by then.
 */
#include "app/vo/tech_data.h"

#include <utility>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/tech.h"
#include "app/frame/root_controller.h"
#include "app/utils/log.h"
#include "app/vo/game_data.h"
#include "engine/base/format.h"

namespace app {

const Research& TechData::setUpgradingTech(const Value& record) {
    log::dump("tech_data:setUpgradingTech - pti", record);
    Research& info = upgradingTechInfo;
    info.is_upgrading = record.integer("is_upgrading"_k);
    info.endtime = 0;
    if (info.is_upgrading == Research::IDLE) return info;  // the last technology stays to be shown

    info.endtime = record.integer("research_complete_time"_k);
    info.lefttime = info.endtime - game_data->getServerTime();
    const std::string known = std::exchange(info.config_id, record.text("config_id"_k));
    // A record without a level keeps the known one only for the same technology; another starts
    // from 0.
    info.level = record.integer("level"_k, info.config_id == known ? info.level : 0);
    // The row is that of the next level: config_id "101" at level 2 gives "10103".
    info.id = eng::formatText("%s%02d", {info.config_id, info.level + 1});
    if (auto* row = config_tables->find<config::PersonalTech>(info.id)) {
        info.totaltime = record.integer("totaltime"_k, row->need_time);
        info.name = row->name;
        info.icon = row->icon;
        info.sort = row->sort;
    }
    return info;
}

void TechData::setUpgradingTechAndRefreshUI(const Value& record) {
    setUpgradingTech(record);
    rootController->announce("UpdatePersonalTech"_k, record);
}

void TechData::upgradingTechCDComplete() {
    // hasUpgradingTech says no from here on, but name, icon and level stay.
    upgradingTechInfo.is_upgrading = Research::OVER;
    upgradingTechInfo.endtime = 0;
}

}  // namespace app
