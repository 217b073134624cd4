#pragma once

#include "app/rules/place_mails.h"
#include "devserver/world/players/mailbox.h"

// What players read of what happens to the places that they and their alliance hold.
namespace dev {

namespace PLACE_MAIL = app::rules::PLACE_MAIL;

std::string nameOfPlace(World& world, const std::string& place);

// To all members. `kind` is one of EMSG_SUB_CAT or PLACE_MAIL; `by`: who has done it, if anybody.
void tellOfPlace(World& world, std::int64_t alliance, int kind, const std::string& place,
                 const Player* by = nullptr);

// A bird has looked at the place, or at what the player gathers there (`mine` is its name).
void tellOfScout(World& world, const Player& scout, const std::string& place);
void tellOfScout(World& world, const Player& scout, Player& miner, const std::string& mine);

// With the reward of a temple's first conquest.
void sendFirstReward(World& world, Player& to, const std::string& temple);

}  // namespace dev
