#pragma once

#include <gmock/gmock.h>

#include "devserver/world/alliance/alliances.h"
#include "tools/drive/in_town.h"

// The early player in the hub of an alliance, of which they are an official.
class Hub : public drive::InTown {
  protected:
    Hub() { enterTown(); }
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
};
