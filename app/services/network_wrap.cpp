#include "app/services/network_wrap.h"

#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/rules/refusals.h"
#include "app/services/api_names.h"
#include "app/utils/log.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/user_account.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/codec/json.h"
#include "engine/net/http.h"

namespace app {

namespace {

constexpr double SAME_PRESS = 0.12;  // after an answer, a second tap still meant what stood there before
const char* const RETRY_DIALOG = "common.game_tips";

// What the player can do about it, with the code behind for whoever asks.
const char* adviceFor(int code) {
    constexpr int TIMED_OUT = 28, SERVER_ERRORS = 500, NO_HTTP_STATUS = 600;
    if (code == TIMED_OUT) return "net_error_timeout";
    return code >= SERVER_ERRORS && code < NO_HTTP_STATUS ? "net_error_server" : "net_error_tip";
}

}  // namespace

// --- what is under way

bool NetworkWrap::begin(const eng::Alive& owner, const std::shared_ptr<NetParams>& params) {
    params->owner = owner;
    if (onlyAsks(params->apiName)) return true;
    const double now = eng::context().clock->monotonic();
    std::erase_if(m_sent,
                  [&](const Sent& one) { return one.answered > 0 && now - one.answered > SAME_PRESS; });
    const auto underWay = std::ranges::find_if(m_sent, [&](const Sent& one) {
        return one.request->owner.sameOwner(owner) && one.request->apiName == params->apiName &&
               one.request->requestParams == params->requestParams;
    });
    if (underWay != m_sent.end()) {
        log::info("api %s is under way", {params->apiName});
        if (underWay->answered == 0 && params->loading != "noloading") rootController->addLoading();
        return false;
    }
    m_sent.push_back({params});
    return true;
}

void NetworkWrap::end(const std::shared_ptr<NetParams>& params, bool good) {
    auto sent = std::ranges::find(m_sent, params, &Sent::request);
    if (sent == m_sent.end()) return;
    if (good)
        sent->answered = eng::context().clock->monotonic();
    else
        m_sent.erase(sent);
}

bool NetworkWrap::isUnderWay(const eng::Alive& owner, const Value& arguments) const {
    return std::ranges::any_of(m_sent, [&](const Sent& one) {
        return one.answered == 0 && one.request->owner.sameOwner(owner) &&
               one.request->requestParams == arguments;
    });
}

void NetworkWrap::drop(const std::shared_ptr<NetParams>& params) {
    end(params);
    if (params->dropped && params->owner) eng::guarded(params->apiName, params->dropped);
}

void NetworkWrap::dropAll() {
    m_life.renew();
    m_answers = {};
    if (auto question = m_question.lock()) question->failed.clear();
    for (const Sent& one : std::exchange(m_sent, {}))
        if (one.answered == 0) drop(one.request);
}

// --- sending

void NetworkWrap::sendHttpRequest(const eng::Alive& owner, std::shared_ptr<NetParams> params, Body callback) {
    if (!begin(owner, params)) return;
    transmit(params, [this, params, callback = std::move(callback)](const std::string& body) {
        end(params);
        if (callback && params->owner) callback(body);
    });
}

void NetworkWrap::transmit(std::shared_ptr<NetParams> params, Body callback) {
    params->number = ++m_number;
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

// --- trouble on the line

NetworkWrap::Question::~Question() {
    if (!failed.empty()) unanswered(std::move(failed));
}

void NetworkWrap::handleError(int code, const std::string& text, std::shared_ptr<NetParams> params,
                              Body callback) {
    Failed one{std::move(params), std::move(callback)};
    if (auto question = m_question.lock()) return question->failed.push_back(std::move(one));
    auto question = std::make_shared<Question>();
    question->failed.push_back(std::move(one));
    // The dialog may go while screens are being taken down: they hear of it afterwards.
    question->unanswered = m_life.bind([this](std::vector<Failed> failed) {
        eng::context().scheduler->after(
            0,
            [this, failed = std::move(failed)] {
                for (const Failed& request : failed) drop(request.params);
            },
            m_life.alive());
    });
    m_question = question;
    log::warning("%s: %s", {question->failed.front().params->apiName, text});
    ask(code, question);
}

void NetworkWrap::ask(int code, const std::shared_ptr<Question>& question) {
    auto answered = [this, question, alive = m_life.alive()](const Value& result) {
        if (!alive || m_question.lock() != question) return Value();
        m_question.reset();
        if (result.num() != 1) return Value();  // they go with the dialog
        for (Failed& request : std::exchange(question->failed, {})) {
            request.params->retryCount = 0;
            transmit(std::move(request.params), std::move(request.callback));
        }
        return Value();
    };
    rootController->openView(
        RETRY_DIALOG,
        Value::map({{"content", richText(adviceFor(code), {std::to_string(code)}).source()},
                    {"confirm_text", _("common_reconnect")},
                    {"checkbox_key", ui_const::CACHE_KEY::NET_ERROR},
                    {"m_priority", ui_const::Layer_ALERT},
                    {"callback", Value(Value::Function(std::move(answered)))}}),
        ui_const::CACHE_KEY::NET_ERROR, true);
}

// --- the envelope

void NetworkWrap::sendRequest(const eng::Alive& owner, std::shared_ptr<NetParams> params) {
    if (!begin(owner, params)) return;
    transmit(params, [this, params](const std::string& body) { answered(params, body); });
}

void NetworkWrap::answered(const std::shared_ptr<NetParams>& params, const std::string& body) {
    auto respond = [&](const Value& answer) {
        if (params->responseFunc && params->owner) params->responseFunc(answer);
    };
    if (body == "fail") {
        end(params);
        return addMoveTips(_("common_purchase_fail"));
    }
    if (body == "success" || body.empty()) {
        end(params, true);
        return respond({});
    }

    auto answer = eng::parseJson(body);
    if (!answer || !(*answer)["status"_k].isNumber()) {
        // An error page of some proxy, say: no answer of the game.
        log::error("%s: the answer is no envelope", {params->apiName});
        return handleError(200, "bad answer", params,
                           [this, params](const std::string& again) { answered(params, again); });
    }
    const bool good = answer->num("status"_k) == 0;
    // Who waits for every answer still can't go on without a session; the login itself has none yet.
    const bool lostSession =
        answer->num("status"_k) == rules::REFUSAL::SIGNED_OUT && !game_data->account->getApiToken().empty();
    if (!good && (!params->returnFlag || lostSession)) return failed(params, *answer);
    end(params, good);
    if (good) m_answers.take(*params, *answer);
    respond(*answer);
}

void NetworkWrap::failed(const std::shared_ptr<NetParams>& params, const Value& answer) {
    const int status = static_cast<int>(answer.num("status"_k));
    const std::string msg = answer.text("msg"_k);
    log::error("%s: status %s %s", {params->apiName, status, msg});
    if (status == rules::REFUSAL::RETRY)
        handleError(status, msg, params, [this, params](const std::string& body) { answered(params, body); });
    else
        end(params);
    if (status == rules::REFUSAL::SIGNED_OUT && signedOut) signedOut();
    if (status == rules::REFUSAL::NO_ALLIANCE) {
        Value now = game_data->getUserStatusData();
        now.set("guild_id"_k, 0);
        game_data->setUserStatus(now);
        return rootController->announce("leftAlliance"_k);
    }
    if (msg.empty()) return log::dump(params->apiName, answer);
    addMoveTips(msg);
}

}  // namespace app
