/*
 * Picks the fighters that a skill aims at. A rule lists slots in order of preference, and livingAt
 * turns them into fighters, without empty slots, the disabled and the dead; where one target is
 * wanted, firstOf cuts the list. A taunt works by putting the taunter's slot earlier in that list,
 * or in random by setting the taunter aside before the draw. Nothing is kept between calls.
 */
#include "app/rules/battle/pick_target.h"

#include <algorithm>

#include "app/rules/random_sample.h"

namespace app::rules::PickTarget {

namespace {

using Slots = std::vector<int>;  // from 1

constexpr int FRONT_SLOTS = 2;

// By the attacker's slot, from 1.
const std::array<Slots, 5> FRONT_FIRST{
    {{1, 2, 3, 4, 5}, {2, 1, 5, 4, 3}, {1, 2, 3, 4, 5}, {1, 2, 3, 4, 5}, {2, 1, 5, 4, 3}}};
const std::array<Slots, 5> BACK_FIRST{
    {{3, 4, 5, 1, 2}, {3, 4, 5, 2, 1}, {3, 4, 5, 1, 2}, {4, 3, 5, 1, 2}, {5, 4, 3, 2, 1}}};
const std::array<Slots, 2> ROWS{{{1, 2}, {3, 4, 5}}};

const Slots& orderOf(const std::array<Slots, 5>& orders, int slot) {
    return orders[std::clamp(slot, 1, 5) - 1];
}

Roles livingAt(const Team& team, const Slots& slots) {
    Roles living;
    for (int slot : slots)
        if (const RolePtr& role = team[slot - 1]; role && role->enable && !role->isDead)
            living.push_back(role);
    return living;
}

Roles firstOf(Roles roles) {
    // Resizing an empty list to one would add a null fighter, hence the check.
    if (roles.size() > 1) roles.resize(1);
    return roles;
}

// Only the first taunt counts. The buff holds its attacker weakly, so a taunter that no longer
// exists gives null, as does one of the attacker's own camp.
RolePtr taunterOf(const RoleModel& attacker) {
    const RoleModel::Buffers* taunts = attacker.getBufferByName(BATTLE_CONST::BUFFER_TAUNT);
    RolePtr taunter = taunts && !taunts->empty() ? taunts->front()->attacker.lock() : nullptr;
    return taunter && taunter->camp != attacker.camp ? taunter : nullptr;
}

// The taunter goes before all others of its row.
Slots withTaunter(Slots order, const RoleModel& attacker, int frontRowAt, int backRowAt) {
    // The slot is then listed twice, which does not matter because the callers keep just the first
    // living one. For FRONT_FIRST, attacker slot 1 and a taunter in slot 4 the order becomes 1, 2,
    // 4, 3, 4, 5: slots 1 and 2 still go first.
    if (RolePtr taunter = taunterOf(attacker))
        order.insert(order.begin() + (taunter->pos <= FRONT_SLOTS ? frontRowAt : backRowAt), taunter->pos);
    return order;
}

}  // namespace

Roles alive(const Team& team) { return livingAt(team, {1, 2, 3, 4, 5}); }

Roles random(const Team& team, int count, const RoleModel& attacker, eng::Random& chance,
             std::string_view leaveOut) {
    Roles living = alive(team);
    std::erase_if(living, [&](const RolePtr& role) { return role->index == leaveOut; });
    if (std::ssize(living) <= count) return living;
    // Without a taunter this looks for null, which livingAt never returns, so it ends in a plain
    // draw.
    auto taunter = std::ranges::find(living, taunterOf(attacker));
    if (taunter == living.end()) return randomSample(living, count, chance);
    // Copied before the erase, which invalidates the iterator.
    Roles picked{*taunter};
    living.erase(taunter);
    std::ranges::copy(randomSample(living, std::max(0, count - 1), chance), std::back_inserter(picked));
    return picked;
}

Roles inFrontOf(const Team& team, int slot) {
    return firstOf(livingAt(team, orderOf(slot <= FRONT_SLOTS ? FRONT_FIRST : BACK_FIRST, slot)));
}

Roles byCharacter(const Team& team, std::string_view c_id) {
    Roles living = alive(team);
    std::erase_if(living, [&](const RolePtr& role) { return role->c_id != c_id; });
    return firstOf(living);
}

Roles frontRowFirst(const Team& team, const RoleModel& attacker) {
    return firstOf(livingAt(team, withTaunter(orderOf(FRONT_FIRST, attacker.pos), attacker, 0, 2)));
}

Roles backRowFirst(const Team& team, const RoleModel& attacker) {
    return firstOf(livingAt(team, withTaunter(orderOf(BACK_FIRST, attacker.pos), attacker, 3, 0)));
}

Roles frontRowAll(const Team& team) {
    Roles front = livingAt(team, ROWS[0]);
    return front.empty() ? livingAt(team, ROWS[1]) : front;
}

Roles backRowAll(const Team& team) {
    Roles back = livingAt(team, ROWS[1]);
    return back.empty() ? livingAt(team, ROWS[0]) : back;
}

Roles byAttribute(const Team& team, int count, std::string_view attribute, bool descending) {
    Roles living = alive(team);
    // Stable, and negated rather than reversed, so that equals keep their slot order in both
    // directions.
    std::ranges::stable_sort(living, {}, [&](const RolePtr& role) {
        return descending ? -role->attr(attribute) : role->attr(attribute);
    });
    if (std::ssize(living) > count) living.resize(static_cast<std::size_t>(std::max(0, count)));
    return living;
}

}  // namespace app::rules::PickTarget
