/*
 * Holds the technologies, skills and gifts of each alliance, set up from tables and seed when
 * scienceOf is first asked for them. Research ends by a timer that calls finish, which raises the
 * level, makes room for members and tells them by mail. Gifts pass through countGift, which adds
 * them to the member's own count and to a daily and a weekly ranking; the first gift of a period
 * sets the timer that announces its result. Bonuses are read from the levels on demand, so nothing
 * has to be refreshed after a level is gained.
 */
#include "devserver/world/alliance/science.h"

#include <algorithm>
#include <utility>

#include "devserver/world/goods/rewards.h"
#include "devserver/world/players/mailbox.h"
#include "devserver/world/players/red_dots.h"
#include "engine/base/format.h"

namespace dev {

namespace {

constexpr double CHANCE_RETURNS = 900;  // seconds

struct Sciences {
    std::map<std::int64_t, AllianceScience> byAlliance;
};

// The seed of an alliance may say how far it has come.
void begin(World& world, std::int64_t alliance, AllianceScience& science) {
    // A key is the technology's four digits and two of the level, so "100301" gives 1003. Naming
    // the entry is enough to create it at level 0, and doing so again for further levels changes
    // nothing.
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
    for (const auto& [technology, seconds] : seed["research"].entries())
        researchTogether(world, alliance, Value(technology.toText()).integer(), seconds.num());
}

// How many members more a level of a technology lets in.
std::int64_t roomFrom(World& world, std::int64_t id, std::int64_t level) {
    // Starting from 0 leaves just what the row adds. It is the total at that level, not the step
    // from the level before.
    return static_cast<std::int64_t>(
        changed(app::rules::Measure::Members, 0, guildTechRow(world, id, level)["effect"]));
}

// What members can give for once the recommended technology has no further level.
std::string nextWork(World& world, const AllianceScience& science) {
    // The lowest id that may begin wins; an empty text means that no technology can go on.
    for (const auto& [id, technology] : science.technologies)
        if (mayBeginLevel(world, science, id, technology.level + 1)) return std::to_string(id) + "_1";
    return "";
}

void finish(World& world, std::int64_t alliance, std::int64_t id) {
    AllianceScience& science = scienceOf(world, alliance);
    AllianceScience::Technology& technology = science.technologies[id];
    // Replaces the whole entry: the level goes up by one, while points and end fall back to 0, so
    // no research counts as running.
    technology = {.level = technology.level + 1};
    Value record = allianceOf(world, alliance);
    // Adds the difference between two totals: if the old level gave room for 4 and the new one for
    // 6, the limit rises by 2.
    record.set("max_num", record.integer("max_num") + roomFrom(world, id, technology.level) -
                              roomFrom(world, id, technology.level - 1));
    // The recommendation stays while this technology has a further level, and one for something
    // else is left alone.
    if (science.recommend == std::to_string(id) + "_1" &&
        !guildTechRow(world, id, technology.level + 1).isMap())
        science.recommend = nextWork(world, science);
    // Technology 1003 at level 4 becomes "100304", the form of key that guildTechRow uses too.
    const std::string key = eng::formatText("%d%02d", {id, technology.level});
    for (Player* member : membersOf(world, alliance))
        sendMail(world, *member,
                 Value::map({{"subcategory", EMSG_SUB_CAT::ALLIANCE_SCIENCE},
                             {"title", "秘术研究完成"},
                             {"subject", "仙门秘术已有所成"},
                             {"body_j", Value::map({{"tech_id", key}})}}));
}

// --- rankings of the givers

using Given = std::map<std::int64_t, std::int64_t>;

struct Ranking {
    // Picks the map of the day or of the week, so that rank and announce serve both rankings with
    // the same code.
    Given AllianceScience::*given;
    std::int64_t sort;    // in the table of rewards
    std::int64_t enough;  // points that a reward asks for
    int mail;
    const char *points, *title, *subject;
};
constexpr Ranking DAILY{.given = &AllianceScience::givenToday,
                        .sort = 1,
                        .enough = 10'000,
                        .mail = EMSG_SUB_CAT::ALLIANCE_DONATE_DAILY,
                        .points = "daily_donate_point",
                        .title = "每日捐献排行",
                        .subject = "今日捐献排行已揭晓"};
constexpr Ranking WEEKLY{.given = &AllianceScience::givenThisWeek,
                         .sort = 2,
                         .enough = 50'000,
                         .mail = EMSG_SUB_CAT::ALLIANCE_DONATE,
                         .points = "week_donate_total",
                         .title = "每周捐献排行",
                         .subject = "本周捐献排行已揭晓"};

// Ranks count from 1 and both bounds belong to the range. A rank that no row covers gets an empty
// list, which announce does not send.
Value rewardOf(World& world, const Ranking& ranking, std::int64_t rank) {
    const Table& rewards = world.table("guild_donation_gift");
    for (const std::string& key : rewards.keys())
        if (const Value& row = rewards[key]; row.integer("sort") == ranking.sort &&
                                             row.integer("rank_top") <= rank &&
                                             rank <= row.integer("rank_low"))
            return row["reward_common"];
    return Value::list();
}

// Who has left meanwhile is no longer among them.
void announce(World& world, std::int64_t alliance, const Ranking& ranking) {
    // Emptied before anything else: rank takes an empty map as the start of a new period and sets
    // the next timer by it.
    const Given given = std::exchange(scienceOf(world, alliance).*ranking.given, {});
    std::vector<std::pair<std::int64_t, Player*>> givers;
    for (const auto& [id, points] : given)
        if (Player* member = world.player(id); member && member->alliance() == alliance)
            givers.emplace_back(points, member);
    // Most points first. Givers with equal points keep the order of their ids, which the map
    // brought along.
    std::ranges::stable_sort(givers, std::greater(), [](const auto& giver) { return giver.first; });

    Value places = Value::list();
    for (const auto& [points, member] : givers) {
        const Value reward = rewardOf(world, ranking, std::ssize(places) + 1);
        places.push(Value::map(
            {{"role_name", member->status["nickname"]}, {ranking.points, points}, {"reward", reward}}));
        // The place is listed with its reward either way, but goods go out only for enough points:
        // the first of the day with 9,000 is shown the reward and gets nothing, as 10,000 are
        // asked for.
        if (points >= ranking.enough && !reward.empty()) sendRewards(world, *member, reward);
    }
    if (places.empty()) return;
    for (Player* member : membersOf(world, alliance))
        sendMail(world, *member,
                 Value::map({{"subcategory", ranking.mail},
                             {"title", ranking.title},
                             {"subject", ranking.subject},
                             {"body_j", places}}));
}

// Only the first gift of a period sets a timer; those after it just add up. The timer keeps a
// reference to the ranking, so pass one of the constants above, not a temporary.
void rank(World& world, const Player& member, std::int64_t points, const Ranking& ranking, std::int64_t end) {
    const std::int64_t alliance = member.alliance();
    Given& given = scienceOf(world, alliance).*ranking.given;
    if (given.empty())
        world.time.at(static_cast<double>(end), [&world, alliance, &ranking] {
            // The alliance may be gone by then, and scienceOf would set up a new science for it.
            if (allianceOf(world, alliance).isMap()) announce(world, alliance, ranking);
        });
    given[member.id] += points;
}

}  // namespace

// Ends the life of references that scienceOf gave out; its next call starts from the seed again.
void resetScience(World& world, std::int64_t alliance) { world.part<Sciences>().byAlliance.erase(alliance); }

AllianceScience& scienceOf(World& world, std::int64_t alliance) {
    auto& all = world.part<Sciences>().byAlliance;
    // The entry is in the map before begin fills it. begin may call researchTogether, which comes
    // back here, finds the entry and does not begin a second time.
    const auto [place, fresh] = all.try_emplace(alliance);
    if (fresh) begin(world, alliance, place->second);
    return place->second;
}

// A level that the table lacks gives a value that is no map; callers test for that to learn
// whether there is a further level.
const Value& guildTechRow(World& world, std::int64_t technology, std::int64_t level) {
    return world.table("guild_tech")[eng::formatText("%d%02d", {technology, level})];
}

bool mayBeginLevel(World& world, const AllianceScience& science, std::int64_t technology,
                   std::int64_t level) {
    const Value& row = guildTechRow(world, technology, level);
    // A needed 100302 means technology 1003 at level 2 or higher, and 0 asks for nothing.
    return row.isMap() && std::ranges::all_of(row["pre_id"].items(), [&](const Value& needed) {
               const auto other = science.technologies.find(needed.integer() / 100);
               return needed.integer() == 0 ||
                      (other != science.technologies.end() && other->second.level >= needed.integer() % 100);
           });
}

void researchTogether(World& world, std::int64_t alliance, std::int64_t technology, double seconds) {
    const double end = world.now() + seconds;
    scienceOf(world, alliance).technologies[technology].end = end;
    // The timer acts only if the research still has the end it was set for. Start it again with
    // another end, and the older timer finds a different number and does nothing.
    world.time.at(end, [&world, alliance, technology, end] {
        if (allianceOf(world, alliance).isMap() &&
            scienceOf(world, alliance).technologies[technology].end == end)
            finish(world, alliance, technology);
    });
}

std::int64_t Donor::Day::price() const {
    constexpr std::int64_t FIRST = 10, MOST = 200;
    // The first gift of a day costs 10, the second 20, and from the twentieth on the price stays
    // at 200.
    return std::min(MOST, FIRST * (crystalGifts + 1));
}

Donor& donorOf(World& world, Player& member) {
    Donor& donor = member.part<Donor>();
    // Catches up on all chances due since the last call, counting from when each was due and not
    // from now, so no waiting time is lost. With two away, next at 1000 and now at 2000, one
    // returns at 1000 and one at 1900; then all are back and next becomes 0.
    while (donor.next > 0 && donor.next <= world.now())
        donor.next = ++donor.chances < app::rules::MOST_DONATIONS ? donor.next + CHANCE_RETURNS : 0;
    return donor;
}

// Books a gift that has been accepted: whether a chance is left or the crystal is paid must be
// settled before, since nothing is checked here.
void countGift(World& world, Player& member, bool crystal, std::int64_t points) {
    Donor& donor = donorOf(world, member);
    donor.day.today(world).points += points;
    donor.total += points;
    rank(world, member, points, DAILY, app::rules::nextDay(world.second()));
    rank(world, member, points, WEEKLY, app::rules::nextWeek(world.second()));
    if (crystal) {
        ++donor.day.today(world).crystalGifts;
    } else {
        --donor.chances;
        // Set only when no chance was away. Otherwise the wait already runs, and a new start would
        // put off the chance that is due next.
        if (donor.next == 0) donor.next = world.now() + CHANCE_RETURNS;
    }
    setRedDot(world, member, "guild_donate", donor.chances > 0 ? 1 : 0);
}

Value technologyBonuses(World& world, std::int64_t alliance) {
    Value bonuses = Value::list();
    // Without this, scienceOf would set up a science for no alliance at all.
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
