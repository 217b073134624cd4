#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/game_context.h"
#include "app/services/answers.h"
#include "app/services/net_params.h"
#include "engine/base/life.h"

namespace app {

// Sends requests of the game's API and brings their answers home.
//
// One press is one request: an action that an owner has sent is not sent again while it is under way, nor in
// the moment after its answer in which no player can have seen what it changed. The second press is shown
// that the client is busy. Questions, and what NOBODY owns, always go out.
class NetworkWrap {
  public:
    using Body = std::function<void(const std::string& body)>;

    // The raw text of an answer with HTTP status 200; everything else goes to the retry dialog.
    void sendHttpRequest(const eng::Alive& owner, std::shared_ptr<NetParams> params, Body callback);

    // The same with the envelope's rules: a good answer updates the player's state and reaches the request's
    // callback; a failed one is shown, unless the request wants it itself.
    void sendRequest(const eng::Alive& owner, std::shared_ptr<NetParams> params);

    // Asks the player whether to send a failed request again. One dialog serves all that fail while it
    // stands: confirm sends all of them again, anything else drops them all.
    void handleError(int code, const std::string& text, std::shared_ptr<NetParams> params, Body callback);

    bool isUnderWay(const eng::Alive& owner, const Value& arguments) const;  // an action with them

    std::function<void()> signedOut;  // the server has ended the player's session

    void dropAll();  // what is under way or waits for the player's word is never answered

  private:
    struct Sent {
        std::shared_ptr<NetParams> request;
        double answered = 0;  // none yet
    };
    struct Failed {
        std::shared_ptr<NetParams> params;
        Body callback;
    };
    // What failed while one retry dialog stands. The dialog owns it, and takes it along.
    struct Question {
        std::vector<Failed> failed;
        std::function<void(std::vector<Failed>)> unanswered;
        ~Question();
    };

    bool begin(const eng::Alive& owner, const std::shared_ptr<NetParams>& params);
    void end(const std::shared_ptr<NetParams>& params, bool good = false);
    void drop(const std::shared_ptr<NetParams>& params);
    void transmit(std::shared_ptr<NetParams> params, Body callback);
    void answered(const std::shared_ptr<NetParams>& params, const std::string& body);
    void failed(const std::shared_ptr<NetParams>& params, const Value& answer);
    void ask(int code, const std::shared_ptr<Question>& question);

    std::vector<Sent> m_sent;
    Answers m_answers;
    std::weak_ptr<Question> m_question;
    std::uint64_t m_number = 0;
    eng::Life m_life;
};

inline Service<NetworkWrap> network_wrap{"network_wrap"};

inline void sendRequest(const eng::Alive& owner, std::shared_ptr<NetParams> params) {
    network_wrap->sendRequest(owner, std::move(params));
}

}  // namespace app
