#pragma once

#include <string>
#include <vector>

#include "app/services/data_base.h"
#include "app/ui/speedup/speed_up_target.h"
#include "app/ui/supplement/supplement_view.h"

namespace app::ui::speedup {

// A countdown and the items that shorten it: those that the player has, then those on sale. Opened with the
// parameters of a SpeedUpTarget. The hot spring derives its own from it.
class Model : public dataBase {
  public:
    const SpeedUpTarget& target() const { return m_target; }
    virtual Value getTargetId() const;  // as the server knows it
    std::int64_t getCurLeftTime() const;
    std::int64_t totalTime() const { return m_target.total_time; }
    const std::string& icon() const { return m_icon; }

    // Not for a building, whose countdown is that of the building timers.
    void setLeftTime(std::int64_t seconds);

    const std::vector<SupplementRow>& getDataList() const { return m_items; }
    void refreshItems();

  protected:
    void onCreate() override { getData(); }
    void onEnter() override;

    SpeedUpTarget m_target;
    std::string m_icon;

  private:
    std::vector<SupplementRow> m_items;
    std::int64_t m_ends = 0;  // server time
};

// Seconds that one item takes off a countdown. A box of choices stands for the speed-up in it that fits: all
// of them are equally long.
std::int64_t secondsOf(const std::string& item);

}  // namespace app::ui::speedup
