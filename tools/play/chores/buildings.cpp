// Raises buildings: first what the main task asks for, then the main hall, then what else can be paid.
#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/rules/deeds.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "app/vo/missing_goods.h"
#include "devserver/world/players/tasks.h"
#include "tools/play/chores.h"

namespace play {

namespace {

using namespace app;

// Ranks the buildings worth raising, raises the first that can be paid, shortens the work with
// items and waits for what is left if that is short. The steps share no state of their own: levels
// and lefttime are read anew from the game data, which also shows whether a press had an effect.
// Work longer than WAITS_FOR stays unfinished and so ends the loop in raiseBuildings.
constexpr int MOST_KINDS = 20;
constexpr int WAITS_FOR = 300;  // seconds, with the game open

bool working() {
    return std::ranges::any_of(game_data->getBuildingData().entries(),
                               [](const auto& building) { return building.value.integer("lefttime") > 0; });
}

// The building itself, or what has to rise before it.
int firstStep(int kind, int depth = 0) {
    // Follows the first unmet gate down: if the hall needs kind 5 and that needs kind 7, the
    // answer is 7. The depth limit ends the search even when gates form a circle.
    const auto gates = buildings::unmetGates(kind, buildings::playerLevel(kind) + 1);
    return gates.empty() || depth > 8 ? kind : firstStep(gates.front().kind, depth + 1);
}

bool canPay(int kind) {
    const int level = buildings::playerLevel(kind);
    // The row of the present level holds the price and time of the step to the next one, so level
    // 4 is looked up to reach level 5.
    const auto* now = buildings::level(kind, level);
    return now && buildings::canReach(kind, level + 1) && missingGoods(now->need_item).empty();
}

// Where the goal of a task is reached: what stands already needs nothing.
int buildingFor(const dev::Value& goal) {
    using rules::Deed::Kind;
    // Zero stands for no wish, and wishes() then leaves the task out.
    const auto missing = [](int kind) { return buildings::playerLevel(kind) > 0 ? 0 : kind; };
    switch (goal[0].integer()) {
        case Kind::HaveBuilding:
        case Kind::RaiseBuilding:
            return goal[1].integer();
        case Kind::Research:
            return missing(buildings::KIND_SCIENCE);
        case Kind::ExploreBlocks:
            return missing(buildings::KIND_SCOUTS);
        default:
            return 0;
    }
}

std::int64_t seconds(int kind) {
    const auto* now = buildings::level(kind, buildings::playerLevel(kind));
    return now ? now->need_time : 0;
}

// What the player doesn't wait for must not keep the builder or the goods from the rest.
bool isSmall(int kind) {
    // The player must hold three times the price, so a step that costs 100 needs 300 and leaves
    // 200 for the hall and the task.
    constexpr int NOT_LONG = 4 * 3600, SHARE = 3;
    const auto* now = buildings::level(kind, buildings::playerLevel(kind));
    if (!now) return false;
    std::vector<rules::Goods> costs = now->need_item;
    for (rules::Goods& cost : costs) cost.count *= SHARE;
    return now->need_time <= NOT_LONG && missingGoods(costs).empty();
}

std::vector<int> wishes(Player& player) {
    std::vector<int> kinds;
    const dev::Value& goal =
        player.world().table("main_task")[player.onServer().part<dev::Tasks>().main]["condition"][0];
    // The order counts, since raiseBuildings takes the first kind it can pay. The same kind may be
    // in the list twice without harm.
    if (const int wanted = buildingFor(goal)) kinds.push_back(firstStep(wanted));
    kinds.push_back(firstStep(buildings::KIND_MAIN));
    std::vector<int> others;
    for (int kind = 2; kind < MOST_KINDS; ++kind)
        if (buildings::highestLevel(kind) > buildings::playerLevel(kind) && isSmall(kind))
            others.push_back(kind);
    // The lowest levels come first; equal levels keep the order of their kinds.
    std::ranges::stable_sort(others, {}, buildings::playerLevel);
    kinds.insert(kinds.end(), others.begin(), others.end());
    constexpr int SOON = 60;  // what keeps the builder for a moment only comes first
    // Quick steps move ahead of even the main task, and both groups keep their order inside. A
    // kind without a row counts as 0 seconds and lands in front too, but canPay turns it down.
    std::stable_partition(kinds.begin(), kinds.end(), [](int kind) { return seconds(kind) <= SOON; });
    return kinds;
}

std::int64_t left() {
    std::int64_t longest = 0;
    for (const auto& [id, building] : game_data->getBuildingData().entries())
        longest = std::max(longest, building.integer("lefttime"));
    return longest;
}

// With what the player has for it, the largest that isn't wasted first.
void hasten(Player& player, int kind) {
    constexpr int MOST = 20;
    if (left() <= WAITS_FOR || !player.building(kind, "mainscene_build_btn_speedup.png")) return;
    player.client.wait(0.4);
    const std::string list = "speedup/list_materials";
    // Begins at the last row and moves up; an empty list gives -1 and the loop doesn't run.
    int row = player.rows(list) - 1;
    for (int uses = 0; row >= 0 && uses < MOST && left() > WAITS_FOR; ++uses) {
        const std::int64_t before = left();
        player.scrollTo(list, row);
        player.press(list + "/#" + std::to_string(row) + "/btn_use", 0.5);
        // The clock runs on during the press, so a drop from 1000 to 999 doesn't count as a use
        // and the row above is next. A drop to 700 keeps the same row.
        if (left() >= before - 1) --row;
        player.calm();
    }
}

bool raise(Player& player, int kind) {
    const int before = buildings::playerLevel(kind);
    if (!player.building(kind, "mainscene_build_btn_lvup.png")) return false;
    player.press("build_unlock/btn_confirm", 0.8) || player.press("build_lvup/btn_lvup", 0.8);
    player.calm();
    // A step that finishes at once leaves nobody working, so a higher level counts as success too.
    return working() || buildings::playerLevel(kind) > before;
}

}  // namespace

void raiseBuildings(Player& player) {
    constexpr int MOST = 12;
    for (int steps = 0; steps < MOST && !working(); ++steps) {
        const auto kinds = wishes(player);
        const auto next = std::ranges::find_if(kinds, canPay);
        if (next == kinds.end()) return;
        if (!raise(player, *next))
            return player.note("building " + std::to_string(*next) + " can't be raised");
        hasten(player, *next);
        player.town();
        // The two extra seconds let the work run out, so that the next round finds the builder
        // free.
        if (working() && left() <= WAITS_FOR) player.idle(static_cast<double>(left()) + 2);
    }
}

}  // namespace play
