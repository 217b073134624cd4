#pragma once

#include <array>
#include <vector>

#include "app/rules/battle/role_model.h"

namespace app::rules {

inline constexpr int NO_RESULT = 2;  // `win` of a round; 0: the attackers have won, 1: the defenders

// Where the fighters of one camp wait in a rally's battle: three lanes of spots that lead away from the
// middle of the field. Spots count from 1; the first three are the front row.
class RallyQueue {
  public:
    static constexpr int LANES = 3, SPOTS = 63;

    RallyQueue(int camp, eng::Vec2 centre) : m_camp(camp), m_centre(centre) {}

    eng::Vec2 place(int spot) const;
    std::vector<eng::Vec2> places() const;    // of all spots
    eng::Vec2 end() const;                    // the last place that is taken
    int spotOf(const RoleModel& role) const;  // 0 for one that has left the queue
    int firstFree() const;                    // 0 when it is full

    // Everybody takes a spot, in the order of the list. A leader may stand apart, before all others. Those
    // for whom there is no spot stay where they are.
    void lineUp(const std::vector<RolePtr>& team, bool leaderApart);
    void put(const RolePtr& role, int spot);  // and moves it there
    void leave(const RoleModel& role);
    std::vector<RolePtr> closeUp();  // every lane fills its gaps; gives those who moved

  private:
    RolePtr& at(int spot) { return m_spots[static_cast<std::size_t>(spot) - 1]; }

    int m_camp;
    eng::Vec2 m_centre;
    std::array<RolePtr, SPOTS> m_spots;
};

}  // namespace app::rules
