#pragma once

#include <memory>
#include <string>

#include "app/config_utils/table.h"
#include "app/game_context.h"
#include "engine/skeleton/skeleton.h"

namespace app::ui::hot_springs {

// A character that bathes, or is tired and waits beside the pool.
struct Bather {
    std::string config_id;
    std::int64_t fatigue_max = 0;
    double fatigue_value = 0;      // what it had of that when the server told
    std::int64_t told = 0;         // by the server's time
    double num = 0;                // what a second of the bath gives, where that is known
    std::int64_t fatigue_mid = 0;  // not 0 until somebody fetches the character
    std::int64_t ends = 0;         // the bath, by the server's time
    std::int64_t totaltime = 0;    // of the bath, in seconds
    std::string position;          // in the pool, "x_y" in points from the screen's lower left; empty: none

    static Bather read(const std::string& id, const Value& record);
    void take(const Value& record);         // what it doesn't hold stays
    static Bather of(const Value& params);  // of a screen about one character
    Value params() const;

    std::int64_t left() const;  // seconds
    bool inPool() const { return ends > 0 || fatigue_mid != 0; }
    double vigour() const;  // now
    double missing() const { return static_cast<double>(fatigue_max) - vigour(); }

    const Value& card() const;  // the player's record of the character
    Row row() const;            // its design row
    eng::Ref<eng::Skeleton> standing() const;
    eng::Ref<eng::Skeleton> bathing() const;
};

}  // namespace app::ui::hot_springs
