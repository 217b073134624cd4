#pragma once

#include <string>
#include <vector>

#include "app/rules/formation.h"
#include "app/rules/team_status.h"
#include "app/services/data_base.h"
#include "app/ui/card_sort.h"
#include "app/vo/formation_params.h"
#include "app/vo/team.h"

namespace app::ui::formation_mul {

// The player's teams as the server has them, and as they stand on this screen. The campaign has teams of its
// own; everything else is done by the standing ones, which QueueData keeps.
class Model : public dataBase {
  public:
    const FormationParams& request() const { return m_request; }
    bool isKeepQueue() const;
    bool isGa() const;  // a target that players gather for
    bool conquers() const { return isGa() && m_request.getTeamEvent() != ui_const::TEAM_EVENT::SEAL_2; }

    // --- teams, numbered from 1
    int count() const { return static_cast<int>(m_formations.size()); }  // that the player may have
    const Team& team(int index) const { return m_teams.teams[index - 1]; }
    bool isIdle(int index) const;
    const rules::Formation& formation(int index) const { return m_formations[index - 1]; }
    rules::Formation& formation(int index) { return m_formations[index - 1]; }
    int teamOf(const std::string& card) const;  // 0: in none
    int formed() const;                         // how many teams have anybody
    int shown() const { return m_shown; }       // the team that the player sees; 0: none
    void show(int index) { m_shown = index; }

    int getDefaultSelQueueIndex() const;  // the first idle one; 0: none
    void setTeams(const Value& answer);   // in place of all; the form of "team_list"
    // News from the server: a team that the player has changed here stays so, unless it is gone.
    void takeTeams(const Value& answer) { takeTeams(read(answer)); }
    void takeTeams(TeamInfo teams);

    // As they are sent: what differs from the server's standing teams, and the whole list for the campaign.
    Value changes() const;
    Value queues() const;
    Value leaders() const;

    // --- characters
    const std::vector<CardEntry>& cards() const { return m_cards; }
    const CardEntry* card(const std::string& id) const;  // null for one that only the server knows
    void sortCards();
    std::vector<const CardEntry*> members(int index) const;
    void takeBonuses(const Value& bonuses) { m_bonuses = bonuses; }  // the player's
    Value buffEffects(int index) const;                              // with which a team goes out
    double combat(int index) const;
    int getFatigueCost(int index) const;  // in stamina; -1: the errand costs none

  private:
    void onCreate() override;
    void onEnter() override;
    TeamInfo read(const Value& answer) const;
    void readCards();
    void readSealCost();
    template <class Read>
    Value ofAll(Read read) const;
    rules::Formation formationOf(const Team& team) const;

    FormationParams m_request;
    TeamInfo m_teams;
    std::vector<rules::Formation> m_formations;
    std::vector<CardEntry> m_cards;
    Value m_bonuses;
    int m_shown = 0;
    int m_sealCost = -1;
};

}  // namespace app::ui::formation_mul
