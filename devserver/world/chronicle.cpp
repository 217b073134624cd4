#include "devserver/world/chronicle.h"

#include <algorithm>

#include "app/rules/building_kinds.h"
#include "app/rules/place_status.h"
#include "devserver/world/alliances.h"
#include "devserver/world/buildings.h"
#include "devserver/world/scouts.h"
#include "devserver/world/world_map.h"

namespace dev {

namespace {

namespace IDOL_TYPE = app::rules::IDOL_TYPE;

struct Chronicle {
    std::vector<Milestone> begun;
    Value scores;  // of the alliances, by milestone
};

// The server is some days old when the world begins.
void begin(World& world, Chronicle& chronicle) {
    const Value seed = world.seed("history");
    const Table& rows = world.table("history");
    chronicle.scores = seed["scores"];
    double start = world.now() - seed.num("running_for");
    for (std::int64_t id = static_cast<std::int64_t>(seed["ended"].size()); id > 0; --id) {
        const double end = start;
        start -= rows[id].num("duration_time");
        chronicle.begun.insert(chronicle.begun.begin(),
                               {start, end, seed["ended"][static_cast<int>(id - 1)].num()});
    }
    chronicle.begun.push_back({world.now() - seed.num("running_for")});
}

const Value& conditionOf(World& world, std::int64_t milestone) {
    return world.table("history")[milestone]["condition"][0];
}

// Kinds of conditions that ask how the world stands; HEAVEN to HOLY, how it does in the end.
enum { HEAVEN = 1066, ALTARS = 1067, GATES = 1068, HOLY = 1069, LARGE = 1072, HALLS = 1073, BLOCKS = 1082 };

// By alliance; 0 for what belongs to none.
Value standing(World& world, const Value& condition) {
    Value scores = Value::map();
    const auto add = [&scores](std::int64_t alliance, double number) {
        if (number > 0) scores.set(std::to_string(alliance), scores.num(std::to_string(alliance)) + number);
    };
    const auto held = [&](auto&& counts) {
        for (const auto& [id, place] : worldMap(world).others.entries())
            if (holderOf(place) != 0 && counts(world.table("temple")[id.toText()])) add(holderOf(place), 1);
    };
    const auto ofType = [&](int type) {
        held([type](const Value& temple) { return temple.integer("type") == type; });
    };
    const std::int64_t wanted = condition[1].integer();
    switch (condition[0].integer()) {
        case HEAVEN:
            ofType(IDOL_TYPE::Temple_1);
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

double finishOf(World& world, const std::vector<Milestone>& begun) {
    return begun.back().start + world.table("history")[std::ssize(begun)].num("duration_time");
}

// As it stands now.
Chronicle& chronicleOf(World& world) {
    Chronicle& chronicle = world.part<Chronicle>();
    std::vector<Milestone>& begun = chronicle.begun;
    if (begun.empty()) begin(world, chronicle);
    while (begun.back().end == 0 && finishOf(world, begun) <= world.now()) {
        const std::int64_t id = std::ssize(begun);
        if (!isFeat(conditionOf(world, id)))
            chronicle.scores.set(std::to_string(id), standing(world, conditionOf(world, id)));
        Milestone& last = begun.back();
        last.progress = sumOf(chronicle.scores[std::to_string(id)]);
        last.end = finishOf(world, begun);
        if (begun.size() < world.table("history").keys().size()) begun.push_back({last.end});
    }
    return chronicle;
}

}  // namespace

double goalOf(World& world, std::int64_t milestone) {
    const Value& condition = conditionOf(world, milestone);
    return condition[2].numOr(condition[1].numOr(1));
}

bool isReached(World& world, std::int64_t milestone) {
    const std::int64_t kind = conditionOf(world, milestone)[0].integer();
    if (milestones(world)[milestone - 1].end == 0 && kind >= HEAVEN && kind <= HOLY) return false;
    return progressOf(world, milestone) >= goalOf(world, milestone);
}

const std::vector<Milestone>& milestones(World& world) { return chronicleOf(world).begun; }

Value scoresOf(World& world, std::int64_t milestone) {
    const Chronicle& chronicle = chronicleOf(world);
    const bool runs = milestone == std::ssize(chronicle.begun) && chronicle.begun.back().end == 0;
    return runs && !isFeat(conditionOf(world, milestone)) ? standing(world, conditionOf(world, milestone))
                                                          : chronicle.scores[std::to_string(milestone)];
}

double progressOf(World& world, std::int64_t milestone) {
    const Milestone& one = milestones(world)[milestone - 1];
    return one.end > 0 ? one.progress : sumOf(scoresOf(world, milestone));
}

std::int64_t strongestOpen(World& world, Opens kind) {
    std::int64_t strongest = 0;
    for (std::int64_t id = 1; id <= std::ssize(milestones(world)); ++id)
        for (const Value& opened : world.table("history")[id]["func"].items())
            if (opened[0].integer() == static_cast<int>(kind))
                strongest = std::max(strongest, opened[1].integer());
    return strongest;
}

void countFeat(World& world, Feat feat, std::int64_t alliance, std::int64_t level) {
    Chronicle& chronicle = chronicleOf(world);
    const std::int64_t running = std::ssize(chronicle.begun);
    const Value& condition = conditionOf(world, running);
    if (chronicle.begun.back().end > 0 || condition[0].integer() != static_cast<int>(feat)) return;
    if (feat == Feat::DEFEAT_KING && level < condition[1].integer()) return;
    const std::string id = std::to_string(running), who = std::to_string(alliance);
    if (!chronicle.scores.has(id)) chronicle.scores.set(id, Value::map());
    Value scores = chronicle.scores[id];
    scores.set(who, scores.num(who) + 1);
}

}  // namespace dev
