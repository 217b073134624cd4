/*
 * Holds the battle as the server tells it. onCreate() requests it, onEnter() unpacks the line-up,
 * and cacheSyncLog() stores rounds by number, which getNextLog() hands out strictly in order, one
 * a call. m_curLogId starts at the round the screen opened with.
 */
#include "app/ui/battle_ga_pvp/model.h"

#include "app/rules/battle/battle_const.h"
#include "app/services/push/proto_mgr.h"
#include "app/vo/alliance_data.h"
#include "engine/codec/json.h"

namespace app::ui::battle_ga_pvp {

using namespace BATTLE_CONST;

namespace {

// The server sends records inside the message as texts. None for one that can't be read.
Value decoded(const Value& text) {
    const auto record = eng::parseJson(text.text(), "battle");
    return record ? *record : Value();
}

}  // namespace

Key BattleMPVPModel::sideOf(int camp) { return camp == CAMP1 ? "atk"_k : "def"_k; }

void BattleMPVPModel::onCreate() {
    m_rally = Rally::read(params());
    getSocketData(proto::battle_team_list, Value::map({{"battle_id", m_rally.battle_id}}));
}

void BattleMPVPModel::onEnter() {
    m_teamLog = decoded(m_data["team_log"_k]);
    m_leaderInfo = decoded(m_data["leader_info"_k]);
    m_mineTeams = decoded(m_data["teams_input"_k]);
    m_curLogId = m_data.integer("round"_k);
    m_curStage = m_data.integer("stage"_k, 1);
    m_s1WinCamp = m_data.integer("section1wincamp"_k);
}

int BattleMPVPModel::getMyCamp() const {
    // Who is not of the defending leader's guild watches from the attackers' side.
    return AllianceData::isOwn(getBattleLeaderInfo(CAMP2)["guild_id"_k]) ? CAMP2 : CAMP1;
}

void BattleMPVPModel::cacheSyncLog(const Value& message) {
    m_battleLogs[message.integer("round"_k)] = {decoded(message["battle_log"_k]),
                                                static_cast<int>(message.integer("win"_k, rules::NO_RESULT))};
}

const BattleMPVPModel::Round* BattleMPVPModel::getNextLog() {
    // With round 4 played and 6 already stored, the result stays null until 5 arrives.
    auto next = m_battleLogs.find(m_curLogId + 1);
    if (next == m_battleLogs.end()) return nullptr;
    m_curLogId = next->first;
    return &next->second;
}

int BattleMPVPModel::getBattleResult() const {
    // Meaningful once hasBattleResult() holds: for a defender, tag 1 becomes 0, a victory.
    return getMyCamp() == CAMP1 ? m_battleWinTag : 1 - m_battleWinTag;
}

}  // namespace app::ui::battle_ga_pvp
