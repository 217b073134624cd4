/*
 * Prices a seal by its table row and the team's talents, takes the stamina for it and clears a
 * seal from its place.
 */
#include "devserver/world/seals.h"

#include <algorithm>

#include "app/rules/currencies.h"
#include "devserver/world/goods.h"
#include "devserver/world/status.h"

namespace dev {

namespace {

// A character with this talent saves its team some of the stamina.
bool hasSealer(const Player& player, const Team& team) {
    return std::ranges::any_of(team.cards, [&](const std::string& card) {
        return std::ranges::any_of(player.characters[card]["talent"].items(),
                                   [](const Value& talent) { return talent.text() == "302"; });
    });
}

}  // namespace

double sealCost(World& world, const Player& player, const Team& team, const std::string& seal) {
    constexpr double SAVED = 10;
    // The saving is flat and counts once, however many cards have the talent: a cost of 30 becomes
    // 20.
    return world.table("seal")[seal].num("cost") - (hasSealer(player, team) ? SAVED : 0);
}

void payForSeal(World& world, Player& player, const Team& team, const std::string& seal) {
    const double left = statusOf(world, player)["res"].num("power");
    // Never takes more than is left: with 12 left and a cost of 20, 12 are paid.
    const double cost = std::min(left, sealCost(world, player, team, seal));
    if (cost > 0) pay(world, player, listOf(Goods::Currency, app::rules::STAMINA, cost));
}

void removeSeal(Player& player, const std::string& seal) {
    auto& places = player.part<Seals>().places;
    // The first match is blanked, not erased, so the other places keep their positions.
    if (const auto place = std::ranges::find(places, seal); place != places.end()) place->clear();
}

}  // namespace dev
