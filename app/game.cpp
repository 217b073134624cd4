/*
 * Owns the life of the game's services and leads the player from the start into the town.
 * initialize builds the services in order of dependence and shutDown takes them down in reverse,
 * while userChanged replaces those tied to an account. run looks after downloaded resources and
 * opens the update screen; later steps lead through login and loading to enterGame, which picks
 * the first screen. Services are reached through globals, so code that runs later meets whichever
 * one is current.
 */
#include "app/game.h"

#include "app/config_utils/config_tables.h"
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/preparation.h"
#include "app/services/day_clock.h"
#include "app/services/game_chat.h"
#include "app/services/game_guide_controller.h"
#include "app/services/native_helper.h"
#include "app/services/network_wrap.h"
#include "app/services/push/connect_mgr.h"
#include "app/services/push/proto_mgr.h"
#include "app/services/server_news.h"
#include "app/services/sign_in.h"
#include "app/services/upgrade_mng.h"
#include "app/utils/build_settings.h"
#include "app/utils/event_mgr.h"
#include "app/utils/game_sound.h"
#include "app/utils/image_loader.h"
#include "app/utils/log.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/utils/timer_service.h"
#include "app/utils/updater/swap.h"
#include "app/vo/game_data.h"
#include "app/vo/user_account.h"
#include "app/vo/wild_data.h"
#include "engine/audio/audio.h"
#include "engine/base/context.h"
#include "engine/draw/textures.h"
#include "engine/scene/director.h"
#include "engine/store/credentials.h"
#include "engine/store/device.h"
#include "engine/store/files.h"
#include "engine/store/key_value_store.h"

namespace app {

namespace {

constexpr int GUIDE_OPENING = 101;  // the opening sequence comes first
constexpr int GUIDE_STORY = 201;    // its story leads into the town
constexpr int GUIDE_AFTER_STORY = 202;

// A failed write is logged and the game goes on with the values in memory.
void flushStore() {
    if (auto written = eng::context().store->flush(); !written) log::error("%s", {written.error()});
}

Value deviceFacts() {
    const std::string& id = eng::context().device->id();
    return Value::map(
        {{"device_id", id.empty() ? "unknown" : id}, {"system_ver", "undo"}, {"device_type", "undo"}});
}

}  // namespace

// An old service goes with the next frame: who asked for the change may be standing in it.
template <class T, class... Args>
void Game::create(Service<T>& service, Args&&... args) {
    // set hands back the former service, and the empty task holds it until the scheduler has run
    // and dropped it. At the first creation there is none, and nothing is scheduled.
    if (auto old = service.set(std::make_shared<T>(std::forward<Args>(args)...)))
        eng::context().scheduler->after(0, [old] {});
}

Game::Game(const std::vector<ScreenEntry>& screens) : m_screens(screens) {
    initialize();
    reInitUIPackage();
}
Game::~Game() = default;

void Game::createEventMgr() {
    create(event_mgr, [](const std::string& name, const Value& params) {
        // The check is needed because event_mgr is created before rootController and outlives it
        // in shutDown.
        if (rootController) rootController->announce(Key(name), params);
    });
}

// The order matters: each service may use those above it.
void Game::initialize() {
    create(game_log);
    createEventMgr();
    // Does not go through create: after a reload the former controller is handed to the new one by
    // follow instead of being dropped with the next frame.
    if (auto former = rootController.set(std::make_shared<RootController>(m_screens)))
        rootController->follow(std::move(former));
    create(scheduler);
    create(string_config);
    create(server_news);
    create(network_wrap);
    // Belongs to this very object, so it has to be set again whenever network_wrap is created
    // anew.
    network_wrap->signedOut = [this] { backToLogin(); };
    create(sign_in);
    create(config_tables);
    create(game_sound);
    create(game_data);
    // Looks game_data up at each call, so the clock goes on with the new object after userChanged,
    // without being set again.
    time_util::setServerClock([] { return static_cast<double>(game_data->getServerTime()); });
    createNativeHelper();
    create(connect_mgr);
    create(proto_mgr);
    create(game_chat);
    create(image_loader);
    create(game_upgrade_mng);
    create(day_clock);
    create(game_guide_controller);
    game_guide_controller->init();
    game_data->wildData->initialize();
    // The preparation is made where textures can be read in the background; elsewhere
    // m_preparation is left as it is.
    if (eng::context().textures->readsInBackground())
        m_preparation = std::make_unique<Preparation>(m_screens);
}

// The phone itself stays the same.
void Game::createNativeHelper() {
    // Read before create puts a new helper in place, since afterwards the old one's phone could no
    // longer be asked for.
    auto phone = nativeHelper ? nativeHelper->phone() : nullptr;
    create(nativeHelper);
    if (phone) nativeHelper->setPhone(phone);
    nativeHelper->loggedOut = [this] { userChanged(); };
}

// Builds the services anew over the changed files. The UI packages are not touched here, in
// contrast to the constructor, which calls reInitUIPackage as well.
void Game::reloadModule() {
    eng::context().files->changed();
    initialize();
}

void Game::shutDown() {
    m_preparation = nullptr;
    // The screens close while the services they may use still stand.
    rootController->closeAll();
    game_guide_controller.set(nullptr);
    day_clock.set(nullptr);
    game_upgrade_mng.set(nullptr);
    image_loader.set(nullptr);
    game_chat.set(nullptr);
    proto_mgr.set(nullptr);
    connect_mgr.set(nullptr);
    nativeHelper.set(nullptr);
    // Cleared before game_data goes, because the clock function reads from it.
    time_util::setServerClock({});
    game_data.set(nullptr);
    game_sound.set(nullptr);
    config_tables.set(nullptr);
    sign_in.set(nullptr);
    network_wrap.set(nullptr);
    server_news.set(nullptr);
    string_config.set(nullptr);
    scheduler.set(nullptr);
    rootController.set(nullptr);
    event_mgr.set(nullptr);
    game_log.set(nullptr);
}

// Connections and open requests end before the new data exists, so that nothing meant for the
// former account reaches the next one. Services without a tie to the account, such as
// config_tables and game_sound, stay. No screen is opened here; that is left to the caller, as in
// backToLogin.
void Game::userChanged() {
    connect_mgr->destroy();
    network_wrap->dropAll();  // answers to the former account
    sign_in->stop();
    rootController->forgetScreens();
    create(server_news);
    create(game_data);
    createEventMgr();
    create(connect_mgr);
    create(proto_mgr);
    create(game_chat);
    create(game_guide_controller);
    game_guide_controller->init();
    game_data->wildData->initialize();
}

void Game::backToLogin() {
    // Has to come first: userChanged puts another game_data in place, and the token belongs to the
    // account in the present one.
    game_data->account->resetApiToken();
    rootController->closeAll();
    userChanged();
    rootController->openView("login");
}

// --- the start

void Game::run() {
    updater::repairSwap(eng::context().files->writable());
    image_loader->clearAllCache();
    auto& config = build_settings().GAME_CONFIG;
    config.appVersion = APP_VERSION;

    // Resources that an older installation has downloaded are dropped first, so that a start that breaks off
    // here drops them the next time.
    eng::KeyValueStore& store = *eng::context().store;
    // Empty at the very first start, when there is nothing to drop and the version is just stored.
    // If "1.0" is stored and the app is "1.1", the downloads go first and the new version is
    // written after them.
    const std::string seen = store.text("kv_appVersion");
    if (seen != config.appVersion) {
        if (!seen.empty()) clearCachedResource();
        store.set("kv_appVersion", config.appVersion);
        flushStore();
    }

    checkUpdate();
}

void Game::checkUpdate() { rootController->openView("update_scene"); }

void Game::checkDirectEnterGame() {
    // The keyring answers in its own time, and without its answer nobody is signed in.
    if (build_settings().GAME_CONFIG.isAutoLogin && !eng::context().credentials->ready()) {
        // Asks again every tenth of a second until the keyring is ready; without automatic login
        // this wait is skipped.
        eng::context().scheduler->after(
            0.1, [this] { checkDirectEnterGame(); }, m_life.alive());
        return;
    }
    // Both are needed to go straight in: the setting and a stored token. If either is missing, the
    // login screen opens.
    if (build_settings().GAME_CONFIG.isAutoLogin && !game_data->account->getApiToken().empty())
        loginToMainScene();
    else
        rootController->openView("login");
}

// A removal that fails is logged and the rest still runs, so the file index is refreshed and the
// flag reset in either case.
void Game::clearCachedResource() {
    if (auto removed = updater::removeDownloads(eng::context().files->writable()); !removed)
        log::error("%s", {removed.error()});
    eng::context().files->changed();
    eng::context().store->set("OBB_UNZIP_FINISH", false);
    flushStore();
}

void Game::repair() {
    clearCachedResource();
    game_data->account->clearAccountCache();
    addMoveTips(_("repair_success"));
    // The two seconds leave the tip on the screen before the game ends.
    eng::context().scheduler->after(
        2, [this] { exitGame(); }, m_life.alive());
}

void Game::exitGame() {
    nativeHelper->exitGame();
    if (onExit) onExit();
}

// Goes back to the update screen with the same services; nothing is created anew here.
void Game::restartGame() {
    rootController->closeAll();
    eng::context().director->restart();
    checkUpdate();
}

// --- from the chosen server into the town

void Game::recoreActivate() {
    // Sent in nobody's name, as no screen waits for the answer.
    sendRequest(NOBODY, std::make_shared<NetParams>("recore_activate", deviceFacts()));
}

void Game::markUserLogin() {
    sign_in->makeUser(deviceFacts(), [this] { loginToMainScene(); });
}

void Game::loginToMainScene() {
    // The loading screen gets the way on as a callback, so enterGame runs when that screen calls
    // it and not at once. The function has to return a Value, hence the empty one.
    rootController->openView("loading_scene", Value::map({{"tag", "loginToMain"},
                                                          {"callback", Value::Function([this](const Value&) {
                                                               enterGame();
                                                               return Value();
                                                           })}}));
}

void Game::enterGame() {
    const int guide = game_guide_controller->getGuideId();
    // If the build has no "cg" screen or guides are switched off, guide 101 passes both conditions
    // by and ends in the main scene.
    if (guide == GUIDE_OPENING && getGuideOpen() && rootController->hasScreen("cg"))
        return rootController->openView("cg");
    // Guide 201 is moved on to 202 through the guide controller, and this method then returns
    // without opening the main scene itself.
    if (guide == GUIDE_STORY && getGuideOpen())
        return game_guide_controller->gameGuide(GameGuideController::Step::Set, 2, GUIDE_AFTER_STORY, {},
                                                GUIDE_STORY);
    rootController->openView("mainscene");
}

// --- notices

void Game::foregroundChanged(bool foreground) {
    eng::Audio& audio = *eng::context().audio;
    // The sound is switched before the notice in both directions, so what the handlers do finds
    // the audio already resumed or paused.
    if (foreground) {
        audio.resumeAll();
        onEnterForeground();
    } else {
        audio.pauseAll();
        onEnterBackground();
    }
}

}  // namespace app
