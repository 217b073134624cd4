#include "app/ui/battle/model.h"

#include "app/vo/game_data.h"
#include "app/vo/ui_data.h"

namespace app::ui::battle {

void battleModel::onCreate() {
    if (params().has("battleInfo"_k)) return getData();
    getData(params().text("apiName"_k), params()["apiParams"_k]);
}

void battleModel::onEnter() {
    setBattleInfo(params().has("battleInfo"_k) ? params()["battleInfo"_k] : data()["data"_k]);
}

void battleModel::setBattleInfo(const Value& battleInfo) { m_battleInfo = battleInfo; }

std::string battleModel::getLeaderId() const {
    const Value& leader = m_battleInfo["leader_id"_k];
    return leader.isNone() ? game_data->uiData->getTeamLeaderIDByTeam(getBattleRoles()) : leader.text();
}

}  // namespace app::ui::battle
