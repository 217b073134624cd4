// Founding an alliance and running it: its profile, its members' levels and titles, who comes and who goes.
#include <algorithm>

#include "app/rules/combat_power.h"
#include "app/rules/duration.h"
#include "app/rules/goods.h"
#include "app/rules/text_util.h"
#include "devserver/handlers/alliance/permit.h"
#include "devserver/handlers/api.h"
#include "devserver/handlers/battle/rallies.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/players/mailbox.h"
#include "devserver/world/players/status.h"

namespace dev {

namespace {

using namespace app::rules;

// The term between a leader's dismissal and the end of the alliance. guild_fire() adds it to
// world.second(), so it counts in seconds.
constexpr double DISMISSAL_TAKES = DAY;

// Answers through guild_info() with the player's own alliance as the one asked for, which adds the
// members-only fields. Handlers call it after their changes, so that the reply shows the new
// state.
Answer ownAlliance(World& world, Player& player) {
    return api::guild_info(world, player, Value::map({{"guild_id", player.alliance()}}));
}

// The member whom an official acts on, if it is one of the same alliance.
Player* memberNamed(World& world, const Player& player, const Value& args) {
    // An unknown id and a member of another alliance both come back as null, and callers turn that
    // into memberGone(). Two players without any alliance would compare equal at 0, so the callers
    // run permit() before they ask.
    Player* member = world.player(args.integer("role_id"));
    return member && member->alliance() == player.alliance() ? member : nullptr;
}
Answer memberGone() { return refuse(app::rules::REFUSAL::MEMBER_GONE, "该成员已不在仙门"); }

void tellMembers(World& world, std::int64_t alliance, const Value& mail) {
    // Copies of a Value share their contents, as write() relies on, so the clone gives each member
    // a mail of its own.
    for (Player* member : membersOf(world, alliance)) sendMail(world, *member, mail.clone());
}

// A mail that shows a member with its picture.
Value mailAbout(const Player& member, int kind, const std::string& subject, Value body) {
    // The name goes in under two keys, and the id and pictures follow. The merge changes the
    // caller's body itself, so callers hand over a freshly made map.
    const std::string name = member.status.text("nickname");
    body.merge(Value::map({{"obj", name}, {"role_name", name}, {"role_id", member.id}}));
    for (const char* field : {"avatar", "icon_frame"}) body.set(field, member.status[field]);
    // Two kinds of mail pass through here: a change of leader gets its own title, and any other
    // kind counts as an appointment. A member named A with the subject 掌门 gives the line "A成为掌门".
    return Value::map({{"subcategory", kind},
                       {"title", kind == EMSG_SUB_CAT::ALLIANCE_LEADER_TRANSFER ? "新任掌门" : "职位任命"},
                       {"subject", name + "成为" + subject},
                       {"body_j", body}});
}

// A letter that an official writes in the name of the alliance.
Value letterFrom(World& world, const Player& official, const char* subject, const std::string& text) {
    // The body is plain text here, while mailAbout() sends a map. The official appears both in the
    // title, by nickname, and as the sending user.
    return Value::map({{"subcategory", EMSG_SUB_CAT::PERSONAL_ALLIANCE},
                       {"title", official.status["nickname"]},
                       {"subject", subject},
                       {"body_j", text},
                       {"usr", userOf(world, official)}});
}

// Reaches the members of the leader's own alliance, the new leader among them, so it must run
// while that player still belongs to it.
void announceLeader(World& world, const Player& leader) {
    tellMembers(world, leader.alliance(),
                mailAbout(leader, EMSG_SUB_CAT::ALLIANCE_LEADER_TRANSFER, "掌门", Value::map()));
}

// --- the profile

bool isTaken(World& world, eng::Key field, const std::string& name) {
    // The field is the key of the stored record, which is "short_name" where a request says
    // "sname". Names must match exactly to count as taken, so a different case or an extra space
    // makes another name.
    const auto all = alliances(world);
    return std::ranges::any_of(all, [&](const Value& other) { return other.text(field) == name; });
}

// A flag is written as ground, underscore, emblem, both counted from 1. Comparing with each built
// string instead of parsing leaves one spelling per flag: "2_3" passes if both numbers are in
// range, "02_3" and "2_3x" never do.
bool isFlag(const std::string& code) {
    for (int ground = 1; ground <= FLAG_GROUNDS; ++ground)
        for (int emblem = 1; emblem <= FLAG_EMBLEMS; ++emblem)
            if (code == std::to_string(ground) + "_" + std::to_string(emblem)) return true;
    return false;
}

// Whether the profile may be changed to what the request names.
bool isSound(const Value& args) {
    // Fields that a request leaves out must not fail it, since an update may name only some. A
    // missing condition counts as 1 and a missing icon as "1_1", and names are tested only if
    // present. Founding needs both names, so guild_create() asks for them itself.
    const std::int64_t cond = args.integer("cond", 1);
    return cond >= 1 && cond <= JOIN_CONDITIONS &&
           app::util::getStringLength(args.text("desc")) <= LONGEST_ALLIANCE_NOTICE &&
           isFlag(args.text("icon", "1_1")) && (!args.has("name") || LONG_NAME.accepts(args.text("name"))) &&
           (!args.has("sname") || SHORT_NAME.accepts(args.text("sname")));
}

// A name that the request doesn't mention counts as free. Either one being taken is enough to
// fail, and guild_query() reports the opposite of this result.
bool namesAreFree(World& world, const Value& args) {
    return !(args.has("name") && isTaken(world, "name", args.text("name"))) &&
           !(args.has("sname") && isTaken(world, "short_name", args.text("sname")));
}

// The alliance is passed by value, yet the stored record changes, because the copy shares its
// contents. guild_update() therefore needs no step that puts the record back. Fields absent from
// the request keep their old value.
void write(Value alliance, const Value& args) {
    for (const char* field : {"name", "desc", "icon", "cond"})
        if (args.has(field)) alliance.set(field, args[field]);
    if (args.has("sname")) alliance.set("short_name", args["sname"]);
}

// Founding and renaming cost the same, so both take the price from here.
Value price() { return crystal(ALLIANCE_PRICE); }
Answer nameIsTaken() { return refuse(607, "该名称已被使用"); }

}  // namespace

// "find" is true when at least one of the names asked about is already in use, so false means that
// the player may go on.
Answer api::guild_query(World& world, Player&, const Value& args) {
    return Value::map({{"find", !namesAreFree(world, args)}});
}

Answer api::guild_create(World& world, Player& player, const Value& args) {
    if (player.alliance() != 0) return refuse(602, "你已加入仙门");
    if (!args.has("name") || !args.has("sname") || !isSound(args)) return wrongArguments();
    if (!namesAreFree(world, args)) return nameIsTaken();
    // Payment is the last step that can refuse. Moved above the checks on arguments or names, it
    // would charge for an alliance that is then not founded.
    if (!pay(world, player, price())) return tooPoor();
    constexpr int members = 50;
    // The defaults go in first and write() lays the request over them. A request with both names
    // and the icon "2_1" ends with that icon, an empty description, condition 1 and room for 50.
    Value record = Value::map({{"icon", "1_1"}, {"desc", ""}, {"cond", 1}, {"max_num", members}});
    write(record, args);
    foundAlliance(world, player, record);
    return {};
}

// Another name has its price, everything else is free.
Answer api::guild_update(World& world, Player& player, const Value& args) {
    // permit() hands back a complete refusal, and a status other than zero marks it as one. The
    // same pattern opens the other handlers that need a right.
    if (const Answer barred = permit(world, player, Right::EditProfile); barred.status) return barred;
    if (!isSound(args)) return wrongArguments();
    if (!namesAreFree(world, args)) return nameIsTaken();
    // The price is due once per request, even if it changes both names. Thanks to the short
    // circuit, pay() isn't called at all when neither is named.
    if ((args.has("name") || args.has("sname")) && !pay(world, player, price())) return tooPoor();
    write(allianceOf(world, player.alliance()), args);
    // Each place that the alliance holds on the map is set again with its holder's data. This has
    // to follow write(), so that whatever heldBy() takes from the profile is already the new one.
    for (const std::string& place : placesOf(world, player.alliance()))
        changeBlock(world, place, heldBy(world, player.alliance()));
    return ownAlliance(world, player);
}

// --- applicants

Answer api::guild_request_list(World& world, Player& player, const Value&) {
    if (const Answer barred = permit(world, player, Right::ReviewApplicants); barred.status) return barred;
    Value list = Value::list();
    for (const auto& [id, time] : applicantsOf(world, player.alliance())) {
        // The ids were put in by guild_add_request() from existing players, which is why the
        // lookup is dereferenced without a test.
        Player& applicant = *world.player(id);
        // Strength and kills come from the computed status, fetched once per applicant and used
        // for several fields.
        const Value status = statusOf(world, applicant);
        list.push(Value::map({{"role_id", id},
                              {"nickname", status["nickname"]},
                              {"rtime", static_cast<std::int64_t>(time)},
                              {"combat", combatPower(status["fight_combat"])},
                              {"kill_num", status["kill_num"]}}));
    }
    return list;
}

// Besides players, the timer in reviewLater() calls this in the name of a leader without an
// account. All conditions are therefore tested here, at the moment of acceptance.
Answer api::guild_commit_request(World& world, Player& player, const Value& args) {
    if (const Answer barred = permit(world, player, Right::ReviewApplicants); barred.status) return barred;
    // This must precede the lookup of the applicant below, which dereferences the player for an id
    // that comes straight from the request.
    if (!applicantsOf(world, player.alliance()).contains(args.integer("role_id")))
        return refuse(REFUSAL::REQUEST_GONE, "申请已失效");
    const Value alliance = allianceOf(world, player.alliance());
    // Room was tested when the player applied, but others may have joined since then.
    if (isFull(world, alliance)) return allianceFull();
    Player& applicant = *world.player(args.integer("role_id"));
    // Joining comes first, because the rallies to share and the status to send depend on the
    // alliance that the applicant now belongs to.
    joinAlliance(world, applicant, player.alliance());
    shareRallies(world, applicant);
    sendMail(world, applicant,
             Value::map({{"subcategory", EMSG_SUB_CAT::ALLIANCE_WELCOME},
                         {"title", "欢迎加入仙门"},
                         {"subject", "欢迎来到" + alliance.text("name")},
                         {"body_j", Value::map({{"alliance", alliance["name"]}})}}));
    tellStatus(world, applicant);
    return {};
}

Answer api::guild_delete_request(World& world, Player& player, const Value& args) {
    if (const Answer barred = permit(world, player, Right::ReviewApplicants); barred.status) return barred;
    // The number of erased entries tells whether there was an application: 0 means that it was
    // withdrawn or settled before, and that is refused.
    const bool there = applicantsOf(world, player.alliance()).erase(args.integer("role_id")) > 0;
    return there ? Answer() : refuse(REFUSAL::REQUEST_GONE, "申请已失效");
}

// --- members

// Gives the titles, as the record of the alliance has them. Each has one holder.
Answer api::guild_set_title(World& world, Player& player, const Value& args) {
    if (const Answer barred = permit(world, player, Right::Appoint); barred.status) return barred;
    Player* holder = memberNamed(world, player, args);
    const std::int64_t title = args.integer("title_id");
    // The table of positions decides which titles exist. A number without a row yields something
    // that isn't a map and is refused below.
    const Value& row = world.table("guild_position")[title];
    if (!holder) return memberGone();
    if (!row.isMap()) return wrongArguments();
    // Taking the title from its present holder before giving it keeps it unique. If A bears title
    // 2 and B is to get it, A drops to 0, which means none, and B gets 2. An office has room for
    // one title, so B loses any other.
    for (Player* member : membersOf(world, player.alliance()))
        if (officeOf(*member).title == title) officeOf(*member).title = 0;
    officeOf(*holder).title = title;
    tellMembers(world, player.alliance(),
                mailAbout(*holder, EMSG_SUB_CAT::ALLIANCE_APPOINT, row.text("name"),
                          Value::map({{"subject", row["name"]}, {"title_id", title}})));
    // Only the list of titles from the full answer goes back.
    return ownAlliance(world, player).data["guild_titles"];
}

Answer api::guild_set_official(World& world, Player& player, const Value& args) {
    if (const Answer barred = permit(world, player, Right::ChangeLevels); barred.status) return barred;
    Player* member = memberNamed(world, player, args);
    const auto level = static_cast<int>(args.integer("level"));
    if (!member) return memberGone();
    // Nobody changes their own level, not even the leader. The bounds themselves, PLAIN and
    // LEADER, are allowed.
    if (member == &player || level < OFFICIAL_LEVEL::PLAIN || level > OFFICIAL_LEVEL::LEADER)
        return wrongArguments();

    const auto members = membersOf(world, player.alliance());
    // Counts anew at each call instead of once. The first call judges the levels before the
    // change, the second, for a departing leader, those after it.
    const auto hasRoom = [&] {
        return std::ranges::count_if(members, [](Player* other) {
                   return officeOf(*other).level == OFFICIAL_LEVEL::OFFICIAL;
               }) < MOST_OFFICIALS;
    };
    if (level == OFFICIAL_LEVEL::OFFICIAL && !hasRoom()) return refuse(608, "护法人数已满");
    // The exchange stores the new level and returns the old one, so one line both changes and
    // compares. From 1 to 2 is a rise; from 2 to 2 or to 1 isn't, and brings a plain letter
    // instead.
    const bool rises = level > std::exchange(officeOf(*member).level, level);
    if (level == OFFICIAL_LEVEL::LEADER) {
        // The caller steps down in favour of the new leader. As the member's level has already
        // changed, an official who becomes leader has freed a seat, and the caller can take it
        // even if all were filled. Without room the caller lands one level lower.
        officeOf(player).level = hasRoom() ? OFFICIAL_LEVEL::OFFICIAL : OFFICIAL_LEVEL::OFFICIAL - 1;
        announceLeader(world, *member);
    } else {
        // The bare rank goes into the body of the mail for a rise, the whole sentence into the
        // subject or the letter.
        const std::string rank = std::to_string(level) + "级官员", news = "你现在是" + rank;
        sendMail(world, *member,
                 rises ? Value::map({{"subcategory", EMSG_SUB_CAT::ALLIANCE_LEVELUP},
                                     {"title", "等级变更"},
                                     {"subject", news},
                                     {"body_j", Value::map({{"subject", rank}})}})
                       : letterFrom(world, player, "等级变更", news + "。"));
    }
    return ownAlliance(world, player);
}

// Only those below one's own level.
Answer api::guild_delete_member(World& world, Player& player, const Value& args) {
    if (const Answer barred = permit(world, player, Right::RemoveMembers); barred.status) return barred;
    Player* member = memberNamed(world, player, args);
    if (!member) return memberGone();
    // An equal level is refused too. That also stops officials from removing themselves, since
    // memberNamed() finds the player as well.
    if (officeOf(*member).level >= officeOf(player).level) return notAllowed();
    sendMail(world, *member,
             letterFrom(
                 world, player, "你已离开仙门",
                 "你已被移出" + allianceOf(world, player.alliance()).text("name") + "，愿你早日另觅良缘。"));
    // The status is sent after the member has left, so that it no longer tells of the alliance.
    leaveAlliance(world, *member);
    tellStatus(world, *member);
    return ownAlliance(world, player);
}

// --- the end

// A member leaves at once. The leader dismisses the alliance, which lasts a while longer.
Answer api::guild_fire(World& world, Player& player, const Value&) {
    if (player.alliance() == 0) return noAlliance();
    // Kept aside because the player's own alliance is no longer this one after leaving, while the
    // answer still asks for it.
    const std::int64_t id = player.alliance();
    // Lacking the right to dismiss is no error here: it decides that the request means leaving.
    // Hence mayDo() and not permit(), which would produce a refusal.
    if (!mayDo(world, player, Right::Dismiss)) {
        leaveAlliance(world, player);
        tellStatus(world, player);  // what a team brought home may have told of the alliance still
        return guild_info(world, player, Value::map({{"guild_id", id}}));
    }
    Value alliance = allianceOf(world, id);
    const std::int64_t end = world.second() + static_cast<std::int64_t>(DISMISSAL_TAKES);
    alliance.set("fire_time", end);
    tellMembers(
        world, id,
        letterFrom(world, player, "仙门即将解散", "掌门已发起解散仙门，倒计时结束后仙门将不复存在。"));
    // The timer can't be called off, so it checks on waking whether its own end still stands.
    // Dismissed at second 1000, cancelled, and dismissed again at 1600, the record holds the later
    // end; the first timer finds another number and does nothing. The captured record shares its
    // contents with the stored one, so it sees such changes.
    world.time.at(static_cast<double>(end), [&world, alliance, id, end] {
        if (alliance.integer("fire_time") == end) dissolveAlliance(world, id);
    });
    return ownAlliance(world, player);
}

Answer api::guild_fire_cancel(World& world, Player& player, const Value&) {
    if (const Answer barred = permit(world, player, Right::Dismiss); barred.status) return barred;
    // A zero matches no pending end, which is what disarms the timer from guild_fire(). The timer
    // itself stays scheduled.
    allianceOf(world, player.alliance()).set("fire_time", 0);
    return ownAlliance(world, player);
}

}  // namespace dev
