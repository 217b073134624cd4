#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "app/vo/team.h"
#include "engine/ui/ui.h"

namespace app::ui::widget {

// The player's teams and the scouts that are out, each with what it does.
class TeamPanel {
  public:
    // `opened`: the button of the whole list. `tapped` gets a row, counted from 1, the teams first.
    TeamPanel(const eng::Ref<eng::Component>& panel, std::function<void()> opened,
              std::function<void(int row)> tapped);

    // Without teams yet the whole panel is hidden.
    void refresh(const std::shared_ptr<const TeamInfo>& teams, std::vector<int> scoutStates);
    bool hasTeams() const { return !m_teams.empty(); }

  private:
    void showRow(int index, eng::Component& row) const;
    void showTeam(const Team& team, eng::Component& row) const;
    void showScout(int index, eng::Component& row) const;

    eng::Ref<eng::Component> m_panel;
    eng::Ref<eng::List> m_list;
    eng::Ref<eng::Widget> m_ground;
    eng::Ref<eng::Text> m_number;
    std::vector<Team> m_teams;
    std::vector<int> m_scouts;  // their states, 1 exploring, 2 scouting
};

}  // namespace app::ui::widget
