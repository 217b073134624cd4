#pragma once

#include <vector>

#include "app/config_utils/build_lv.h"
#include "app/services/data_base.h"

namespace app::ui::build_lvup {

// A building and its next level. Opened with the record's `id`; the pop follows the ticks of its building.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    const Value& id() const { return params()["id"_k]; }
    int kind() const { return m_kind; }
    int level() const { return m_level; }
    bool upgrading() const { return m_upgrading; }
    std::int64_t nextTime() const;  // seconds that the step takes
    double progress() const;        // of a running one, in per cent

    void take(const Value& record);

    // The rows of this level, with the costs, and of the next one; null at the highest level.
    const config::BuildLv* now() const;
    const config::BuildLv* next() const;
    std::vector<config::BuildGate> unmetGates() const;
    std::int64_t instantPrice() const;  // in crystal, for what is missing and for the time

    // Time and price follow the player's bonuses as they are now.
    void takeBonuses(const Value& bonuses) { m_bonuses = bonuses; }

  private:
    void onCreate() override { getData("get_buff_list"); }
    void onEnter() override;

    int m_kind = 0, m_level = 0;
    bool m_upgrading = false;
    double m_leftTime = 0, m_totalTime = 0;
    Value m_bonuses;
};

}  // namespace app::ui::build_lvup
