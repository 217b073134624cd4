/*
 * Gives each member a pair of numbers, the value ranked by and a tie-breaker, and sorts by both,
 * the larger first. Only the value goes on into Ranked; the tie-breaker ends here.
 */
#include "app/ui/rank/ranking.h"

#include <algorithm>
#include <functional>
#include <utility>

namespace app::ui::rank {

using eng::Value;
using eng::operator""_k;

namespace {

double killsOf(const Value& member) {
    double all = 0;
    for (const auto& [stratum, count] : member["kill"_k].entries()) all += count.num();
    return all;
}

// The value, and what decides between equal ones: the larger first in both.
std::pair<double, double> standing(const Value& member, Ranking by) {
    // Negated because the larger comes first: of ids 7 and 12, -7 beats -12, so the lower id
    // leads.
    const double byId = -member["user"_k].num("uid"_k);
    switch (by) {
        case Ranking::Combat:
            return {member["user"_k].num("all_fight"_k), byId};
        case Ranking::Kills:
            return {killsOf(member), byId};
        case Ranking::Donations:
            return {member.num("donate"_k), member.num("donate_update_time"_k)};
        case Ranking::Building:
            return {member.num("build_time"_k), member.num("build_update_time"_k)};
        case Ranking::Help:
            return {member.num("help_count"_k), member.num("help_update_time"_k)};
    }
    return {};
}

}  // namespace

std::vector<Ranked> rankMembers(const Value& members, Ranking by) {
    std::vector<std::pair<std::pair<double, double>, Value>> order;
    for (const Value& member : members.items()) order.emplace_back(standing(member, by), member["user"_k]);
    // Compares the pairs alone, never the users; members equal in both numbers keep the order of
    // the answer.
    std::ranges::stable_sort(order, std::greater{}, [](const auto& entry) { return entry.first; });
    std::vector<Ranked> ranked;
    for (const auto& [place, user] : order) ranked.push_back({user, place.first});
    return ranked;
}

}  // namespace app::ui::rank
