/*
 * Asks the phone's SDK for a sign-in and stores the account name it returns, with no password. An
 * answer without a token is dropped. One that needs verifying marks the build as logged in but
 * saves no name and doesn't call named; the name then comes through onGetAuthUserId().
 */
#include "app/ui/login/platform_login.h"

#include "app/frame/toast.h"
#include "app/rules/contains.h"
#include "app/services/native_helper.h"
#include "app/utils/build_settings.h"
#include "app/vo/game_data.h"
#include "app/vo/user_account.h"

namespace app::platform_login {

void loginPlatform(std::function<void()> named) {
    nativeHelper->sendMessage("sdkLogin", {}, [named = std::move(named)](const Value& answer) {
        if (answer.text("token"_k).empty()) return;
        build_settings().GAME_CONFIG.isLogined = true;
        if (answer.boolean("needverify"_k)) return;
        game_data->account->save(answer.text("username"_k), {});
        named();
    });
}

void onGetAuthUserId(const Value& answer) {
    if (answer.num("status"_k, -1) != 0) return addMoveTips(answer.text("msg"_k));
    game_data->account->save(answer.text("openid"_k), {});
}

bool need2StepVerify() {
    const auto& config = build_settings().GAME_CONFIG;
    return rules::contains(config.platformsWithTwoSteps, config.platformname);
}

}  // namespace app::platform_login
