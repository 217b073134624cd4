#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>

#include "app/game_context.h"

namespace app {

class NetParams;

// What good answers of the game's API change in the player's state, whether or not the screen that asked
// still stands; screens only show it. Beside what every envelope carries, a table says what the answer to
// each API brings.
//
// Answers may overtake each other. What an answer says of a record counts only while no answer to a request
// that was sent later has spoken of the same one.
class Answers {
  public:
    void take(const NetParams& request, const Value& answer);

    // For the table: stores a building's record and lets its clock count on.
    void takeBuilding(const Value& record);
    // Whether no later request has brought this record; the ones that are, of a map of records.
    bool isNewest(std::string_view kind, std::string_view id = {});
    Value newestOf(std::string_view kind, const Value& records);

  private:
    std::uint64_t m_number = 0;                               // of the request whose answer is being taken
    std::unordered_map<std::string, std::uint64_t> m_newest;  // by kind and id of a record
};

}  // namespace app
