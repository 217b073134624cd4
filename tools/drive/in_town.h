#pragma once

#include <gmock/gmock.h>

#include <optional>
#include <string>

#include "devserver/world/world.h"
#include "tools/drive/client_driver.h"

namespace drive {

// The frame of tests that play in the town: at their end the client must not have reported anything.
class InTown : public testing::Test {
  protected:
    struct Taps {
        std::string below;   // what all paths begin with: "daily/"
        double pause = 0.5;  // seconds to wait after each
    };
    InTown() = default;
    explicit InTown(Taps taps) : m_taps(std::move(taps)) {}
    ~InTown() override { EXPECT_THAT(client.takeReports(), testing::IsEmpty()); }

    void enterTown(const std::string& account = "early") {
        client.signIn(account, account);
        client.open("mainscene");
        client.wait(1);
    }
    void tap(const std::string& path, std::optional<double> seconds = {}) {
        client.tap(m_taps.below + path);
        client.wait(seconds.value_or(m_taps.pause));
    }
    // Gives an order whose answer gets lost, and tells the client to try again, or not.
    void orderWithoutAnswer(const std::string& request, const std::string& button, bool again = false) {
        client.server().faults().add({.request = request, .kind = dev::Fault::Kind::Cut});
        client.tap(button);
        ASSERT_TRUE(client.untilOpen("common.game_tips"));
        client.wait(0.5);
        client.tap(again ? "common.game_tips/btn_confirm" : "common.game_tips/btn_cancel");
        client.wait(1);
    }
    // Sends the first idle team from the formation screen.
    void sendTeam() {
        ASSERT_TRUE(client.untilOpen("formation_mul"));
        client.wait(1);
        client.tap("formation_mul/btn_action");
        client.wait(1);
        EXPECT_FALSE(client.isOpen("formation_mul"));
    }
    // Looks at what was won until it may be closed, and waits for it to arrive.
    void closeRewards() {
        ASSERT_TRUE(client.untilOpen("common.rewards_pop"));
        client.wait(3);
        client.engine().tap({667, 700});  // below the goods
        ASSERT_TRUE(client.untilClosed("common.rewards_pop"));
        client.wait(2);
    }
    dev::World& world() { return client.server().world(); }

    ClientDriver client;

  private:
    Taps m_taps;
};

}  // namespace drive
