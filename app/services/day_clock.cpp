/*
 * Compares the server's day with the last one seen, once a second, and reports a new day when the
 * server has answered. While no player is known the day is 0, and the first known day passes
 * silently.
 */
#include "app/services/day_clock.h"

#include "app/rules/game_day.h"
#include "app/services/network_wrap.h"
#include "app/utils/event_mgr.h"
#include "app/vo/game_data.h"
#include "engine/base/context.h"
#include "engine/base/scheduler.h"

namespace app {

DayClock::DayClock() {
    eng::context().scheduler->every(
        1, [this](double) { tick(); }, m_life.alive());
}

void DayClock::tick() {
    const bool known = !game_data->getUserStatusData().empty();
    const std::int64_t today = known ? rules::dayOf(game_data->getServerTime()) : 0;
    // From day 100 to 101 the new day is stored at once, so the next tick does not ask again while
    // the request is under way; a failure puts 100 back.
    const std::int64_t former = std::exchange(m_day, today);
    if (former == 0 || today <= former) return;
    auto request = std::make_shared<NetParams>(
        "check_main_town_badge", Value(), [](const Value&) { event_mgr->dispatchEvent(UI_EVENT::NEW_DAY); });
    request->failed = [this, former] { m_day = former; };  // asks again, until there is a network
    request->setNoLoading();
    sendRequest(m_life.alive(), request);
}

}  // namespace app
