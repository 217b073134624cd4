// The mail box, and writing to other players.
#include <algorithm>

#include "app/rules/mail_rewards.h"
#include "devserver/handlers/alliance/permit.h"
#include "devserver/handlers/api.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/mailbox.h"
#include "devserver/world/players/status.h"

namespace dev {

namespace {

// The pointer leads into the mail box itself, so use it before mails are added or removed. Null
// means that this player has no mail of that eid; other players' boxes aren't searched.
Value* mailNamed(Player& player, const Value& eid) {
    auto& mails = player.part<Mailbox>().mails;
    auto found =
        std::ranges::find_if(mails, [&](const Value& mail) { return eng::sameId(mail["eid"], eid); });
    return found == mails.end() ? nullptr : &*found;
}

// The writer keeps the letter, too, under the name that it was meant for.
void deliver(World& world, Player& writer, const std::vector<Player*>& receivers, int subcategory,
             const Value& letter, const std::string& to) {
    // Receivers' mails and the writer's copy differ only in kind and title. The sender shown is
    // the writer in both.
    const auto send = [&](Player& player, int kind, const std::string& title) {
        sendMail(world, player,
                 Value::map({{"subcategory", kind},
                             {"title", title},
                             {"subject", letter["subject"]},
                             {"body_j", letter["body_j"]},
                             {"usr", userOf(world, writer)}}));
    };
    // Receivers see the writer's nickname as the title, while the writer's copy is titled with the
    // addressee. With no receivers, only that copy is made.
    for (Player* receiver : receivers) send(*receiver, subcategory, writer.status.text("nickname"));
    send(writer, EMSG_SUB_CAT::SENT_SINGLE, to);
}

}  // namespace

Answer api::list_email(World& world, Player& player, const Value& args) {
    // Category 0 stands for all categories. The limit counts only the mails that match, and the
    // first ones in the order of the box win.
    const std::int64_t category = args.integer("category"), limit = args.integer("limit", 1000);
    Value emails = Value::list();
    for (const Value& mail : player.part<Mailbox>().mails)
        if ((category == 0 || mail.integer("category") == category) &&
            static_cast<std::int64_t>(emails.size()) < limit)
            emails.push(Value::map({{"email", Value::map({{"msg", mail.clone()}})}}));
    return Value::map({{"emails", emails},
                       {"guild_icon", allianceOf(world, player.alliance())["icon"]},
                       {"badge", player.redDots}});
}

Answer api::set_email_read(World& world, Player& player, const Value& args) {
    Value* mail = mailNamed(player, args["eid"]);
    if (!mail) return wrongArguments();
    mail->set("st", 1);
    // The red dot depends on what is in the box, so it is brought up to date after the change, not
    // before.
    updateMailRedDot(world, player);
    return {};
}

Answer api::set_all_email_read(World& world, Player& player, const Value& args) {
    for (Value mail : player.part<Mailbox>().mails)
        if (mail.integer("category") == args.integer("category")) mail.set("st", 1);
    updateMailRedDot(world, player);
    return {};
}

Answer api::delete_email(World& world, Player& player, const Value& args) {
    // Erasing an unknown eid would quietly do nothing, so it is looked up first to give the client
    // a refusal.
    if (!mailNamed(player, args["eid"])) return wrongArguments();
    std::erase_if(player.part<Mailbox>().mails,
                  [&](const Value& mail) { return eng::sameId(mail["eid"], args["eid"]); });
    updateMailRedDot(world, player);
    return {};
}

Answer api::delete_all_read_email(World&, Player& player, const Value& args) {
    // A mail must meet all three conditions to go: the asked category, read, and nothing left to
    // claim. A read mail whose reward still waits therefore survives.
    std::erase_if(player.part<Mailbox>().mails, [&](const Value& mail) {
        return mail.integer("category") == args.integer("category") && mail.integer("st") != 0 &&
               !app::rules::hasUnclaimed(mail);
    });
    return {};
}

Answer api::get_annex(World& world, Player& player, const Value& args) {
    Value* mail = mailNamed(player, args["eid"]);
    // The null test has to stand first, as the second half dereferences the mail. A mail without
    // an annex has nothing to claim.
    if (!mail || (*mail)["annex"].empty()) return wrongArguments();
    Value annex = (*mail)["annex"];
    if (annex.integer("is_got") != 0) return refuse(140, "奖励已经领取");
    // The annex is marked before the goods are given, and the test above turns a second claim
    // away.
    annex.set("is_got", 1);
    give(world, player, annex["reward"]);
    return Value::map({{"reward", annex["reward"]}});
}

// A receiver is named by id or, when the writer typed it, by name.
Answer api::send_normal_email(World& world, Player& player, const Value& args) {
    std::vector<Player*> receivers;
    // The id is tried first and the name only if no player has that id.
    for (const Value& to : args["tos"].items()) {
        Player* receiver = world.player(to.integer());
        if (!receiver) receiver = world.playerNamed(to.text());
        // One unknown receiver stops the whole letter. Delivery begins after the loop, so nobody
        // has got it by then.
        if (!receiver) return refuse(141, "找不到收件人" + to.text());
        receivers.push_back(receiver);
    }
    // This also guards receivers[0] below, which titles the writer's copy even when there are
    // several receivers.
    if (receivers.empty() || args.text("subject").empty() || args.text("body_j").empty())
        return wrongArguments();
    deliver(world, player, receivers, EMSG_SUB_CAT::PERSONAL_PERSONAL, args,
            receivers[0]->status.text("nickname"));
    return {};
}

Answer api::send_guild_email(World& world, Player& player, const Value& args) {
    // permit answers with a status other than 0 when the right is lacking, and that answer is
    // passed on as it is.
    if (const Answer barred = permit(world, player, Right::MailToAll); barred.status) return barred;
    std::vector<Player*> others = membersOf(world, player.alliance());
    // The writer is a member too and would otherwise get the letter twice, since deliver makes a
    // copy for the writer anyway.
    std::erase(others, &player);
    deliver(world, player, others, EMSG_SUB_CAT::PERSONAL_ALLIANCE, args,
            allianceOf(world, player.alliance()).text("name"));
    return {};
}

}  // namespace dev
