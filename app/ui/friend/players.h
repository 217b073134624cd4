#pragma once

#include "app/game_context.h"

// Lists of player records, as both screens of friends have them.
namespace app::ui::friend_ {

int positionOf(const Value& players, const Value& uid);  // the first with this id, or -1
Value largestFirst(const Value& players, Key field);
Value listOr(const Value& list);  // an empty one for what is none

}  // namespace app::ui::friend_
