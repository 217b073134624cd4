#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "app/services/data_base.h"

namespace app::ui::profile {

// A player's card: that of the player with the id `uid`, or the own one. A link adds its pointer `callback`
// and the `task_id` that it serves.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    const Value& record() const { return m_record; }
    bool editable() const { return m_editable; }  // the own card
    std::int64_t combat() const;

    void readOwn();  // anew from the player's stored state

    // What the player has beaten, from the lowest stratum to the highest.
    struct Kill {
        std::string stratum;
        std::int64_t count;
        double score;
    };
    const std::vector<Kill>& kills() const { return m_kills; }
    std::int64_t killCount() const;
    double killScore() const;

  private:
    void onCreate() override;
    void onEnter() override;

    Value m_record;
    bool m_editable = false;
    std::vector<Kill> m_kills;
};

}  // namespace app::ui::profile
