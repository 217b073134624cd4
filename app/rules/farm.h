#pragma once

#include <cstdint>

namespace app::rules {

// How many eighths of what a building holds a harvest has reached, counted from 1: so large is the heap that
// flies.
constexpr int harvestHeap(std::int64_t harvested, double room) {
    int heap = 1;
    while (heap < 8 && heap * room / 8 <= static_cast<double>(harvested)) ++heap;
    return heap;
}

}  // namespace app::rules
