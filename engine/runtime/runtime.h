#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/draw/window.h"

namespace eng {

struct RuntimeOptions {
    Graphics graphics = Graphics::Window;
    int width = 1334, height = 750;  // of the window, in pixels
    std::string title;
    // A virtual clock moves only with the frames asked for, and chance starts from the seed: every run is the
    // same.
    bool virtualClock = false;
    std::uint64_t seed = 1;
    bool drawsEveryFrame = true;  // false: only when the driver is asked for a picture
    std::string root = ".";       // the folder that holds res/ and build/art/
    std::string writable;         // where the program keeps its files; empty: the user's data folder
};

// Builds the engine's services in order, puts them into context() and takes them away again. One at a time.
class Runtime {
  public:
    explicit Runtime(const RuntimeOptions& options);
    ~Runtime();
    Runtime(const Runtime&) = delete;
    Runtime& operator=(const Runtime&) = delete;

    // One frame: input, answers of the services, timers, actions, updates, drawing, and the end of all nodes
    // that were disposed of. A virtual clock moves by the given seconds.
    void frame(double seconds = 1.0 / 60);
    void run();  // 60 frames a second until quit() or until the window is closed
    void quit();

    void resize(int width, int height);  // of the window, in pixels
    // The window was left or hidden (false) or is in use again (true).
    void onForeground(std::function<void(bool)> notice);

  private:
    struct State;
    std::unique_ptr<State> m_state;
};

}  // namespace eng
