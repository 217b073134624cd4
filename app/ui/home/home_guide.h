#pragma once

#include <functional>

#include "app/game_context.h"

namespace app::ui::home {

class Control;

// The home's part of the tutorial. Every run starts from the current step; nothing is kept.
class HomeGuide {
  public:
    explicit HomeGuide(Control& home) : m_home(home) {}

    void run();
    void buildingPresented();         // a new one, with its name
    void buildingFinished(int kind);  // its level has just come

  private:
    void runStep(int id);
    void tellHud(int id);
    void next(int step);
    void tour();
    void findBrush();
    void pointAt(int kind, int step, int saves, std::function<void()> tapped = {});
    void open(int kind, int step, int saves);  // a tap opens the building

    Control& m_home;
};

}  // namespace app::ui::home
