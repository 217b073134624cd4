/*
 * Keeps what each alliance has researched and what its members have donated, and gives out the
 * bonuses that follow. An alliance's science is filled from the tables and its seed when scienceOf
 * is first asked for it. Research runs on a timer set by researchTogether, which leads to finish;
 * that raises the level, makes room for members and mails them. Donors have chances that come back
 * with time; donorOf brings them up to date whenever they are read, so no timer is needed for
 * them.
 */
#include "devserver/world/alliance_science.h"

#include <algorithm>

#include "devserver/world/badges.h"
#include "devserver/world/mailbox.h"
#include "engine/base/format.h"

namespace dev {

namespace {

constexpr double CHANCE_RETURNS = 900;  // seconds

struct Sciences {
    std::map<std::int64_t, AllianceScience> byAlliance;
};

// The seed of an alliance may say how far it has come.
void begin(World& world, std::int64_t alliance, AllianceScience& science) {
    // Keys are the technology's four digits and two of the level, so 100103 is level 3 of 1001.
    // Naming each technology here creates it at its default level, also when the seed doesn't
    // mention it.
    for (const std::string& key : world.table("guild_tech").keys())
        science.technologies[Value(key.substr(0, 4)).integer()];
    const Value seed = allianceOf(world, alliance)["science"];
    for (const auto& [technology, level] : seed["levels"].entries())
        science.technologies[Value(technology.toText()).integer()].level = level.integer();
    for (const auto& [technology, points] : seed["points"].entries())
        science.technologies[Value(technology.toText()).integer()].points = points.num();
    for (const auto& [skill, points] : seed["charge"].entries())
        science.skills[Value(skill.toText()).integer()].points = points.num();
    science.recommend = seed.text("recommend");
    // This calls scienceOf again, which works because the entry is already in the map by now and
    // so isn't begun a second time.
    for (const auto& [technology, seconds] : seed["research"].entries())
        researchTogether(world, alliance, Value(technology.toText()).integer(), seconds.num());
}

// How many members more a level of a technology lets in.
std::int64_t roomFrom(World& world, std::int64_t id, std::int64_t level) {
    return static_cast<std::int64_t>(
        changed(app::rules::Measure::Members, 0, guildTechRow(world, id, level)["effect"]));
}

// What members can give for once the recommended technology has no further level.
std::string nextWork(World& world, const AllianceScience& science) {
    // Takes the first technology whose next level exists and has its conditions met; if there is
    // none, the recommendation becomes empty.
    for (const auto& [id, technology] : science.technologies)
        if (mayBeginLevel(world, science, id, technology.level + 1)) return std::to_string(id) + "_1";
    return "";
}

void finish(World& world, std::int64_t alliance, std::int64_t id) {
    AllianceScience& science = scienceOf(world, alliance);
    AllianceScience::Technology& technology = science.technologies[id];
    // Only the level survives; the points and the end of the research fall back to their defaults
    // for the next level.
    technology = {.level = technology.level + 1};
    Value record = allianceOf(world, alliance);
    // A level's effect is the whole of what the technology gives, not what it adds, so only the
    // difference counts: from 5 places at the old level to 8 at the new one, max_num grows by 3.
    record.set("max_num", record.integer("max_num") + roomFrom(world, id, technology.level) -
                              roomFrom(world, id, technology.level - 1));
    // The recommendation stays while its technology has a further level, even if that level can't
    // begin yet.
    if (science.recommend == std::to_string(id) + "_1" &&
        !guildTechRow(world, id, technology.level + 1).isMap())
        science.recommend = nextWork(world, science);
    const std::string key = eng::formatText("%d%02d", {id, technology.level});
    for (Player* member : membersOf(world, alliance))
        sendMail(world, *member,
                 Value::map({{"subcategory", EMSG_SUB_CAT::ALLIANCE_SCIENCE},
                             {"title", "秘术研究完成"},
                             {"subject", "仙门秘术已有所成"},
                             {"body_j", Value::map({{"tech_id", key}})}}));
}

}  // namespace

// The next scienceOf starts afresh from the seed.
void resetScience(World& world, std::int64_t alliance) { world.part<Sciences>().byAlliance.erase(alliance); }

AllianceScience& scienceOf(World& world, std::int64_t alliance) {
    auto& all = world.part<Sciences>().byAlliance;
    // Inserted before it is filled, since begin may come back here through researchTogether.
    const auto [place, fresh] = all.try_emplace(alliance);
    if (fresh) begin(world, alliance, place->second);
    return place->second;
}

const Value& guildTechRow(World& world, std::int64_t technology, std::int64_t level) {
    return world.table("guild_tech")[eng::formatText("%d%02d", {technology, level})];
}

bool mayBeginLevel(World& world, const AllianceScience& science, std::int64_t technology,
                   std::int64_t level) {
    const Value& row = guildTechRow(world, technology, level);
    // Each condition is written like a row's key: 100103 asks for technology 1001 at level 3 or
    // more, by 100103 / 100 and 100103 % 100. A 0 asks for nothing. A level without a row can't
    // begin.
    return row.isMap() && std::ranges::all_of(row["pre_id"].items(), [&](const Value& needed) {
               const auto other = science.technologies.find(needed.integer() / 100);
               return needed.integer() == 0 ||
                      (other != science.technologies.end() && other->second.level >= needed.integer() % 100);
           });
}

void researchTogether(World& world, std::int64_t alliance, std::int64_t technology, double seconds) {
    const double end = world.now() + seconds;
    scienceOf(world, alliance).technologies[technology].end = end;
    // The timer can't be called off, so it acts only if the end it was set for still holds. Asking
    // for the alliance first keeps scienceOf from creating a science for one that is gone.
    world.time.at(end, [&world, alliance, technology, end] {
        if (allianceOf(world, alliance).isMap() &&
            scienceOf(world, alliance).technologies[technology].end == end)
            finish(world, alliance, technology);
    });
}

std::int64_t Donor::Day::price() const {
    constexpr std::int64_t FIRST = 10, MOST = 200;
    // The first gift of the day costs 10, the second 20, the twentieth 200, and so does each one
    // after it.
    return std::min(MOST, FIRST * (crystalGifts + 1));
}

Donor& donorOf(World& world, Player& member) {
    Donor& donor = member.part<Donor>();
    // Makes up for all the time since the last look. With next at 1000, now at 2900 and 3 chances,
    // three come back and next becomes 3700, if the maximum is above 6. Adding to next rather than
    // to now keeps the part of a wait already served. At the maximum next is 0: nothing is under
    // way.
    while (donor.next > 0 && donor.next <= world.now())
        donor.next = ++donor.chances < app::rules::MOST_DONATIONS ? donor.next + CHANCE_RETURNS : 0;
    return donor;
}

void countGift(World& world, Player& member, bool crystal, std::int64_t points) {
    Donor& donor = donorOf(world, member);
    donor.day.today(world).points += points;
    donor.total += points;
    if (crystal) {
        ++donor.day.today(world).crystalGifts;
    } else {
        // Taken without a check, so the caller must know that a chance is left. Crystal gifts use
        // none; they only raise the price of the next.
        --donor.chances;
        // Only a donor who was full starts a new wait. One already running goes on, so another
        // gift doesn't delay it.
        if (donor.next == 0) donor.next = world.now() + CHANCE_RETURNS;
    }
    setBadge(world, member, "guild_donate", donor.chances > 0 ? 1 : 0);
}

Value technologyBonuses(World& world, std::int64_t alliance) {
    Value bonuses = Value::list();
    // Without an alliance there are no bonuses, and no science should be created for id 0.
    if (alliance == 0) return bonuses;
    for (const auto& [id, technology] : scienceOf(world, alliance).technologies) {
        if (world.table("guild_skill")[id].isMap()) continue;  // works only when it is set off
        for (const Value& bonus : guildTechRow(world, id, technology.level)["effect"].items())
            bonuses.push(bonus);
    }
    return bonuses;
}

double changedForAll(World& world, std::int64_t alliance, app::rules::Measure measure, double base) {
    return changed(measure, base, technologyBonuses(world, alliance));
}

}  // namespace dev
