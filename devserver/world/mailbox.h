#pragma once

#include "devserver/world/world.h"

namespace dev {

// A player's mail. Categories: 1 from players, 2 reports, 3 alliance, 4 system, 5 sent.
struct Mailbox {
    std::vector<Value> mails;  // the newest first
};

// `mail` has `subcategory`, `title`, `subject`, `body_j` and perhaps `usr` and `annex`; a connected player
// hears of it.
void sendMail(World& world, Player& to, Value mail);

void refreshMailBadge(World& world, Player& player);  // after mails were read or deleted

// With the mails that the server's seed has for everybody.
void addMailbox(World& world, Player& player);

}  // namespace dev
