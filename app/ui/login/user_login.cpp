/*
 * Signs in through the API "login", with name and password or with a token from the phone's SDK.
 * login() picks the way, and both ways go through send() and end in takeLogin(), which stores the
 * token and the servers. The result is reported once the login is answered; it is not called when
 * the SDK gives no token or when login() opens the account window instead.
 */
#include "app/ui/login/user_login.h"

#include "app/frame/root_controller.h"
#include "app/services/native_helper.h"
#include "app/services/network_wrap.h"
#include "app/utils/build_settings.h"
#include "app/utils/log.h"
#include "app/vo/game_data.h"
#include "app/vo/user_account.h"
#include "engine/codec/url.h"

namespace app::user_login {

namespace {

constexpr int UNKNOWN_ACCOUNT = 311;

// Existing accounts were made with their name and password decoded like this.
Value credentials(const std::string& account, const eng::Secret& password) {
    // A name typed as "a%41" is sent as "aA". Login and registration both use this function and so
    // agree on the form.
    return Value::map({{"name", eng::urlDecode(account)}, {"password", eng::urlDecode(password.reveal())}});
}

// Every answer comes back, whatever its status.
void send(const Value& params, std::function<void(const Value&)> answered) {
    game_data->account->resetApiToken();
    auto request = std::make_shared<NetParams>("login", params, std::move(answered));
    // request() depends on this flag, as it has to see the status UNKNOWN_ACCOUNT itself.
    request->returnFlag = true;
    sendRequest(request);
}

// An answer without a status counts as failed. Even with status 0 the outcome is that of
// setServerList(), so an accepted login can still be reported as false.
bool takeLogin(const Value& answer) {
    if (answer.num("status"_k, -1) != 0) {
        log::error("Login Err:%s", {answer.text("msg"_k)});
        return false;
    }
    const Value& data = answer["data"_k];
    game_data->account->setGameToken(eng::Secret(data["login_info"_k].text("game_token"_k)));
    return game_data->account->setServerList(data);
}

// An unknown account takes three steps: the login answers 311, the account is registered, and the
// login is sent again with mayRegister false. A second 311 then goes to takeLogin() and is
// reported as a failure, which keeps the two requests from repeating without end.
void request(const std::string& account, const eng::Secret& password, bool mayRegister, Result result) {
    send(credentials(account, password), [=](const Value& answer) {
        if (answer.num("status"_k) != UNKNOWN_ACCOUNT || !mayRegister) return result(takeLogin(answer));
        sendRequest(
            std::make_shared<NetParams>("register", credentials(account, password),
                                        [=](const Value&) { request(account, password, false, result); }));
    });
}

}  // namespace

void loginRequest(const std::string& account, const eng::Secret& password, Result result) {
    request(account, password, true, std::move(result));
}

void sdkLogin(Result result) {
    // Serves both SDK calls: "checkLogin" when the player is already logged in there, "sdkLogin"
    // when the phone has to ask first.
    auto signedIn = [result = std::move(result)](const Value& answer) {
        if (answer.text("token"_k).empty()) return log::error("----------------- token not found");
        send(Value::map({{"token", answer["token"_k]}, {"token_pt", answer["token_pt"_k]}}),
             [result](const Value& login) { result(takeLogin(login)); });
    };
    nativeHelper->sendMessage("checkLogin", {}, [signedIn](const Value& answer) {
        if (answer.boolean("logged"_k)) return signedIn(answer);
        nativeHelper->sendMessage("sdkLogin", {}, signedIn);
    });
}

void login(Result result) {
    const auto& config = build_settings().GAME_CONFIG;
    if (config.isUseSDKLogin) return sdkLogin(std::move(result));
    const auto saved = game_data->account->getAccountInfo();
    // The result is dropped on this path, since the account window reports success by its own
    // message.
    if (saved.account.empty() || !config.isAutoLogin) return rootController->openView("login.accountlogin");
    loginRequest(saved.account, saved.password, std::move(result));
}

}  // namespace app::user_login
