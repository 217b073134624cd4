// Members of an alliance help each other to finish sooner.
#include "devserver/handlers/api.h"
#include "devserver/world/buildings.h"
#include "devserver/world/hot_spring.h"
#include "devserver/world/research.h"

namespace dev {

namespace {

constexpr int KIND_SCIENCE = 3, KIND_HELP = 4, EFFECT_HELPS = 8;
constexpr double HELP_AFTER = 20, HELP_TAKES = 60;  // seconds

// Any target besides research and bathers is taken as a building, which is hastened only at status
// 1. Otherwise it returns before the push, and the client isn't told to sync for nothing.
void help(World& world, Player& player, const Value& record, std::int64_t target) {
    if (target == HELP_RESEARCH)
        hastenResearch(world, player, HELP_TAKES);
    else if (target == HELP_BATHERS)
        hastenBaths(world, player, HELP_TAKES);
    else if (record.integer("status") == 1)
        hastenBuilding(world, record, HELP_TAKES);
    else
        return;
    world.push(player, "Command__sync_data__s2c", Value::map({{"cmd", "build_list"}}));
}

}  // namespace

Answer api::guild_help_request(World& world, Player& player, const Value& args) {
    // Hides the function of the same name within this handler.
    constexpr int noAlliance = 606;
    if (player.alliance() == 0) return refuse(noAlliance, "你还没有加入仙门");
    const std::int64_t target = args.integer("target_type");
    Value record =
        target == HELP_RESEARCH ? buildingOf(player, KIND_SCIENCE) : player.buildings[args.text("target_id")];
    if (record["can_help"].empty()) return wrongArguments();
    record.set("can_help", Value::list());

    double helps = buildingEffect(world, player, KIND_HELP, EFFECT_HELPS), when = world.now();
    for (const auto& [id, member] : world.players()) {
        // The countdown stands last in the condition, so the player and outsiders don't use up a
        // help. With 2 helps and three other members, two timers are set, at 20 and 40 seconds,
        // each taking off 60.
        if (id == player.id || member->alliance() != player.alliance() || helps-- <= 0) continue;
        world.time.at(when += HELP_AFTER,
                      [&world, &player, record, target] { help(world, player, record, target); });
    }
    return {};
}

}  // namespace dev
