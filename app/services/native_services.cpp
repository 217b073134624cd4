/*
 * Builds the payloads of phone operations and hands them to sendMessage. An upload has the longest
 * path: the first one lets initStorage fetch the folder, address and passes from the game server
 * and prepare the phone, and then starts over; later ones find both fields filled and go straight
 * to the phone.
 */
#include "app/services/native_helper.h"
#include "app/services/network_wrap.h"
#include "app/utils/build_settings.h"
#include "app/utils/log.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/user_account.h"

namespace app {

namespace {

// The storage's own address with the bucket's name in front of the host.
std::string downloadAddress(const std::string& endpoint, const std::string& bucket) {
    const std::size_t slashes = endpoint.find("//");
    if (slashes == std::string::npos) return {};
    return endpoint.substr(0, slashes + 2) + bucket + "." + endpoint.substr(slashes + 2);
}

}  // namespace

void NativeHelper::sdkLogout(Callback callback) {
    build_settings().GAME_CONFIG.isLogined = false;
    // Goes out before loggedOut has the services built anew; without a phone the callback has run
    // by then too.
    sendMessage("sdkLogout", {}, std::move(callback));
    if (loggedOut) loggedOut();
}

void NativeHelper::onRoleInfoChanged(const std::string& changeType) {
    // A copy, so that the two added fields stay out of the player's own record.
    Value role = game_data->getUserStatusData().clone();
    role.set("server"_k, game_data->account->getCurrentServer());
    role.set("changeType"_k, changeType);
    sendMessage("onRoleInfoChanged", role);
}

void NativeHelper::initAdSDK(const std::string& appID, const std::string& appKey,
                             const std::string& adPlatform) {
    sendMessage("initAdSDK", Value::map({{"appID", appID},
                                         {"appKey", appKey},
                                         {"adPlatform", adPlatform},
                                         {"uid", game_data->player->getUid().text()}}));
}

void NativeHelper::playAD(const std::string& placement, const std::string& adPlatform, Callback callback) {
    sendMessage("playAD",
                Value::map({{"placement", placement},
                            {"adPlatform", adPlatform},
                            {"uid", game_data->player->getUid().text()}}),
                std::move(callback));
}

void NativeHelper::cropImage(Value picture, Callback callback) {
    const std::pair<Key, int> usual[] = {
        {"aspectRatioX"_k, 1}, {"aspectRatioY"_k, 1}, {"maxWidth"_k, 750}, {"maxHeight"_k, 1440}};
    // Fills only what the caller left out: a given maxWidth of 300 stays, and the other three get
    // their usual values.
    for (const auto& [field, value] : usual)
        if (!picture.has(field)) picture.set(field, value);
    sendMessage("cropImage", picture, std::move(callback));
}

void NativeHelper::sdkFuncCall(const std::string& function, Value data, Callback callback) {
    // Anything but a map gives way to an empty one, as funcname needs a map to go into.
    if (!data.isMap()) data = Value::map();
    data.set("funcname"_k, function);
    sendMessage("sdkFuncCall", data, std::move(callback));
}

// --- the cloud

void NativeHelper::uploadFileToStorage(const std::string& name, const std::string& localPath,
                                       Uploaded callback) {
    if (!m_phone) return callback({}, "");
    // The lambda holds copies of the arguments while the server is asked. The second run gets past
    // this test, because ready is called only with both fields filled.
    if (FOLDER_NAME.empty() || STORAGE_DOWNLOAD_URL.empty())
        return initStorage([=, this] { uploadFileToStorage(name, localPath, callback); });
    const std::string key = FOLDER_NAME + "/" + name;
    // The address is put together without a slash between its parts, so the endpoint has to end in
    // one.
    sendMessage(
        "uploadWithFile", Value::map({{"name", key}, {"content", localPath}}),
        [callback, address = STORAGE_DOWNLOAD_URL + key](const Value& answer) { callback(answer, address); });
}

// The passes for the storage go from the server's answer to the phone and are kept nowhere else.
void NativeHelper::initStorage(std::function<void()> ready) {
    auto told = [this, ready = std::move(ready)](const Value& data) {
        const std::string endpoint = data.text("STORAGE_ENDPOINT_URL"_k);
        const std::string bucket = data.text("STORAGE_BUCKET_NAME"_k);
        FOLDER_NAME = data.text("FOLDER_NAME"_k);
        STORAGE_DOWNLOAD_URL = downloadAddress(endpoint, bucket);
        // Calling ready here would make the upload ask the server again, without end.
        if (FOLDER_NAME.empty() || STORAGE_DOWNLOAD_URL.empty()) return log::error("请求错误");
        const Value& token = data["token"_k];
        // The area goes out before the passes, and the upload waits for the answer to the latter.
        sendMessage("initArea", Value::map({{"endpoint", endpoint}, {"name", bucket}}));
        sendMessage("initSts",
                    Value::map({{"stsAccessId", token["AccessKeyId"_k]},
                                {"stsSecretId", token["AccessKeySecret"_k]},
                                {"stsSecretToken", token["SecurityToken"_k]}}),
                    [ready](const Value&) { ready(); });
    };
    sendRequest(m_life.alive(), std::make_shared<NetParams>("get_sts_token", Value(), std::move(told)));
}

}  // namespace app
