/*
 * Reads the settings once from the environment, over the defaults of the struct, and picks the
 * server's address from them. The region has to be read first, as the address and the open line
 * are filed under it.
 */
#include "app/utils/build_settings.h"

#include <cstdlib>

#include "app/utils/log.h"
#include "engine/net/network.h"

namespace app {

namespace {

std::string environment(const char* name, const std::string& fallback) {
    const char* value = std::getenv(name);
    // A variable that is set but empty counts as unset.
    return value && *value ? value : fallback;
}

}  // namespace

BuildSettings BuildSettings::fromEnvironment() {
    BuildSettings settings;
    settings.GAME_REGION = environment("GAME_REGION", settings.GAME_REGION);
    settings.DEBUG = std::atoi(environment("GAME_DEBUG", "0").c_str());
    settings.DEBUG_FPS = environment("GAME_FPS", "0") != "0";
    // This fills the region's own row, so chooseEndpoint() finds even a region that the table
    // lacks.
    if (std::string url = environment("GAME_API", ""); !url.empty())
        settings.endpoints[settings.GAME_REGION] = url;
    settings.packageUrl = environment("GAME_PACKAGE", "");
    if (environment("GAME_OPEN_LINES", "0") != "0") settings.openRegions.insert(settings.GAME_REGION);
    settings.GAME_CONFIG.openUpdater = environment("GAME_UPDATER", "1") != "0";
    return settings;
}

bool BuildSettings::mayTrust(const std::string& url) const {
    return openRegions.contains(GAME_REGION) || eng::isTrustworthy(url);
}

void BuildSettings::chooseEndpoint() {
    auto row = endpoints.find(GAME_REGION);
    if (row == endpoints.end()) {
        log::error("MASTER_URL_IP not config, use the default server!");
        row = endpoints.find("dev");
    }
    MASTER_URL_IP = row->second;
}

BuildSettings& build_settings() {
    static BuildSettings settings;
    static bool isRead = false;
    // The flag goes up before the work, so a call from the log gets the settings as they stand
    // instead of starting over.
    if (!std::exchange(isRead, true)) {
        settings = BuildSettings::fromEnvironment();
        settings.chooseEndpoint();  // may log, and the log asks for these settings
        log::info("region %s, openUpdater %s", {settings.GAME_REGION, settings.GAME_CONFIG.openUpdater});
    }
    return settings;
}

}  // namespace app
