/*
 * Plays battles with the dev server's own battle code and sets the results out as text. A team is
 * grown for a range of levels and stars and sent up the chapters and seals until it fails; fixed
 * days of play and the seeded players' next fights follow. Whatever is fought first becomes a list
 * of waves, which fight plays in order against clones of the team. One world serves the whole run.
 */
#include "tools/play/strength.h"

#include <algorithm>
#include <cstdio>

#include "app/rules/building_kinds.h"
#include "devserver/world/battle/battles.h"
#include "devserver/world/battle/campaign.h"
#include "devserver/world/players/characters.h"
#include "devserver/world/players/newcomer.h"
#include "devserver/world/town/buildings.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"

namespace play {

namespace {

using dev::Fighters;
using dev::Value;

struct Fought {
    bool won = false;
    std::string rounds;  // of each wave
    std::int64_t skills = 0;
    double left = 0;  // of the hit points, in percent
};

// The same fighters go from wave to wave, so what one battle leaves in them is what the next
// begins with. A loss returns early, with left still 0; without waves, won stays false.
Fought fight(dev::World& world, const Fighters& rested, const std::vector<Value>& waves) {
    Fought fought;
    Fighters own;
    // furthest reuses one team for many fights, so only clones are worn down.
    for (const Value& one : rested) own.push_back(one.clone());
    for (const Value& enemies : waves) {
        Fighters wave = dev::enemyFighters(world, enemies);
        const Value battle = dev::fight(world, own, wave);
        int rounds = 0;
        for (const Value& step : battle["log"].items()) {
            rounds += step.text("flag") == "rst";
            fought.skills += step["params"].integer("skill_index") > 0;
        }
        // Waves of 3 and 2 rounds read "3+2", a lost last wave included.
        fought.rounds += (fought.rounds.empty() ? "" : "+") + std::to_string(rounds);
        fought.won = battle["win"].boolean();
        if (!fought.won) return fought;
    }
    double hp = 0, most = 0;
    for (const Value& one : own) {
        // Keeps a fighter below zero from eating into the others' share: 50 and -20 of 100 each
        // give 25 percent, not 15.
        hp += std::max(0., one.num("hp"));
        most += one.num("maxhp");
    }
    fought.left = 100 * hp / most;
    return fought;
}

// The chapter's row holds only ids, each looked up in enemy_team; their order is the order of the
// fights.
std::vector<Value> wavesOf(dev::World& world, std::int64_t chapter) {
    std::vector<Value> waves;
    for (const Value& team : world.table("chapter")[chapter]["monster_team"].items())
        waves.push_back(world.table("enemy_team")[team.integer()]["enemy_team"]);
    return waves;
}

std::vector<Value> sealOf(dev::World& world, std::int64_t seal) {
    return {world.table("seal")[seal]["enemy_id"]};
}

// Stops at the first one not won in three tries: failing at 5 gives 4, failing at 1 gives 0. Later
// ones that could be won do not count.
template <class Waves>
std::int64_t furthest(dev::World& world, const Fighters& own, std::int64_t last, Waves waves) {
    constexpr int TRIES = 3;
    for (std::int64_t at = 1; at <= last; ++at) {
        bool won = false;
        for (int tries = 0; tries < TRIES && !won; ++tries) won = fight(world, own, waves(world, at)).won;
        if (!won) return at - 1;
    }
    return last;
}

// The values pass through C varargs, so each must fit its format: %d takes an int, hence the
// callers' casts. Text past 159 characters is cut off.
std::string line(const char* format, auto... values) {
    char text[160];
    std::snprintf(text, sizeof text, format, values...);
    return text;
}

std::string told(const Fought& fought) {
    return line("%s after %s rounds, %d skills, %.0f%% left", fought.won ? "won" : "lost",
                fought.rounds.c_str(), static_cast<int>(fought.skills), fought.left);
}

}  // namespace

struct Grown {
    int level, star;
};

// Of a new player, the strongest first; a leader with more stars has room for more at their side.
Fighters grownTeam(dev::World& world, const Grown& grown) {
    const std::vector<std::string> team{"30001", "20001", "20004"};
    dev::Player& player = dev::addPlayerLike(world, "new");
    for (const std::string& id : team) {
        dev::addCharacter(world, player, id);
        dev::growCharacter(world, player, id, grown.level, grown.star);
    }
    // Stars 1 and 2 bring one fighter, 3 brings two, 4 and more bring all three; the bounds keep
    // the range from being empty or running past team.
    return dev::fightersOf(world, player, {team.begin(), team.begin() + std::clamp(grown.star - 1, 1, 3)},
                           dev::SCOPE::MONSTERS);
}

std::string strengthTable() {
    // Where the searches end, so 200 or 25 in the table means that nothing stopped the team.
    constexpr int CHAPTERS = 200, SEALS = 25;
    eng::SystemClock clock;
    eng::context().clock = &clock;
    dev::World world(".", 1);
    std::string table = "level  stars  fighters  chapter  seal\n";
    for (const Grown& grown : {Grown{1, 1},
                               {3, 1},
                               {5, 1},
                               {7, 1},
                               {10, 1},
                               {11, 2},
                               {16, 2},
                               {20, 2},
                               {21, 3},
                               {25, 3},
                               {30, 3},
                               {31, 4},
                               {40, 4},
                               {45, 5},
                               {50, 5},
                               {60, 6}}) {
        const Fighters own = grownTeam(world, grown);
        table += line("%5d  %5d  %8d  %7d  %4d\n", grown.level, grown.star, static_cast<int>(own.size()),
                      static_cast<int>(furthest(world, own, CHAPTERS, wavesOf)),
                      static_cast<int>(furthest(world, own, SEALS, sealOf)));
    }
    struct Day {
        int day;
        Grown grown;
        int chapter, seal;
    };
    // Each is fought once, without the retries of furthest, by a newly grown team. Day 14 with 3
    // stars sends two fighters to chapter 55.
    for (const Day& day : {Day{1, {7, 1}, 14, 4},
                           {3, {11, 2}, 28, 7},
                           {7, {16, 2}, 40, 9},
                           {14, {20, 3}, 55, 11},
                           {30, {30, 4}, 85, 15},
                           {60, {38, 4}, 120, 18},
                           {90, {45, 5}, 160, 20}})
        table += line("day %d, chapter %d: ", day.day, day.chapter) +
                 told(fight(world, grownTeam(world, day.grown), wavesOf(world, day.chapter))) +
                 line("; seal %d: ", day.seal) +
                 told(fight(world, grownTeam(world, day.grown), sealOf(world, day.seal))) + "\n";
    const std::pair<const char*, std::vector<std::string>> seeded[] = {{"early", {"40005", "30001", "20001"}},
                                                                       {"late", {"50006", "40005", "30001"}}};
    for (const auto& [name, cards] : seeded) {
        dev::Player& player = dev::addPlayerLike(world, name);
        const Fighters own = dev::fightersOf(world, player, cards, dev::SCOPE::MONSTERS);
        const std::int64_t next = dev::highestPassed(player.part<dev::Campaign>()) + 1;
        const std::int64_t seal = dev::levelOf(player, app::buildings::KIND_MAIN) + 1;
        table += line("%s, chapter %d: ", name, static_cast<int>(next)) +
                 told(fight(world, own, wavesOf(world, next))) + line("; seal %d: ", static_cast<int>(seal)) +
                 told(fight(world, own, sealOf(world, seal))) + "\n";
    }
    // The clock lives on this function's stack, so the context must not keep pointing to it.
    eng::context().clock = nullptr;
    return table;
}

}  // namespace play
