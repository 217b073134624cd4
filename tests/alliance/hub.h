#pragma once

#include <gmock/gmock.h>

#include "devserver/world/alliances.h"
#include "tools/drive/client_driver.h"

// The early player in the hub of an alliance, of which they are an official.
class Hub : public testing::Test {
  protected:
    Hub() {
        client.signIn();
        client.open("mainscene");
        client.wait(1);
    }
    ~Hub() override { EXPECT_THAT(client.takeReports(), testing::IsEmpty()); }

    dev::World& world() { return client.server().world(); }
    dev::Player& player(const char* name = "青崖") { return *world().playerNamed(name); }
    void open(int page = 1) {
        client.open("alliance.main");
        client.wait(0.5);
        if (page > 1) tap("alliance.main/btn_tab" + std::to_string(page));
    }
    void lead() {
        dev::officeOf(player("白露")).level = 4;
        dev::officeOf(player()).level = 5;
    }
    void tap(const std::string& path) {
        client.tap(path);
        client.wait(0.5);
    }

    drive::ClientDriver client;
};
