#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/store/secret.h"

namespace app {

// What a build and its region decide, set once at the start and kept over a hot update. For development and
// tests the environment names the region (GAME_REGION), the level of the log (GAME_DEBUG), the server's
// address (GAME_API) and that of the hot update (GAME_PACKAGE), turns the hot update off (GAME_UPDATER=0),
// allows the region's servers an open line (GAME_OPEN_LINES=1) and shows the frame statistics (GAME_FPS=1).
struct BuildSettings {
    int DEBUG = 0;           // 1: errors and warnings are logged, 2: everything
    bool DEBUG_FPS = false;  // the engine shows its frame statistics
    std::string GAME_REGION = "prd";
    std::map<std::string, std::string> endpoints = {
        {"dev", "https://dev.game.invalid:8000/api"},
        {"local", "http://127.0.0.1:8000/api"},
        {"prd", "https://game.invalid/api"},
        {"qa", "https://qa.game.invalid:8000/api"},
    };
    std::string MASTER_URL_IP;          // the API's base address in effect
    std::set<std::string> openRegions;  // whose servers have no https
    std::string packageUrl;             // of the hot update; empty: as the manifest says

    struct GameConfig {
        bool isAutoLogin = false;
        bool isUseSDKLogin = false;
        bool isLogined = false;  // with the SDK
        std::string platformname;
        std::vector<std::string> platformsWithTwoSteps;  // to sign in
        eng::Secret sdkToken;
        std::string sdkUserid;
        std::string sdkUsername;
        bool openUpdater = true;
        std::string appVersion;
    } GAME_CONFIG;

    struct GameFont {
        std::string bold = "fonts/ui_bold.ttf";
        std::string regular = "fonts/ui_regular.ttf";
        std::string title = "fonts/common_fnt_title_label.TTF";
    } GAME_FONT;

    static BuildSettings fromEnvironment();
    // Whether the player's token may go to an address that a server names: everybody on an open line hears
    // it.
    bool mayTrust(const std::string& url) const;
    void chooseEndpoint();  // MASTER_URL_IP from the region; an unknown region gets "dev"
};

BuildSettings& build_settings();

}  // namespace app
