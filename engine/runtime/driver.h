#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/errors.h"
#include "engine/base/expected.h"
#include "engine/base/geometry.h"
#include "engine/draw/pixels.h"
#include "engine/runtime/runtime.h"
#include "engine/scene/keyboard.h"

namespace eng {

// Plays the program without a hand on the mouse, in this process and with a virtual clock. Points are screen
// points: origin upper left, y down, as in the pictures it saves.
class Driver {
  public:
    // Without a writable folder it gets an empty one of its own, so that no run sees what another kept.
    explicit Driver(RuntimeOptions options = {.graphics = Graphics::None});
    ~Driver();

    // Longer frames for those who play for days: fewer of them pass, and nobody looks.
    void setFrameLength(double seconds) { m_frameLength = seconds; }
    void step(int frames = 1);
    void wait(double seconds);
    // What else goes on beside the program: called after each frame.
    void afterFrame(std::function<void()> others) { m_afterFrame = std::move(others); }
    // Steps until the condition holds; false when the virtual time ran out first.
    bool until(const std::function<bool()>& condition, double seconds = 10);

    void press(Vec2 point);
    void move(Vec2 point);
    void release();
    void tap(Vec2 point);
    void drag(Vec2 from, Vec2 to, double seconds = 0.2);
    void type(std::string_view text);
    void key(EditKey key);
    void wheel(Vec2 point, float notches);  // away from the hand above 0

    // What the window shows; needs graphics.
    Pixels picture();
    Outcome savePicture(const std::string& file);  // PNG

    // Every error and warning since the start or the last call, as "where: message".
    std::vector<std::string> takeReports();

    Runtime& runtime() { return m_runtime; }

  private:
    struct OwnFolder;
    std::unique_ptr<OwnFolder> m_folder;
    Runtime m_runtime;
    std::vector<std::string> m_reports;
    double m_frameLength = 1.0 / 60;
    Vec2 m_point;
    std::function<void()> m_afterFrame;
};

}  // namespace eng
