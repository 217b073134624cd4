#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "app/game_context.h"

namespace app {

// The tutorial is on wherever the game has all the screens that it leads through: nobody may wait for a step
// that no screen shows. See GameSwitches::guide_partly.
bool getGuideOpen();

// Leads the player through the tutorial: which step is current, what it shows, and what is saved of it. A
// step's id is its team × 100 + its number. The screens decide what their steps point at; each has a step
// check that runs when it enters and on the message "execGuide".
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

    std::vector<Team> teams;
};

}  // namespace app
