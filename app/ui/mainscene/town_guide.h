#pragma once

#include <functional>

namespace app {
class controlBase;
}

namespace app::ui::mainscene {

class Control;

// Acts at once when the HUD is open, otherwise after the moment in which it opens.
void withHud(controlBase& screen, std::function<void()> act);

// The HUD has the next steps of the tutorial. `talkEnds`: its panels were held by a dialogue.
void handGuideToHud(controlBase& screen, bool talkEnds);

// The town's part of the tutorial: by the step that the player has reached it hands over to another screen,
// shows a dialogue, points at a building or moves the panorama. Every run starts from the current step;
// nothing is kept.
class TownGuide {
  public:
    explicit TownGuide(Control& town) : m_town(town) {}

    void run(bool resumes);  // `resumes`: the player comes back, and a team left half done starts again
    void runTrigger();       // the town's one-tap hint

  private:
    void runTeam(int team, bool resumes, int resume);
    void runStep(int team, int id);
    void pointAt(int team, int saveId, int id, int kind);
    void pan(int team, int id, float percent);
    void tour();
    void jumpRight();

    Control& m_town;
};

}  // namespace app::ui::mainscene
