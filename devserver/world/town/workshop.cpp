/*
 * Works through a queue of batches kept in the workshop's building record. Only the head has a
 * timer; when it fires, `runHead` moves the batch to `done` and starts the next. `produce` and
 * `cancelProduction` call `runHead` only when the head changes, and `collectProducts` empties
 * `done`. The local `Value`s share their content with the record, so changes to them are changes
 * to it.
 */
#include "devserver/world/town/workshop.h"

#include <cmath>

#include "app/rules/building_kinds.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/town/buildings.h"

namespace dev {

namespace {

Value materialOf(const Player& player) {
    Value record = buildingOf(player, app::buildings::KIND_WORKSHOP);
    // The first use creates the empty queue, so callers can rely on all three entries.
    if (!record.has("material"))
        record.set("material", Value::map({{"seq", Value::list()}, {"done", Value::list()}, {"endtime", 0}}));
    return record["material"];
}

void runHead(World& world, Value material) {
    if (material["seq"].empty()) return material.set("endtime", 0);
    material.set("endtime", world.now() + material["seq"][0].num("time"));
    const Value id = material["seq"][0]["_instance_id"];
    world.time.at(material.num("endtime"), [&world, material, id]() mutable {
        Value queue = material["seq"], done = material["done"];
        // Cancelling does not remove the timer, so a late one is recognised by its batch no longer
        // being the head.
        if (queue[0]["_instance_id"] != id) return;  // it was cancelled
        done.push(queue[0]);
        queue.erase(0);
        runHead(world, material);
    });
}

}  // namespace

void produce(World& world, Player& player, const std::string& item, int num, double seconds) {
    Value material = materialOf(player), queue = material["seq"];
    queue.push(Value::map({{"config_id", item},
                           {"num", num},
                           {"time", seconds},
                           {"_instance_id", std::to_string(world.newId())}}));
    // With others ahead, the head is already running, and starting it again would put off its end.
    if (queue.size() == 1) runHead(world, material);
}

Value productionOf(World& world, Player& player) {
    // A copy, so that `lefttime` does not end up in the building's record.
    Value told = materialOf(player).clone();
    told.set("lefttime", std::max(0.0, std::ceil(told.num("endtime") - world.now())));
    return told;
}

bool cancelProduction(World& world, Player& player, const Value& id) {
    Value material = materialOf(player), queue = material["seq"];
    for (int place = 0; place < static_cast<int>(queue.size()); ++place) {
        if (!eng::sameId(queue[place]["_instance_id"], id)) continue;
        queue.erase(place);
        // Taking out a later batch leaves the head and its end time alone.
        if (place == 0) runHead(world, material);
        return true;
    }
    return false;
}

Value collectProducts(World& world, Player& player) {
    Value done = materialOf(player)["done"], rewards = Value::list();
    for (const Value& product : done.items())
        rewards.push(Value::list({static_cast<int>(Goods::Item), product["config_id"], product["num"]}));
    give(world, player, rewards);
    done.clear();
    return rewards;
}

}  // namespace dev
