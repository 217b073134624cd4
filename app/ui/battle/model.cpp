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

// The battle as JSON, its steps by their number.
void saveForDevelopers(const Value& battleInfo) {
    Value info = battleInfo.clone(), steps = Value::map();
    int number = 0;
    for (const Value& step : battleInfo["log"_k].items()) steps.set(std::to_string(number++), step);
    info.set("log"_k, steps);
    if (auto saved = eng::context().files->writable().write("bLog.json", eng::writeJson(info)); !saved)
        log::info("bLog.json: %s", {saved.error()});
}

}  // namespace

void battleModel::onCreate() {
    if (params().has("battleInfo"_k)) return getData();
    getData(params().text("apiName"_k), params()["apiParams"_k]);
}

void battleModel::onEnter() {
    setBattleInfo(params().has("battleInfo"_k) ? params()["battleInfo"_k] : data()["data"_k]);
}

void battleModel::setBattleInfo(const Value& battleInfo) {
    m_battleInfo = battleInfo;
    if (build_settings().DEBUG >= 2) saveForDevelopers(battleInfo);
}

std::string battleModel::getLeaderId() const {
    const Value& leader = m_battleInfo["leader_id"_k];
    return leader.isNone() ? game_data->uiData->getTeamLeaderIDByTeam(getBattleRoles()) : leader.text();
}

}  // namespace app::ui::battle
