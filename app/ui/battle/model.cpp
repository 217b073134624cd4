/*
 * Keeps the record a battle is replayed from. On creation it fetches the data by API name, unless
 * the caller has passed a ready record; on entering it stores whichever of the two applies. At
 * DEBUG level 2 or more, the record or the steps fought out here also go to bLog.json.
 */
#include "app/ui/battle/model.h"

#include "app/utils/build_settings.h"
#include "app/utils/log.h"
#include "app/vo/game_data.h"
#include "app/vo/ui_data.h"
#include "engine/base/context.h"
#include "engine/codec/json.h"
#include "engine/store/files.h"

namespace app::ui::battle {

namespace {

// Steps by their number, so that the file tells which is which.
Value numbered(const Value& steps) {
    Value map = Value::map();
    int number = 0;
    // Steps [a, b] become {"0": a, "1": b}.
    for (const Value& step : steps.items()) map.set(std::to_string(number++), step);
    return map;
}

void saveForDevelopers(const Value& record) {
    if (auto saved = eng::context().files->writable().write("bLog.json", eng::writeJson(record)); !saved)
        log::info("bLog.json: %s", {saved.error()});
}

}  // namespace

void battleModel::onCreate() {
    if (params().has("battleInfo"_k)) return getData();
    getData(params().text("apiName"_k), params()["apiParams"_k]);
}

void battleModel::onEnter() {
    setBattleInfo(params().has("battleInfo"_k) ? params()["battleInfo"_k] : data());
}

void battleModel::setBattleInfo(const Value& battleInfo) {
    m_battleInfo = battleInfo;
    if (build_settings().DEBUG < 2) return;
    // A clone, so that numbering the log leaves the battle's own record as it came.
    Value record = battleInfo.clone();
    record.set("log"_k, numbered(battleInfo["log"_k]));
    saveForDevelopers(record);
}

void battleModel::keepSteps(const Value& steps) {
    if (build_settings().DEBUG >= 2) saveForDevelopers(numbered(steps));
}

std::string battleModel::getLeaderId() const {
    const Value& leader = m_battleInfo["leader_id"_k];
    // The team is asked just when the record has no leader_id.
    return leader.isNone() ? game_data->uiData->getTeamLeaderIDByTeam(getBattleRoles()) : leader.text();
}

}  // namespace app::ui::battle
