#pragma once

#include <functional>

union SDL_Event;

namespace eng {

class Director;

// Turns what happens to the window into touches, typing and notices.
class Input {
  public:
    struct Notices {
        std::function<void()> resized, closed;
        std::function<void(bool)> foreground;
    };
    explicit Input(Notices notices) : m_notices(std::move(notices)) {}

    void step(Director& director);

  private:
    void take(Director& director, const SDL_Event& event);
    void takeKey(Director& director, const SDL_Event& event);
    void followFocus(Director& director);

    Notices m_notices;
    bool m_typing = false;
};

}  // namespace eng
