#pragma once

#include "devserver/handlers/answer.h"
#include "devserver/world/alliance/alliances.h"

namespace dev {

// Refuses what a player may not do in an alliance:
//     if (const Answer barred = permit(world, player, Right::Appoint); barred.status) return barred;
inline Answer permit(World& world, Player& player, Right right) {
    if (player.alliance() == 0) return noAlliance();
    return mayDo(world, player, right) ? Answer() : notAllowed();
}

}  // namespace dev
