#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "app/game_context.h"
#include "engine/base/life.h"

namespace app {

// What happens to the player and concerns screens that do not know each other. Each of them hears it with
// on(UI_EVENT::GOODS_CHANGED, …).
namespace UI_EVENT {
inline constexpr const char* AVATAR_CHANGED = "AVATAR_CHANGED";
inline constexpr const char* BUFF_LIST_CHANGED = "BUFF_LIST_CHANGED";
inline constexpr const char* COMBAT_CHANGED = "COMBAT_CHANGED";      // params: new power minus old
inline constexpr const char* CURRENCY_CHANGED = "CURRENCY_CHANGED";  // a new user status has come
inline constexpr const char* GOODS_CHANGED = "goods_changed";  // the player has more or less of something
inline constexpr const char* LEVEL_UP_TIP = "LEVEL_UP_TIP";
inline constexpr const char* MINE_WARNING_CHANGED = "MINE_WARNING_CHANGED";
inline constexpr const char* NEW_DAY = "new_day";              // the server's; daily things have begun anew
inline constexpr const char* POPVIEW_CLOSE = "POPVIEW_CLOSE";  // params: the closed screen's name
inline constexpr const char* RD_CARD_CHIP = "RD_CARD_CHIP";
inline constexpr const char* RD_PUT_CARD = "RD_PUT_CARD";
inline constexpr const char* WS_CONNECT_SUCCESS = "WS_CONNECT_SUCCESS";
}  // namespace UI_EVENT

struct GameEvent {
    std::string name;
    Value params;
    std::string tag;       // of the listener that is being called
    bool stopped = false;  // set by a listener: the rest are not called
};

// The game-wide event bus. Open screens hear every event as a message, see controlBase::on; listeners are for
// what is no screen, such as a part of a view. Names of listeners match without regard to case. A listener
// goes by its handle, by its tag, or by itself once its owner is gone.
class EventMgr {
  public:
    using Listener = std::function<void(GameEvent&)>;
    using Announce = std::function<void(const std::string& name, const Value& params)>;

    explicit EventMgr(Announce toScreens = {}) : m_toScreens(std::move(toScreens)) {}

    std::string addEventListener(std::string_view name, Listener listener, std::string_view tag = {},
                                 eng::Alive owner = {});
    // The same in the place of all who listened to this event so far.
    std::string addSoleEventListener(std::string_view name, Listener listener, std::string_view tag = {},
                                     eng::Alive owner = {}) {
        removeEventListenersByEvent(name);
        return addEventListener(name, std::move(listener), tag, std::move(owner));
    }
    void dispatchEvent(std::string_view name, Value params = {});
    void removeEventListener(std::string_view handle);
    void removeEventListenersByTag(std::string_view tag);
    void removeEventListenersByEvent(std::string_view name);
    void removeAllEventListeners();
    bool hasEventListener(std::string_view name) const;
    void dumpAllEventListeners() const;  // to the log

  private:
    struct Entry {
        std::string name, handle, tag;
        Listener listener;
        eng::Alive owner;
        bool removed = false;
    };
    template <class Test>
    void removeWhere(Test test);

    Announce m_toScreens;
    std::vector<std::shared_ptr<Entry>> m_entries;
    int m_lastHandle = 0;
};

}  // namespace app
