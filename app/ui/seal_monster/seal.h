#pragma once

#include <string>

#include "app/config_utils/table.h"
#include "app/game_context.h"

namespace app::ui::seal_monster {

// A monster on one of the five places. It travels to its pop-up as parameters.
struct Seal {
    std::string sealId;  // "" for an empty place
    int sealIndex = 0;   // the place, from 1
    Row config;          // its row of "seal"
    Row enemyShowCfg;    // how its leader looks

    static Seal of(const Value& id, int place);
    static Seal read(const Value& params) { return of(params["sealId"_k], params.integer("sealIndex"_k)); }
    Value params() const { return Value::map({{"sealId", sealId}, {"sealIndex", sealIndex}}); }

    bool isBoss() const { return config["type"_k].integer() == 2; }
};

}  // namespace app::ui::seal_monster
