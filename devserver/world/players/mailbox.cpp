/*
 * Files a player's mails and keeps the unread dot in step with them. A single mail and a whole
 * seed list go through the same helper, which gives id, category, state and time and puts the mail
 * in front, so the list stays newest first. The dot is worked out from the stored list and so
 * comes after it.
 */
#include "devserver/world/players/mailbox.h"

#include <algorithm>

#include "devserver/world/players/red_dots.h"
#include "engine/codec/json.h"

namespace dev {

namespace {

void add(World& world, Player& player, Value mail, double when) {
    mail.set("eid", std::to_string(world.newId()));
    // The first character of the subcategory is its category: 203 would give 2.
    const std::int64_t category = Value(mail.text("subcategory").substr(0, 1)).integer();
    mail.set("category", category);
    mail.set("st", category == EMSG_CAT::SENT ? 1 : 0);  // who wrote it knows it
    mail.set("ts", when);
    // A body that is text already stays as it is, so that it isn't encoded twice.
    if (!mail["body_j"].isNone() && !mail["body_j"].isText())
        mail.set("body_j", eng::writeJson(mail["body_j"]));
    auto& mails = player.part<Mailbox>().mails;
    mails.insert(mails.begin(), mail);
}

// The seed knows other players by their names.
void setId(World& world, Value record, eng::Key name, eng::Key id) {
    // A list is walked down to the maps in it. A name that no player bears leaves the record as it
    // was.
    for (const Value& one : record.items()) setId(world, one, name, id);
    if (!record.isMap()) return;
    if (const Player* known = world.playerNamed(record.text(name))) record.set(id, known->id);
}

}  // namespace

void updateMailRedDot(World& world, Player& player) {
    Value unread = Value::list();  // categories
    for (int category = EMSG_CAT::PERSONAL; category < EMSG_CAT::SENT; ++category)
        if (std::ranges::any_of(player.part<Mailbox>().mails, [category](const Value& mail) {
                return mail.integer("category") == category && mail.integer("st") == 0;
            }))
            unread.push(category);
    setRedDot(world, player, "unread_email", unread);
}

void sendMail(World& world, Player& to, Value mail) {
    add(world, to, std::move(mail), world.now());
    updateMailRedDot(world, to);
    // Index 0 is the mail just put in front.
    world.push(to, "Email__send__s2c", Value::map({{"status", to.part<Mailbox>().mails[0]["category"]}}));
}

void addMailbox(World& world, Player& player, const std::string& seed) {
    constexpr double BETWEEN = 900;
    const Value mails = world.seed(seed);
    // The last mail falls on the present: three mails at time 10000 start from 7300 and get 8200,
    // 9100 and 10000. So the seed has the oldest first.
    double when = world.now() - BETWEEN * static_cast<double>(mails.size());
    for (const Value& mail : mails.items()) {
        setId(world, mail["usr"], "name", "uid");
        // Before add(), which turns the body into text that can't be walked any more.
        setId(world, mail["body_j"], "role_name", "role_id");
        add(world, player, mail.clone(), when += BETWEEN);
    }
    updateMailRedDot(world, player);
}

}  // namespace dev
