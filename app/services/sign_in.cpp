/*
 * Takes the player from an account or the phone's login to a game token and the server list, from
 * there to an API token for the chosen server, and then loads the whole state. makeUser() sends
 * the game token that takeLogin() has stored, so a login has to come before it. The requests are
 * tied to m_attempt, and renewing it cuts off what the former attempt still waits for; openCards()
 * renews nothing and runs within the current one.
 */
#include "app/services/sign_in.h"

#include "app/frame/root_controller.h"
#include "app/rules/refusals.h"
#include "app/services/native_helper.h"
#include "app/services/network_wrap.h"
#include "app/utils/build_settings.h"
#include "app/utils/log.h"
#include "app/vo/card_open.h"
#include "app/vo/game_data.h"
#include "app/vo/user_account.h"
#include "engine/codec/json.h"
#include "engine/codec/url.h"

namespace app {

namespace {

// Existing accounts were made with their name and password decoded like this.
Value credentials(const std::string& account, const eng::Secret& password) {
    // Login, registration and the check for a repeated press all build their arguments here, so
    // that they agree: a password given as a%41 is aA in each of them.
    return Value::map({{"name", eng::urlDecode(account)}, {"password", eng::urlDecode(password.reveal())}});
}

// Stores the token and then the servers; whether the login counts as successful is what
// setServerList() says. If that is false, the result comes with an empty reason, since the server
// refused nothing.
bool takeLogin(const Value& data) {
    game_data->account->setGameToken(eng::Secret(data["login_info"_k].text("game_token"_k)));
    return game_data->account->setServerList(data);
}

void refuse(const SignIn::Result& result, const Refusal& refusal) {
    log::error("Login Err:%s", {refusal.msg});
    result(false, refusal.msg);
}

}  // namespace

// --- the account

void SignIn::login(Result result) {
    const auto& config = build_settings().GAME_CONFIG;
    if (config.isUseSDKLogin) return sdkLogin(std::move(result));
    const auto saved = game_data->account->getAccountInfo();
    // On this way the result is never called, so a caller must not wait for it.
    if (saved.account.empty() || !config.isAutoLogin) return rootController->openView("login.accountlogin");
    loginRequest(saved.account, saved.password, std::move(result));
}

void SignIn::loginRequest(const std::string& account, const eng::Secret& password, Result result) {
    // A repeated press drops its own result; the request already under way answers to the first
    // one.
    if (begin(credentials(account, password))) request(account, password, true, std::move(result));
}

bool SignIn::begin(const Value& arguments) {
    // This has to be asked before renewing, since the running request is tied to the life that
    // renew() ends.
    if (network_wrap->isUnderWay(m_attempt.alive(), arguments)) return false;
    m_attempt.renew();
    return true;
}

// For an unknown account the chain is login, register, login. The second login goes out with
// mayRegister false, so another refusal ends it instead of registering again. It stays within one
// attempt and therefore doesn't pass through begin().
void SignIn::request(const std::string& account, const eng::Secret& password, bool mayRegister,
                     Result result) {
    send(credentials(account, password), result, [=, this](const Refusal& refusal) {
        if (refusal.status != rules::REFUSAL::UNKNOWN_ACCOUNT || !mayRegister) return refuse(result, refusal);
        sendRequest(
            m_attempt.alive(),
            std::make_shared<NetParams>("register", credentials(account, password), [=, this](const Value&) {
                request(account, password, false, result);
            }));
    });
}

void SignIn::send(const Value& params, const Result& result, std::function<void(const Refusal&)> refused) {
    // makeUser() skips its request when there is an API token, so one left from an earlier login
    // would otherwise be used for the new account.
    game_data->account->resetApiToken();
    auto request = std::make_shared<NetParams>(
        "login", params, [result](const Value& login) { result(takeLogin(login), {}); });
    request->refused = std::move(refused);
    sendRequest(m_attempt.alive(), request);
}

void SignIn::sdkLogin(Result result) {
    m_attempt.renew();
    auto signedIn = m_attempt.bind([this, result](const Value& answer) {
        if (answer.text("token"_k).empty()) return log::error("----------------- token not found");
        send(Value::map({{"token", answer["token"_k]}, {"token_pt", answer["token_pt"_k]}}), result,
             [result](const Refusal& refusal) { refuse(result, refusal); });
    });
    // Asks first whether the phone is logged in already and opens its login only if not. Both
    // answers end in signedIn, which does nothing more once the attempt has been renewed.
    nativeHelper->sendMessage("checkLogin", {}, [signedIn](const Value& answer) {
        if (answer.boolean("logged"_k)) return signedIn(answer);
        nativeHelper->sendMessage("sdkLogin", {}, signedIn);
    });
}

// --- the chosen server

void SignIn::makeUser(const Value& device, std::function<void()> made) {
    const UserAccount& account = *game_data->account;
    // With a token at hand made() runs at once, before this method returns. Renewing first keeps
    // answers of the former attempt from arriving later.
    if (!account.getApiToken().empty()) {
        m_attempt.renew();
        return made();
    }

    // A Value shares its content when copied, so without the clone the merge would write the token
    // into the caller's device facts.
    Value facts = device.clone();
    facts.merge(Value::map({{"token", account.getGameToken().reveal()},
                            {"server_id", account.getCurrentServerId()},
                            {"role_id", account.getCurrentRoleId()}}));
    // The server's id is among the facts: choosing another server ends the former attempt, while
    // pressing the same one twice changes nothing.
    if (!begin(facts)) return;
    sendRequest(m_attempt.alive(),
                std::make_shared<NetParams>("make_user", facts, [made](const Value& answer) {
                    // The field has the same name as in the login's answer, but what it holds here
                    // is kept as the API token.
                    game_data->account->setApiToken(eng::Secret(answer.text("game_token"_k)));
                    made();
                }));
}

void SignIn::openCards(Opening opening) {
    auto request = std::make_shared<NetParams>("card_open");
    request->failed = opening.givenUp;
    network_wrap->sendHttpRequest(m_attempt.alive(), request, [opening](const std::string& body) {
        const auto answer = eng::parseJson(body, "the state");
        // The body arrives raw, so its status is checked here. Text that can't be parsed and an
        // answer without a status, read as -1, are both refusals.
        if (!answer || answer->num("status"_k, -1) != 0) return opening.refused();
        fillFromCardOpen((*answer)["data"_k], (*answer)["user_status"_k]);
        opening.opened();
    });
}

}  // namespace app
