#pragma once

#include <map>
#include <string>
#include <vector>

#include "devserver/world/players/player.h"
#include "devserver/world/world.h"

namespace play {

// How far a player has come.
struct Standing {
    std::int64_t residence = 0, task = 0, chapter = 0, seal = 0, level = 0;

    static Standing of(dev::World& world, dev::Player& player);
    std::string text() const;  // "5 / 18 / 14 / 4 / 7"
    bool operator==(const Standing&) const = default;
};

// What is told of the days: one line each, and where nothing led on.
class Diary {
  public:
    void note(const std::string& finding);  // counted, and told once with the day
    // The line of a day, with the main task that has waited for more than two days.
    std::string close(int day, dev::World& world, dev::Player& player);

    int longestStandstill() const { return m_longest; }  // days in which nothing of the standing has moved

  private:
    std::map<std::string, int> m_findings;
    std::vector<std::string> m_today;
    Standing m_last;
    int m_waits = 0, m_still = 0, m_longest = 0;
};

}  // namespace play
