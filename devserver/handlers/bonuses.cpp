// All that strengthens the player, from wherever it comes.
#include "devserver/handlers/api.h"
#include "devserver/world/research.h"

namespace dev {

namespace {

// Where a bonus comes from; the client has a word for each.
constexpr int FROM_BUILDING = 1, FROM_RESEARCH = 2, FROM_PRIVILEGE = 5;

void addBonuses(Value& list, const Value& effects, int origin) {
    for (const Value& effect : effects.items()) {
        if (!effect.isList()) continue;
        Value bonus = effect.clone();
        bonus.push(origin);
        list.push(bonus);
    }
}

}  // namespace

Answer api::get_buff_list(World& world, Player& player, const Value&) {
    Value list = player.buffs.clone();
    for (const auto& [id, record] : player.buildings.entries())
        addBonuses(list,
                   world.table("build_lv")[record.text("config_id") + "-" + record.text("level")]["effect"],
                   FROM_BUILDING);
    for (const auto& [technology, level] : player.part<Research>().levels)
        addBonuses(list, technologyRow(world, technology, level)["effect"], FROM_RESEARCH);
    addBonuses(list, world.table("vip")[player.status["vip"].text("level")]["effect"], FROM_PRIVILEGE);
    return list;
}

}  // namespace dev
