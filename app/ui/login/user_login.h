#pragma once

#include <functional>
#include <string>

#include "app/game_context.h"
#include "engine/store/secret.h"

// Signing in. Both ways end in the API "login", whose answer fills the account. Neither writes a password or
// a token anywhere but where it is sent.
namespace app::user_login {

using Result = std::function<void(bool signedIn)>;

// With name and password. An account that does not exist yet is registered, once.
void loginRequest(const std::string& account, const eng::Secret& password, Result result);

// Through the phone's own login.
void sdkLogin(Result result);

// The way of this build: the SDK, the saved account, or else the account window, which signs in by itself.
void login(Result result);

}  // namespace app::user_login
