#pragma once

#include <algorithm>

#include "app/ui/battle_ga_pvp/field.h"
#include "engine/skeleton/skeleton.h"

namespace app::ui::battle_ga_pvp {

// The two leaders: the light between them while they duel, the shield of one whose camp gives it strength,
// and how that breaks.
class Leaders {
  public:
    explicit Leaders(Field& field) : m_field(field) {}

    void addDuiKang(const RolePtr& left, const RolePtr& right);
    void removeDuiKang(const Team& losers, std::function<void()> then);
    void breakLeader(const Team& team, std::function<void()> then);

    void addHudun(const RolePtr& leader);
    void hitHudun(const RolePtr& leader) const;

    // The more follow a leader the taller it is, as long as its name stays below the plates.
    static constexpr float scaleOf(const Team& team, float doubledBy = 20) {
        constexpr float TALLEST = 1.6f;
        return std::min(TALLEST, 1 + static_cast<float>(team.size()) / doubledBy);
    }

  private:
    void changeSpeed();

    Field& m_field;
    eng::Ref<eng::Skeleton> m_duel;
    RolePtr m_duellists[2];
    std::map<int, eng::Ref<eng::Skeleton>> m_hudun;  // by camp
};

}  // namespace app::ui::battle_ga_pvp
