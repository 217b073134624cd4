#pragma once

#include <functional>
#include <string>

#include "app/game_context.h"
#include "engine/base/life.h"
#include "engine/store/secret.h"

namespace app {

struct Refusal;

// Signing in, from the account to the player's whole state: "login", "register", "make_user" and "card_open".
//
// One attempt runs at a time. The next one ends it, whatever answers it still waits for, so that the town
// that opens is the one that the player asked for last. Neither writes a password or a token anywhere but
// where it is sent.
class SignIn {
  public:
    // The server's reason goes with a refusal.
    using Result = std::function<void(bool signedIn, const std::string& reason)>;

    // The way of this build: the SDK, the saved account, or else the account window, which signs in by
    // itself.
    void login(Result result);
    // With name and password. An account that does not exist yet is registered, once.
    void loginRequest(const std::string& account, const eng::Secret& password, Result result);
    void sdkLogin(Result result);  // through the phone's own login

    // Buys the API token of the chosen server with the login's, unless there is one.
    void makeUser(const Value& device, std::function<void()> made);

    // Fills the player's state. A refusal can be tried again; a request that the player gave up leads back.
    struct Opening {
        std::function<void()> opened, refused, givenUp;
    };
    void openCards(Opening opening);

    void stop() { m_attempt.renew(); }  // the player has changed their mind

  private:
    void request(const std::string& account, const eng::Secret& password, bool mayRegister, Result result);
    void send(const Value& params, const Result& result, std::function<void(const Refusal&)> refused);
    // Ends the former attempt, but for a second press on the same button: it wants nothing new.
    bool begin(const Value& arguments);

    eng::Life m_attempt;
};

inline Service<SignIn> sign_in{"sign_in"};

}  // namespace app
