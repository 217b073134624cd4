#pragma once

#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/services/data_base.h"
#include "devserver/world/teams.h"
#include "tools/drive/client_driver.h"

using eng::Value;
using eng::operator""_k;

// A player of early play, with the places of the world map open to him.
class MapPlay : public testing::Test {
  protected:
    MapPlay() {
        client.signIn();
        client.open("mainscene");
        client.wait(1);
        player = world().playerNamed("青崖");
    }
    ~MapPlay() override { EXPECT_THAT(client.takeReports(), testing::IsEmpty()); }

    dev::World& world() { return client.server().world(); }
    dev::TeamStatus team(int number) { return dev::teamOf(*player, number)->status; }
    void tap(const std::string& path, double seconds = 0.5) {
        client.tap(path);
        client.wait(seconds);
    }
    // Sends the first idle team from the formation screen.
    void sendTeam() {
        ASSERT_TRUE(client.untilOpen("formation_mul"));
        client.wait(1);
        tap("formation_mul/btn_action", 1);
        EXPECT_FALSE(client.isOpen("formation_mul"));
    }
    void skip(double seconds) {
        world().time.skip(seconds);
        client.wait(1);
    }

    drive::ClientDriver client;
    dev::Player* player = nullptr;
};
