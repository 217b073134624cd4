#pragma once

#include <string>
#include <vector>

#include "app/game_context.h"
#include "app/rules/goods.h"

namespace eng {
class Component;
class List;
}  // namespace eng

// Where characters are summoned from. Each pool takes tickets of its own, or crystal in their place.
namespace app::ui::gacha {

struct Pool {
    std::string id;
    int index = 0;  // from 1, by which its pictures are named
    rules::Goods ticket;
    std::int64_t crystal = 0;  // the price of one draw

    std::int64_t tickets() const;  // that the player has
    std::string ticketName() const;
    std::string ticketIcon() const;  // "ui://Gacha/…"
};

std::vector<Pool> openPools();           // to this player
Pool poolOf(const std::string& poolId);  // any of them

enum class Draw { One = 1, AllTickets };
inline constexpr std::int64_t ALL_FROM = 10;  // tickets

// Asks before crystal or all tickets are spent, and then draws. `limit`: draws that are still allowed.
void confirmDraw(const Pool& pool, Draw draw, std::int64_t limit, std::function<void()> begin);

// Steps of the tutorial.
inline constexpr int GUIDED_DRAWING = 2005, GUIDED_RESULT = 2006, GUIDED_LEAVE = 2007;

// What the player has of these, in a list of currency rows.
void showHoldings(eng::List& list, std::vector<rules::Goods> goods);

}  // namespace app::ui::gacha
