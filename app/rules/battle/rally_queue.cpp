/*
 * Keeps fighters in numbered spots and turns each number into a point of the field. m_spots
 * records who stands where; put writes it together with the fighter's position, and lineUp and
 * closeUp go through put so that the two agree.
 */
#include "app/rules/battle/rally_queue.h"

#include <algorithm>

namespace app::rules {

namespace {

constexpr float STEP = 210;  // between two spots of a lane

// The front row from the middle of the field. It slants the same way in both camps.
constexpr eng::Vec2 ATTACKERS[] = {{375, 0}, {350, -150}, {325, -350}};
constexpr eng::Vec2 DEFENDERS[] = {{-325, 0}, {-350, -150}, {-375, -350}};

}  // namespace

eng::Vec2 RallyQueue::place(int spot) const {
    const bool right = m_camp == BATTLE_CONST::CAMP1;
    // Spot 5 is lane 1, row 1: (560, -150) from the centre for CAMP1, since 350 + 210 = 560, and
    // (-560, -150) for the other camp.
    const int lane = (spot - 1) % LANES, row = (spot - 1) / LANES;
    return m_centre + (right ? ATTACKERS : DEFENDERS)[lane] +
           eng::Vec2{(right ? STEP : -STEP) * static_cast<float>(row), 0};
}

std::vector<eng::Vec2> RallyQueue::places() const {
    std::vector<eng::Vec2> places;
    for (int spot = 1; spot <= SPOTS; ++spot) places.push_back(place(spot));
    return places;
}

eng::Vec2 RallyQueue::end() const {
    int spot = SPOTS;
    while (spot > 1 && !m_spots[static_cast<std::size_t>(spot) - 1]) --spot;
    return place(spot);
}

int RallyQueue::spotOf(const RoleModel& role) const {
    auto found = std::ranges::find(m_spots, &role, &RolePtr::get);
    return found == m_spots.end() ? 0 : static_cast<int>(found - m_spots.begin()) + 1;
}

int RallyQueue::firstFree() const {
    auto found = std::ranges::find(m_spots, nullptr);
    return found == m_spots.end() ? 0 : static_cast<int>(found - m_spots.begin()) + 1;
}

void RallyQueue::lineUp(const std::vector<RolePtr>& team, bool leaderApart) {
    m_spots = {};
    int next = 1;
    for (const RolePtr& role : team) {
        const bool apart = leaderApart && role->isLeader;
        // A leader that heads the list takes spot 2 and the others go on from 4, so 1 and 3 stay
        // empty.
        const int spot = apart ? next + 1 : next;
        next += apart ? LANES : 1;
        if (spot <= SPOTS) put(role, spot);
    }
}

void RallyQueue::put(const RolePtr& role, int spot) {
    // Out of the old spot first, or the fighter would hold two.
    leave(*role);
    at(spot) = role;
    role->setPosition(place(spot));
}

void RallyQueue::leave(const RoleModel& role) {
    if (const int spot = spotOf(role)) at(spot) = nullptr;
}

std::vector<RolePtr> RallyQueue::closeUp() {
    std::vector<RolePtr> moved;
    for (int lane = 1; lane <= LANES; ++lane) {
        // The next spot to fill, never beyond the one looked at: with 1 and 7 taken, 7 moves to 4.
        int gap = lane;
        for (int spot = lane; spot <= SPOTS; spot += LANES) {
            // A copy, because put empties this very spot before it fills the new one.
            const RolePtr role = at(spot);
            if (!role) continue;
            if (spot != gap) {
                put(role, gap);
                moved.push_back(role);
            }
            gap += LANES;
        }
    }
    return moved;
}

}  // namespace app::rules
