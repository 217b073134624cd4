#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "app/game_context.h"
#include "app/services/lost_orders.h"
#include "engine/base/life.h"

namespace app {

struct Refusal {
    std::int64_t status = 0;  // see rules::REFUSAL
    std::string msg;          // for the player
};

// One request of the game's API. The same record is sent again when the player asks for another try.
//
// While its owner lives it hears of the end. `responseFunc` gets what a good answer brings, an empty record
// if that is nothing. A refusal reaches `refused`, or else it is shown to the player and reaches `failed`, as
// does what the player doesn't want to try again. A change of the account ends the screens together with
// their requests.
class NetParams {
  public:
    NetParams(std::string_view apiName, Value params = {},
              std::function<void(const Value& answer)> callback = {}, std::string_view method = "GET");

    void setNoLoading() { loading = "noloading"; }
    std::string argumentsJson() const;
    // Its arguments carry a password or a token: never in a log, an error text or a dialog.
    bool secret() const;

    std::string apiName;
    std::string requestUrl;  // fixed when the record is made
    Value requestParams;
    std::function<void(const Value& answer)> responseFunc;
    std::string requestMethod;
    int retryCount = 0;
    std::string loading = "loading";              // "noloading": no wait overlay
    bool awaited = false;                         // without one, too: the player is asked about a failure
    bool notUpdateCurrency = false;               // the HUD keeps its old amounts until a reward has flown in
    std::function<void(const Refusal&)> refused;  // nobody else shows it then
    std::function<void()> failed;  // there will be no good answer: who waits may ask again or go back
    eng::Alive owner;              // set by whoever sends it; the player's state is updated without one, too
    std::uint64_t number = 0;      // of the latest sending; a later one knows the player's newer state

    // Of an order, see Ending.
    bool lost = false;  // it went out, and no answer came
    bool alone = true;  // no other order was under way with it
    Holdings had;       // before it
};

}  // namespace app
