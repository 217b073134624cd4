#pragma once

#include <string>
#include <string_view>

#include "tools/drive/client_driver.h"
#include "tools/play/diary.h"

namespace play {

struct Options {
    int days = 3;
    std::uint64_t seed = 1;
    std::string journal;  // see dev::ServerOptions
    int from = 1;         // the day to begin with; a later one goes on where the journal ends
    bool tells = false;   // what is pressed
};

// Somebody who presses what a player would press. It reads what the client knows, as a player reads the
// screen, and changes nothing but by touches.
class Player {
  public:
    explicit Player(const Options& options);

    // --- coming and going
    void begin();              // a new account, and the opening's questions
    void leave(double hours);  // closes the client; the world goes on
    void come();               // starts it again

    // --- hands. Paths are those of ClientDriver.
    bool sees(std::string_view path) const { return client.has(path); }
    // False when it isn't there. Then `seconds` pass.
    bool press(std::string_view path, double seconds = 0.4);
    void tap(eng::Vec2 point, double seconds = 0.4);
    void idle(double seconds);              // looks on
    int rows(std::string_view list) const;  // of a list; 0 without it
    void scrollTo(std::string_view list, int row);
    int number(std::string_view text) const;  // the first one in a text; -1 without it
    bool waitFor(std::string_view screen, double seconds = 3) { return client.untilOpen(screen, seconds); }

    // Takes what was won, leaves stories and hints, and says no to questions.
    void calm();
    // Says yes to the question that shows; false without one.
    bool agree();
    void town();  // back to the town, with nothing over it
    void back(std::string_view screen);

    // Opens the menu of a building, wherever it stands, and presses one of its buttons. False when it can't
    // be had.
    bool building(int kind, std::string_view button);
    bool touchBuilding(int kind, eng::Vec2 part = {0.5f, 0.5f});

    void note(const std::string& finding);
    bool tells() const { return m_tells; }
    int firstDay() const { return m_firstDay; }
    dev::Player& onServer();  // for the diary and for numbers that the screen shows as pictures
    dev::World& world() { return client.server().world(); }

    drive::ClientDriver client;
    Diary diary;

  private:
    void signIn();
    void readHints();
    bool pressNode(const eng::Ref<eng::Node>& node, eng::Vec2 part);
    bool answer(std::string_view screen);

    bool m_tells;
    int m_firstDay;
    std::int64_t m_id = 0;
};

}  // namespace play
