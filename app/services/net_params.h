#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "app/game_context.h"
#include "engine/base/life.h"

namespace app {

// One request of the game's API. The same record is sent again when the player asks for another try.
class NetParams {
  public:
    NetParams(std::string_view apiName, Value params = {},
              std::function<void(const Value& answer)> callback = {}, std::string_view method = "GET");

    void setNoLoading() { loading = "noloading"; }
    std::string argumentsJson() const;
    bool secret()
        const;  // its arguments carry a password or a token: never in a log, an error text or a dialog

    std::string apiName;
    std::string requestUrl;  // fixed when the record is made
    Value requestParams;
    std::function<void(const Value& answer)> responseFunc;
    std::string requestMethod;
    int retryCount = 0;
    std::string loading = "loading";  // "noloading": no wait overlay
    bool returnFlag = false;          // failed answers go to responseFunc, too
    bool notUpdateCurrency = false;   // the HUD keeps its old amounts until a reward has flown in
    eng::Alive owner;  // once it is gone, so is the callback; the player's state is updated all the same
};

}  // namespace app
