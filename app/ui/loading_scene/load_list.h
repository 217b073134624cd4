#pragma once

#include <functional>
#include <string_view>

#include "engine/base/life.h"

namespace app::ui::loading_scene {

// What the next scene needs, started one item a frame. Before the town ("loginToMain") that is the player's
// state, the pictures of the world map, and a large table; after a battle ("battleToMain") the red dots.
class LoadList {
  public:
    explicit LoadList(std::string_view tag);

    std::function<void(float share)> onProgress;  // 0 to 1 of all items are there
    std::function<void()> onStateRefused;         // the server did not give the player's state
    std::function<void()> onStateGivenUp;         // the player did not want another try

    void startNext();
    bool allStarted() const { return m_next == m_count; }
    bool complete() const { return m_loaded == m_count; }
    void requestState();

  private:
    static constexpr int PICTURES = 99;

    void loaded();
    void loadPicture(int number);

    const bool m_toTown;  // with the player's whole state
    const int m_count;
    int m_next = 0, m_loaded = 0;
    eng::Life m_life;
};

}  // namespace app::ui::loading_scene
