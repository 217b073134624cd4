#pragma once

#include "app/game_context.h"
#include "engine/base/life.h"

namespace app {

// The one clock of the player's buildings. It keeps a copy of every building record that it is given, moves
// each on once a second, writes it back into the player's state and tells the open screens:
//
//     update_tick    every second, for every building of which nothing else is told
//     end_tick       its level has changed
//     end_res_tick   a production is done, end_get_tick: there is something to collect (only to "field")
//
// The data of a message is the live record: read it, never change it. A screen that changes a building's
// record in the player's state gives it to register_case, too, or the next second undoes the change.
class BuildingTimers {
  public:
    BuildingTimers();

    void register_case(const Value& building);  // a record from the server
    void takeList(const Value& answer);         // all records of an answer to "build_list"
    // The alliance has helped, or was asked: nothing is left to ask for.
    void setHelpedByBid(const Value& buildingId);
    void clearBuildingCanHelp(int kind);
    void tick();                                 // one second
    void clear() { cases_list = Value::map(); }  // another player's buildings come

  private:
    void catchUp();
    void tickRecord(Value record);
    bool upgradeEnds(Value& record);
    bool productionEnds(Value& record);
    bool becomesCollectable(Value& record);
    void end_show(const Value& id);
    void refreshed(const Value& answer, const Value& id);

    Value cases_list = Value::map();  // live records by id
    double m_counted;                 // up to here on the monotonic clock all seconds have been ticked
    std::int64_t time_can_get;        // seconds after which an output may be collected
    eng::Life m_life;
};

}  // namespace app
