// The technologies that a player researches alone, one at a time.
#include <cmath>

#include "app/rules/building_kinds.h"
#include "app/rules/goods.h"
#include "app/rules/refusals.h"
#include "devserver/handlers/api.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/goods/prices.h"
#include "devserver/world/players/bonuses.h"
#include "devserver/world/town/buildings.h"
#include "devserver/world/town/research.h"

namespace dev {

namespace {

// Handles the one piece of research that a player may have under way, named in Research::running,
// which is empty when there is none. Research is started by upgrade_personal_tech, shortened by
// accelerate_tech_upgrade, and then either completed by active_personal_tech after its end time or
// given up for half its costs. A technology is named by the first three characters of the tech_id.
// Quote and charge both use nextStep and crystalPrice, so they follow the same rules.
std::string technologyOf(const Value& args) { return args.text("tech_id").substr(0, 3); }

const Value& nextStep(World& world, Player& player, const std::string& technology) {
    // The row belongs to the level above the one reached, so level 4 reads row 5. There may be no
    // such row, which is why get_research_data checks for a map.
    return technologyRow(world, technology, player.part<Research>().levels[technology] + 1);
}

double secondsFor(World& world, Player& player, const Value& step) {
    // Bonuses are applied first and the result is rounded up, so 90.2 seconds become 91.
    return std::ceil(changed(world, player, Measure::ResearchSeconds, step.num("need_time")));
}

double crystalPrice(World& world, Player& player, const Value& step) {
    // Only goods that the player lacks are priced, together with the full research time.
    return instantPrice(world, splitCosts(world, player, step["need_item"]).missing,
                        secondsFor(world, player, step));
}

bool isRunning(Player& player, const Value& args) {
    const std::string& running = player.part<Research>().running;
    // The test for empty matters: a request without a tech_id also gives an empty name, and would
    // match when nothing is running.
    return !running.empty() && running == technologyOf(args);
}

}  // namespace

Answer api::get_personal_techs(World& world, Player& player, const Value&) {
    return allTechnologies(world, player);
}

Answer api::get_research_data(World& world, Player& player, const Value& args) {
    const Value& step = nextStep(world, player, technologyOf(args));
    if (!step.isMap()) return wrongArguments();
    return Value::map(
        {{"crystal", crystalPrice(world, player, step)}, {"research_time", secondsFor(world, player, step)}});
}

Answer api::upgrade_personal_tech(World& world, Player& player, const Value& args) {
    const std::string technology = technologyOf(args);
    if (!player.part<Research>().running.empty()) return refuse(190, "正在修炼其他心法");
    if (!mayResearch(world, player, technology)) return refuse(188, "修炼条件尚未满足");
    const Value& step = nextStep(world, player, technology);
    const bool atOnce = args.boolean("is_calc");
    // Split before the crystal is taken, so that costs.there matches what the price left for the
    // player to pay in goods.
    const Split costs = splitCosts(world, player, step["need_item"]);
    if (atOnce) {
        const double price = crystalPrice(world, player, step);
        // Refuses when the price has risen above the one the client sent. Without a sent price the
        // present one is accepted.
        if (price > args.num("price", price)) return dearer();
        if (!pay(world, player, crystal(price))) return tooPoor();
        pay(world, player, costs.there);
    } else if (!pay(world, player, step["need_item"])) {
        return tooPoor();
    }
    // At once means a start with no time to wait, followed directly by the end, so both ways leave
    // their mark through the same two calls.
    startResearch(world, player, technology, atOnce ? 0 : secondsFor(world, player, step));
    if (atOnce) endResearch(world, player, true);
    return Value::map(
        {{"build", buildingForClient(world, player, buildingOf(player, app::buildings::KIND_SCIENCE))},
         {"pti", technologyRecord(world, player, technology)}});
}

Answer api::cancel_personal_tech_upgrade(World& world, Player& player, const Value& args) {
    if (!isRunning(player, args)) return wrongArguments();
    const std::string technology = technologyOf(args);
    Value back = Value::list();  // half of it
    // Read while the research is still under way, when the level hasn't risen and the next step is
    // the one being researched. Halves are rounded down, so a cost of 25 gives back 12.
    for (const Value& cost : nextStep(world, player, technology)["need_item"].items())
        back.push(Value::list({cost[0], cost[1], cost[2].integer() / 2}));
    // The false ends the research without completing it, where the other callers pass true.
    endResearch(world, player, false);
    give(world, player, back);
    return technologyRecord(world, player, technology);
}

Answer api::accelerate_tech_upgrade(World& world, Player& player, const Value& args) {
    const std::int64_t num = countOf(args["num"]);
    const double seconds = speedUpSeconds(world, args.text("item_id"));
    // All refusals come before the payment, so no item is spent on research that isn't running or
    // has run its time.
    if (!isRunning(player, args) || researchLeft(world, player) <= 0 || seconds <= 0) return wrongArguments();
    if (!pay(world, player, listOf(Goods::Item, args["item_id"], static_cast<double>(num)))) return tooPoor();
    hastenResearch(world, player, seconds * static_cast<double>(num));
    return Value::map({{"tech", technologyRecord(world, player, technologyOf(args))}});
}

Answer api::active_personal_tech(World& world, Player& player, const Value& args) {
    // Research whose time is up still counts as running until this request comes, and blocks any
    // other until then.
    if (!isRunning(player, args) || player.part<Research>().endTime > world.now()) return wrongArguments();
    endResearch(world, player, true);
    return allTechnologies(world, player);
}

}  // namespace dev
