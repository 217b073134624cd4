#pragma once

#include "devserver/world/alliance/alliances.h"

namespace dev {

// What the alliances own together: it grows by what their flags, forts and mines bring, up to a limit, and
// whoever spends of it is written down. Amounts are told by the server's name of their currency.

Value incomeOf(World& world, std::int64_t alliance);  // a minute
Value broughtBetween(World& world, std::int64_t alliance, double from, double to);
void landChanges(World& world, std::int64_t alliance);  // to be called before: what it has brought stays
Value mostStored(World& world, std::int64_t alliance);
void receiveIncome(World& world, std::int64_t alliance);  // up to now

// The alliance's goods among the costs that a member has paid.
void recordSpending(World& world, const Player& member, const Value& costs, std::string_view action,
                    std::string_view object);
Value spendingsOf(World& world, std::int64_t alliance);  // the latest first

}  // namespace dev
