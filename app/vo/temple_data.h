#pragma once

#include <string>

#include "app/game_context.h"

namespace app {

// Temples of the world map by area. No screen fills it yet.
class TempleData {
  public:
    // Stores the temples of the `list` of an answer, with what the map shows of their owners. Without an
    // area, that of the answer.
    void setTempleList(const Value& data, const Value& area = {});
    const Value& getAreaInfo(const Value& area) const { return templeListInfo[area.text()]; }  // by temple id

  private:
    Value templeListInfo = Value::map();
};

}  // namespace app
