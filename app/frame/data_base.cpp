/*
 * Takes a screen's model from the request for it to the making of its control. createModel stores
 * what was asked for and lets onCreate pick a source; getData or getSocketData then waits for the
 * answer, and callBack or socketBack puts it into m_data. A usable answer leads to
 * continueCreateAfterDataBack, which makes the control and hands it to the rootController.
 * Requests of a screen that is already open take another path and depend on m_life.
 */
#include "app/frame/data_base.h"

#include "app/frame/control_base.h"
#include "app/frame/root_controller.h"
#include "app/frame/screen.h"
#include "app/game.h"
#include "app/services/proto_mgr.h"
#include "app/ui/toast.h"
#include "app/utils/log.h"
#include "app/utils/network_wrap.h"
#include "app/vo/game_data.h"

namespace app {

namespace {

// A status that is missing or isn't a number counts as a failure.
bool succeeded(const Value& answer) { return answer["status"_k].isNumber() && answer.num("status"_k) == 0; }

}  // namespace

void dataBase::createModel(const ScreenEntry& entry, Value params, Value alias, bool multiple) {
    m_entry = &entry;
    m_name = entry.name;
    // Any other value is dropped and leaves the empty map, so that params can still be read by
    // key.
    if (params.isMap() || params.isList()) m_params = std::move(params);
    m_alias = std::move(alias);
    ismulity = multiple;
    onCreate();
}

// The answer's callback is what keeps a waiting model alive, so a request that is dropped takes its model
// along.
void dataBase::getData(std::string_view apiName, Value params, std::string_view method) {
    // A model that comes back from the snapshot may have its answer already, so no request is
    // sent.
    if (!m_data.isNone()) return callBack(m_data);
    // With no name the control is made at once, still inside createModel.
    if (apiName.empty()) return callBack({});
    auto waiting = [self = shared_from_this()](const Value& answer) {
        if (!answer.isNone()) self->callBack(answer);
    };
    auto request = std::make_shared<NetParams>(apiName, std::move(params), std::move(waiting), method);
    request->owner = rootController->life().alive();
    sendRequest(request);
}

void dataBase::callBack(const Value& answer) {
    m_data = answer;
    if (answer.isNone()) return continueCreateAfterDataBack();
    if (succeeded(answer)) {
        game_data->updateGameData(answer);
        return continueCreateAfterDataBack();
    }
    // A failed answer makes no control, so the screen doesn't open.
    if (std::string msg = answer.text("msg"_k); !msg.empty())
        addMoveTips(msg);
    else
        log::dump("req error", answer);
}

void dataBase::getSocketData(int protoId, Value params, Value removeLProtoIds) {
    log::info("======>> data_base::getSocketData protoId:%s", {protoId});
    if (!m_data.isNone()) return socketBack(m_data);
    if (protoId == 0) return socketBack({});
    if (!removeLProtoIds.isNone()) game_mgr->addLoading(removeLProtoIds);
    auto waiting = [self = shared_from_this(), frame = rootController->life().alive()](const Value& reply) {
        if (frame && !reply.isNone()) self->socketBack(reply);
    };
    proto_mgr->send(protoId, std::move(params), std::move(waiting));
}

void dataBase::socketBack(const Value& reply) {
    m_data = reply;
    continueCreateAfterDataBack();
}

void dataBase::continueCreateAfterDataBack() {
    auto control = m_entry->screen().control();
    // The control gets the model before onEnter runs. The model keeps only a weak pointer back, by
    // which the RootController tells a model that has its screen from one that waits.
    control->m_model = shared_from_this();
    m_control = control;
    onEnter();
    rootController->createControl(control, *m_entry);
}

void dataBase::rebuild() {
    m_life.renew();  // the former screen's callbacks stay dropped
    if (m_duress) {
        // Without this, getData would find the old answer and ask for nothing.
        m_data = {};
        return onCreate();
    }
    // The answer is old by now: it builds the screen again, but the player's state and the clock have moved
    // on.
    if (m_data.isNone() || succeeded(m_data)) return continueCreateAfterDataBack();
    callBack(m_data);
}

void dataBase::getNetData(std::string_view apiName, Value params,
                          std::function<void(const Value&)> callback) {
    getNetData(std::make_shared<NetParams>(apiName, std::move(params), std::move(callback)));
}

void dataBase::postNetData(std::string_view apiName, Value params,
                           std::function<void(const Value&)> callback) {
    getNetData(std::make_shared<NetParams>(apiName, std::move(params), std::move(callback), "POST"));
}

void dataBase::getNetData(const std::shared_ptr<NetParams>& request) {
    request->owner = m_life.alive();
    sendRequest(request);
}

void dataBase::sendToServer(int protoId, Value params, std::function<void(const Value&)> callback) {
    proto_mgr->send(protoId, std::move(params), m_life.bind(std::move(callback)));
}

}  // namespace app
