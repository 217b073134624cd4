#pragma once

#include <algorithm>
#include <cstdint>

namespace app::rules {

// What a seed takes to grow. Whatever a newcomer sows before the first harvest is ripe soon: there is nothing
// else to do yet.
constexpr std::int64_t growSeconds(std::int64_t seedTakes, bool beforeFirstHarvest) {
    constexpr std::int64_t SOON = 15;
    return beforeFirstHarvest ? std::min(seedTakes, SOON) : seedTakes;
}

// How many eighths of what a building holds a harvest has reached, counted from 1: so large is the heap that
// flies.
constexpr int harvestHeap(std::int64_t harvested, double room) {
    int heap = 1;
    while (heap < 8 && heap * room / 8 <= static_cast<double>(harvested)) ++heap;
    return heap;
}

}  // namespace app::rules
