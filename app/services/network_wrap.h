#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/game_context.h"
#include "app/services/net_params.h"
#include "engine/base/life.h"

namespace app {

// Sends requests of the game's API and brings their answers home.
class NetworkWrap {
  public:
    using Body = std::function<void(const std::string& body)>;

    // The raw text of an answer with HTTP status 200; everything else goes to the retry dialog.
    void sendHttpRequest(std::shared_ptr<NetParams> params, Body callback);

    // The same with the envelope's rules: a good answer updates the player's state and reaches the request's
    // callback; a failed one is shown, unless the request wants it itself.
    void sendRequest(std::shared_ptr<NetParams> params);

    // Asks the player whether to send a failed request again. One dialog serves all that fail while it
    // stands: confirm sends all of them again, anything else drops them all.
    void handleError(int code, const std::string& text, std::shared_ptr<NetParams> params, Body callback);

    void dropAll();  // what is under way or waits for the player's word is never answered

  private:
    struct Failed {
        std::shared_ptr<NetParams> params;
        Body callback;
    };
    void answered(const std::shared_ptr<NetParams>& params, const std::string& body);
    void failed(const std::shared_ptr<NetParams>& params, const Value& answer);
    void leftAlliance();
    void chosen(bool again);

    std::vector<Failed> m_failed;  // wait for the player's word
    eng::Life m_life;
};

inline Service<NetworkWrap> network_wrap{"network_wrap"};

inline void sendRequest(std::shared_ptr<NetParams> params) { network_wrap->sendRequest(std::move(params)); }

}  // namespace app
