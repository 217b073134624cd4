/*
 * Keeps one list of requests for the whole world and sorts out an alliance's share when it is
 * read. A request holds a snapshot of its job; reading the list through requestsIn compares that
 * with the job as it is now and drops what is over, so whoever ends a job need not tell this list.
 * Players' helpAll and the timer of awaitHelpers both ask waitsFor first and then let help shorten
 * the job itself. keepBusy closes the circle for neighbours: it starts a job, asks for help with
 * it and sets a timer for the next.
 */
#include "devserver/world/alliance/help.h"

#include <algorithm>
#include <cmath>

#include "app/rules/building_kinds.h"
#include "app/rules/common_rows.h"
#include "app/rules/currencies.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/alliance/science.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/accounts.h"
#include "devserver/world/players/tasks.h"
#include "devserver/world/town/buildings.h"
#include "devserver/world/town/hot_spring.h"
#include "devserver/world/town/research.h"

namespace dev {

namespace {

using app::rules::Measure;

constexpr double HELP_AFTER = 20, HELP_TAKES = 60;  // seconds

// What goes on in a building.
struct Job {
    // Stays empty for bathers, so for them sameAs holds and the end alone decides whether a
    // request goes on.
    std::string what;  // the building's kind or the technology
    std::int64_t level = 0;
    double end = 0;
    // The end is left out on purpose: help moves it, and a hastened job must still count as the
    // same one.
    bool sameAs(const Job& other) const { return what == other.what && level == other.level; }
};

struct Request {
    // Compared by address, and read again whenever the request is checked or shown;
    // withdrawRequests takes out a player's requests.
    Player* asker = nullptr;
    std::int64_t target = 0;
    Value building;
    double asked = 0;
    Job job;  // as it was then
    // Fixed at the moment of asking; a bonus gained later does not widen a request that is already
    // open.
    std::int64_t most = 0;
    std::vector<std::int64_t> helpers = {};
};
struct Requests {
    // Shared, so that a request in a list from requestsIn stays alive for the caller even if it is
    // erased here meanwhile.
    std::vector<std::shared_ptr<Request>> all;
};
struct Helper {
    Daily<double> points;
};

// `asked`: the moment of the request. Who goes into the bath later needs another one.
Job jobOf(Player& player, std::int64_t target, const Value& building, double asked) {
    // Without a match among the levels the job is empty. Its end of 0 lies in the past, which
    // goesOn takes as over.
    if (target == HELP_RESEARCH) {
        const Research& research = player.part<Research>();
        const auto level = research.levels.find(research.running);
        if (level == research.levels.end()) return {};
        return {research.running, level->second, research.endTime};
    }
    if (target == HELP_BATHERS) {
        Job job;
        // The latest end counts. Asked at 100, with baths begun before that ending at 400 and 700,
        // the job ends at 700; a bath begun at 150 adds nothing.
        for (const auto& [character, bath] : player.part<HotSpring>().baths)
            if (bath.begun <= asked) job.end = std::max(job.end, bath.end);
        return job;
    }
    // With any other status no work runs here, and the empty job makes goesOn drop the request.
    if (building.integer("status") != 1) return {};
    return {building.text("config_id"), building.integer("level"), building.num("end_time")};
}

// Both halves are needed: the end tells that a job is over, and the comparison tells that another
// has taken its place. A request for a building of level 4 lapses once it is at 5, even if work on
// it runs again.
bool goesOn(const World& world, const Request& request) {
    const Job now = jobOf(*request.asker, request.target, request.building, request.asked);
    return now.sameAs(request.job) && now.end > world.now();
}

// Clears finished requests of all alliances, then picks those of one, in the order they were
// asked. Alliance 0 stands for none and finds nothing, or else players without an alliance would
// see each other's requests.
std::vector<std::shared_ptr<Request>> requestsIn(World& world, std::int64_t alliance) {
    auto& all = world.part<Requests>().all;
    std::erase_if(all, [&](const auto& request) { return !goesOn(world, *request); });
    std::vector<std::shared_ptr<Request>> found;
    for (const auto& request : all)
        if (alliance != 0 && request->asker->alliance() == alliance) found.push_back(request);
    return found;
}

// Nobody helps himself, nobody helps twice, and a full request takes no more. help checks none of
// this, so ask here before calling it.
bool waitsFor(const Request& request, const Player& helper) {
    return request.asker != &helper && std::ssize(request.helpers) < request.most &&
           std::ranges::find(request.helpers, helper.id) == request.helpers.end();
}

double secondsOfHelp(World& world, const Player& asker) {
    return changedForAll(world, asker.alliance(), Measure::HelpSeconds, HELP_TAKES);
}

// Notes the helper, then takes the time off the running job itself; the request stores no end of
// its own that would have to follow.
void help(World& world, Request& request, const Player& helper) {
    request.helpers.push_back(helper.id);
    Player& asker = *request.asker;
    const double seconds = secondsOfHelp(world, asker);
    if (request.target == HELP_RESEARCH)
        hastenResearch(world, asker, seconds);
    else if (request.target == HELP_BATHERS)
        hastenBaths(world, asker, seconds);
    else
        hastenBuilding(world, asker, request.building, seconds);
    world.push(asker, "Command__sync_data__s2c", Value::map({{"cmd", "build_list"}}));
}

// The time left comes from the live job, rounded up, so that half a second still shows as 1. The
// time saved is worked out from today's bonus and not summed up from the single helps: 3 helps at
// 60 seconds show 180.
Value recordOf(World& world, const Request& request) {
    Value queue = Value::list();
    for (std::int64_t helper : request.helpers) queue.push(helper);
    const Job job = jobOf(*request.asker, request.target, request.building, request.asked);
    const double helps = static_cast<double>(request.helpers.size());
    const Value& status = request.asker->status;
    return Value::map({{"help", Value::map({{"queue", queue},
                                            {"create_time", std::floor(request.asked)},
                                            {"num", helps},
                                            {"maxnum", request.most},
                                            {"target_type", request.target}})},
                       {"target", Value::map({{"lefttime", std::ceil(job.end - world.now())},
                                              {"reducetime", helps * secondsOfHelp(world, *request.asker)},
                                              {"config_id", job.what},
                                              {"level", job.level}})},
                       {"user", Value::map({{"role_id", request.asker->id},
                                            {"nickname", status["nickname"]},
                                            {"avatar", status["avatar"]},
                                            {"icon_frame", status["icon_frame"]}})}});
}

}  // namespace

// Call it after the job has begun: the snapshot is taken here, and a request without a running job
// is dropped the next time the list is read.
void askForHelp(World& world, Player& player, std::int64_t target, const Value& building) {
    constexpr double FEWEST = 5;
    // The bonus can raise the number above 5 but not lower it, and a fraction is cut off: 7.6 lets
    // in 7 helpers, 3 still lets in 5.
    const double most =
        std::max(FEWEST, givenBy(world, player, app::buildings::KIND_HELP, Measure::HelpsOfRequest));
    world.part<Requests>().all.push_back(
        std::make_shared<Request>(Request{.asker = &player,
                                          .target = target,
                                          .building = building,
                                          .asked = world.now(),
                                          .job = jobOf(player, target, building, world.now()),
                                          .most = static_cast<std::int64_t>(most)}));
    world.pushToAlliance(player.alliance(), "Command__sync_data__s2c",
                         Value::map({{"cmd", "guild_help_list"}}));
}

// Each round gives each of the player's open requests one helper at most, so help trickles in
// every 20 seconds. The timer holds references: world and player must outlive it.
void awaitHelpers(World& world, Player& player) {
    world.time.at(world.now() + HELP_AFTER, [&world, &player] {
        bool helped = false;
        for (const auto& request : requestsIn(world, player.alliance())) {
            if (request->asker != &player) continue;
            for (Player* member : membersOf(world, player.alliance()))
                if (!hasAccount(world, *member) && waitsFor(*request, *member)) {
                    help(world, *request, *member);
                    helped = true;
                    break;
                }
        }
        // The chain ends with the first round in which nobody could help. With four such members
        // and one long request, four rounds help and the fifth is the last; a request made after
        // that needs a new call.
        if (helped) awaitHelpers(world, player);
    });
}

void withdrawRequests(World& world, const Player& player) {
    std::erase_if(world.part<Requests>().all, [&](const auto& request) { return request->asker == &player; });
}

Value helpRequests(World& world, const Player& player) {
    Value list = Value::list();
    for (const auto& request : requestsIn(world, player.alliance())) list.push(recordOf(world, *request));
    return list;
}

// Helps with everything that waits, even when the day's points are used up: the limit cuts the
// points, not the help or the deeds counted.
void helpAll(World& world, Player& player) {
    constexpr double POINTS = 50;
    double& points = player.part<Helper>().points.today(world);
    const double cap = world.table("guild_common")[app::rules::GUILD_COMMON::HELP_A_DAY].num("common");
    double earned = 0;
    for (const auto& request : requestsIn(world, player.alliance())) {
        if (!waitsFor(*request, player)) continue;
        help(world, *request, player);
        countDeed(player, Deed::HelpMember);
        ++player.part<Merits>().helps;
        earned += POINTS;
    }
    // Suppose a cap of 1000 with 950 already earned: three helps would bring 150, but 50 are
    // given.
    earned = std::min(earned, cap - points);
    points += earned;
    give(world, player, listOf(Goods::Currency, app::rules::PERSONAL_POINTS, earned));
}

double pointsFromHelping(World& world, Player& player) { return player.part<Helper>().points.today(world); }

namespace {

// The wanted one as long as it has a further level, then any other.
std::string nextTechnology(World& world, Player& neighbour, const std::string& wanted) {
    // A wanted technology that is not among the levels is returned as it is, without asking
    // mayResearch. An empty result means that nothing can be researched, and keepBusy turns to the
    // baths.
    const auto& levels = neighbour.part<Research>().levels;
    const auto known = levels.find(wanted);
    if (known == levels.end() || technologyRow(world, wanted, known->second + 1).isMap()) return wanted;
    for (const auto& [technology, level] : levels)
        if (mayResearch(world, neighbour, technology)) return technology;
    return "";
}

// The same; of the others the lowest.
Value nextBuilding(World& world, Player& neighbour, std::int64_t wanted) {
    Value next = buildingOf(neighbour, wanted);
    if (mayRise(world, neighbour, next)) return next;
    // Cleared because it still holds the wanted building, which cannot rise and might win the
    // comparison of levels below.
    next = {};
    for (const auto& [id, building] : neighbour.buildings.entries())
        if (building.integer("level") > 0 && mayRise(world, neighbour, building) &&
            (next.isNone() || building.integer("level") < next.integer("level")))
            next = building;
    return next;
}

}  // namespace

// Bathing is both a job of its own and what remains when there is nothing to research or build,
// hence the target it starts with.
void keepBusy(World& world, Player& neighbour, const Value& job) {
    const double seconds = job.num("seconds");
    Value building;
    std::int64_t target = HELP_BATHERS;
    if (job.has("research")) {
        // What still runs from before is ended first, to make way for the next research.
        if (!neighbour.part<Research>().running.empty()) endResearch(world, neighbour, true);
        const std::string technology = nextTechnology(world, neighbour, job.text("research"));
        if (!technology.empty()) {
            target = HELP_RESEARCH;
            building = buildingOf(neighbour, app::buildings::KIND_SCIENCE);
            startResearch(world, neighbour, technology, seconds);
        }
    } else if (job.has("build")) {
        building = nextBuilding(world, neighbour, job.integer("build"));
        if (building.isMap()) {
            target = HELP_BUILDING;
            startBuilding(world, neighbour, building, seconds);
        }
    }
    if (target == HELP_BATHERS) {  // there is always somebody who is tired
        building = buildingOf(neighbour, app::buildings::KIND_HOT_SPRING);
        fetchBathers(world, neighbour);
        // Read even if the job names its bather, so the neighbour needs at least one character.
        const std::string anybody = neighbour.characters.entries().front().key.toText();
        startBath(world, neighbour, job.text("bathe", anybody), 0, seconds);
    }
    askForHelp(world, neighbour, target, building);
    // Counted from now with the full time: help may end the job sooner, and the neighbour then
    // rests until this moment. The job is copied into the timer, the neighbour is not and must
    // live on.
    world.time.at(world.now() + seconds, [&world, &neighbour, job] { keepBusy(world, neighbour, job); });
}

}  // namespace dev
