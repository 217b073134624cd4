#pragma once

#include <functional>
#include <string_view>

#include "app/frame/screen_model.h"
#include "app/services/net_params.h"

namespace app {

// A screen's model whose data come from the server: first it gets them, and only when they are good the
// control and the view are made.
class dataBase : public ScreenModel {
  public:
    // Requests of an open screen. The callback gets what a good answer brings, and is dropped once the screen
    // is gone; failures are shown to the player.
    void getNetData(std::string_view apiName, Value params = {},
                    std::function<void(const Value&)> callback = {});
    void getNetData(const std::shared_ptr<NetParams>& request);
    // The same for goods that then fly into the HUD (openItemFly, rewardsTip): it keeps its amounts until the
    // first one arrives. After a purchase from which nothing flies it would keep the old ones.
    void getReward(std::string_view apiName, Value params, std::function<void(const Value&)> callback);

    // Sends a push message by id; an id that nothing sends is logged.
    void sendToServer(int protoId, Value params = {}, std::function<void(const Value&)> callback = {});

  protected:
    void getData(std::string_view apiName = {}, Value params = {}, std::string_view method = "GET");
    // `removeLProtoIds`: the wait overlay stands until one of these replies comes.
    void getSocketData(int protoId, Value params = {}, Value removeLProtoIds = {});

  private:
    std::function<void(const Value&)> opener();
};

}  // namespace app
