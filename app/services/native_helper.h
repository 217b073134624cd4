#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "app/game_context.h"
#include "engine/base/life.h"

namespace app {

// The native side of a phone. A desktop has none.
class PhoneSide {
  public:
    virtual ~PhoneSide() = default;
    // `answered` takes JSON texts that name their operation, now or later, any number of them.
    virtual void call(const std::string& operation, const std::string& json) = 0;
    std::function<void(const std::string& json)> answered;
};

// The one way from the game to the phone: permissions, the login SDK, album, store, leaving the app. Without
// a phone every operation answers at once with no data. What goes to and fro carries tokens and is never
// logged.
class NativeHelper {
  public:
    using Callback = std::function<void(const Value& answer)>;

    std::function<void()> loggedOut;  // the account's services are built anew
    void setPhone(std::shared_ptr<PhoneSide> phone);
    const std::shared_ptr<PhoneSide>& phone() const { return m_phone; }

    // The callback stays for later answers of the same name, until the next send of that name.
    void sendMessage(const std::string& name, const Value& data = {}, Callback callback = {});
    void initPlatform(Callback callback);  // decides whether the phone's SDK signs in

    void checkPermission(Callback callback) { sendMessage("checkPermission", {}, std::move(callback)); }
    void exitGame() { sendMessage("exitGame"); }

    // --- native_services.cpp: operations that carry more than their name
    void sdkLogout(Callback callback = {});  // the account's services are built anew
    void onRoleInfoChanged(const std::string& changeType);
    void initAdSDK(const std::string& appID, const std::string& appKey, const std::string& adPlatform);
    void playAD(const std::string& placement, const std::string& adPlatform, Callback callback);
    // `picture`: filePath, and aspectRatioX, aspectRatioY, maxWidth, maxHeight where the usual ones won't do.
    void cropImage(Value picture, Callback callback);
    void sdkFuncCall(const std::string& function, Value data, Callback callback);

    // Puts a recording into the cloud. An answer whose `upload` is "0" means success; `address` is where the
    // file can be had. Storage and passes come from the game server at the first use.
    using Uploaded = std::function<void(const Value& answer, const std::string& address)>;
    void uploadFileToStorage(const std::string& name, const std::string& localPath, Uploaded callback);

  private:
    void initStorage(std::function<void()> ready);
    void listenNativeMessage(const std::string& json);

    std::shared_ptr<PhoneSide> m_phone;
    std::map<std::string, Callback, std::less<>> m_callbacks;
    std::string FOLDER_NAME, STORAGE_DOWNLOAD_URL;  // of the cloud; empty until the server has told them
    eng::Life m_life;
};

}  // namespace app
