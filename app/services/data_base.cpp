#include "app/services/data_base.h"

#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/services/game_guide_controller.h"
#include "app/services/network_wrap.h"
#include "app/services/proto_mgr.h"
#include "app/services/requests.h"
#include "app/utils/log.h"
#include "app/vo/game_data.h"

namespace app {

namespace {

bool succeeded(const Value& answer) { return answer["status"_k].isNumber() && answer.num("status"_k) == 0; }

}  // namespace

// The answer's callback is what keeps a waiting model alive, so a request that is dropped takes its model
// along.
void dataBase::getData(std::string_view apiName, Value params, std::string_view method) {
    if (!m_data.isNone()) return callBack(m_data);
    if (apiName.empty()) return callBack({});
    auto waiting = [self = self()](const Value& answer) {
        if (!answer.isNone()) self->callBack(answer);
    };
    auto request = std::make_shared<NetParams>(apiName, std::move(params), std::move(waiting), method);
    request->failed = [] { game_guide_controller->repeat(); };  // it may have led to this screen
    m_ordered = !onlyAsks(apiName);
    sendRequest(m_life.alive(), request);
}

bool dataBase::returns() const { return m_data.isNone() || succeeded(m_data); }

void dataBase::callBack(const Value& answer) {
    m_data = answer;
    if (answer.isNone()) return ready();
    if (succeeded(answer)) return ready();
    if (std::string msg = answer.text("msg"_k); !msg.empty())
        addMoveTips(msg);
    else
        log::dump("req error", answer);
}

void dataBase::getSocketData(int protoId, Value params, Value removeLProtoIds) {
    log::info("======>> data_base::getSocketData protoId:%s", {protoId});
    if (!m_data.isNone()) return socketBack(m_data);
    if (protoId == 0) return socketBack({});
    if (!removeLProtoIds.isNone()) rootController->addLoading(removeLProtoIds);
    auto waiting = [self = self()](const Value& reply) {
        if (!reply.isNone()) self->socketBack(reply);
    };
    proto_mgr->send(m_life.alive(), protoId, std::move(params), std::move(waiting));
}

void dataBase::socketBack(const Value& reply) {
    m_data = reply;
    ready();
}

void dataBase::getNetData(std::string_view apiName, Value params,
                          std::function<void(const Value&)> callback) {
    getNetData(std::make_shared<NetParams>(apiName, std::move(params), std::move(callback)));
}

void dataBase::getNetData(const std::shared_ptr<NetParams>& request) { sendRequest(m_life.alive(), request); }

void dataBase::getReward(std::string_view apiName, Value params, std::function<void(const Value&)> callback) {
    auto request = std::make_shared<NetParams>(apiName, std::move(params), std::move(callback));
    request->notUpdateCurrency = true;
    getNetData(request);
}

void dataBase::sendToServer(int protoId, Value params, std::function<void(const Value&)> callback) {
    proto_mgr->send(m_life.alive(), protoId, std::move(params), std::move(callback));
}

}  // namespace app
