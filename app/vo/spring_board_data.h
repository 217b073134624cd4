#pragma once

#include "app/game_context.h"

namespace app {

// Announces companions that were just unlocked. Nothing creates it yet.
class SpingBoardData {
  public:
    void updateSpringBoard(const Value& board);
    const Value& getAccompanySpringBoard() const { return springBoard["accompany"_k]; }

  private:
    Value springBoard;
};

}  // namespace app
