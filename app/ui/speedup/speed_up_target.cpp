/*
 * Carries a countdown to the speed-up pop and back out of its parameters. The keys written by
 * params() must match those in read(). A missing sort_type is read as 1, a building, which lets a
 * building's record serve as parameters.
 */
#include "app/ui/speedup/speed_up_target.h"

#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/tech_data.h"

namespace app {

SpeedUpTarget SpeedUpTarget::runningResearch() {
    const Research& research = game_data->player->techData->getUpgradingTechInfo();
    // The left time is taken at this moment and goes below 0 if the end has already passed.
    return {.kind = Kind::Research,
            .tech_id = research.id,
            .total_time = research.totaltime,
            .left_time = research.endtime - game_data->getServerTime()};
}

SpeedUpTarget SpeedUpTarget::read(const Value& params) {
    return {.kind = static_cast<Kind>(params.integer("sort_type"_k, 1)),
            .id = params["id"_k],
            .tech_id = params.text("tech_id"_k),
            .total_time = params.integer("total_time"_k),
            .left_time = params.integer("left_time"_k)};
}

Value SpeedUpTarget::params() const {
    return Value::map({{"sort_type", static_cast<int>(kind)},
                       {"id", id},
                       {"tech_id", tech_id},
                       {"total_time", total_time},
                       {"left_time", left_time}});
}

}  // namespace app
