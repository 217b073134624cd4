/*
 * Carries API requests to the server and their answers back to whoever asked. A request passes
 * begin, which holds back an order that is already under way, then transmit, and its body comes to
 * answered, which sorts it into success, refusal or trouble. end closes an order and yields those
 * who wait for it, so a path that finishes one has to pass there. Trouble leads to handleError,
 * where a background request is sent again after a pause and others share one dialog. The orders,
 * the open question and m_life are the state all this shares.
 */
#include "app/services/network_wrap.h"

#include "app/frame/acting.h"
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/rules/refusals.h"
#include "app/services/push/connect_mgr.h"
#include "app/services/requests.h"
#include "app/services/server_news.h"
#include "app/utils/log.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/user_account.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/base/text.h"
#include "engine/codec/json.h"
#include "engine/net/http.h"

namespace app {

namespace {

// begin erases only what is older than this: after an answer at 50.00 a tap at 50.10 is swallowed,
// while one at 50.20 finds the order gone and is sent.
constexpr double SAME_PRESS = 0.12;  // after an answer, a second tap still meant what stood there before
const char* const RETRY_DIALOG = "common.game_tips";

bool showsOverlay(const NetParams& params) { return params.loading != "noloading"; }
// What the client asks by itself: no wait overlay, no words about a failure.
bool inBackground(const NetParams& params) { return !showsOverlay(params) && !params.awaited; }

// What the player can do about it, with the code behind for whoever asks.
eng::Markup adviceFor(int code, const std::string& text) {
    // Transport errors and HTTP statuses come through the same number, and one chain serves both:
    // 28 gives the timeout advice, 503 the server advice, and 404 or the 200 of an unreadable
    // answer the general tip.
    constexpr int TIMED_OUT = 28, SERVER_ERRORS = 500, NO_HTTP_STATUS = 600;
    if (code == rules::REFUSAL::RETRY && !text.empty()) return text;  // the server's own words
    const char* advice = code == TIMED_OUT                                ? "net_error_timeout"
                         : code >= SERVER_ERRORS && code < NO_HTTP_STATUS ? "net_error_server"
                                                                          : "net_error_tip";
    return richText(advice, {std::to_string(code)});
}

// It got no answer either: what was ordered may have been done. Other errors say that it wasn't.
bool isGatewaysExcuse(int status) {
    constexpr int BAD_GATEWAY = 502, GATEWAY_TIMEOUT = 504;
    return status == BAD_GATEWAY || status == GATEWAY_TIMEOUT;
}

// A refusal's reason is shown as a toast, which stands over everything: what is too long for one is cut.
void cutReason(Value& answer) {
    constexpr std::size_t LONGEST = 600;  // bytes
    const std::string msg = answer.text("msg"_k);
    if (msg.size() > LONGEST) answer.set("msg"_k, eng::cutToBytes(msg, LONGEST));
}

// Whoever fails at it keeps nobody else from hearing of it.
template <class... Answer>
void tell(const NetParams& one, const std::function<void(Answer...)>& callback,
          const std::type_identity_t<Answer>&... answer) {
    const Acting acting(nullptr, inBackground(one));
    // The owner is checked at the moment of the call, so if one callback closes the screen of the
    // next, that one is passed over.
    if (callback && one.owner) eng::guarded(one.apiName, [&] { callback(answer...); });
}

}  // namespace

// --- what is under way

// False for an order that is under way already.
bool NetworkWrap::begin(const Request& params) {
    const RequestEntry* entry = findRequest(params->apiName);
    if (!entry)
        eng::warnOnce("no request is called \"" + params->apiName +
                      "\": app/services/requests.cpp has them all");
    using Does = RequestEntry::Does;
    if (entry && (entry->does == Does::Ask || entry->does == Does::Each)) return true;
    // Such an order is neither sent nor recorded; its sender hears through failed before
    // sendRequest returns.
    if (isUnclear(*params)) {
        rootController->addLoading();
        tell(*params, params->failed);
        return false;
    }
    const double now = eng::context().clock->monotonic();
    std::erase_if(m_orders,
                  [&](const Order& one) { return one.answered > 0 && now - one.answered > SAME_PRESS; });
    const auto isOwn = [&](const Request& one) { return one->owner.sameOwner(params->owner); };
    // An unanswered order matches for any owner, an answered one only for an owner who waited for
    // it. Another screen may thus place the same order right after the answer.
    const auto same = std::ranges::find_if(m_orders, [&](const Order& one) {
        return one.waiting[0]->apiName == params->apiName &&
               one.waiting[0]->requestParams == params->requestParams &&
               (one.answered == 0 || std::ranges::any_of(one.waiting, isOwn));
    });
    if (same == m_orders.end()) {
        // Both sides lose the mark, the orders still unanswered and the new one. An order that was
        // just answered is in the list too, but doesn't count.
        for (const Order& other : m_orders)
            if (other.answered == 0) other.waiting[0]->alone = params->alone = false;
        params->had = holdings();
        m_orders.push_back({{params}});
        return true;
    }
    log::info("api %s is under way", {params->apiName});
    // Swallowed without a callback: the answer has been handed out already, and nothing more will
    // come for this record.
    if (same->answered > 0) return false;
    if (showsOverlay(*params)) rootController->addLoading();
    // One owner is entered once, so a second press on the same screen brings no second call; the
    // callbacks of its first record serve.
    if (std::ranges::none_of(same->waiting, isOwn)) same->waiting.push_back(params);
    return false;
}

std::vector<NetworkWrap::Request> NetworkWrap::end(const Request& params, bool good) {
    // Found by the identity of the record that was sent, not by its contents. What begin never
    // recorded, such as a mere question, comes back as the only one waiting.
    const auto order =
        std::ranges::find_if(m_orders, [&](const Order& one) { return one.waiting[0] == params; });
    if (order == m_orders.end()) return {params};
    std::vector<Request> waiting = order->waiting;
    // A good order stays with its time, which begin needs to catch the second tap. A failed one
    // goes at once and may be ordered again.
    if (good)
        order->answered = eng::context().clock->monotonic();
    else
        m_orders.erase(order);
    return waiting;
}

bool NetworkWrap::isUnderWay(const eng::Alive& owner, const Value& arguments) const {
    return std::ranges::any_of(m_orders, [&](const Order& one) {
        return one.answered == 0 && one.waiting[0]->owner.sameOwner(owner) &&
               one.waiting[0]->requestParams == arguments;
    });
}

void NetworkWrap::giveUp(const std::vector<Request>& waiting) {
    for (const Request& one : waiting) tell(*one, one->failed);
    tellFailure(*waiting[0]);
}

// To whoever waits without having asked.
void NetworkWrap::tellFailure(const NetParams& params) {
    if (!inBackground(params)) rootController->announce("requestFailed"_k);
}

void NetworkWrap::dropAll() {
    m_life.renew();
    m_hasLostTrack = false;
    m_unclear.clear();
    // Emptied so that the question's destructor finds nothing to hand over when the dialog goes.
    if (auto question = m_question.lock()) question->failed.clear();
    m_orders.clear();
}

// --- sending

void NetworkWrap::sendHttpRequest(const eng::Alive& owner, std::shared_ptr<NetParams> params, Body callback) {
    params->owner = owner;
    transmit(params, [params, callback = std::move(callback)](const std::string& body) {
        if (callback && params->owner) callback(body);
    });
}

void NetworkWrap::transmit(Request params, Body callback) {
    params->number = server_news->asked();
    const std::string arguments = params->argumentsJson();
    log::info("api %s %s", {params->apiName, params->secret() ? "***" : arguments});
    eng::HttpRequest request;
    request.url = params->requestUrl;
    request.secret = params->secret();
    request.once = !onlyAsks(params->apiName);
    auto& fields = params->requestMethod == "POST" ? request.form : request.query;
    fields = {{"api_name", params->apiName}, {"api_args", arguments}};
    if (const eng::Secret& token = game_data->account->getApiToken(); !token.empty())
        request.headers.push_back({"Authorization", "token " + std::string(token.reveal())});

    if (showsOverlay(*params)) rootController->addLoading();
    eng::context().http->send(
        std::move(request),
        [this, params, callback](const eng::HttpAnswer& answer) {
            if (showsOverlay(*params)) rootController->removeLoading();
            if (answer.status == 200) {
                connect_mgr->networkIsBack();
                if (callback) callback(answer.body);
            } else if (answer.status == rules::SESSION_ENDED && !game_data->account->getApiToken().empty()) {
                sessionEnded(answer.body);
            } else {
                const bool http = answer.status != 0;
                // Once set, it stays set through later attempts. A request that went out and got
                // 504 or no status at all is lost; a 500, or one that never left, doesn't change
                // the mark.
                params->lost |= answer.sent && (!http || isGatewaysExcuse(answer.status));
                handleError(http ? answer.status : answer.errorCode,
                            http ? std::to_string(answer.status) : answer.errorText, params, callback);
            }
        },
        m_life.alive());
}

// --- trouble on the line

NetworkWrap::Question::~Question() {
    // Runs when the dialog's callback, the lasting holder, is destroyed. A question that was
    // confirmed has an empty list by then and does nothing.
    if (!failed.empty()) unanswered(std::move(failed));
}

void NetworkWrap::handleError(int code, const std::string& text, std::shared_ptr<NetParams> params,
                              Body callback) {
    if (!params->owner && onlyAsks(params->apiName)) return;  // nobody waits for it any more
    if (inBackground(*params)) return tryAgainLater(std::move(params), std::move(callback));
    Failed one{std::move(params), std::move(callback)};
    // A later failure joins the dialog that stands, whose text goes on speaking of the first one.
    if (auto question = m_question.lock()) return question->failed.push_back(std::move(one));
    auto question = std::make_shared<Question>();
    question->failed.push_back(std::move(one));
    // The dialog may go while screens are being taken down: they hear of it afterwards.
    question->unanswered = m_life.bind([this](std::vector<Failed> failed) {
        eng::context().scheduler->after(
            0, [this, failed = std::move(failed)] { settle(failed, false); }, m_life.alive());
    });
    m_question = question;
    log::warning("%s: %s", {question->failed.front().params->apiName, text});
    ask(adviceFor(code, text).source(), question);
}

// The player hasn't asked for it, and so isn't asked about it.
void NetworkWrap::tryAgainLater(Request params, Body callback) {
    constexpr double PAUSE = 2;
    log::warning("%s failed, retries: %s", {params->apiName, params->retryCount});
    // Counted before the check: failures one to five each plan another sending and the sixth gives
    // up, so at most six go out, with five pauses of 2 seconds between them.
    if (++params->retryCount > MOST_RETRIES) return giveUp(end(params));
    // The order stays in m_orders during the pause. transmit is called directly, because begin
    // would take it for a repeat.
    eng::context().scheduler->after(
        PAUSE,
        [this, params = std::move(params), callback = std::move(callback)] { transmit(params, callback); },
        m_life.alive());
}

void NetworkWrap::ask(const std::string& text, const std::shared_ptr<Question>& question) {
    auto answered = [this, question, alive = m_life.alive()](const Value& result) {
        if (!alive || m_question.lock() != question) return Value();
        // Released before settle, so that a failure of the new attempt opens its own dialog.
        m_question.reset();
        // Anything but 1 leaves the list in place, and the question's destructor passes it on to
        // be settled without another sending.
        if (result.num() != 1) return Value();  // they go with the dialog
        // The list is emptied here, or the destructor would have the same requests settled once
        // more.
        settle(std::exchange(question->failed, {}), true);
        return Value();
    };
    rootController->openView(RETRY_DIALOG,
                             Value::map({{"content", text},
                                         {"confirm_text", _("common_reconnect")},
                                         {"checkbox_key", ui_const::CACHE_KEY::NET_ERROR},
                                         {"m_priority", ui_const::Layer_ALERT},
                                         {"callback", Value(Value::Function(std::move(answered)))}}),
                             ui_const::CACHE_KEY::NET_ERROR, true);
}

// --- the envelope

void NetworkWrap::sendRequest(const eng::Alive& owner, std::shared_ptr<NetParams> params) {
    params->owner = owner;
    // What a screen asks while the client looks how things stand is part of the look.
    const auto looks = onlyAsks(params->apiName) ? m_looks.lock() : nullptr;
    // The handler of the answer holds looks, which keeps m_looks alive until that request is
    // through.
    if (begin(params))
        transmit(params, [this, params, looks](const std::string& body) { answered(params, body); });
}

void NetworkWrap::answered(const Request& params, const std::string& body) {
    if (body == "fail") {
        addMoveTips(_("common_purchase_fail"));
        return giveUp(end(params));
    }
    if (body == "success" || body.empty()) return respond(end(params, true), {});

    auto answer = eng::parseJson(body);
    if (!answer || !(*answer)["status"_k].isNumber()) {
        // An error page of some proxy, say: no answer of the game.
        log::error("%s: the answer is no envelope", {params->apiName});
        params->lost = true;
        return handleError(200, "bad answer", params,
                           [this, params](const std::string& again) { answered(params, again); });
    }
    if (answer->num("status"_k) != 0) {
        cutReason(*answer);
        return refused(params, *answer);
    }
    const std::vector<Request> waiting = end(params, true);
    // Rewards fly into the HUD only while the screen that asked is there.
    const bool flyIn =
        std::ranges::any_of(waiting, [](const Request& one) { return one->notUpdateCurrency && one->owner; });
    server_news->answered(params->number, (*answer)["user_status"_k], onlyAsks(params->apiName));
    server_news->takeState(*answer, flyIn);
    Value data = (*answer)["data"_k];  // what has ridden on it is no content
    if (data.isMap())
        for (Key taken : {"badge"_k, "_client_cache_update"_k}) data.erase(taken);
    // Runs before the callbacks, which thus find the player's data up to date. An error in it
    // doesn't keep them from being called.
    if (const RequestEntry* entry = findRequest(params->apiName); entry && entry->take)
        eng::guarded(params->apiName, [&] { entry->take(data, params->requestParams); });
    respond(waiting, data.isNone() ? Value::map() : data);
}

void NetworkWrap::respond(const std::vector<Request>& waiting, const Value& data) {
    for (const Request& one : waiting) tell(*one, one->responseFunc, data);
}

void NetworkWrap::refused(const Request& params, const Value& answer) {
    const Refusal refusal{answer.integer("status"_k), answer.text("msg"_k)};
    const auto& [status, msg] = refusal;
    // Judged by the record that was sent: if it takes refusals itself, there is no toast, no retry
    // and no announcement of an outdated client.
    if (!params->refused) {
        log::error("%s: status %s %s", {params->apiName, answer["status"_k], msg});
        if (msg.empty()) log::dump(params->apiName, answer);
        if (!inBackground(*params) && !msg.empty() && status != rules::REFUSAL::NO_ALLIANCE) addMoveTips(msg);
        // Returns without end, so the order still counts as under way while the dialog stands.
        if (status == rules::REFUSAL::RETRY)
            return handleError(rules::REFUSAL::RETRY, msg, params,
                               [this, params](const std::string& body) { answered(params, body); });
        if (status == rules::REFUSAL::NO_ALLIANCE) leftAlliance(*params, answer["user_status"_k]);
        if (rules::isOutdated(status)) rootController->announce("outdated"_k);
        if (inBackground(*params) && onlyAsks(params->apiName) && status != rules::REFUSAL::NO_ALLIANCE)
            return tryAgainLater(params, [this, params](const std::string& body) { answered(params, body); });
    }
    // Those who joined choose for themselves: with a refused callback they get the reason,
    // otherwise only failed is called.
    for (const Request& one : end(params))
        one->refused ? tell(*one, one->refused, refusal) : tell(*one, one->failed);
    tellFailure(*params);
    if (params->lost && !onlyAsks(params->apiName)) showAnew();  // it was done the first time, perhaps
}

void NetworkWrap::leftAlliance(const NetParams& refused, const Value& status) {
    // Starts from the status that came along, or else from the one the client holds. It is cloned
    // so that setting guild_id doesn't alter the source.
    Value now = (status.empty() ? game_data->getUserStatusData() : status).clone();
    now.set("guild_id"_k, 0);
    server_news->answered(refused.number, status);
    server_news->takeState(Value::map({{"user_status", now}}));
    if (!game_data->hasGuild()) rootController->announce("leftAlliance"_k);
}

void NetworkWrap::sessionEnded(const std::string& body) {
    // Called before the body is read, so the session ends here even when the body is no JSON.
    if (signedOut) signedOut();
    auto answer = eng::parseJson(body);
    if (!answer) return;
    cutReason(*answer);
    if (const std::string msg = answer->text("msg"_k); !msg.empty()) addMoveTips(msg);
}

}  // namespace app
