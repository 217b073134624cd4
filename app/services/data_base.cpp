/*
 * Links a screen's model to the server, by API requests or push messages. getData() and
 * getSocketData() fetch what the screen opens with: opener() stores the answer in m_data and then
 * calls ready(). The other methods serve the open screen and hand answers to the caller's
 * callback, tied to the model's life.
 */
#include "app/services/data_base.h"

#include "app/frame/acting.h"
#include "app/frame/root_controller.h"
#include "app/services/game_guide_controller.h"
#include "app/services/network_wrap.h"
#include "app/services/push/proto_mgr.h"
#include "app/services/requests.h"
#include "app/utils/log.h"

namespace app {

void dataBase::getData(std::string_view apiName, Value params, std::string_view method) {
    // Data already at hand, or no API to ask, opens the screen at once.
    if (!m_data.isNone() || apiName.empty()) return ready();
    auto request = std::make_shared<NetParams>(apiName, std::move(params), opener(), method);
    request->failed = [] { game_guide_controller->repeat(); };  // it may have led to this screen
    m_ordered = !onlyAsks(apiName);
    sendRequest(m_life.alive(), request);
}

void dataBase::getSocketData(int protoId, Value params, Value removeLProtoIds) {
    log::info("======>> data_base::getSocketData protoId:%s", {protoId});
    if (!m_data.isNone() || protoId == 0) return ready();
    if (!removeLProtoIds.isNone()) rootController->addLoading(removeLProtoIds);
    proto_mgr->send(m_life.alive(), protoId, std::move(params), opener());
}

// Takes what the screen waits for, and opens it. It is what keeps a waiting model alive, so a request that is
// dropped takes its model along.
std::function<void(const Value&)> dataBase::opener() {
    return [self = std::static_pointer_cast<dataBase>(shared_from_this())](const Value& data) {
        // An answer without data leaves the model waiting; ready() is not called.
        if (data.isNone()) return;
        self->m_data = data;
        self->ready();
    };
}

void dataBase::getNetData(std::string_view apiName, Value params,
                          std::function<void(const Value&)> callback) {
    getNetData(std::make_shared<NetParams>(apiName, std::move(params), std::move(callback)));
}

void dataBase::getNetData(const std::shared_ptr<NetParams>& request) {
    // Whoever names `failed` waits for the answer.
    if (Acting::byItself() && onlyAsks(request->apiName) && !request->failed) request->setNoLoading();
    sendRequest(m_life.alive(), request);
}

void dataBase::getReward(std::string_view apiName, Value params, std::function<void(const Value&)> callback) {
    auto request = std::make_shared<NetParams>(apiName, std::move(params), std::move(callback));
    // Set before sending; Answers::take heeds it only together with the request's owner.
    request->notUpdateCurrency = true;
    getNetData(request);
}

void dataBase::sendToServer(int protoId, Value params, std::function<void(const Value&)> callback) {
    proto_mgr->send(m_life.alive(), protoId, std::move(params), std::move(callback));
}

}  // namespace app
