#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "app/game_context.h"
#include "engine/base/life.h"

namespace app {

// The tutorial is on; see GameSwitches::GUIDE_SKIP.
bool getGuideOpen();

// Leads the player through the tutorial: which step is current, what it shows, and what is saved of it. A
// step's id is its team × 100 + its number. The table "guide_owner" says which screen a step belongs to; that
// screen decides what it points at, in a step check that runs when it enters and on the message "execGuide".
class GameGuideController {
  public:
    static constexpr int LAST_TEAM = 43;  // past its last step the screens take the tutorial as over

    void init();  // reads the teams

    int getGuideId() const;
    int getGuideTeam() const;                            // the highest that the player has reached
    void setGuideId(int team, int id);                   // locally
    std::optional<int> getTeamDefGuideid(int id) const;  // where an interrupted step resumes
    int getMaxIdByTeam(int team) const;                  // the last step; 0 for a team without steps
    // Its last step is reached, or there is no tutorial.
    bool passed(int team) const { return !getGuideOpen() || getGuideId() >= getMaxIdByTeam(team); }
    bool isOver() const { return passed(LAST_TEAM); }

    enum class TeamState { ForcedOff = 0, Open = 1, None = 2 };
    TeamState checkTeamOpen(int team) const;

    // The step driver; each saves the progress on the server first.
    //   show: the overlay shows the row `showId`, with `params` (target rectangle, callback, flags)
    //   set:  plays the row's story, if it has one, and goes on to the next team after a team's last step
    //   send: nothing more
    enum class Step { Show, Set, Send };
    void gameGuide(Step step, int team, int id, const Value& params = {}, int showId = 0);

    // Lets the screen that owns the current step show it, in the next frame. What the player has opened over
    // that screen closes first. Where the screen isn't open, the town leads there, as after a restart.
    void goOn();
    // Begins with the present step anew, as after a restart: what it waits for will not come.
    void repeat();

    // One-tap hints, each shown once. The screen's check comes back when the step is saved.
    std::optional<int> getTriggerGuide(int team) const;
    void setTriggerGuide(int team, int id, const Value& target = {}, std::function<void()> done = {});

  private:
    struct Team {
        int teamid = 0;
        bool force_off = false;
        std::vector<int> ids;
    };
    const Team* team(int number) const;
    void sendGuideData(int team, int id);
    void showGuide(Value params, int showId);
    void playStory(int row);
    void tellOwner();
    void beginAnew();

    std::vector<Team> teams;
    eng::Life m_life;
    bool m_goesOn = false;
};

}  // namespace app
