#pragma once

#include <vector>

#include "app/game_context.h"
#include "engine/base/life.h"

namespace app {

// The one clock of the player's buildings and of the research. It moves the buildings' records in the
// player's state on once a second and tells the open screens that have named a handler:
//
//     update_tick    every second, for every building of which nothing else is told
//     end_tick       its level has changed
//     end_res_tick   a production is done, end_get_tick: there is something to collect
//     UpdatePersonalTech   the research is over, without data: the server's record is still to come
//
// The data of a message is the live record: read it, never change it.
class BuildingTimers {
  public:
    BuildingTimers();

    void register_case(const Value& building);  // a record from the server
    void clearBuildingCanHelp(int kind);        // the alliance has helped: nothing is left to ask for
    void tick();                                // one second

  private:
    void catchUp();
    void tickRecord(Value record);
    static void tickResearch();
    bool upgradeEnds(Value& record);
    bool productionEnds(Value& record);
    bool becomesCollectable(Value& record);
    void end_show(const Value& id);
    void refreshed();

    std::vector<Value> m_ended;  // buildings whose new level waits for the server's record
    double m_counted;            // up to here on the monotonic clock all seconds have been ticked
    std::int64_t time_can_get;   // seconds after which an output may be collected
    eng::Life m_life;
};

}  // namespace app
