#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>

#include "app/game_context.h"

namespace app {

// The way into the player's state for all that the server tells, in answers and in push messages.
//
// They may overtake each other. Of each record the newest counts, whichever way it came: what was true later
// by the server's clock, and in any case what was asked for when the other was known already.
class ServerNews {
  public:
    // A request goes out; gives its number.
    std::uint64_t asked() { return ++m_requests; }
    // What is stored from here on comes with the answer to that request, or with a push message. `status`:
    // the user status that rides on it, if there is one. `asks`: the request has changed nothing.
    void answered(std::uint64_t request, const Value& status, bool asks = false);
    void pushed(const Value& status = {});

    // What every good answer carries: the user status, changed characters, items and equipment, red dots.
    void takeState(const Value& answer, bool notUpdateCurrency = false);

    void takeRedDots(const Value& redDots);
    void takeBuffs(const Value& buffs);
    void takeBuilding(const Value& record);  // its clock counts on
    void changeBuilding(int kind, const Value& fields);
    void takeTeams(const Value& teams);

    // For all other records: whether nothing newer is known of it; the ones that are, of a map of records.
    bool isNewest(std::string_view kind, std::string_view id = {});
    Value newestOf(std::string_view kind, const Value& records);
    // The same of a list that names all there are; `known` is the client's own. What has come or gone since
    // the list was written counts, too.
    Value newestOf(std::string_view kind, Key idName, const Value& known, const Value& records);

  private:
    struct Moment {
        std::uint64_t request = 0;  // none for a push message
        std::int64_t time = 0;      // the server's; none when it doesn't tell
        bool asks = false;
    };
    struct Known : Moment {
        std::uint64_t latestRequest = 0;  // when it came
    };
    bool isOlder(const Known& known) const;

    std::uint64_t m_requests = 0;
    Moment m_now;
    std::unordered_map<std::string, Known> m_known;  // by kind and id of a record
};

inline Service<ServerNews> server_news{"server_news"};

}  // namespace app
