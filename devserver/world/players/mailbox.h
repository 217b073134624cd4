#pragma once

#include "app/rules/mail_kinds.h"
#include "devserver/world/world.h"

namespace dev {

namespace EMSG_CAT = app::rules::EMSG_CAT;
namespace EMSG_SUB_CAT = app::rules::EMSG_SUB_CAT;

// A player's mail.
struct Mailbox {
    std::vector<Value> mails;  // the newest first
};

// `mail` has `subcategory` (of EMSG_SUB_CAT), `title`, `subject`, `body_j` and perhaps `usr` and `annex`; a
// connected player hears of it.
void sendMail(World& world, Player& to, Value mail);

void updateMailRedDot(World& world, Player& player);  // after mails were read or deleted

// With the mails of a seed file.
void addMailbox(World& world, Player& player, const std::string& seed);

}  // namespace dev
