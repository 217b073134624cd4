#include "app/game.h"

#include "app/build_settings.h"
#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/utils/event_mgr.h"
#include "app/utils/log.h"
#include "app/utils/network_wrap.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "engine/base/context.h"

namespace app {

// An old service goes with the next frame: the one who asked for the change may be standing in it.
template <class T, class... Args>
void Game::create(Service<T>& service, Args&&... args) {
    if (auto old = service.set(std::make_shared<T>(std::forward<Args>(args)...)))
        eng::context().scheduler->after(0, [old] {});
}

Game::Game() { initialize(); }
Game::~Game() = default;

// The order matters: each service may use those above it.
void Game::initialize() {
    create(game_log);
    create(event_mgr);
    create(rootController);
    create(string_config);
    create(game_data);
    create(network_wrap);
}

void Game::reloadModule() { initialize(); }

void Game::addLoading(Value protoIds) {
    rootController->openView("loading", Value::map({{"ids", std::move(protoIds)}}));
}

void Game::removeLoading() { rootController->closeView("loading"); }

}  // namespace app
