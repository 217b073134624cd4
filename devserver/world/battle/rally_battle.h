#pragma once

#include <array>
#include <map>
#include <vector>

#include "app/rules/battle/rally_queue.h"
#include "devserver/world/world.h"

namespace dev {

// The battle of a whole rally against those who hold its target. It is fought round by round; what the client
// shows of it, and in what order, follows the same rules: first the leaders duel, then the winner meets the
// other camp's members one at a time, at last up to three pairs fight side by side.
class RallyBattle {
  public:
    static constexpr double VIGOUR = 100;  // of a fighter who comes fresh

    // Fighters as a line-up tells them, the leader first; see makeFighter. Their records change with the
    // battle.
    RallyBattle(World& world, std::vector<Value> attackers, std::vector<Value> defenders);

    Value fightRound();  // fields of the message that tells of it: `round`, `battle_log`, `win`
    bool over() const { return m_win != app::rules::NO_RESULT; }
    bool attackersWon() const { return m_win == 0; }
    double secondsToShow() const { return m_seconds; }  // the last round

    Value lineUp() const;  // how things stand: `team_log`, `round`, `stage`, `section1wincamp`

    // A role record of a card's or a monster's attributes.
    static Value makeFighter(World& world, const Value& attributes, std::string_view owner, bool attacks);

  private:
    using Camp = std::vector<Value>;
    Camp& camp(int side) { return m_camps[side == 1 ? 0 : 1]; }
    double vigour(const Camp& camp) const;

    // What its talents know of a fighter.
    struct Mind {
        app::rules::RolePtr role;
        double shield = 0;
    };
    Mind& mindOf(const Value& fighter);  // as the fighter is now
    void beginTalents(Value fighter);

    double strengthAgainst(const app::rules::RoleModel& from, const app::rules::RoleModel& target) const;
    Value duel(Value& one, Value& other, bool toTheEnd);
    void strike(Value& from, Value& target, Value& entry);
    Value leadersRound();
    Value membersRound();
    Value pairsRound();
    Value nextStage(int stage, int winner);
    void leaveOrQueue(Camp& camp, const Value& fallen);

    World& m_world;
    std::array<Camp, 2> m_camps;          // the attackers, the defenders; as they queue
    std::map<std::string, Mind> m_minds;  // by the fighter's id
    std::array<double, 2> m_mostVigour;
    int m_round = 0, m_stage = 1, m_leading = 0, m_win = app::rules::NO_RESULT;
    double m_seconds = 0;
};

}  // namespace dev
