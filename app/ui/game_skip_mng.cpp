/*
 * Leads the player from a task to the place where it can be done. skipTo() closes the views in the
 * way, finds the sort of the task's kind, and lead() hands the goal to the function for that sort.
 * That function opens a screen or has the town or home panorama scroll to a building. Where a
 * control is to be pointed out, a callback from goToPointer() travels along. The functions share
 * the root controller's stack of pop-ups, and some decide by what is on top of it, so the closing
 * has to come first.
 */
#include "app/ui/game_skip_mng.h"

#include <tuple>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/task_type.h"
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/rules/deeds.h"
#include "app/rules/item_sorts.h"
#include "app/ui/go_to.h"
#include "app/utils/string_config.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"

namespace app {

namespace {

using Params = std::initializer_list<std::pair<Key, Value>>;

namespace Deed = rules::Deed;

// The meaning of `type` depends on the kind: a building for RaiseBuilding, the subject for
// ResearchOne, a sort of item for the item tasks.
struct Goal {
    int kind;  // a Deed
    Value type, num;
};

// These serve both as the receivers of messages and as the values that a building's place gives
// for its screen.
const char* const TOWN = "parent";
const char* const HOME = "home";

bool isOnTop(std::string_view screen) { return rootController->getPopStackTop() == screen; }

// The parameters with the pointer's callback added; the screen that opens is to call it with what
// it wants pointed at.
Value pointing(Params params = {}) {
    Value all = Value::map(params);
    all.set("callback"_k, goToPointer());
    return all;
}

// In place of all pop-ups.
void open(std::string_view screen, Value params = {}) {
    rootController->cleanPopStack();
    rootController->openView(screen, std::move(params));
}

// Over the home panorama when that is in front.
void openAtHome(std::string_view screen, Value params = {}) {
    // Home stays open beneath the new screen only when it is on top itself; under another pop-up
    // it is cleaned away with the rest.
    if (!isOnTop(HOME)) rootController->cleanPopStack();
    rootController->openView(screen, std::move(params));
}

// --- buildings

// The town scrolls to the building and opens its menu, which points at the button for the task.
void pointInTown(int building, const Value& task = {}) {
    rootController->cleanPopStack();
    const std::string node = buildings::placeOf(building).node;
    // The town finds the building by its node, while the home panorama takes the building's
    // number. The third value is the task whose button the menu points at.
    rootController->updateMsg("lockViewPort"_k, Value::list({node, goToPointer(), task}), TOWN);
}

void pointInHome(int building) {
    // An open panorama can be told by message. Otherwise the same order travels as parameters, to
    // be carried out once the screen has opened.
    if (isOnTop(HOME))
        rootController->updateMsg("lockViewPort"_k, Value::list({building, goToPointer()}), HOME);
    else
        open(HOME, pointing({{"todo", "lockViewPort"}, {"config_id", building}}));
}

// A building whose place names no screen leads nowhere. Screens other than town and home open over
// the present pop-ups, without cleaning them away.
void pointAtBuilding(int building) {
    const std::string screen = buildings::placeOf(building).screen;
    if (screen == TOWN)
        pointInTown(building);
    else if (screen == HOME)
        pointInHome(building);
    else if (!screen.empty())
        rootController->openView(screen, pointing({{"todo", "lockViewPort"}, {"config_id", building}}));
}

// The lowest that can rise, and of equal ones the main building; else one that rises already, and could do so
// faster. 0 once all stand at their highest level.
int buildingToRaise() {
    Value best;
    // Smaller tuples win, and false comes before true. A farm at level 4 beats the main building
    // at 5 if both can rise; at equal levels the main building wins. Among those that can't, the
    // level counts as 0 and one already rising comes before one that stands idle.
    const auto rank = [](const Value& record) {
        const bool can = game_skip_mng::buildCanLvup(record);
        return std::tuple(!can, record.num("lefttime"_k) <= 0, can ? record.integer("level"_k) : 0,
                          record.integer("config_id"_k) != buildings::KIND_MAIN);
    };
    for (const auto& [id, record] : game_data->getBuildingData().entries()) {
        const int kind = record.integer("config_id"_k);
        // Only buildings with a further level and a screen to lead to take part. One that is
        // merely blocked still does, so the player is led to it if there is nothing better.
        if (buildings::level(kind, static_cast<int>(record.integer("level"_k)) + 1) &&
            !buildings::placeOf(kind).screen.empty() && (best.isNone() || rank(record) < rank(best)))
            best = record;
    }
    // With no candidate `best` is still none and its id reads as 0, which toBuilding() answers
    // with a tip.
    return static_cast<int>(best.integer("config_id"_k));
}

void toBuilding(const Goal& goal) {
    if (goal.kind == Deed::RaiseAnyBuilding) {
        const int kind = buildingToRaise();
        return kind ? pointAtBuilding(kind) : addMoveTips(_("build_all_finished"));
    }
    if (goal.kind == Deed::HaveBuilding || goal.kind == Deed::RaiseBuilding)
        pointAtBuilding(goal.type.integer());
}

// --- what a building opens: until it stands, the way leads to it

void toScience(const Goal& goal) {
    // Both kinds have the screen recommend something, but only ResearchOne names what; for
    // Research the id stays empty.
    const bool recommends = goal.kind == Deed::Research || goal.kind == Deed::ResearchOne;
    if (buildings::playerLevel(buildings::KIND_SCIENCE) == 0)
        pointInHome(buildings::KIND_SCIENCE);
    else if (recommends)
        openAtHome("science.enter",
                   pointing({{"todo", "recommend"},
                             {"t_id", goal.kind == Deed::ResearchOne ? goal.type : Value()}}));
    else
        openAtHome("science.enter");
}

void toField(const Goal& goal) {
    // Kinds not named here lead to the farm.
    const int building = goal.kind == Deed::HarvestWood || goal.kind == Deed::Harvest ? buildings::KIND_WOOD
                         : goal.kind == Deed::HarvestJade                             ? buildings::KIND_JADE
                         : goal.kind == Deed::HarvestReiki                            ? buildings::KIND_DEW
                                                                                      : buildings::KIND_FARM;
    // The field opens in either case; it is told to scroll to the building's place only while the
    // building isn't there.
    const Value todo = buildings::playerLevel(building) > 0 ? Value() : Value("lockViewPort");
    open("field", pointing({{"config_id", building}, {"todo", todo}}));
}

void toAlliance(const Goal& goal) {
    // Membership comes first, since the other ways need an alliance. Donating doesn't need the
    // help building, so it is decided before that is looked at.
    if (!game_data->hasGuild())
        open("alliance.join");
    else if (goal.kind == Deed::Donate)
        open("alliance.science", pointing());
    else if (buildings::playerLevel(buildings::KIND_HELP) == 0)
        pointInHome(buildings::KIND_HELP);
    else
        open("alliance.cooperation");
}

void toShop(const Goal& goal) {
    // The shop building is asked for even when the goal is the alliance's shop.
    if (buildings::playerLevel(buildings::KIND_SHOP) == 0)
        pointInTown(buildings::KIND_SHOP);
    else if (goal.kind != Deed::BuyFromAlliance)
        pointInTown(buildings::KIND_SHOP, goal.kind);
    else
        open(game_data->hasGuild() ? "alliance.shop" : "alliance.join");
}

void toEquipment(const Goal& goal) {
    // The pop-ups go before the kind is looked at, so a kind without a branch below still leaves
    // the player with none open.
    rootController->cleanPopStack();
    if (buildings::playerLevel(buildings::KIND_WORKSHOP) == 0)
        pointInTown(buildings::KIND_WORKSHOP);
    else if (goal.kind == Deed::MakeDrawing)
        open("equip.produce", Value::map({{"pageIndex", 2}}));
    else if (goal.kind == Deed::Forge)
        open("equip");
    else if (goal.kind == Deed::WearEquipment)
        open("card");
}

// --- characters and items

// What the screen of a character points at.
enum CardControl { LEVEL_UP = 1, STAR_UP = 2, SKILL_UP = 3, CAREER = 4 };

// Kinds other than these two lead to raising the stars.
void toCharacter(const Goal& goal) {
    const int control = goal.kind == Deed::CharactersOfLevel ? LEVEL_UP
                        : goal.kind == Deed::RaiseSkill      ? SKILL_UP
                                                             : STAR_UP;
    open("card", pointing({{"skip_type", control}}));
}

void toItems(const Goal& goal) {
    // Experience items are used where a character gains levels, so they lead there and not to the
    // backpack.
    if (goal.type.num() == rules::ITEM_SORT::EXPERIENCE)
        open("card", pointing({{"skip_type", LEVEL_UP}, {"task_type", rules::ITEM_SORT::EXPERIENCE}}));
    else
        open("backpack", pointing({{"task_type", goal.type}, {"items", goal.num}}));
}

// By the sort of the task's kind.
void lead(int sort, const Goal& goal) {
    // A sort that isn't listed opens nothing; skipTo() has closed its views by then all the same.
    switch (sort) {
        case 1:
            return toBuilding(goal);
        case 2:
            return toScience(goal);
        case 3:
            return openAtHome("hot_springs", goal.kind == Deed::RecoverVigour ? pointing() : Value());
        case 4:
            return toField(goal);
        case 5:   // gathering
        case 9:   // fights for boundary stones
        case 10:  // their repair
            return open("mine");
        case 6:
            return open("chapter_big", pointing({{"auto_open", true}}));
        case 7:
            return toCharacter(goal);
        case 8:
            return toAlliance(goal);
        case 11:
            return toShop(goal);
        case 12:  // seal monsters
        case 28:  // and their kings
            return open("seal_monster", pointing({{"task_id", goal.kind}, {"task_type", goal.type}}));
        case 13:  // the portrait
        case 29:  // the name
            return open("profile", pointing({{"task_id", goal.kind}}));
        case 15:
            return toItems(goal);
        case 16:  // spending
            // Spending has no place of its own, so a goal is made up for it: crystal is spent in
            // the shop, anything else by raising a building.
            return goal.kind == Deed::SpendCrystal ? toShop({Deed::BuyNormal, {}, {}})
                                                   : toBuilding({Deed::RaiseAnyBuilding, {}, {}});
        case 17:
            return pointInTown(buildings::KIND_SUMMON, goal.kind);
        case 18:
            return toEquipment(goal);
        case 26:
            return open("card", pointing({{"skip_type", CAREER}}));
        case 27:
            // A member of an alliance has nowhere to be led, and nothing opens.
            if (!game_data->hasGuild()) open("alliance.join");
            return;
        case 30:  // exploring; a player who asked on the world map is there
            if (!isOnTop("mine")) open("mine", pointing({{"task_id", goal.kind}, {"num", goal.type}}));
            return;
    }
}

}  // namespace

void game_skip_mng::skipTo(const Value& goal, const std::vector<std::string>& views) {
    // The top pop-up is closed only if the caller names no views; otherwise exactly the named ones
    // are. This comes before lead(), which may ask what is on top: with a task list closed over
    // the home panorama, home is in front again and stays open.
    if (const std::string top = rootController->getPopStackTop(); views.empty() && !top.empty())
        rootController->closeView(top);
    for (const std::string& name : views) rootController->closeView(name);

    // The first value serves twice, as text for the row of the table and as a number for the kind.
    // A kind that isn't in the table leads nowhere.
    if (const auto* kind = config_tables->find<config::TaskType>(goal[0].text()))
        lead(kind->sort, {static_cast<int>(goal[0].integer()), goal[1], goal[2]});
}

// True if no work is running on the building and its next level can be reached: at level 4,
// canReach() is asked about 5.
bool game_skip_mng::buildCanLvup(const Value& building) {
    const int kind = building.integer("config_id"_k);
    const int next = static_cast<int>(building.integer("level"_k)) + 1;
    return building.num("lefttime"_k) <= 0 && buildings::canReach(kind, next);
}

}  // namespace app
