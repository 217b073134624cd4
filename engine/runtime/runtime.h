#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/draw/window.h"

namespace eng {

struct RuntimeOptions {
    Graphics graphics = Graphics::Window;
    int width = 1334, height = 750;  // pixels
    std::string title;
    bool virtualClock = false;  // time passes only as frames are asked for, and chance repeats
    std::uint64_t seed = 1;     // of chance, with a virtual clock
    std::string root = ".";     // holds res/
    std::string writable;       // what the program keeps; empty: the user's data folder
};

// Builds the engine's services in order, puts them into context() and takes them away again. One at a time.
class Runtime {
  public:
    explicit Runtime(const RuntimeOptions& options);
    ~Runtime();
    Runtime(const Runtime&) = delete;
    Runtime& operator=(const Runtime&) = delete;

    // One frame: input and touches, answers of the services, timers, actions, updates, drawing, and the end
    // of nodes disposed of. With a virtual clock it lasts exactly the given seconds.
    void frame(double seconds = 1.0 / 60);
    void run();  // 60 frames a second until quit() or the window is closed
    void quit();

    // The window lost the focus or was hidden (false), or has it back (true).
    void onForeground(std::function<void(bool)> notice);

    Window& window();

  private:
    struct State;
    std::unique_ptr<State> m_state;
};

}  // namespace eng
