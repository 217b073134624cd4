/*
 * Runs the server-wide sequence of milestones without a ticking update: chronicleOf first seeds
 * the history, then closes each milestone whose time has run out, and the public functions reach
 * the state through it. Scores by alliance come from two sources: feats are added up by countFeat
 * while their milestone runs, other conditions are computed from the world by standing and stored
 * when the milestone ends. Progress, ranking and the check against the goal are derived from those
 * scores. One timer, set while seeding, mails the rewards after the last milestone.
 */
#include "devserver/world/chronicle.h"

#include <algorithm>
#include <cmath>

#include "app/rules/building_kinds.h"
#include "app/rules/place_status.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/map/scouts.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/players/mailbox.h"
#include "devserver/world/town/buildings.h"

namespace dev {

namespace {

namespace IDOL_TYPE = app::rules::IDOL_TYPE;

// Milestone ids count from 1 and follow the order of `begun`, so milestone n is begun[n - 1] and
// the size of `begun` is the id of the latest one.
struct Chronicle {
    std::vector<Milestone> begun;
    Value scores;  // of the alliances, by milestone
};

// The alliances that did best in the last milestone are rewarded at its end.
void rewardBest(World& world) {
    constexpr int ACHIEVEMENT = 44;  // a kind of mail
    const Table& rewards = world.table("history_rank");
    const std::int64_t last = std::ssize(milestones(world));
    std::int64_t rank = 0;
    for (const Ranked& ranked : rankingOf(world, last)) {
        ++rank;
        for (const std::string& key : rewards.keys()) {
            const Value& row = rewards[key];
            // Each row covers a band of ranks with both ends included: `rankup` 2 and `rankdown` 5
            // cover ranks 2 to 5. A rank outside the bands gets no mail.
            if (rank < row.integer("rankup") || rank > row.integer("rankdown")) continue;
            const std::string subject = "仙门排名第" + std::to_string(rank) + "名";
            for (Player* member : membersOf(world, ranked.alliance))
                sendMail(world, *member,
                         Value::map({{"subcategory", ACHIEVEMENT},
                                     {"title", world.table("history")[last]["name"]},
                                     {"subject", subject},
                                     {"body_j", "天道之争已落幕，" + subject + "，请领取奖励。"},
                                     {"annex", Value::map({{"is_got", 0}, {"reward", row["reward"]}})}}));
        }
    }
}

// The server is some days old when the world begins.
void begin(World& world, Chronicle& chronicle) {
    const Value seed = world.seed("history");
    const Table& rows = world.table("history");
    chronicle.scores = seed["scores"];
    double start = world.now() - seed.num("running_for");
    // Walks back from the start of the current milestone, so each one ends where the next begins.
    // At time 1000 with `running_for` 100 and two ended milestones lasting 30 and 50, the second
    // spans 850 to 900 and the first 820 to 850.
    for (std::int64_t id = static_cast<std::int64_t>(seed["ended"].size()); id > 0; --id) {
        const double end = start;
        start -= rows[id].num("duration_time");
        chronicle.begun.insert(chronicle.begun.begin(),
                               {start, end, seed["ended"][static_cast<int>(id - 1)].num()});
    }
    // The current milestone has no end yet; its 0 is what marks it as running.
    chronicle.begun.push_back({world.now() - seed.num("running_for")});
    double end = chronicle.begun.back().start;
    // Adds the durations of the current milestone and of those still to come, which gives the end
    // of the whole chronicle. The row ids have to run from 1 without gaps for this.
    for (auto id = std::ssize(chronicle.begun); id <= std::ssize(rows.keys()); ++id)
        end += rows[id].num("duration_time");
    world.time.at(end, [&world] { rewardBest(world); });
}

// Only the first condition of a row counts. Its fields are the kind, a parameter such as a level,
// and optionally the goal.
const Value& conditionOf(World& world, std::int64_t milestone) {
    return world.table("history")[milestone]["condition"][0];
}

// Kinds of conditions that ask how the world stands; HEAVEN to HOLY, how it does in the end.
enum { HEAVEN = 1066, ALTARS = 1067, GATES = 1068, HOLY = 1069, LARGE = 1072, HALLS = 1073, BLOCKS = 1082 };

// By alliance; 0 for what belongs to none.
Value standing(World& world, const Value& condition) {
    Value scores = Value::map();
    const auto add = [&scores](std::int64_t alliance, double number) {
        // Zero is left out, so an alliance that has achieved nothing gets no entry and no place in
        // the ranking.
        if (number > 0) scores.set(std::to_string(alliance), scores.num(std::to_string(alliance)) + number);
    };
    // Goes over the places of the map that have a holder and credits the holder with whatever
    // `counts` makes of the place's row; a bool counts as 1 or 0.
    const auto held = [&](auto&& counts) {
        for (const auto& [id, place] : worldMap(world).others.entries())
            if (holderOf(place) != 0) add(holderOf(place), counts(world.table("temple")[id.toText()]));
    };
    const auto ofType = [&](int type) {
        held([type](const Value& temple) { return temple.integer("type") == type; });
    };
    const std::int64_t wanted = condition[1].integer();
    switch (condition[0].integer()) {
        case HEAVEN:  // all places tell how near an alliance is, and one stands above many of a lower level
            // Level 1 is worth 1 and level 3 is worth 100, so ten places of one level weigh as
            // much as one of the next.
            held([](const Value& temple) { return std::pow(10, temple.integer("temple_lv") - 1); });
            break;
        case ALTARS:
            ofType(IDOL_TYPE::Altar_4);
            break;
        case HOLY:
            ofType(IDOL_TYPE::Holy_2);
            break;
        case GATES:
            held([wanted](const Value& temple) {
                return IDOL_TYPE::isCheckPoint(static_cast<int>(temple.integer("type"))) &&
                       temple.integer("temple_lv") == wanted;
            });
            break;
        case LARGE:
            for (const Value& alliance : alliances(world))
                add(alliance.integer("id"),
                    std::ssize(membersOf(world, alliance.integer("id"))) > wanted ? 1 : 0);
            break;
        case HALLS:
            for (const auto& [id, player] : world.players())
                add(player->alliance(), levelOf(*player, app::buildings::KIND_MAIN) >= wanted);
            break;
        case BLOCKS:
            for (const auto& [id, player] : world.players())
                add(player->alliance(), static_cast<double>(player->part<Scouts>().explored));
            break;
    }
    return scores;
}

// Scores of feats exist only as countFeat collected them; they can't be worked out from the world
// afterwards, so callers must not replace them with standing.
bool isFeat(const Value& condition) {
    constexpr Feat FEATS[] = {Feat::DEFEAT_KING, Feat::LIGHT_FLAG, Feat::DEFEAT_MONSTER,
                              Feat::TAKE_SANCTUARY};
    return std::ranges::find(FEATS, static_cast<Feat>(condition[0].integer())) != std::end(FEATS);
}

double sumOf(const Value& scores) {
    double sum = 0;
    for (const auto& [alliance, score] : scores.entries()) sum += score.num();
    return sum;
}

// The scores for HEAVEN are weighted by level and would make no sensible sum. Its progress is
// instead the number of held places of type Temple_1, whatever their level.
double progressBy(World& world, const Value& condition, const Value& scores) {
    if (condition[0].integer() != HEAVEN) return sumOf(scores);
    const auto& places = worldMap(world).others.entries();
    return static_cast<double>(std::ranges::count_if(places, [&](const auto& entry) {
        return holderOf(entry.value) != 0 &&
               world.table("temple")[entry.key.toText()].integer("type") == IDOL_TYPE::Temple_1;
    }));
}

double finishOf(World& world, const std::vector<Milestone>& begun) {
    return begun.back().start + world.table("history")[std::ssize(begun)].num("duration_time");
}

// As it stands now.
Chronicle& chronicleOf(World& world) {
    Chronicle& chronicle = world.part<Chronicle>();
    std::vector<Milestone>& begun = chronicle.begun;
    if (begun.empty()) begin(world, chronicle);
    // One call may close several milestones if nobody asked for a while. The loop ends at one that
    // is still running, or at the last of the table, whose end stays set because nothing follows
    // it.
    while (begun.back().end == 0 && finishOf(world, begun) <= world.now()) {
        const std::int64_t id = std::ssize(begun);
        // Stored before the progress is worked out, which reads these scores; from here on they no
        // longer follow the world.
        if (!isFeat(conditionOf(world, id)))
            chronicle.scores.set(std::to_string(id), standing(world, conditionOf(world, id)));
        Milestone& last = begun.back();
        last.progress = progressBy(world, conditionOf(world, id), chronicle.scores[std::to_string(id)]);
        last.end = finishOf(world, begun);
        // The next one starts at the planned end of this one, not at the time of the call, so late
        // calls don't shift the schedule.
        if (begun.size() < world.table("history").keys().size()) begun.push_back({last.end});
    }
    return chronicle;
}

// Live numbers for a running milestone that depends on the world, stored ones for feats and for
// whatever has ended.
Value scoresOf(World& world, std::int64_t milestone) {
    const Chronicle& chronicle = chronicleOf(world);
    const bool runs = milestone == std::ssize(chronicle.begun) && chronicle.begun.back().end == 0;
    return runs && !isFeat(conditionOf(world, milestone)) ? standing(world, conditionOf(world, milestone))
                                                          : chronicle.scores[std::to_string(milestone)];
}

}  // namespace

double goalOf(World& world, std::int64_t milestone) {
    const Value& condition = conditionOf(world, milestone);
    // The third field is the goal if there is one, otherwise the second, otherwise 1. A condition
    // {1068, 3, 5} asks for 5 gates of level 3.
    return condition[2].numOr(condition[1].numOr(1));
}

bool isReached(World& world, std::int64_t milestone) {
    const std::int64_t kind = conditionOf(world, milestone)[0].integer();
    // These kinds are judged by the final state, so they don't count as reached while running,
    // even with enough progress.
    if (milestones(world)[milestone - 1].end == 0 && kind >= HEAVEN && kind <= HOLY) return false;
    return progressOf(world, milestone) >= goalOf(world, milestone);
}

const std::vector<Milestone>& milestones(World& world) { return chronicleOf(world).begun; }

// Entries whose alliance allianceOf doesn't find are dropped, though their scores still count
// towards the common progress. Equal scores keep the order they had in the map.
std::vector<Ranked> rankingOf(World& world, std::int64_t milestone) {
    std::vector<Ranked> ranking;
    const Value scores = scoresOf(world, milestone);
    for (const auto& [id, score] : scores.entries())
        if (const std::int64_t alliance = Value(id.toText()).integer(); allianceOf(world, alliance).isMap())
            ranking.push_back({alliance, score.num()});
    std::ranges::stable_sort(ranking, std::greater(), &Ranked::score);
    return ranking;
}

// The milestone must have begun, as the id is used directly as an index.
double progressOf(World& world, std::int64_t milestone) {
    const Milestone& one = milestones(world)[milestone - 1];
    return one.end > 0 ? one.progress
                       : progressBy(world, conditionOf(world, milestone), scoresOf(world, milestone));
}

// Includes the running milestone, since things open at the beginning. Taking the maximum means a
// later row with a lower number can't lower the result.
std::int64_t strongestOpen(World& world, Opens kind) {
    std::int64_t strongest = 0;
    for (std::int64_t id = 1; id <= std::ssize(milestones(world)); ++id)
        for (const Value& opened : world.table("history")[id]["func"].items())
            if (opened[0].integer() == static_cast<int>(kind))
                strongest = std::max(strongest, opened[1].integer());
    return strongest;
}

void countFeat(World& world, Feat feat, std::int64_t alliance, std::int64_t level) {
    // Closes what is overdue first, so a feat is credited to the milestone running at this moment.
    Chronicle& chronicle = chronicleOf(world);
    const std::int64_t running = std::ssize(chronicle.begun);
    const Value& condition = conditionOf(world, running);
    if (chronicle.begun.back().end > 0 || condition[0].integer() != static_cast<int>(feat)) return;
    // For kings the parameter is the lowest level that counts; for the other feats the level is
    // ignored.
    if (feat == Feat::DEFEAT_KING && level < condition[1].integer()) return;
    const std::string id = std::to_string(running), who = std::to_string(alliance);
    if (!chronicle.scores.has(id)) chronicle.scores.set(id, Value::map());
    Value scores = chronicle.scores[id];
    scores.set(who, scores.num(who) + 1);
}

}  // namespace dev
