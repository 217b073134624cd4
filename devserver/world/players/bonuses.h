#pragma once

#include "app/rules/bonus_kinds.h"
#include "app/rules/effects.h"
#include "devserver/world/world.h"

namespace dev {

// All that strengthens the player, from wherever it comes: effects, each with its origin behind it.
Value allBonuses(World& world, Player& player);

// What they make of a time or an amount.
using app::rules::changed;
using app::rules::Measure;
namespace SCOPE = app::rules::SCOPE;
double changed(World& world, Player& player, Measure measure, double base,
               app::rules::Scope scope = SCOPE::EVERYWHERE);

// Those with which some of the player's characters go out together.
Value teamBonuses(World& world, Player& player, const std::vector<std::string>& cards);

void startBonus(World& world, Player& player, const Value& effect, const Value& from,
                int origin = app::rules::ORIGIN::ITEM);
void tellBonuses(World& world, const Player& player);

}  // namespace dev
