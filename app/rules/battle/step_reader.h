#pragma once

#include <deque>
#include <map>
#include <string>

#include "engine/base/value.h"

namespace app::rules {

// Reads a battle's record step by step. Its steps stand in groups: the end of one ("rls") is reached when all
// that was started in it is over. A record may still grow while it is read.
class StepReader {
  public:
    void start(const eng::Value& log) { m_log = log, m_next = 0, m_open = false; }

    // The next step, or none to wait. `busy`: something is still going on that a group must wait for.
    eng::Value next(bool busy);
    int position() const { return static_cast<int>(m_next); }  // how many steps have been read

  private:
    eng::Value m_log;
    std::size_t m_next = 0;
    bool m_open = false;
};

// What one fighter does, it does one after the other; fighters don't wait for each other.
class CasterQueues {
  public:
    // Whether the caster is free to begin now. If not, the step waits.
    bool begin(const std::string& caster, const eng::Value& step);
    // It is done: its next step, which it begins now, or none.
    eng::Value finish(const std::string& caster);
    void drop(const std::string& caster);  // forgets what waits; what it has begun goes on
    void clear() { m_waiting.clear(); }

  private:
    std::map<std::string, std::deque<eng::Value>> m_waiting;  // an entry for each caster at work
};

}  // namespace app::rules
