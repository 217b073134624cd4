/*
 * Looks up in "guild_common" how fast, and up to what amount a day, building for the alliance
 * earns personal points.
 */
#include "app/config_utils/build_score.h"

#include "app/config_utils/config_tables.h"
#include "app/rules/common_rows.h"
#include "app/rules/currencies.h"
#include "app/rules/goods.h"
#include "engine/codec/json.h"

namespace app {

namespace {
constexpr int SCORE_SPEED = 18;  // row of the table "guild_common"
}

Value allianceList(int row) {
    // The brackets are added before parsing, so that "[1,2,3],[4,5,6]" becomes one list of two.
    // Text that doesn't parse gives an empty list.
    const auto list = eng::parseJson("[" + getTableConfig("guild_common")[row]["common"_k].text() + "]");
    return list ? *list : Value::list();
}

double buildScoreSpeed() {
    const Value speeds = allianceList(SCORE_SPEED);
    // The first entry of the right type and id decides; without one the speed is 0.
    for (const Value& speed : speeds.items())
        if (speed[0].integer() == rules::GOODS_TYPE::TYPE_CURRENCY &&
            speed[1].integer() == rules::PERSONAL_POINTS)
            return speed[2].num();
    return 0;
}

double mostBuildScore() {
    return Value(getTableConfig("guild_common")[rules::GUILD_COMMON::BUILDING_A_DAY]["common"_k].text())
        .num();
}

}  // namespace app
