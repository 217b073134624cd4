// Members of an alliance help each other to finish sooner.
#include "devserver/handlers/api.h"
#include "devserver/world/buildings.h"

namespace dev {

namespace {

constexpr int KIND_HELP = 4, EFFECT_HELPS = 8;
constexpr double HELP_AFTER = 20, HELP_TAKES = 60;  // seconds

void help(World& world, const Player& player, const Value& record) {
    if (record.integer("status") != 1) return;
    hastenBuilding(world, record, HELP_TAKES);
    world.push(player, "Command__sync_data__s2c", Value::map({{"cmd", "build_list"}}));
}

}  // namespace

Answer api::guild_help_request(World& world, Player& player, const Value& args) {
    constexpr int noAlliance = 606;
    if (player.alliance() == 0) return refuse(noAlliance, "你还没有加入仙门");
    Value record = player.buildings[args.text("target_id")];
    if (args.integer("target_type") != HELP_BUILDING || record["can_help"].empty()) return wrongArguments();
    record.set("can_help", Value::list());

    double helps = buildingEffect(world, player, KIND_HELP, EFFECT_HELPS), when = world.now();
    for (const auto& [id, member] : world.players()) {
        if (id == player.id || member->alliance() != player.alliance() || helps-- <= 0) continue;
        world.time.at(when += HELP_AFTER, [&world, &player, record] { help(world, player, record); });
    }
    return {};
}

// Nobody looks for members yet.
Answer api::guild_suggest(World&, Player&, const Value&) { return {}; }

}  // namespace dev
