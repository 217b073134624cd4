#include "app/services/network_wrap.h"

#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/utils/log.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/user_account.h"
#include "engine/base/context.h"
#include "engine/codec/json.h"
#include "engine/net/http.h"

namespace app {

namespace {

constexpr int STATUS_RETRY = 1001;
constexpr int STATUS_NO_ALLIANCE = 606;
const char* const RETRY_DIALOG = "common.game_tips";

}  // namespace

void NetworkWrap::sendHttpRequest(std::shared_ptr<NetParams> params, Body callback) {
    const std::string arguments = params->argumentsJson();
    log::info("api %s %s", {params->apiName, params->secret() ? "***" : arguments});
    eng::HttpRequest request;
    request.url = params->requestUrl;
    request.secret = params->secret();
    auto& fields = params->requestMethod == "POST" ? request.form : request.query;
    fields = {{"api_name", params->apiName}, {"api_args", arguments}};
    if (const eng::Secret& token = game_data->account->getApiToken(); !token.empty())
        request.headers.push_back({"Authorization", "token " + std::string(token.reveal())});

    if (params->loading != "noloading") rootController->addLoading();
    eng::context().http->send(
        std::move(request),
        [this, params, callback](const eng::HttpAnswer& answer) {
            rootController->removeLoading();
            if (answer.status == 200) {
                if (callback) callback(answer.body);
            } else if (answer.status != 0) {
                handleError(answer.status, std::to_string(answer.status), params, callback);
            } else {
                handleError(answer.errorCode, answer.errorText, params, callback);
            }
        },
        m_life.alive());
}

void NetworkWrap::handleError(int code, const std::string& text, std::shared_ptr<NetParams> params,
                              Body callback) {
    // A dialog that went without a word, with its scene say, has dropped its requests.
    const bool asking = rootController->find(RETRY_DIALOG, ui_const::CACHE_KEY::NET_ERROR) != nullptr;
    if (!asking) m_failed.clear();
    m_failed.push_back({std::move(params), std::move(callback)});
    if (asking) return;
    rootController->openView(
        RETRY_DIALOG,
        Value::map({{"content", richText("net_error_tip", {std::to_string(code) + ":" + text}).source()},
                    {"confirm_text", _("common_reconnect")},
                    {"checkbox_key", ui_const::CACHE_KEY::NET_ERROR},
                    {"m_priority", static_cast<int>(ui_const::Layer_ALERT)},
                    {"callback", Value(Value::Function([this, alive = m_life.alive()](const Value& result) {
                         if (alive) chosen(result.num() == 1);
                         return Value();
                     }))}}),
        ui_const::CACHE_KEY::NET_ERROR, true);
}

void NetworkWrap::dropAll() {
    m_life.renew();
    m_failed.clear();
}

void NetworkWrap::chosen(bool again) {
    auto failed = std::exchange(m_failed, {});
    if (!again) return;
    for (Failed& one : failed) {
        one.params->retryCount = 0;
        sendHttpRequest(std::move(one.params), std::move(one.callback));
    }
}

void NetworkWrap::sendRequest(std::shared_ptr<NetParams> params) {
    sendHttpRequest(params, [this, params](const std::string& body) { answered(params, body); });
}

void NetworkWrap::answered(const std::shared_ptr<NetParams>& params, const std::string& body) {
    auto respond = [&](const Value& answer) {
        if (params->responseFunc && params->owner) params->responseFunc(answer);
    };
    if (body == "fail") return addMoveTips(_("common_purchase_fail"));
    if (body == "success" || body.empty()) return respond({});

    auto answer = eng::parseJson(body);
    if (!answer || !(*answer)["status"_k].isNumber()) {
        // An error page of some proxy, say: no answer of the game.
        log::error("%s: the answer is no envelope", {params->apiName});
        return handleError(200, "bad answer", params,
                           [this, params](const std::string& again) { answered(params, again); });
    }
    if (answer->num("status"_k) == 0) {
        game_data->updateGameData(*answer, params->notUpdateCurrency);
        respond(*answer);
    } else if (params->returnFlag) {
        respond(*answer);
    } else {
        failed(params, *answer);
    }
}

void NetworkWrap::failed(const std::shared_ptr<NetParams>& params, const Value& answer) {
    const int status = static_cast<int>(answer.num("status"_k));
    const std::string msg = answer.text("msg"_k);
    log::error("%s: status %s %s", {params->apiName, status, msg});
    if (status == STATUS_NO_ALLIANCE) return leftAlliance();
    if (status == STATUS_RETRY)
        handleError(status, msg, params, [this, params](const std::string& body) { answered(params, body); });
    if (msg.empty()) return log::dump(params->apiName, answer);
    addMoveTips(msg);
}

void NetworkWrap::leftAlliance() {
    rootController->updateMsg(Key(MSG_CLOSE), {}, "alliance.main");
    rootController->openView("alliance.join");
    Value status = game_data->getUserStatusData();
    status.set("guild_id"_k, 0);
    game_data->setUserStatus(status);
}

}  // namespace app
