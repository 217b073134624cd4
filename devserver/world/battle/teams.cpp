/*
 * Keeps a player's teams, checks the line-ups that a client asks for, and reports the teams to it.
 * A change of what a team does goes through sendTeam, which replaces the whole errand at once and
 * pushes the full list; recallTeam and callBackTeam end there, too. Team numbers and leader slots
 * count from 1, the lists behind them from 0.
 */
#include "devserver/world/battle/teams.h"

#include <algorithm>
#include <set>

#include "app/rules/building_kinds.h"
#include "app/rules/formation.h"
#include "devserver/world/players/characters.h"
#include "devserver/world/town/buildings.h"
#include "engine/codec/json.h"

namespace dev {

namespace {

struct Teams {
    std::array<Team, MOST_TEAMS> list;
};

// At least one team even where the building gives none, and no more than the list can hold.
int allowedTeams(World& world, const Player& player) {
    const double teams = givenBy(world, player, app::buildings::KIND_MAIN, app::rules::Measure::Teams);
    return std::clamp(static_cast<int>(teams), 1, MOST_TEAMS);
}

Value statusOf(const Team& team) {
    return Value::map({{"status", static_cast<int>(team.status)},
                       {"event_info", Value::map({{"event_id", team.target.text("ga_id")},
                                                  {"event_type", team.event},
                                                  {"map_id", team.block},
                                                  {"district_id", team.area}})}});
}

}  // namespace

// The pointer leads into the player's own list, so what is changed through it stays changed.
Team* teamOf(Player& player, std::int64_t number) {
    const bool valid = number >= 1 && number <= MOST_TEAMS;
    return valid ? &player.part<Teams>().list[number - 1] : nullptr;
}

Value teamCards(Player& player, std::int64_t number) {
    Value cards = Value::list();
    if (const Team* team = teamOf(player, number))
        for (const std::string& card : team->cards)
            if (!card.empty()) cards.push(cardOf(player, card));
    return cards;
}

Team* idleTeam(Player& player, std::int64_t number) {
    Team* team = teamOf(player, number);
    return team && team->status == TEAM_STATUS::IDLE && !team->cards.empty() ? team : nullptr;
}

Value slotsOf(const Team& team) {
    if (team.cards.empty()) return 0;
    Value slots = Value::list();
    // An empty slot is written as 0, which wishedTeam reads back as empty.
    for (const std::string& card : team.cards) slots.push(card.empty() ? Value(0) : Value(card));
    return slots;
}

std::optional<Team> wishedTeam(const Player& player, const Value& slots, std::int64_t leader) {
    Team team{.leader = static_cast<int>(leader)};
    for (const Value& slot : slots.items()) {
        const std::string card = slot.text() == "0" ? "" : slot.text();
        if (!card.empty() && !player.characters.has(card)) return {};
        team.cards.push_back(card);
    }
    const auto filled = [](const std::string& card) { return !card.empty(); };
    // Comes before the leader is checked, as a team of nobody needs none. The fresh Team also
    // drops the empty slots and the leader that was asked for.
    if (std::ranges::none_of(team.cards, filled)) return Team{};
    if (leader < 1 || leader > std::ssize(team.cards)) return {};
    const std::string& first = team.cards[leader - 1];
    if (first.empty()) return {};
    const int stars = player.characters[first].integer("star");
    // A formation of the leader alone tells how many slots its stars open. Empty slots of the wish
    // count here, too, not just the cards.
    const bool fits = std::ssize(team.cards) <= app::rules::Formation({first}, 1, stars).openSlots();
    return fits && !sharesCards({team}) ? std::optional(team) : std::nullopt;
}

bool sharesCards(const std::vector<Team>& teams) {
    std::set<std::string> seen;
    // The insertion fails for a card already seen, be it in an earlier team or in the same one.
    // Empty slots are no repeats.
    for (const Team& team : teams)
        for (const std::string& card : team.cards)
            if (!card.empty() && !seen.insert(card).second) return true;
    return false;
}

void sendTeam(World& world, Player& player, Team& team, int status, int event, const std::string& block,
              Value target, std::function<void()> calledBack) {
    // Comes first, so that the clocks of the old errand end before the new one is set up.
    team.errand.renew();
    team.status = status;
    team.calledBack = std::move(calledBack);
    team.target = std::move(target);
    team.event = event;
    team.block = block;
    team.area = player.status.integer("area");
    pushTeamList(world, player);
}

// The defaults of sendTeam also clear the block, the target and calledBack.
void recallTeam(World& world, Player& player, Team& team) {
    sendTeam(world, player, team, TEAM_STATUS::IDLE, 0);
}

void callBackTeam(World& world, Player& player, Team& team) {
    // Taken out of the team before it runs: it may itself send the team home, and sendTeam would
    // then overwrite a function that is still running. It can't run twice either. The status is
    // checked afterwards so that a team already at home isn't recalled again.
    if (const auto settle = std::exchange(team.calledBack, {})) settle();
    if (team.status != TEAM_STATUS::IDLE) recallTeam(world, player, team);
}

Value teamList(World& world, Player& player) {
    Value queue = Value::list(), states = Value::list(), leaders = Value::list();
    // All places of the list go out, also those beyond the player's limit, which maxnum tells.
    for (const Team& team : player.part<Teams>().list) {
        queue.push(slotsOf(team));
        states.push(statusOf(team));
        leaders.push(team.leader);
    }
    return Value::map({{"queue", queue},
                       {"queue_st", states},
                       {"queue_li", leaders},
                       {"maxnum", allowedTeams(world, player)}});
}

void pushTeamList(World& world, Player& player) {
    world.push(player, "Team__list__s2c",
               Value::map({{"team_list", eng::writeJson(teamList(world, player))}}));
}

}  // namespace dev
