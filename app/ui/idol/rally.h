#pragma once

#include <functional>

#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/utils/ui_const.h"
#include "app/vo/ga_data.h"
#include "engine/ui/ui.h"

// What the screens of rallies share: who attacks whom, the countdown, and joining.
namespace app::ui::idol {

// Opens the battle in place of the screen that asked.
void watchRally(controlBase& screen, const Rally& rally);

// A layout "ga_title": the leader on one side, the target on the other, the player's own on the left.
// `skipToMine` gets the block that a tap on the target leads to.
void showSides(eng::Component& title, const Rally& rally,
               std::function<void(const std::string& block)> skipToMine);
// Its bar: what is left until everybody has gathered, or that they fight.
void showCountdown(eng::Component& title, const Rally& rally, bool scouted = false);

// How many characters stand in the teams of a garrison, under the key `cards`.
int cardsIn(const Value& teams, Key cards);

// The picture of a target in a component "aim".
void showAim(eng::Component& aim, const GaData::AimShowInfo& target);

// A cell "card" for each of up to three fighters.
void showTeam(eng::Component& row, const Value& cards, bool busy = false);
// One who joined a rally or a garrison, with the team.
void showMember(eng::Component& row, const Rally::Member& member, bool leads);

// Lets the player pick a team for a rally and sends it there.
class Joining {
  public:
    explicit Joining(controlBase& screen) : m_screen(screen) {}
    void pick(const Rally& rally);
    void teamPicked(const Value& team);

  private:
    controlBase& m_screen;
    std::string m_rally;  // its id
};

}  // namespace app::ui::idol
