/*
 * Plays a Runtime from code: each action hands a touch, a key or text straight to the director and
 * then steps at least one frame, so that the program can react before the call returns. Virtual
 * time moves on by m_frameLength for each frame in step(). press() and move() keep their point,
 * and release() lifts the touch there. The error and warning hooks gather reports until
 * takeReports() empties them.
 */
#include "engine/runtime/driver.h"

#include <cmath>
#include <cstdlib>
#include <filesystem>

#include "engine/base/context.h"
#include "engine/draw/window_frame.h"
#include "engine/scene/director.h"

namespace eng {

namespace {

Director& director() { return *context().director; }

}  // namespace

struct Driver::OwnFolder {
    std::string path;
    explicit OwnFolder(const std::string& program)
        : path((std::filesystem::temp_directory_path() / (program + "-XXXXXX")).string()) {
        // mkdtemp() writes the name it chose over the X's in path itself, so path names the real
        // folder afterwards.
        if (!mkdtemp(path.data())) throw Fault("no folder for the run: " + path);
    }
    ~OwnFolder() { std::filesystem::remove_all(path); }
};

Driver::Driver(RuntimeOptions options)
    : m_folder(options.writable.empty() ? std::make_unique<OwnFolder>(options.names.program) : nullptr),
      m_runtime([&] {
          // m_folder is declared before m_runtime: it exists when this runs, and its folder is
          // removed only after the runtime has ended.
          options.virtualClock = true;
          if (m_folder) options.writable = m_folder->path;
          return options;
      }()) {
    setErrorHook([this](const ErrorReport& report) {
        m_reports.push_back(report.where + ": " + report.message + report.trace);
    });
    setWarningHook([this](const std::string& message) { m_reports.push_back("warning: " + message); });
}

Driver::~Driver() {
    // The hooks write to m_reports, which is destroyed before m_runtime; a report from the
    // runtime's own end would otherwise reach a dead vector.
    setErrorHook({});
    setWarningHook({});
}

void Driver::step(int frames) {
    while (frames-- > 0) {
        m_runtime.frame(m_frameLength);
        if (m_afterFrame) m_afterFrame();
    }
}

void Driver::wait(double seconds) { step(static_cast<int>(std::ceil(seconds / m_frameLength - 1e-6))); }

bool Driver::until(const std::function<bool()>& condition, double seconds) {
    for (double passed = 0; passed < seconds; passed += m_frameLength) {
        if (condition()) return true;
        step();
    }
    return condition();
}

void Driver::press(Vec2 point) {
    m_point = point;
    director().touches().begin(0, director().screenToWorld(point), director().scene());
    step();
}

void Driver::move(Vec2 point) {
    m_point = point;
    director().touches().move(0, director().screenToWorld(point));
    step();
}

void Driver::release() {
    director().touches().end(0, director().screenToWorld(m_point));
    step();
}

void Driver::tap(Vec2 point) {
    press(point);
    release();
}

void Driver::drag(Vec2 from, Vec2 to, double seconds) {
    press(from);
    // At 60 frames a second 0.21 s gives 12 moves, the last exactly on the end point; press and
    // release add a frame each.
    int frames = std::max(1, static_cast<int>(seconds / m_frameLength));
    for (int i = 1; i <= frames; ++i)
        move(from + (to - from) * (static_cast<float>(i) / static_cast<float>(frames)));
    release();
}

void Driver::type(std::string_view text) {
    if (auto target = director().keyboard().target()) target->typed(text);
    step();
}

void Driver::key(EditKey key) {
    director().press(key);
    step();
}

void Driver::wheel(Vec2 point, float notches) {
    director().wheel(director().screenToWorld(point), {0, notches});
    step();
}

Pixels Driver::picture() {
    WindowFrame::redraw();  // what was shown last is no longer ours to read
    director().draw();
    return director().canvas().read();
}

Outcome Driver::savePicture(const std::string& file) { return writePng(picture(), file); }

std::vector<std::string> Driver::takeReports() { return std::exchange(m_reports, {}); }

}  // namespace eng
