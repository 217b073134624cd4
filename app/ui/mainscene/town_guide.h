#pragma once

namespace app::ui::mainscene {

class Control;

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
    void pointAt(int step, int saves, int kind);
    void pan(int id, float percent);
    void tour();
    void jumpRight();

    Control& m_town;
};

}  // namespace app::ui::mainscene
