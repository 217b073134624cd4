#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "app/config_utils/build_lv.h"
#include "app/game_context.h"
#include "app/rules/goods.h"

namespace app::ui::activities::lucky_roll {

// An extra reward for draw points.
struct PointBox {
    enum class State { Far, Ready, Claimed };

    std::int64_t num = 0;  // the points that open it
    State state = State::Far;
};

struct Price {
    std::int64_t draws = 0;
    rules::Goods cost;
    std::string off;  // "-50%", or empty for the full price
};

// The lucky wheel as it stands for the player: the server's state with what the design tables say of the pool
// of this round.
struct Wheel {
    static Wheel read(const Value& state);

    // The slots that show these goods, in their order, counted from 1. What no slot shows is left out.
    std::vector<int> slotsOf(const std::vector<rules::Goods>& rewards) const;
    std::int64_t claimedBoxes() const;

    std::string pool;  // empty for a round whose pool the tables don't have: nothing can be drawn then
    std::vector<rules::Goods> slots;
    Price one, many;
    bool free = false;  // the next single draw
    bool allows(const Price& price) const { return !pool.empty() && price.draws <= drawsLeft; }
    config::BuildGate gate;  // what the player must have built to draw
    std::int64_t drawsLeft = 0, points = 0;
    std::vector<PointBox> boxes;
};

}  // namespace app::ui::activities::lucky_roll
