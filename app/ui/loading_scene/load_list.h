#pragma once

#include <functional>

#include "engine/base/life.h"

namespace app::ui::loading_scene {

// What the game needs before the town opens, started one item a frame: the player's state, the pictures of
// the world map, and a large table.
class LoadList {
  public:
    std::function<void(float share)> onProgress;  // 0 to 1 of all items are there
    std::function<void()> onStateRefused;         // the server did not give the player's state

    void startNext();
    bool allStarted() const { return m_next == COUNT; }
    bool complete() const { return m_loaded == COUNT; }
    void requestState();

  private:
    static constexpr int PICTURES = 99;
    static constexpr int COUNT = PICTURES + 2;

    void loaded();
    void loadPicture(int number);

    int m_next = 0, m_loaded = 0;
    eng::Life m_life;
};

}  // namespace app::ui::loading_scene
