/*
 * Writes the mails about places of the map: to an alliance about its land, to those whom a scout
 * has looked at, and to the winner of a temple's first reward. The tell functions build one body
 * of fields with bodyAbout, and `send` fills the texts of the table "mail_msg" from it before
 * sendMail delivers the result. The body travels along as well, so its keys serve both the
 * templates and the reader of the mail.
 */
#include "devserver/world/map/place_letters.h"

#include "app/rules/building_kinds.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/map/garrison.h"
#include "devserver/world/map/strongholds.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/town/buildings.h"

namespace dev {

namespace {

// A text of the table "mail_msg" with the fields that it names in braces.
std::string filled(std::string text, const Value& fields) {
    for (const auto& [key, value] : fields.entries()) {
        const std::string name = "{" + key.toText() + "}";
        // The search goes on behind the inserted text. In "Hi {role_name}!" with Ann it moves from
        // 3 to 6. Otherwise a value that contains its own name in braces would be replaced for
        // ever. Names without a field stay as they are.
        for (std::size_t at = 0; (at = text.find(name, at)) != std::string::npos; at += value.text().size())
            text.replace(at, name.size(), value.text());
    }
    return text;
}

void send(World& world, Player& to, int kind, const Value& body, const Value& reward = {}) {
    const Value& row = world.table("mail_msg")[kind];
    Value mail = Value::map({{"subcategory", kind},
                             {"title", filled(row.text("title_tpl"), body)},
                             {"subject", filled(row.text("subject_tpl"), body)},
                             {"body_j", body}});
    // The annex is there only with a reward, and begins as not yet collected.
    if (!reward.empty()) mail.set("annex", Value::map({{"is_got", 0}, {"reward", reward}}));
    sendMail(world, to, mail);
}

// The kinds of mail call the same player by different names.
Value bodyAbout(World& world, const std::string& obj, const Player* by) {
    Value body = Value::map({{"obj", obj}});
    // Without a doer only `obj` is known, so a template that names a player keeps those braces.
    if (!by) return body;
    const Value alliance = allianceOf(world, by->alliance());
    const Value &name = by->status["nickname"], &avatar = by->status["avatar"],
                &frame = by->status["icon_frame"];
    body.merge(Value::map({{"subject", name},
                           {"role_id", by->id},
                           {"role_name", name},
                           {"avatar", avatar},
                           {"icon_frame", frame},
                           {"leader_name", name},
                           {"leader_icon", avatar},
                           {"leader_icon_frame", frame},
                           {"alliance", alliance.isMap() ? alliance["name"] : name},
                           {"guild_short_name", alliance.text("short_name")}}));
    return body;
}

}  // namespace

std::string nameOfPlace(World& world, const std::string& place) {
    // Temples are tried first; any other place is a block, whose `is_fort` decides between the two
    // names.
    if (const Value& temple = world.table("temple")[place]; temple.isMap()) return temple.text("name");
    return worldMap(world).at(place).integer("is_fort") == 1 ? "堡垒" : "界碑";
}

void tellOfPlace(World& world, std::int64_t alliance, int kind, const std::string& place, const Player* by) {
    Value body = bodyAbout(world, nameOfPlace(world, place), by);
    const bool temple = worldMap(world).others.has(place);
    body.set("district_id", areaOf(world, place));
    // The key tells temple from block, so just one of the two is set.
    body.set(temple ? "temple_id" : "block_id", place);
    for (Player* member : membersOf(world, alliance)) send(world, *member, kind, body);
}

void tellOfScout(World& world, const Player& scout, const std::string& place) {
    const std::int64_t holder = holderOf(worldMap(world).at(place));
    // Looking at a place of one's own alliance sends no mail.
    if (holder == scout.alliance()) return;
    const auto& guards = garrisonOf(world, place).guards;
    const Value body = bodyAbout(world, nameOfPlace(world, place), &scout);
    for (Player* member : membersOf(world, holder)) {
        // Members with a team at the place get a different kind of mail from the rest of the
        // alliance. Someone with several teams there still gets one.
        const bool guarding = std::ranges::count(guards, member->id, &Guard::player) > 0;
        send(world, *member,
             guarding ? EMSG_SUB_CAT::REPORT_SCOUTED_SELF : EMSG_SUB_CAT::REPORT_SCOUTED_GUILD, body);
    }
}

void tellOfScout(World& world, const Player& scout, Player& miner, const std::string& mine) {
    const auto home = [](const Player& player) { return levelOf(player, app::buildings::KIND_MAIN); };
    send(world, miner,
         home(scout) < home(miner) ? EMSG_SUB_CAT::REPORT_SCOUTED_LOWER : EMSG_SUB_CAT::REPORT_SCOUTED_HIGHER,
         bodyAbout(world, mine, &scout));
}

void sendFirstReward(World& world, Player& to, const std::string& temple) {
    const Value& row = world.table("temple")[temple];
    send(world, to, EMSG_SUB_CAT::REPORT_OCCUPY, Value::map({{"subject", row["name"]}}), row["reward"]);
}

}  // namespace dev
