/*
 * Turns the end of each day into a few lines of text. Standing::of reads five numbers from the
 * server's player, and Diary::close compares them with those of the close before, which moves the
 * counters of days without progress. In between, note collects what kept the player from going on,
 * and close empties that list. Each close counts as one day, whatever number it is given, so it
 * has to be called exactly once a day.
 */
#include "tools/play/diary.h"

#include <algorithm>

#include "app/rules/building_kinds.h"
#include "devserver/world/battle/campaign.h"
#include "devserver/world/players/tasks.h"
#include "devserver/world/town/buildings.h"

namespace play {

namespace {

// The deeds are counted by level, so the highest key is the answer and the counts don't matter:
// five at level 3 and one at level 7 give 7. Without any it is 0.
std::int64_t highestSeal(dev::Player& player) {
    std::int64_t highest = 0;
    for (const auto& [level, times] :
         player.part<dev::Tasks>().deeds[static_cast<int>(dev::Deed::DefeatMonsterOfLevel)])
        highest = std::max(highest, dev::Value(level).integer());
    return highest;
}

// 0 without characters.
std::int64_t bestCharacter(const dev::Player& player) {
    std::int64_t best = 0;
    for (const auto& [id, character] : player.characters.entries())
        best = std::max(best, character.integer("level"));
    return best;
}

}  // namespace

Standing Standing::of(dev::World&, dev::Player& player) {
    return {.residence = dev::levelOf(player, app::buildings::KIND_MAIN),
            .task = player.part<dev::Tasks>().main,
            .chapter = dev::highestPassed(player.part<dev::Campaign>()),
            .seal = highestSeal(player),
            .level = bestCharacter(player)};
}

std::string Standing::text() const {
    std::string line;
    for (const std::int64_t number : {residence, task, chapter, seal, level})
        line += (line.empty() ? "" : " / ") + std::to_string(number);
    return line;
}

void Diary::note(const std::string& finding) {
    // The counts are never cleared, so a finding that comes again on a later day is counted but
    // not listed again.
    if (m_findings[finding]++ == 0) m_today.push_back(finding);
}

std::string Diary::close(int day, dev::World& world, dev::Player& player) {
    const Standing now = Standing::of(world, player);
    std::string text = "day " + std::to_string(day) + ": " + now.text();
    const dev::Value& task = world.table("main_task")[now.task];
    // Counts only while the task has an entry in the table; a number without one sets the wait
    // back to 0.
    m_waits = now.task == m_last.task && task.isMap() ? m_waits + 1 : 0;
    // All five numbers must be the same for a day to count as still; one that moves sets it back
    // to 0. The text speaks of it from the third such day on, since 3 is the first above PATIENCE.
    m_still = now == m_last ? m_still + 1 : 0;
    m_longest = std::max(m_longest, m_still);
    constexpr int PATIENCE = 2;
    if (m_still > PATIENCE) text += "\n  stuck: nothing has moved for " + std::to_string(m_still) + " days";
    if (m_waits > PATIENCE)
        text += "\n  for " + std::to_string(m_waits) + " days the main task waits: " + task.text("name") +
                ", " + task.text("purpose");
    // The exchange leaves an empty list for the next day while the loop goes through the old one.
    for (const std::string& finding : std::exchange(m_today, {})) text += "\n  " + finding;
    // Only after the comparisons above, which need the standing of the day before.
    m_last = now;
    return text;
}

}  // namespace play
