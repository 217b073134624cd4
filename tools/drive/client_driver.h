#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/game_context.h"
#include "devserver/server.h"
#include "engine/runtime/driver.h"
#include "engine/ui/widget.h"

namespace drive {

using eng::Value;
using eng::operator""_k;

// The whole client and its stand-in server in this process, headless and with a virtual clock, played by
// code.
//
// Widgets are named by their screen and the names on the way down, as many as it takes to be clear:
// "login/btnEnterGame", "mail/list/#2/btnRead" (#2: the list's third row). "popup/…" is the bubble that was
// opened last. A name that is not there is a Fault that tells what is.
class ClientDriver {
  public:
    struct Options {
        eng::Graphics graphics = eng::Graphics::None;
        int width = 1334, height = 750;
        std::string writable;  // what the client keeps; empty: a new folder, gone with the driver
        std::string update;    // see dev::ServerOptions
        std::string journal;   // the same
        std::uint64_t seed = 1;
        bool draws = true;         // each frame, though nobody looks
        bool usesThreads = false;  // see eng::RuntimeOptions
    };
    ClientDriver() : ClientDriver(Options{}) {}
    explicit ClientDriver(const Options& options);
    ~ClientDriver();

    // --- time
    void step(int frames = 1) { m_engine->step(frames); }
    void wait(double seconds) { m_engine->wait(seconds); }
    bool until(const std::function<bool()>& condition, double seconds = 10) {
        return m_engine->until(condition, seconds);
    }
    bool untilOpen(std::string_view screen, double seconds = 10);
    bool untilClosed(std::string_view screen, double seconds = 10);
    bool untilShows(std::string_view path, double seconds = 10);  // a widget

    // --- the player
    // Signs in without the screens of the start, and fills the player's state. An unknown account is
    // registered.
    void signIn(const std::string& account = "early", const std::string& password = "early");
    // The screen that a name such as "card@late" means, after signing in as that seeded player, or as
    // "early".
    std::string signInFor(std::string_view screen);

    // Into the town, without the greeting of players who have no alliance.
    void enterTown();

    // --- screens
    void open(std::string_view screen, Value params = {});
    bool isOpen(std::string_view screen) const;
    std::vector<std::string> openScreens() const;  // the scene, then its pop-ups by age

    // --- widgets
    eng::Ref<eng::Widget> widget(std::string_view path) const;
    eng::Ref<eng::Node> node(std::string_view path) const;  // also one that is no widget
    bool has(std::string_view path) const;                  // it is there and shows
    void tap(std::string_view path);                  // where it shows; whatever lies over it takes the touch
    eng::Vec2 middleOf(std::string_view path) const;  // on the screen, for other touches of engine()
    std::string text(std::string_view path) const;
    void type(std::string_view path, std::string_view text);  // into a text input
    // Does what the tutorial shows: listens, presses what it points at, or drags it where it says. What can't
    // be seen isn't pressed.
    void follow();
    std::optional<eng::Vec2> pointedAt() const;  // by the tutorial, on the screen

    bool savePicture(const std::string& file);

    eng::Driver& engine() { return *m_engine; }
    dev::Server& server() { return *m_server; }
    // Errors and warnings since the last call; a good run has none.
    std::vector<std::string> takeReports() { return m_engine->takeReports(); }

  private:
    Value request(std::string_view api, Value params);
    eng::Ref<eng::Node> find(std::string_view path) const;
    void exchange();

    std::unique_ptr<eng::Driver> m_engine;
    std::unique_ptr<dev::Server> m_server;
};

}  // namespace drive
