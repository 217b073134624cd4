#pragma once

#include "app/frame/view_base.h"
#include "app/ui/battle_ga_pvp/field.h"
#include "app/ui/battle_ga_pvp/leaders.h"
#include "app/ui/battle_ga_pvp/model.h"
#include "engine/ui/ui.h"

namespace app::ui::battle_ga_pvp {

class BattleMPVPView : public SceneOf<BattleMPVPModel> {
  public:
    Field& field() { return *m_field; }
    Leaders& leaders() { return *m_leaders; }

    void createRole(const RolePtr& role);  // its figure, with its owner's name
    struct Camp {
        const Team* team;
        float end;       // where its queue does
        bool connected;  // its members give their strength to the leader
    };
    // Both camps stand in their places; `then` is called when the stage may begin.
    void showCamps(const Camp& attackers, const Camp& defenders, int stage, std::function<void()> then);

    void setStage(int stage);
    void changeYuanQiVal(const Value& attackers, const Value& defenders);  // none leaves it as it is
    double getLeaderMaxFatigue(int camp) const;
    void showYuanqiChange(double value, int camp);

    struct Score {
        std::string name;
        int camp = 0;
        int defeated = 0;
    };
    void showScoreRank(std::vector<Score> scores);

  private:
    struct Yuanqi;  // the plate of a camp: its leader, and how much vigour is left
    void onCreate() override;
    void setCampInfo();
    void setMineFightTeam() const;
    void createRank();
    void filterRank(int filter);
    void introduce(const Team& attackers, const Team& defenders, std::function<void()> then);
    Yuanqi& yuanqi(int camp) const;

    std::unique_ptr<Field> m_field;
    std::unique_ptr<Leaders> m_leaders;
    std::shared_ptr<Yuanqi> m_attackers, m_defenders;
    eng::Ref<eng::List> m_rank;
    std::vector<Score> m_scores, m_shown;
};

}  // namespace app::ui::battle_ga_pvp
