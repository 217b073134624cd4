#pragma once

#include <memory>
#include <string>

namespace eng {

enum class Graphics {
    Window,     // on the desktop
    Offscreen,  // the same drawing without one, for pictures and tests
    None,       // no drawing at all: logic only
};

// The window and its drawing context. Texture and Canvas work between its making and its end.
class Window {
  public:
    Window(Graphics graphics, int width, int height, const std::string& title);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    int pixelWidth() const;
    int pixelHeight() const;
    void resize(int width, int height);
    void setIcon(const std::string& file);  // a picture; without one the desktop's own stays
    void present();

    // Whether there is anything to draw on, for Texture and Canvas.
    static bool drawing();

  private:
    struct State;
    std::unique_ptr<State> m_state;
};

}  // namespace eng
