/*
 * Gives tests of the world map a player in town and the server's record of him, so that they can
 * act through the client and check the outcome in the server's world.
 */
#pragma once

#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/services/data_base.h"
#include "app/utils/ui_const.h"
#include "devserver/world/battle/teams.h"
#include "engine/ui/ui.h"
#include "tools/drive/in_town.h"

using eng::Value;
using eng::operator""_k;

// A player of early play, with the places of the world map open to him.
class MapPlay : public drive::InTown {
  protected:
    MapPlay() {
        enterTown();
        player = world().playerNamed("青崖");
    }
    int team(int number) { return dev::teamOf(*player, number)->status; }
    static std::string lastToast() {
        const auto toast = app::rootController->getRootWin(app::ui_const::Layer_INFO)->child("toast");
        return toast ? std::dynamic_pointer_cast<eng::Text>(toast->children().back())->text() : "";
    }
    // The server's clock jumps; the second after it lets the client hear what has come due.
    void skip(double seconds) {
        world().time.skip(seconds);
        client.wait(1);
    }

    dev::Player* player = nullptr;
};
