#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/handler.h"
#include "engine/draw/window.h"

namespace eng {

// What the program calls its own; the engine knows none of it.
struct ProgramNames {
    std::string program = "program";          // its folder of user data and its keyring
    std::vector<std::string> shipped = {""};  // folders with resources below the root; the first comes first
    std::string resources;                    // a folder in them that addresses may leave out: "res/"
    Size design{1280, 720};                   // that layouts are drawn for; the view is always as high
    float narrowest = 0;  // width of the view; a window of another shape shows strips above and below
    std::map<std::string, std::string> fonts;  // files by name
    std::string font, boldFont;                // of these: for all text, and for what is marked as bold
    std::string commonPackage;                 // the UI package whose styles and colours all others know
    std::string icon;                          // the picture by which the desktop shows the window
};

struct RuntimeOptions {
    ProgramNames names;
    Graphics graphics = Graphics::Window;
    int width = 0, height = 0;  // of the window, in pixels; 0: the size that layouts are drawn for
    std::string title;
    // A virtual clock moves only with the frames asked for, and chance starts from the seed: every run is the
    // same.
    bool virtualClock = false;
    std::uint64_t seed = 1;
    bool usesThreads = false;     // with a virtual clock, too: pictures are unpacked while frames go on
    bool drawsEveryFrame = true;  // false: only when the driver is asked for a picture
    std::string root = ".";       // the folder that everything shipped lies in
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
    void onForeground(Handler<bool> notice);

  private:
    struct State;
    std::unique_ptr<State> m_state;
};

}  // namespace eng
