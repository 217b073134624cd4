#pragma once

#include <set>
#include <string>
#include <utility>

#include "app/game_context.h"

namespace app {

// Values that one screen leaves for the next.
class HandOver {
  public:
    void setRightBtnOpen(bool open) { isRightBtnOpen = open; }  // the HUD's right-hand column
    bool getRightBtnOpen() const { return isRightBtnOpen; }

    // The costume table as the server sends it: costumes with config_id and status, 1 = worn.
    void setFashionData(const Value& fashions) { fashionData = fashions; }
    const Value& getFashionData() const { return fashionData; }

    // No screen uses these yet.
    void setBattleIsWin(const Value& result) { m_toBattle_savedData = result; }
    Value getBattleIsWin() { return std::exchange(m_toBattle_savedData, {}); }  // once
    void clearBattleIsWin() { m_toBattle_savedData = {}; }
    void setDelayLvupTips(bool delay) { delayLvupTips = delay; }
    bool isDelayLvupTips() const { return delayLvupTips; }
    void setOldLevel(const Value& level) { oldLevel = level; }
    const Value& getOldLevel() const { return oldLevel; }
    void setLvupParams(const Value& params) { LvupParams = params; }
    const Value& getLvupParams() const { return LvupParams; }
    bool getFashionActivityClose(const std::string& key) const { return m_closedActivities.contains(key); }
    void setFashionActivityClose(const std::string& key) { m_closedActivities.insert(key); }
    void setFashionActivityOpen(const std::string& key) { m_closedActivities.erase(key); }
    Value getUserMsgLType() const { return {}; }

  private:
    bool isRightBtnOpen = true;
    Value fashionData = Value::map();
    Value m_toBattle_savedData;
    bool delayLvupTips = false;
    Value oldLevel;
    Value LvupParams;
    std::set<std::string> m_closedActivities;
};

}  // namespace app
