/*
 * Measures how far a player has come with main, side and daily tasks. Progress isn't stored with a
 * task: it is read from the player's present state where that shows it, and otherwise from deeds
 * counted by kind and object. Daily tasks subtract the measure noted when the day began. Stored
 * are the current main task, the side tasks that are closed, and the day's claims, chests and
 * score. beginTasks() starts the daily round, which then plans itself; task lists and red dots are
 * worked out from all this on each call.
 */
#include "devserver/world/players/tasks.h"

#include <algorithm>

#include "app/rules/building_kinds.h"
#include "app/rules/growth.h"
#include "app/rules/item_sorts.h"
#include "devserver/world/alliance/science.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/map/scouts.h"
#include "devserver/world/players/newcomer.h"
#include "devserver/world/players/red_dots.h"
#include "devserver/world/players/status.h"
#include "devserver/world/town/buildings.h"
#include "devserver/world/town/research.h"

namespace dev {

namespace {

double charactersWith(const Player& player, eng::Key field, std::int64_t atLeast) {
    return static_cast<double>(std::ranges::count_if(player.characters.entries(), [&](const auto& character) {
        return character.value.integer(field) >= atLeast;
    }));
}

double allLevels(const Player& player) {
    double sum = 0;
    for (const auto& [id, record] : player.buildings.entries()) sum += record.num("level");
    return sum;
}

double levelsLearned(Player& player) {
    double sum = 0;
    for (const auto& [technology, level] : player.part<Research>().levels) sum += static_cast<double>(level);
    return sum;
}

// Between its kind and its amount a goal may say what counts: a number, or for items a sort and a list of
// them.
bool counts(World& world, const Value& goal, const std::string& what) {
    if (goal[0].integer() == Deed::UseItem) {
        const auto items = goal[2].items();
        // An empty list accepts each item of the sort, a filled one just those it names.
        return world.table("item")[what]["item_sort"] == goal[1] &&
               (items.empty() ||
                std::ranges::any_of(items, [&](const Value& item) { return item.text() == what; }));
    }
    // Two entries are kind and amount, so each deed of the kind counts. With three, say kind, 5
    // and 10, only deeds done to 5 do.
    return goal.size() < 3 || goal[1].text() == what;
}

// Since the player came into the world.
double doneFor(World& world, Player& player, const Value& goal) {
    // The named kinds are read from the present state and need no counted deed; they can also go
    // down again, for example when the player leaves the alliance.
    switch (const auto kind = static_cast<int>(goal[0].integer())) {
        case Deed::HaveBuilding:
            return levelOf(player, goal[1].integer()) > 0;
        case Deed::RaiseAnyBuilding:
            return allLevels(player);
        case Deed::RaiseBuilding:
            return static_cast<double>(levelOf(player, goal[1].integer()));
        case Deed::Research:
            return levelsLearned(player);
        case Deed::CharactersOfLevel:
            return charactersWith(player, "level", goal[1].integer());
        case Deed::CharactersOfStar:
            return charactersWith(player, "star", goal[1].integer());
        case Deed::JoinAlliance:
            return player.alliance() != 0;
        case Deed::ChooseName:
            return !isNameless(world, player);
        case Deed::ExploreBlocks:
            return static_cast<double>(player.part<Scouts>().explored);
        default:
            // The other kinds are summed from the counted deeds, over those objects that the goal
            // accepts. A kind that was not counted yet gives 0.
            const Tasks& tasks = player.part<Tasks>();
            const auto deeds = tasks.deeds.find(kind);
            if (deeds == tasks.deeds.end()) return 0;
            double sum = 0;
            for (const auto& [what, times] : deeds->second)
                if (counts(world, goal, what)) sum += times;
            return sum;
    }
}

// The amount is the last entry, whatever stands before it. For having a building it is 1, to match
// the 1 or 0 that doneFor() gives there.
double amountOf(const Value& goal) {
    return goal[0].integer() == Deed::HaveBuilding ? 1 : goal[static_cast<int>(goal.size()) - 1].num();
}

// Whoever has everything isn't asked for more of it.
bool canStillBeDone(World& world, Player& player, const Value& goal) {
    auto anyCharacter = [&](eng::Key field, std::int64_t most) {
        // True while at least one character is below `most`: with 7 of 8 there, 7 < 8 holds.
        // Without characters it is false, as 0 < 0.
        return charactersWith(player, field, most) < static_cast<double>(player.characters.size());
    };
    switch (goal[0].integer()) {
        case Deed::RaiseAnyBuilding:
            return std::ranges::any_of(player.buildings.entries(), [&](const auto& building) {
                const std::string next = std::to_string(building.value.integer("level") + 1);
                // A building can rise as long as the table has a row for its next level.
                return world.table("build_lv")[building.value.text("config_id") + "-" + next].isMap();
            });
        case Deed::Research:
            return std::ranges::any_of(player.part<Research>().levels, [&](const auto& known) {
                return technologyRow(world, known.first, known.second + 1).isMap();
            });
        case Deed::RaiseSkill:
            return anyCharacter("skillcount", app::rules::SKILL_UPGRADES);
        case Deed::UseItem:
            // Only goals for experience items can run out, once all characters are at the highest
            // level. Other sorts stay open.
            return goal[1].integer() != app::rules::ITEM_SORT::EXPERIENCE ||
                   anyCharacter("level", app::rules::HIGHEST_LEVEL);
        case Deed::Donate:
            // Without an alliance the task stays on offer and no science is looked up.
            return player.alliance() == 0 ||
                   std::ranges::any_of(
                       scienceOf(world, player.alliance()).technologies, [&](const auto& known) {
                           return guildTechRow(world, known.first, known.second.level + 1).isMap();
                       });
        case Deed::ExploreBlocks:
            // Enough blocks must be left for the whole amount: with 5 left and 6 asked for, the
            // task isn't given.
            return static_cast<double>(blocksToExplore(world) - player.part<Scouts>().explored) >=
                   amountOf(goal);
        default:
            return true;
    }
}

// `before` is what was already done when counting began: with 12 before, 15 now and an amount of
// 5, the count is 3 and the task not done. The count is cut off at the amount. Just the first
// condition of a row is looked at.
Value taskRecord(World& world, Player& player, const char* table, const std::string& id, double before = 0) {
    const Value& goal = world.table(table)[id]["condition"][0];
    const double amount = amountOf(goal);
    const double count = std::min(amount, doneFor(world, player, goal) - before);
    return Value::map({{"task_id", Value(id).integer()},
                       {"done", count >= amount ? 1 : 0},
                       {"count", count},
                       {"condition", goal}});
}

// `side` holds the closed tasks. A task is open when its forerunner is among them, or it has none
// (`pre_id` 0), while it isn't there itself and the level is high enough.
bool isOpen(const Tasks& tasks, const std::string& id, const Value& row, std::int64_t level) {
    const bool follows = row.integer("pre_id") == 0 || tasks.side.contains(row.text("pre_id"));
    return follows && !tasks.side.contains(id) && row.integer("open_level") <= level;
}

// The chests are those of the highest bracket of levels that the player has reached.
void beginDay(World& world, Player& player) {
    Tasks& tasks = player.part<Tasks>();
    // A main building without a level counts as level 1, so that the first bracket can be found.
    const std::int64_t level = std::max<std::int64_t>(1, levelOf(player, app::buildings::KIND_MAIN));
    tasks.today = {};
    const Table& rows = world.table("daily_task");
    for (const std::string& id : rows.keys())
        if (const Value& goal = rows[id]["condition"][0];
            rows[id].integer("open_level") <= level && canStillBeDone(world, player, goal))
            tasks.today.before[id] = doneFor(world, player, goal);

    const Table& chests = world.table("daily_task_reward");
    std::int64_t bracket = 0;
    for (const std::string& id : chests.keys()) {
        const std::int64_t from = chests[id].integer("level");
        // One pass finds the highest bracket, in whatever order the rows come. With brackets 1, 10
        // and 20 at level 15, the chests of 1 are collected, then dropped when 10 turns up, and 20
        // is skipped.
        if (from > level || from < bracket) continue;
        if (from > bracket) tasks.today.chests.clear();
        bracket = from;
        tasks.today.chests.push_back(id);
    }
    const std::string dailyDrink = "3205";
    // Only when there is no record of it, so that it doesn't pile up over the days.
    if (!player.packages.has(dailyDrink)) addItem(player, dailyDrink, 1);
    updateTaskRedDots(world, player);
}

// Each run plans the next one for the start of the coming game day. The planned call holds
// references, so the player must keep its address for as long as the plan stands.
void beginDays(World& world, Player& player) {
    beginDay(world, player);
    world.time.at(static_cast<double>(nextDay(world.second())),
                  [&world, &player] { beginDays(world, player); });
}

}  // namespace

// Just counts. The red dots stay as they are until updateTaskRedDots() is called.
void countDeed(Player& player, Deed::Kind deed, double times, const std::string& what) {
    player.part<Tasks>().deeds[deed][what] += times;
}

void beginTasks(World& world, Player& player, const Value& seed) {
    Tasks& tasks = player.part<Tasks>();
    tasks.main = seed.integer("main", 1);
    const std::int64_t level = levelOf(player, app::buildings::KIND_MAIN);
    const auto waiting = seed["unclaimed"].items();
    const Table& rows = world.table("side_task");
    for (const std::string& id : rows.keys()) {
        // Side tasks that are already fulfilled are closed as if claimed, except those that the
        // seed lists as unclaimed. Closing one opens its followers, so a line whose rows come in
        // order is closed in this one pass.
        const bool waits = std::ranges::any_of(waiting, [&](const Value& task) { return task.text() == id; });
        if (!waits && isOpen(tasks, id, rows[id], level) &&
            isDone(taskRecord(world, player, "side_task", id)))
            tasks.side.insert(id);
    }
    // Has to come before the seeded deeds of today. Counted earlier, they would be part of the
    // noted starting values and not show as progress of the day.
    beginDays(world, player);
    for (const auto& [kind, times] : seed["today"].entries())
        countDeed(player, static_cast<Deed::Kind>(Value(kind.toText()).integer()), times.num());
}

void resetTasks(World& world, Player& player) {
    player.part<Tasks>() = {};
    // Not beginDays(): the daily round from beginTasks() still runs, and a second one would begin
    // each day twice.
    beginDay(world, player);
}

bool isDone(const Value& task) { return task.integer("done") == 1; }

Value mainTask(World& world, Player& player) {
    const std::string id = std::to_string(player.part<Tasks>().main);
    // None when the table has no row for `main`, as after the last task.
    return world.table("main_task")[id].isMap() ? taskRecord(world, player, "main_task", id) : Value();
}

Value sideTasks(World& world, Player& player) {
    const Tasks& tasks = player.part<Tasks>();
    const std::int64_t level = levelOf(player, app::buildings::KIND_MAIN);
    const Table& rows = world.table("side_task");
    Value open = Value::list();
    for (const std::string& id : rows.keys())
        if (isOpen(tasks, id, rows[id], level)) open.push(taskRecord(world, player, "side_task", id));
    return open;
}

Value dailyTasks(World& world, Player& player) {
    const Tasks::Day& today = player.part<Tasks>().today;
    Value list = Value::list(), chests = Value::list();
    // Goes by the tasks that beginDay() chose, not by the table, so one that can't be done any
    // more stays listed until the day ends.
    for (const auto& [id, before] : today.before) {
        Value task = taskRecord(world, player, "daily_task", id, before);
        task.set("own", today.claimed.contains(id) ? 1 : 0);
        list.push(task);
    }
    for (const std::string& id : today.chests)
        chests.push(Value::map({{"reward_id", id}, {"own", today.opened.contains(id) ? 1 : 0}}));
    return Value::map({{"daily_task", list}, {"daily_score", today.score}, {"daily_rewards", chests}});
}

// The chest must be of today's bracket and still closed. The score is compared, not spent, so
// opening one chest doesn't put off the next.
bool canOpen(World& world, const Tasks::Day& day, const std::string& chest) {
    return std::ranges::find(day.chests, chest) != day.chests.end() && !day.opened.contains(chest) &&
           day.score >= world.table("daily_task_reward")[chest].integer("score");
}

void updateTaskRedDots(World& world, Player& player) {
    // While this is set nothing is worked out or pushed, and the dots keep their last values.
    if (world.reliving) return;
    const Value sides = sideTasks(world, player), daily = dailyTasks(world, player);
    const Tasks::Day& today = player.part<Tasks>().today;
    // isOpen() has left out the closed side tasks, so a done one here still waits to be claimed.
    const bool line = isDone(mainTask(world, player)) || std::ranges::any_of(sides.items(), isDone);
    // Claimed daily tasks stay in their list, so here `own` has to be checked as well.
    const bool day =
        std::ranges::any_of(daily["daily_task"].items(),
                            [](const Value& task) { return isDone(task) && task.integer("own") == 0; }) ||
        std::ranges::any_of(today.chests,
                            [&](const std::string& chest) { return canOpen(world, today, chest); });
    setRedDot(world, player, "ms_task", line ? 1 : 0);
    setRedDot(world, player, "daily_task", day ? 1 : 0);
}

}  // namespace dev
