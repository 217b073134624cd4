/*
 * Counts the clocks of the buildings once a second, directly in the records that game_data holds,
 * and announces what ends. Each beat first makes up for lost seconds in catchUp() and then counts
 * one in tick(), in that order, so that overdue clocks end in the same beat. register_case()
 * stores what the server sends and sets the flags that let an end be announced once. A finished
 * upgrade raises the level here, and the screens hear of it after a build_list request has
 * succeeded or failed.
 */
#include "app/services/upgrade_mng.h"

#include <algorithm>
#include <cmath>

#include "app/config_utils/config_tables.h"
#include "app/frame/root_controller.h"
#include "app/rules/common_rows.h"
#include "app/services/network_wrap.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/tech_data.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"

namespace app {

namespace {

// Seconds that went by without a tick, in the background say. What would have ended meanwhile ends with the
// next tick.
void skip(Value& record, std::int64_t seconds) {
    // At least 1 is left, because only the step from 1 to 0 in tick() ends a clock. With 40
    // seconds left and 100 missed, it becomes 1 and ends with the coming tick. A clock at 0 isn't
    // running and stays so.
    for (Key left : {"lefttime"_k, "res_left_time"_k})
        if (std::int64_t now = record.integer(left); now > 0)
            record.set(left, std::max<std::int64_t>(1, now - seconds));
    if (std::int64_t passed = record.integer("res_pass_time"_k); passed > 0)
        record.set("res_pass_time"_k, passed + seconds);
}

}  // namespace

BuildingTimers::BuildingTimers()
    : m_counted(eng::context().clock->monotonic()),
      time_can_get(
          getTableConfig("role_common")[rules::ROLE_COMMON::HARVEST_FROM]["common"_k][0].integerOr(30)) {
    eng::context().scheduler->every(
        1,
        [this](double) {
            catchUp();
            tick();
        },
        m_life.alive());
}

// m_counted is the time up to which seconds have been counted. If it is 101 and now is 111.5,
// floor(10.5) - 1 gives 9 missed seconds; it moves on to 111 and tick() counts the tenth. The
// remaining half second stays in the difference, so nothing drifts. A beat that comes early gives
// -1 and skips nothing.
void BuildingTimers::catchUp() {
    const double now = eng::context().clock->monotonic();
    const auto missed = static_cast<std::int64_t>(std::floor(now - m_counted)) - 1;
    m_counted += 1;
    if (missed <= 0) return;
    m_counted += static_cast<double>(missed);
    for (const auto& [id, record] : game_data->getBuildingData().entries()) {
        // The copy shares its content with the stored record, so skip() changes the one in
        // game_data.
        Value live = record;
        skip(live, missed);
    }
}

void BuildingTimers::register_case(const Value& building) {
    const Value former = game_data->getBuildingDataBybId(building["id"_k]);
    game_data->setBuildingSimpData(building);
    // Read again after storing, so that the flags go to the stored record and not to the argument.
    Value record = game_data->getBuildingDataBybId(building["id"_k]);
    if (record.integer("res_left_time"_k) > 0) record.set("res_status"_k, 1);
    // Armed only below the threshold: a harvest that is already waiting when the record arrives
    // isn't announced by a later tick.
    if (record.has("res_pass_time"_k) && record.integer("res_pass_time"_k) < time_can_get)
        record.set("res_pass_status"_k, 1);
    // A building seen for the first time announces nothing. Nor does one whose level has already
    // risen here: after 4 became 5 in upgradeEnds(), a record with level 5 is no change, and
    // refreshed() does the announcing.
    if (!former.isNone() && former.num("level"_k) != building.num("level"_k))
        rootController->announce("end_tick"_k, record);
}

void BuildingTimers::clearBuildingCanHelp(int kind) {
    game_data->updateBuildingData(kind, Value::map({{"can_help", Value::list()}}));
}

void BuildingTimers::tick() {
    std::vector<Value> records;  // a listener may register others
    for (const auto& [id, record] : game_data->getBuildingData().entries()) records.push_back(record);
    for (const Value& record : records) tickRecord(record);
    tickResearch();
}

// Compares a fixed end with the server's time instead of counting down, so catchUp() has nothing
// to do for research.
void BuildingTimers::tickResearch() {
    TechData& technologies = *game_data->player->techData;
    if (!technologies.hasUpgradingTech() ||
        technologies.getUpgradingTechInfo().endtime > game_data->getServerTime())
        return;
    technologies.upgradingTechCDComplete();
    rootController->announce("UpdatePersonalTech"_k);
}

void BuildingTimers::tickRecord(Value record) {
    // All three are called before the test, since a chain of || would stop the remaining clocks
    // for that second whenever one ends. The plain update goes out only if none has ended.
    const bool upgraded = upgradeEnds(record);
    const bool produced = productionEnds(record);
    const bool collectable = becomesCollectable(record);
    if (upgraded || produced || collectable) return;
    rootController->announceState("update_tick"_k, record, record["id"_k]);
}

bool BuildingTimers::upgradeEnds(Value& record) {
    const std::int64_t left = record.integer("lefttime"_k);
    if (left <= 0) return false;
    record.set("lefttime"_k, left - 1);
    // With a status other than 1 the clock still runs down, but the level stays.
    if (left > 1 || record.num("status"_k) != 1) return false;
    record.set("status"_k, 0);
    record.set("can_help"_k, Value::list());
    record.set("level"_k, record.integer("level"_k) + 1);
    end_show(record["id"_k]);
    return true;
}

bool BuildingTimers::productionEnds(Value& record) {
    const std::int64_t left = record.integer("res_left_time"_k);
    if (left <= 0) return false;
    record.set("res_left_time"_k, left - 1);
    if (left > 1 || record.num("res_status"_k) != 1) return false;
    // Clearing the flag keeps the end from being announced again until register_case() sets it for
    // a new production.
    record.set("res_status"_k, 0);
    rootController->announce("end_res_tick"_k, record);
    return true;
}

bool BuildingTimers::becomesCollectable(Value& record) {
    const std::int64_t passed = record.integer("res_pass_time"_k);
    if (passed <= 0) return false;
    record.set("res_pass_time"_k, passed + 1);
    // This clock counts up. With a threshold of 30, the step from 29 to 30 announces the harvest;
    // afterwards it counts on silently.
    if (passed + 1 < time_can_get || record.num("res_pass_status"_k) != 1) return false;
    record.set("res_pass_status"_k, 0);
    rootController->announce("end_get_tick"_k, record);
    return true;
}

// The level has risen here at once; a second later the server says how its buildings stand.
void BuildingTimers::end_show(const Value& id) {
    eng::context().scheduler->after(
        1,
        [this, id] {
            // Noted only now, when the request goes out, so an answer to an earlier build_list may
            // announce this building too.
            m_ended.push_back(id);
            auto request =
                std::make_shared<NetParams>("build_list", Value(), [this](const Value&) { refreshed(); });
            request->failed = [this] { refreshed(); };  // with the level that has risen here
            request->setNoLoading();
            sendRequest(m_life.alive(), request);
        },
        m_life.alive());
}

void BuildingTimers::refreshed() {
    // The list is emptied before announcing, so buildings that end together are announced by the
    // first answer and the next finds none left. One that no longer has a record is passed over.
    for (const Value& id : std::exchange(m_ended, {}))
        if (const Value live = game_data->getBuildingDataBybId(id); live.isMap())
            rootController->announce("end_tick"_k, live);
}

}  // namespace app
