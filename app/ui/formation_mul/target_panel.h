#pragma once

#include <string>
#include <vector>

#include "app/config_utils/chapter_cfg_util.h"
#include "app/ui/formation_mul/model.h"
#include "engine/ui/ui.h"

namespace app::ui::formation_mul {

// What the chosen team is up against: a chapter's enemies, or the target of a rally with the wishes of its
// creator.
class TargetPanel {
  public:
    explicit TargetPanel(const eng::Component& layout);

    void setEnemyList(const std::vector<std::vector<Row>>& waves);
    void setConditionDesc(const std::vector<ChapterCfgUtil::PassCondition>& conditions);
    void setTargetInfo(const FormationParams& request);
    void showDurations(const Value& bonuses);  // of gathering, with what the player's bonuses save

    int getGaDuration() const { return m_duration; }  // its number, from 1
    const std::string& getGaSuggestCnt() const {
        return m_suggested;
    }  // "0100": the second race is wished for

  private:
    void showTarget(const Value& aim);

    eng::Ref<eng::Component> m_mission, m_rally;
    int m_duration = 1;
    std::string m_suggested;
};

}  // namespace app::ui::formation_mul
