#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/game_context.h"
#include "engine/base/life.h"

namespace app {

// The older way to load the player's state, in two requests one after the other. The loading scene has taken
// its place.
class GameDataDownload {
  public:
    void start(std::function<void(bool complete)> endCallFunc);

    // What a phone's login SDK wants to know of the player.
    static Value sendInfotoPlatform();

  private:
    void downloadDataByKey(std::size_t index);
    void answered(std::size_t index, const std::string& body);

    std::function<void(bool)> m_end;
    bool m_complete = true;
    eng::Life m_life;
};

}  // namespace app
