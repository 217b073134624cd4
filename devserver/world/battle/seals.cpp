/*
 * Works out what a fight against a seal costs in stamina, takes it, and empties the place of a
 * beaten seal.
 */
#include "devserver/world/battle/seals.h"

#include <algorithm>

#include "app/rules/currencies.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/bonuses.h"
#include "devserver/world/players/status.h"

namespace dev {

double sealCost(World& world, Player& player, const Team& team, const std::string& seal) {
    return changed(Measure::SealStamina, world.table("seal")[seal].num("cost"),
                   teamBonuses(world, player, team.cards));
}

void payForSeal(World& world, Player& player, const Team& team, const std::string& seal) {
    const double left = statusOf(world, player)["res"].num("power");
    // Capped at what is left, so the stamina can't fall below zero: a cost of 10 with 7 left takes
    // 7.
    const double cost = std::min(left, sealCost(world, player, team, seal));
    if (cost > 0) pay(world, player, listOf(Goods::Currency, app::rules::STAMINA, cost));
}

void removeSeal(Player& player, const std::string& seal) {
    auto& places = player.part<Seals>().places;
    // Cleared, not erased, so the other seals keep their places. An unknown key changes nothing.
    if (const auto place = std::ranges::find(places, seal); place != places.end()) place->clear();
}

}  // namespace dev
