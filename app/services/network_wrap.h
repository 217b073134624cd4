#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/game_context.h"
#include "app/services/net_params.h"
#include "engine/base/life.h"

namespace app {

// Sends requests of the game's API and brings their answers home. What each of them is, and what its answer
// changes, stands in `requests.cpp`.
//
// An order that is under way is not sent again, whoever gives it: who has closed the window and presses in a
// new one waits for the same answer, and is shown that the client is busy. Nor does the owner send it again
// in the moment after the answer, in which no player can have seen what it changed.
class NetworkWrap {
  public:
    using Body = std::function<void(const std::string& body)>;

    // The raw text of an answer with HTTP status 200; everything else goes to the retry dialog. It always
    // goes out.
    void sendHttpRequest(const eng::Alive& owner, std::shared_ptr<NetParams> params, Body callback);

    // The same with the envelope's rules: a good answer updates the player's state, and what it brings
    // reaches the request's callback; a refusal is shown, unless the request wants it itself.
    void sendRequest(const eng::Alive& owner, std::shared_ptr<NetParams> params);

    // Asks the player whether to send a failed request again. One dialog serves all that fail while it
    // stands: confirm sends all of them again, anything else drops them all.
    void handleError(int code, const std::string& text, std::shared_ptr<NetParams> params, Body callback);

    bool isUnderWay(const eng::Alive& owner, const Value& arguments) const;  // an order with them

    // Asks for the player's state, which may have changed without a word to this client.
    void catchUp();
    // Nobody can tell whether something that was ordered was done. Once the server answers again, the player
    // is told so, and the screens show how things stand.
    void loseTrack();

    std::function<void()> signedOut;  // the server has ended the player's session

    void dropAll();  // nobody hears any more of what is under way, or waits for the player's word

  private:
    using Request = std::shared_ptr<NetParams>;
    struct Order {
        std::vector<Request> waiting;  // the first one was sent, the others are the same
        double answered = 0;           // none yet
    };
    struct Failed {
        Request params;
        Body callback;
    };
    // What failed while one retry dialog stands. The dialog owns it, and takes it along.
    struct Question {
        std::vector<Failed> failed;
        std::function<void(std::vector<Failed>)> unanswered;
        ~Question();
    };

    static constexpr int MOST_RETRIES = 5;  // of what the client asks by itself

    bool begin(const Request& params);
    std::vector<Request> end(const Request& params, bool good = false);  // all who have waited for it
    void giveUp(const std::vector<Request>& waiting);
    static void tellFailure(const NetParams& params);
    void transmit(Request params, Body callback);
    void answered(const Request& params, const std::string& body);
    static void respond(const std::vector<Request>& waiting, const Value& data);
    void refused(const Request& params, const Value& answer);
    void tryAgainLater(Request params, Body callback);
    static void leftAlliance(const NetParams& refused, const Value& status);
    void sessionEnded(const std::string& body);
    void ask(const std::string& text, const std::shared_ptr<Question>& question);

    // In lost_orders.cpp, with all else that follows when an answer was lost.
    void settle(const std::vector<Failed>& failed, bool again);
    void finish(const Failed& one, bool again);
    void askFor(std::initializer_list<const char*> state);
    void showAnew();
    bool isUnclear(const NetParams& order);  // it may be done already, and the screens don't show it yet

    std::vector<Order> m_orders;  // under way, or just answered
    std::weak_ptr<Question> m_question;
    bool m_hasLostTrack = false;
    std::vector<Request> m_unclear;  // orders whose answer was lost and that were given up
    std::weak_ptr<void> m_looks;     // lives until the server has told how things stand
    eng::Life m_life;
};

inline Service<NetworkWrap> network_wrap{"network_wrap"};

inline void sendRequest(const eng::Alive& owner, std::shared_ptr<NetParams> params) {
    network_wrap->sendRequest(owner, std::move(params));
}

}  // namespace app
