/*
 * Searches and sorts lists of player records by their fields, without changing the list it is
 * given.
 */
#include "app/ui/friend/players.h"

#include <algorithm>
#include <vector>

namespace app::ui::friend_ {

int positionOf(const Value& players, const Value& uid) {
    for (int i = 0; i < std::ssize(players.items()); ++i)
        if (eng::sameId(players[i]["uid"_k], uid)) return i;
    return -1;
}

Value largestFirst(const Value& players, Key field) {
    std::vector<Value> sorted(players.items().begin(), players.items().end());
    // The sort is stable, so equal values keep their order: times 5, 9, 5 give 9, then the first
    // 5, then the second.
    std::ranges::stable_sort(sorted, std::greater(),
                             [field](const Value& player) { return player.integer(field); });
    Value list = Value::list();
    for (const Value& player : sorted) list.push(player);
    return list;
}

Value listOr(const Value& list) { return list.isList() ? list : Value::list(); }

}  // namespace app::ui::friend_
