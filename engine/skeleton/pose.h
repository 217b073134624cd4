#pragma once

#include <vector>

#include "engine/skeleton/rig.h"

namespace eng {

// Where the bones of a rig are and what its slots show at one moment.
class Pose {
  public:
    explicit Pose(const Rig& rig);

    void reset();  // the set-up pose
    // Lays an animation at a time over what is there: bones and slots without keys in it stay as they are.
    void apply(const Rig::Animation& animation, float time);
    // Goes back towards another pose; a share of 1 is that pose.
    void blend(const Pose& other, float share);
    void solve();  // after all of these, before reading `bones`

    struct Slot {
        Color color;
        int piece;
    };
    std::vector<Affine> bones;  // to the skeleton's space
    std::vector<Slot> slots;
    const std::vector<int>& order() const { return *m_order; }  // slots, the first is drawn first

  private:
    const Rig* m_rig;
    std::vector<Rig::Place> m_places;
    const std::vector<int>* m_order;
};

}  // namespace eng
