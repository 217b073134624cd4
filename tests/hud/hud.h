/*
 * Puts a signed-in player into the town and gives tests short ways to feed the HUD. status() and
 * tell() act on the client's data and controllers directly, without the server. A test usually
 * changes the data first and then sends the message that makes the HUD look. At the end no report
 * may be left, and the switches return to their defaults.
 */
#pragma once

#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/services/game_guide_controller.h"
#include "app/utils/game_const.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "tools/drive/client_driver.h"

using eng::Value;
using eng::operator""_k;

// The signed-in player in the town, with the HUD in place.
class HudTest : public testing::Test {
  protected:
    HudTest() {
        client.signIn();
        client.open("mainscene");
        client.wait(1.5);
    }
    ~HudTest() override {
        EXPECT_THAT(client.takeReports(), testing::IsEmpty());
        app::game_switches() = {};
    }

    static void tell(eng::Key message, Value data = {}) {
        app::rootController->updateMsg(message, std::move(data), "widget");
    }
    // The server's next status, with some fields changed.
    static void status(const Value& changes, bool notUpdateCurrency = false) {
        // Works on a clone, so the status the client still holds stays as it was until
        // setUserStatus() gets the new one.
        Value status = app::game_data->getUserStatusData().clone();
        status.merge(changes);
        app::game_data->setUserStatus(status, notUpdateCurrency);
    }
    static Value withAmount(const char* currency, double amount) {
        Value res = app::game_data->getUserStatusByKey("res"_k).clone();
        res.set(currency, amount);
        return Value::map({{"res", res}});
    }
    std::string text(const std::string& path) { return client.text("widget/" + path); }
    bool has(const std::string& path) { return client.has("widget/" + path); }

    drive::ClientDriver client;
};
