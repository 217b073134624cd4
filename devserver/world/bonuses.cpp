#include "devserver/world/bonuses.h"

#include "devserver/world/buildings.h"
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

Value allBonuses(World& world, Player& player) {
    Value list = player.buffs.clone();
    for (const auto& [id, record] : player.buildings.entries())
        addBonuses(list, levelEffects(world, record), FROM_BUILDING);
    for (const auto& [technology, level] : player.part<Research>().levels)
        addBonuses(list, technologyRow(world, technology, level)["effect"], FROM_RESEARCH);
    addBonuses(list, world.table("vip")[player.status["vip"].text("level")]["effect"], FROM_PRIVILEGE);
    return list;
}

double bonusOf(World& world, Player& player, std::int64_t effect) {
    double sum = 0;
    const Value bonuses = allBonuses(world, player);
    for (const Value& bonus : bonuses.items())
        if (bonus[2].integer() == effect) sum += bonus[4].num();
    return sum;
}

}  // namespace dev
