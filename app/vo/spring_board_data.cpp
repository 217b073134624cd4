/*
 * Keeps the latest record and opens the unlock screen with its companions, unless there are none
 * or no such screen is known.
 */
#include "app/vo/spring_board_data.h"

#include "app/frame/root_controller.h"

namespace app {

void SpingBoardData::updateSpringBoard(const Value& board) {
    springBoard = board;
    const Value& companions = getAccompanySpringBoard();
    if (companions.empty() || !rootController->hasScreen("accompany.unlock")) return;
    rootController->openView("accompany.unlock", Value::map({{"springBoardData", companions}}));
}

}  // namespace app
