#pragma once

#include <cstdint>
#include <string>

#include "app/game_context.h"

namespace app {

// The one personal technology that the player is researching, or has researched last.
struct Research {
    static constexpr int IDLE = 0, RUNNING = 1, OVER = 2;

    int is_upgrading = IDLE;
    std::int64_t endtime = 0;   // server time; 0 when idle or over
    std::int64_t lefttime = 0;  // seconds that were left when the record came
    std::string config_id;      // the technology; empty before the first research
    int level = 0;              // the level it has
    std::string id;             // the row of "personal_tech" for the level being researched
    std::int64_t totaltime = 0;
    std::string name, icon;
    int sort = 0;
};

class TechData {
  public:
    // A record as the server sends it; none or an idle one ends the research.
    const Research& setUpgradingTech(const Value& record);
    void setUpgradingTechAndRefreshUI(const Value& record);
    void upgradingTechCDComplete();  // the countdown ran out, the server has not said so yet

    bool hasUpgradingTech() const { return upgradingTechInfo.is_upgrading == Research::RUNNING; }
    const Research& getUpgradingTechInfo() const { return upgradingTechInfo; }

  private:
    Research upgradingTechInfo;
};

}  // namespace app
