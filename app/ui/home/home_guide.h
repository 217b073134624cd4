#pragma once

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
    void next(int team);
    void show(int row, int saves, const Value& params);
    void say(int id);
    void pointAt(int kind, int row, int saves, bool shifted, bool opens);
    void pointAtAll(int row, Value params);

    Control& m_home;
};

}  // namespace app::ui::home
