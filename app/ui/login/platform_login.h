#pragma once

#include <functional>

#include "app/game_context.h"

// The older sign-in through a phone's SDK. It ends with the account's name; the requests that would follow it
// are the platform's own.
namespace app::platform_login {

void loginPlatform(std::function<void()> named);
void onGetAuthUserId(const Value& answer);  // of a second verification
bool need2StepVerify();                     // whether the platform asks for one

}  // namespace app::platform_login
