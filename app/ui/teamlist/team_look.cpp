/*
 * Turns server records and a team's state into plain values that a row can show without knowing
 * the rules behind them. Target::read picks the pair of times that counts, and TeamLook::of joins
 * it with the team's event to choose place, picture, aim and the screen to go to. Bird::read does
 * the same for scouts in a single step. Fields left empty or zero mean that the row has nothing to
 * show there.
 */
#include "app/ui/teamlist/team_look.h"

#include "app/config_utils/config_tables.h"
#include "app/config_utils/row_names.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"

namespace app::ui::teamlist {

namespace {

using namespace ui_const;

const char* const MAP = "mine";
const char* const ALLIANCE_HALL = "alliance.main_scene";

// Events without a picture of their own give an empty string.
std::string resourceIcon(std::int64_t event) {
    switch (event) {
        case TEAM_EVENT::GA_FOOD:
            return res_utils::getImage("mine_icon_xianguo");
        case TEAM_EVENT::GA_WOOD:
            return res_utils::getImage("mine_icon_lingmu");
        case TEAM_EVENT::GA_ORE:
            return res_utils::getImage("mine_icon_xuanyu");
        case TEAM_EVENT::GA_COIN:
            return res_utils::getImage("mine_icon_jinglu");
        case TEAM_EVENT::GA_CRYSTAL:
            return res_utils::getImage("mine_icon_shuijing");
        case TEAM_EVENT::TEMPLE_MONSTER:
            return res_utils::getIcon(getTableConfig("temple_runes")["101"]["icon"_k].text());
        default:
            return "";
    }
}

// The work for the alliance's own mine is done in its hall.
void moveToHall(TeamLook& look) {
    // Replaces what was set for the world map; the block is cleared so that no map position goes
    // along to the hall.
    look.place = _("team_xianmendadian");
    look.goTo = ALLIANCE_HALL;
    look.block.clear();
}

}  // namespace

Target Target::read(const Value& record) {
    Target target{.rally = Rally::read(record),
                  .start = record.integer("start_time"_k),
                  .finish = record.integer("finish_time"_k)};
    // A mine of the alliance is built first and dug then.
    const bool builds = record.integer("building_finish_time"_k) != 0;
    // A building time other than zero wins even if a mining time is there: building 500 and mining
    // 900 give 500 as the finish. With building at 0 the mining pair is used, and with neither
    // field the general start and finish stay.
    if (builds || record.has("mining_finish_time"_k)) {
        target.start = record.integer(builds ? "building_start_time"_k : "mining_start_time"_k);
        target.finish = record.integer(builds ? "building_finish_time"_k : "mining_finish_time"_k);
    }
    return target;
}

TeamLook TeamLook::of(const Team& team, const Target& target) {
    const Value& event = team.event_info;
    const std::string block = event.text("map_id"_k);
    // The status text gets an empty argument here; for a rally the row's countdown then writes the
    // text with the time.
    TeamLook look{.doing = _("team_list_status" + std::to_string(team.status), {""}),
                  .icon = resourceIcon(event.integer("event_type"_k)),
                  .block = block};
    // An idle team leaves early, so place and goTo stay empty and the row hides its way there.
    if (team.status == TEAM_STATUS::IDLE) {
        look.icon = "ui://TeamList/teamlist_zzz";
        return look;
    }
    look.place = getAreaName(event.integer("district_id"_k), block);
    if (!block.empty()) look.goTo = MAP;

    // An enemy with a face stands on no block: its name is the place, too.
    auto aimAt = [&](const Value& aim) {
        look.aim = game_data->gaData->getGaAimShowInfo(aim);
        if (!look.aim->character_id.empty()) look.place = look.aim->name;
    };
    auto aimAtBlock = [&] {
        // Without a block there is no id to look up, and the look keeps its icon.
        if (!block.empty()) aimAt(Value::map({{"aim_id", block}}));
    };
    switch (team.status) {
        case TEAM_STATUS::FIGHT:
        case TEAM_STATUS::GA:
            // Without a rally id there is no aim to show, so the area name and the event's icon
            // remain.
            if (target.rally.ga_id.empty()) break;
            aimAt(target.rally.aim_info);
            // Fights show the same aim, but only a team in the GA status gets a countdown.
            if (team.status == TEAM_STATUS::GA) look.rallyEnds = target.rally.end_time;
            break;
        case TEAM_STATUS::GUARD:
            aimAtBlock();
            break;
        case TEAM_STATUS::PICK:
            look.start = target.start;
            look.finish = target.finish;
            // The coarse status covers all gathering; _status singles out the alliance's own mine.
            if (team._status == TEAM_STATUS::PICK_GUILD_RES) moveToHall(look);
            break;
        case TEAM_STATUS::BUILD_FLAG:
            if (team._status != TEAM_STATUS::BUILD_GUILD_RES) {
                aimAtBlock();
                break;
            }
            look.doing = _("team_list_status7");
            moveToHall(look);
            break;
    }
    return look;
}

// --- birds

Bird Bird::read(const Value& record) {
    const std::string target = record.text("target_id"_k);
    Bird bird{.id = static_cast<int>(record.integer("id"_k)),
              .status = static_cast<int>(record.integer("status"_k)),
              .place = getAreaName(record.integer("district_id"_k), target),
              .back = record.integer("complete_time"_k)};
    // The target id is tried as a temple first; only when the table has no such row does the type
    // decide.
    if (Row temple = getTableConfig("temple")[target])
        bird.aim = temple["name"_k].text();
    else if (record.text("type"_k) == "1")
        bird.aim = _("team_aim_type_flag");
    else
        bird.aim = "灵鸟探路中";
    return bird;
}

}  // namespace app::ui::teamlist
