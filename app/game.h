#pragma once

#include <functional>
#include <memory>
#include <string>

#include "app/frame/screen.h"
#include "app/game_context.h"
#include "engine/base/life.h"

namespace app {

class Preparation;

// The application: builds the game's services in their order, leads from the first frame to the town, and
// builds services anew when the account changes or new resources have arrived.
class Game {
  public:
    explicit Game(const std::vector<ScreenEntry>& screens);
    ~Game();

    void run();           // first steps of the start, once
    void reloadModule();  // after a hot update: every service anew
    void userChanged();   // what belongs to the account anew
    void backToLogin();   // whoever signs in there is met as a new player

    void checkUpdate();
    void checkDirectEnterGame();
    void clearCachedResource();
    void repair();    // as new: no downloaded resources, no saved account; the program ends
    void exitGame();  // the program's end, as its window asks for it
    std::function<void()> onExit;
    void restartGame();
    void loginToMainScene();
    void markUserLogin();
    void recoreActivate();  // tells the server of a new installation

    void onEnterBackground() {}
    void onEnterForeground() {}
    void shutDown();                          // ends every screen and service, before the engine goes
    void foregroundChanged(bool foreground);  // the window's notice

  private:
    const std::vector<ScreenEntry>& m_screens;
    void initialize();
    void createNativeHelper();
    void createEventMgr();
    template <class T, class... Args>
    void create(Service<T>& service, Args&&... args);
    void enterGame();

    std::unique_ptr<Preparation> m_preparation;
    eng::Life m_life;
};

}  // namespace app
