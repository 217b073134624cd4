/*
 * Opens the campaign's chapters one after another and plays a chapter out in one go. fightChapter
 * builds waves from table rows and fighters from the player's campaign teams, hands both to
 * fightWaves and judges the star conditions after each battle. It returns an Attempt and does not
 * enter the result in `passed`. That map, which beginCampaign fills from a string of digits,
 * decides which chapter is open and whether the red dot shows.
 */
#include "devserver/world/battle/campaign.h"

#include <algorithm>

#include "app/rules/building_kinds.h"
#include "devserver/world/battle/battles.h"
#include "devserver/world/players/red_dots.h"
#include "devserver/world/town/buildings.h"

namespace dev {

namespace {

enum Condition { MOST_FALLEN = 1, MOST_ROUNDS = 3, PASSED = 4 };

std::vector<Fighters> wavesOf(World& world, std::int64_t chapter) {
    std::vector<Fighters> waves;
    for (const Value& team : world.table("chapter")[chapter]["monster_team"].items())
        waves.push_back(enemyFighters(world, world.table("enemy_team")[team.integer()]["enemy_team"]));
    return waves;
}

// How many of a side have fallen, or of a record's steps are new rounds.
std::int64_t fallenOf(const Fighters& side) {
    return std::ranges::count_if(side, [](const Value& one) { return one.num("hp") <= 0; });
}
std::int64_t roundsOf(const Value& battle) {
    return std::ranges::count_if(battle["log"].items(),
                                 [](const Value& step) { return step.text("flag") == "rst"; });
}

// Limits are inclusive: {1, 0} is kept while nobody has fallen, {3, 5} up to the fifth round.
// Kinds without a case count as kept even in a lost battle, so the outcome must be read from
// Attempt::win.
bool keeps(const Value& condition, std::int64_t fallen, std::int64_t rounds) {
    switch (condition[0].integer()) {
        case MOST_FALLEN:
            return fallen <= condition[1].integer();
        case MOST_ROUNDS:
            return rounds <= condition[1].integer();
        default:
            return true;
    }
}

void tellConditions(const Value& battle, const std::array<int, Campaign::CONDITIONS>& cond) {
    Value states = Value::map();
    for (std::size_t at = 0; at < cond.size(); ++at) states.set(std::to_string(at + 1), cond[at]);
    addSteps(battle, {Value::map({{"flag", "cond"}, {"params", states}})});
}

}  // namespace

void beginCampaign(Player& player, const std::string& stars) {
    auto& passed = player.part<Campaign>().passed;
    passed.clear();
    std::int64_t number = 0;
    // For "320" chapter 1 gets cond {1, 1, 1}, chapter 2 {1, 1, 0} and chapter 3 {0, 0, 0}, yet
    // all three count as passed. The clamp keeps fill_n inside the array if a digit is above 3.
    for (const char earned : stars) {
        Campaign::Chapter& chapter = passed[++number];
        chapter.star = earned - '0';
        std::fill_n(chapter.cond.begin(), std::clamp(chapter.star, 0, Campaign::CONDITIONS), 1);
    }
}

std::int64_t highestPassed(const Campaign& campaign) {
    return campaign.passed.empty() ? 0 : campaign.passed.rbegin()->first;
}

bool isChapterOpen(World& world, Player& player, std::int64_t chapter) {
    const Campaign& campaign = player.part<Campaign>();
    if (campaign.passed.contains(chapter)) return true;
    const Value& row = world.table("chapter")[chapter];
    const Value& stage = world.table("stage_total")[row.integer("stage_total")];
    // Once a stage's first chapter is passed, the main building's level no longer matters for the
    // rest of it. With 12 the highest passed, only 13 can newly open.
    const bool begun = campaign.passed.contains(stage["chapter_detail"][0].integer());
    return row.isMap() && chapter == highestPassed(campaign) + 1 &&
           (begun || levelOf(player, app::buildings::KIND_MAIN) >= stage.integer("need_build_level"));
}

bool hasDailyReward(const World& world, Campaign::Chapter& chapter) {
    return chapter.star > 0 && !chapter.rewarded.today(world);
}

void updateCampaignRedDots(World& world, Player& player) {
    const bool waits = std::ranges::any_of(
        player.part<Campaign>().passed, [&](auto& chapter) { return hasDailyReward(world, chapter.second); });
    setRedDot(world, player, "miss_daily_reward", waits ? 1 : 0);
}

Campaign::Attempt fightChapter(World& world, Player& player, std::int64_t chapter) {
    const Value& conditions = world.table("star_reward")[chapter]["condition"];
    std::vector<Fighters> teams, waves = wavesOf(world, chapter);
    for (const Team& team : player.part<Campaign>().teams)
        teams.push_back(fightersOf(world, player, team.cards, SCOPE::MONSTERS));
    Campaign::Attempt attempt{.chapter = chapter};
    std::int64_t rounds = 0;  // of the longest battle, as each counts its own on the screen
    attempt.win = fightWaves(world, teams, waves, [&](const Value& battle) {
        // After battles of 4 and 6 rounds the figure is 6, not 10, while the fallen are added up
        // over all teams as they stand now. cond is written anew each time, so the attempt keeps
        // the verdict after the last battle.
        rounds = std::max(rounds, roundsOf(battle));
        std::int64_t fallen = 0;
        for (const Fighters& team : teams) fallen += fallenOf(team);
        for (std::size_t at = 0; at < attempt.cond.size(); ++at)
            attempt.cond[at] = keeps(conditions[static_cast<int>(at)], fallen, rounds) ? 1 : 0;
        tellConditions(battle, attempt.cond);
        attempt.battles.push_back(battle);
    });
    return attempt;
}

}  // namespace dev
