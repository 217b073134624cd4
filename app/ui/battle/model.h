#pragma once

#include <string>

#include "app/services/data_base.h"

namespace app::ui::battle {

// What a battle is replayed from. It comes with an answer of the server or ready-made (`battleInfo`).
//
//     openView("battle", {{"apiName", "seal_battle"}, {"apiParams", {…}}, {"team_event", 14}});
//
// A battle of several records (the campaign's chapters) gets its own model and hands over one after the
// other.
class battleModel : public dataBase {
  public:
    const Value& battle_info() const { return m_battleInfo; }
    const Value& getBattleRoles() const { return m_battleInfo["team"_k]; }  // id → fighter
    const Value& getBattleLog() const { return m_battleInfo["log"_k]; }     // none: the client fights it out
    std::string getLeaderId() const;  // of the player's side, "" when nobody leads it
    int team_event() const { return params().integer("team_event"_k); }

    void setBattleInfo(const Value& battleInfo);
    static void keepSteps(const Value& steps);  // of a battle that was fought out here, for developers

  protected:
    void onCreate() override;
    void onEnter() override;

  private:
    Value m_battleInfo = Value::map();
};

}  // namespace app::ui::battle
