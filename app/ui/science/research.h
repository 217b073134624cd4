#pragma once

#include <map>
#include <memory>
#include <vector>

#include "app/config_utils/technology.h"
#include "app/services/data_base.h"

namespace app {
class controlBase;
}

// What the player has researched. The three screens of technology share one object; the research that runs is
// in the player's state (TechData).
namespace app::ui::science {

class Technologies {
  public:
    void read(const Value& data);    // all, as the server sends them
    void take(const Value& record);  // of one

    bool has(int tech) const { return m_levels.contains(tech); }
    int level(int tech) const;  // 0: none yet
    std::vector<int> ofGroup(int group) const;

    std::vector<technology::Gate> unmet(const config::PersonalTech& step) const;
    bool mayRise(int tech) const;  // what it costs doesn't count
    // A technology that can still rise, of the group that has come less far; 0 when there is none.
    int recommended() const;

    // The object that a screen was opened with; a new one without any.
    static std::shared_ptr<Technologies> of(const Value& params);

  private:
    int nextOf(int group) const;

    std::map<int, int> m_levels;
};

// The running research can be helped on by the alliance, once, and then by items.
bool mayAskForHelp();
std::string helpTitle();  // of the button for both
void hasten(controlBase& screen, dataBase& model, std::function<void()> asked);

}  // namespace app::ui::science
