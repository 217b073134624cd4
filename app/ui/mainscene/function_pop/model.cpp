/*
 * Reads the menu's parameters and turns the record of its building into the few facts that the
 * choice of buttons needs.
 */
#include "app/ui/mainscene/function_pop/model.h"

#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/tech_data.h"

namespace app::ui::mainscene::function_pop {

eng::Vec2 Model::place() const {
    return {static_cast<float>(params().num("x"_k)), static_cast<float>(params().num("y"_k))};
}

// Built anew from the game data on each call, so callers see the present state. Research counts
// only while its end lies ahead in server time.
Building Model::building() const {
    const Value& record = game_data->getBuildingDataBybId(id());
    const int kind = record.integer("config_id"_k);
    const TechData& research = *game_data->player->techData;
    return {.kind = kind,
            .level = static_cast<int>(record.integer("level"_k)),
            .upgrading = record.integer("lefttime"_k) > 0,
            .researching = kind == buildings::KIND_SCIENCE && research.hasUpgradingTech() &&
                           research.getUpgradingTechInfo().endtime > game_data->getServerTime()};
}

// Reads both values before erasing them, so a second call finds no callback and no task.
Model::Pointer Model::takePointer() {
    Pointer pointer{params()["callback"_k], static_cast<int>(params().integer("task_id"_k))};
    m_params.erase("callback"_k);
    m_params.erase("task_id"_k);
    return pointer;
}

}  // namespace app::ui::mainscene::function_pop
