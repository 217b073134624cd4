/*
 * Gives each test its own set of the app's global services, on an engine driver that draws
 * nothing, and clears them afterwards. Derived fixtures and test bodies can use game_data and the
 * other globals at once, and read from screens what was announced.
 */
#pragma once

#include <gmock/gmock.h>

#include "app/config_utils/config_tables.h"
#include "app/services/upgrade_mng.h"
#include "app/utils/event_mgr.h"
#include "app/utils/log.h"
#include "app/utils/runtime_options.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/runtime/driver.h"
#include "tests/state/screens.h"

namespace app {

// A new player on a device of their own.
class PlayerState : public testing::Test {
  protected:
    PlayerState() {
        game_log.set(std::make_shared<GameLog>());
        event_mgr.set(std::make_shared<EventMgr>());
        rootController.set(screens);
        string_config.set(std::make_shared<StringConfig>());
        config_tables.set(std::make_shared<ConfigTables>());
        game_data.set(std::make_shared<GameData>());
        game_upgrade_mng.set(std::make_shared<BuildingTimers>());
    }
    // Clears in the reverse order of setting, so what was set earlier is still there while a later
    // service goes.
    ~PlayerState() override {
        game_upgrade_mng.set(nullptr);
        game_data.set(nullptr);
        config_tables.set(nullptr);
        string_config.set(nullptr);
        rootController.set(nullptr);
        event_mgr.set(nullptr);
        game_log.set(nullptr);
    }

    // Runs before the destructor. A test that provokes a report has to take it itself, or it fails
    // here.
    void TearDown() override { EXPECT_THAT(driver.takeReports(), testing::IsEmpty()); }

    // Members are built before the constructor's body and destroyed after the destructor's, so the
    // engine is there while the services are set and cleared.
    eng::Driver driver{runtimeOptions({.graphics = eng::Graphics::None})};
    std::shared_ptr<Screens> screens = std::make_shared<Screens>();
};

}  // namespace app
