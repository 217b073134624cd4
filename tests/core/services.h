/*
 * Gives a test the services that the code under test reaches through globals, backed by members of
 * the fixture. The constructor points the engine context at those members and then creates the
 * log, the texts and the tables; the destructor undoes this before the members go. Warnings of the
 * engine are collected for the test to inspect.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/config_utils/config_tables.h"
#include "app/utils/build_settings.h"
#include "app/utils/log.h"
#include "app/utils/string_config.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/base/scheduler.h"
#include "engine/store/files.h"
#include "tests/base/temp_folder.h"

// The core services over the shipped resources, a download folder of their own and a virtual clock.
class CoreServices : public testing::Test {
  protected:
    CoreServices() {
        eng::context() = {.clock = &clock, .scheduler = &timers, .files = &files};
        // The hook holds `this`, so the destructor has to clear it.
        eng::setWarningHook([this](const std::string& warning) { warnings.push_back(warning); });
        app::build_settings().DEBUG = 2;
        app::game_log.set(std::make_shared<app::GameLog>());
        app::string_config.set(std::make_shared<app::StringConfig>());
        app::config_tables.set(std::make_shared<app::ConfigTables>());
    }
    ~CoreServices() override {
        // The services go in reverse order of their creation, while the context they were created
        // with is still set.
        app::config_tables.set(nullptr);
        app::string_config.set(nullptr);
        app::game_log.set(nullptr);
        eng::setWarningHook({});
        eng::context() = {};
    }

    // Puts a file into the download folder, where it comes before the shipped one.
    void download(const std::string& name, const std::string& text) {
        // A failed assertion leaves only this helper; the calling test runs on.
        ASSERT_TRUE(files.writable().write("Resources/" + name, text));
        files.changed();
    }
    bool logged(std::string_view part) const {
        for (const std::string& line : app::game_log->lines())
            if (line.find(part) != line.npos) return true;
        return false;
    }

    // Must stay above `files`, which takes its path when constructed.
    TempFolder folder;
    eng::Files files{folder.path(), {"."}, "res/"};
    eng::VirtualClock clock;
    eng::Scheduler timers;
    std::vector<std::string> warnings;
};
