/*
 * Pairs the phone's answers with their senders by operation name alone. sendMessage stores the
 * callback under the name and passes the data on as JSON; answers come back through
 * listenNativeMessage, which looks the callback up and leaves it in place. setPhone needs a phone
 * that isn't null.
 */
#include "app/services/native_helper.h"

#include "app/utils/build_settings.h"
#include "app/utils/log.h"
#include "engine/codec/json.h"

namespace app {

void NativeHelper::setPhone(std::shared_ptr<PhoneSide> phone) {
    m_phone = std::move(phone);
    m_phone->answered = m_life.bind([this](const std::string& json) { listenNativeMessage(json); });
}

void NativeHelper::sendMessage(const std::string& name, const Value& data, Callback callback) {
    if (!m_phone) {
        if (callback) callback({});
        return;
    }
    log::info("native call %s", {name});
    // Stored before the call, since the phone may answer from within it.
    m_callbacks.insert_or_assign(name, std::move(callback));
    m_phone->call(name, data.empty() ? "" : eng::writeJson(data));
}

void NativeHelper::listenNativeMessage(const std::string& json) {
    const auto answer = eng::parseJson(json, "the phone's answer");
    if (!answer) return;
    auto found = m_callbacks.find(answer->text("name"_k));
    if (found == m_callbacks.end() || !found->second) return log::info("native call retData.name null");
    auto callback = found->second;  // it may send the same operation again
    callback(*answer);
}

void NativeHelper::initPlatform(Callback callback) {
    sendMessage("getPlatFormInfo", {}, [this, callback = std::move(callback)](const Value&) {
        sendMessage("sdkInit", {}, [callback](const Value& answer) {
            // Without a phone the answer is no map, and the setting stays as it is.
            if (answer.isMap())
                build_settings().GAME_CONFIG.isUseSDKLogin = answer.boolean("isUseSDKLogin"_k);
            callback(answer);
        });
    });
}

}  // namespace app
