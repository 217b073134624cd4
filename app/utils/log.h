#pragma once

#include <deque>
#include <initializer_list>
#include <string>
#include <string_view>

#include "app/game_context.h"

namespace app {

// Holds the last lines printed, for the developers' log windows. Printing goes through the functions below.
class GameLog {
  public:
    static constexpr std::size_t CAPACITY = 524;

    void add(std::string line);
    const std::deque<std::string>& lines() const { return m_lines; }  // oldest first

  private:
    std::deque<std::string> m_lines;
};

// Patterns take %s and %d like looked-up texts. Nothing that is secret may be given to any of these; only
// dump() hides passwords and tokens of the records that it lists.
namespace log {

void print(std::initializer_list<Value> values);  // always printed and kept; none values are left out

void error(std::string_view pattern, std::initializer_list<Value> arguments = {});    // from DEBUG 1, traced
void warning(std::string_view pattern, std::initializer_list<Value> arguments = {});  // from DEBUG 1
void info(std::string_view pattern, std::initializer_list<Value> arguments = {});     // from DEBUG 2
void dump(std::string_view label, const Value& value, int depth = 3);                 // from DEBUG 2

// The battle's trace: only the tags BUFF, EFFECT and STEP, whatever DEBUG is.
void BLog(std::string_view tag, std::string_view pattern, std::initializer_list<Value> arguments = {});

}  // namespace log
}  // namespace app
