#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "app/game_context.h"
#include "app/utils/net_params.h"
#include "engine/base/life.h"

namespace app {

class controlBase;
struct ScreenEntry;

// A screen's model: first it gets the screen's data, and only when that is good the control and the view are
// made. It keeps the answer as long as the screen lives, and longer in the town's snapshot.
class dataBase : public std::enable_shared_from_this<dataBase> {
  public:
    virtual ~dataBase() = default;

    const std::string& getName() const { return m_name; }
    const Value& getAlias() const { return m_alias; }
    const Value& params() const { return m_params; }
    const Value& data() const { return m_data; }
    bool multiple() const { return ismulity; }

    // Requests of an open screen. The callback gets the answer of status 0 and is dropped once the screen is
    // gone; failures are shown to the player before.
    void getNetData(std::string_view apiName, Value params = {},
                    std::function<void(const Value&)> callback = {});
    void getNetData(const std::shared_ptr<NetParams>& request);
    void postNetData(std::string_view apiName, Value params = {},
                     std::function<void(const Value&)> callback = {});

    // Sends a push message by id; an id that nothing sends is logged.
    void sendToServer(int protoId, Value params = {}, std::function<void(const Value&)> callback = {});

  protected:
    // Starts the data step: getData, getSocketData, or getData() for a screen that needs none.
    virtual void onCreate() { getData(); }
    virtual void onEnter() {
    }  // the data is in, the control not made yet: read m_data into typed members here
    virtual void onDestroy() {}

    void getData(std::string_view apiName = {}, Value params = {}, std::string_view method = "GET");
    // `removeLProtoIds`: the wait overlay stands until one of these replies comes.
    void getSocketData(int protoId, Value params = {}, Value removeLProtoIds = {});

    std::string m_name;
    Value m_params = Value::map();
    Value m_alias;
    Value m_data;           // the answer that the screen was built from
    bool m_duress = false;  // the town's snapshot fetches fresh data instead of using m_data again
    eng::Life m_life;

  private:
    friend class OpenScreens;
    friend class RootController;
    friend class controlBase;

    void createModel(const ScreenEntry& entry, Value params, Value alias, bool multiple);
    void callBack(const Value& answer);
    void socketBack(const Value& reply);
    void continueCreateAfterDataBack();
    void rebuild();  // from the snapshot

    const ScreenEntry* m_entry = nullptr;
    std::weak_ptr<controlBase> m_control;
    bool ismulity = false;
};

}  // namespace app
