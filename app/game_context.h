#pragma once

#include <memory>

#include "engine/base/errors.h"
#include "engine/base/life.h"
#include "engine/base/value.h"

namespace app {

using eng::Key;
using eng::NOBODY;
using eng::Value;
using eng::operator""_k;

// One of the game's long-lived services, reached by its name from everywhere: game_data->getServerTime().
// `Game` builds them in order, builds some anew when the account changes and all after a hot update; so ask
// the handle each time and keep no reference. Tests set single ones. Nothing else in the client is global.
template <class T>
class Service {
  public:
    constexpr explicit Service(const char* name) : m_name(name) {}

    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!m_service) throw eng::Fault(std::string("service is not there: ") + m_name);
        return *m_service;
    }
    explicit operator bool() const { return m_service != nullptr; }

    // Gives back the old one: a caller further up may still run in it, so keep it to the end of the frame.
    std::shared_ptr<T> set(std::shared_ptr<T> service) {
        return std::exchange(m_service, std::move(service));
    }

  private:
    const char* m_name;
    std::shared_ptr<T> m_service;
};

class BuildingTimers;
class ConfigTables;
class ConnectMgr;
class EventMgr;
class Game;
class GameChat;
class GameData;
class GameGuideController;
class GameLog;
class GameSound;
class ImageLoader;
class NativeHelper;
class ProtoMgr;
class RootController;
class StringConfig;
class TimerService;

inline Service<Game> game_mgr{"game_mgr"};
inline Service<GameLog> game_log{"game_log"};
inline Service<EventMgr> event_mgr{"event_mgr"};
inline Service<RootController> rootController{"rootController"};
inline Service<TimerService> scheduler{"scheduler"};
inline Service<StringConfig> string_config{"string_config"};
inline Service<ConfigTables> config_tables{"config_tables"};
inline Service<GameSound> game_sound{"game_sound"};
inline Service<GameData> game_data{"game_data"};
inline Service<GameGuideController> game_guide_controller{"game_guide_controller"};
inline Service<NativeHelper> nativeHelper{"nativeHelper"};
inline Service<ConnectMgr> connect_mgr{"connect_mgr"};
inline Service<ProtoMgr> proto_mgr{"proto_mgr"};
inline Service<GameChat> game_chat{"game_chat"};
inline Service<ImageLoader> image_loader{"ImageLoader"};
inline Service<BuildingTimers> game_upgrade_mng{"game_upgrade_mng"};

}  // namespace app
