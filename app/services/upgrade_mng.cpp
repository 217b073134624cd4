#include "app/services/upgrade_mng.h"

#include <algorithm>
#include <cmath>

#include "app/config_utils/config_tables.h"
#include "app/frame/root_controller.h"
#include "app/services/network_wrap.h"
#include "app/vo/game_data.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"

namespace app {

namespace {

constexpr int ROW_TIME_CAN_GET = 9;  // of "role_common"

const char* const LISTENERS[] = {"parent", "home",   "mainscene.function_pop", "speedup", "build_lvup",
                                 "field",  "builder"};

void tellAll(Key msg, const Value& record) {
    for (const char* screen : LISTENERS) rootController->updateMsg(msg, record, screen);
}

void tellFarm(Key msg, const Value& record) { rootController->updateMsg(msg, record, "field"); }

void store(const Value& record) { game_data->setBuildingSimpData(record); }

// Seconds that went by without a tick, in the background say. What would have ended meanwhile ends with the
// next tick.
void skip(Value& record, std::int64_t seconds) {
    for (Key left : {"lefttime"_k, "res_left_time"_k})
        if (std::int64_t now = record.integer(left); now > 0)
            record.set(left, std::max<std::int64_t>(1, now - seconds));
    if (std::int64_t passed = record.integer("res_pass_time"_k); passed > 0)
        record.set("res_pass_time"_k, passed + seconds);
}

}  // namespace

BuildingTimers::BuildingTimers()
    : m_counted(eng::context().clock->monotonic()),
      time_can_get(getTableConfig("role_common")[ROW_TIME_CAN_GET]["common"_k][0].integerOr(30)) {
    eng::context().scheduler->every(
        1,
        [this](double) {
            catchUp();
            tick();
        },
        m_life.alive());
}

void BuildingTimers::catchUp() {
    const double now = eng::context().clock->monotonic();
    const auto missed = static_cast<std::int64_t>(std::floor(now - m_counted)) - 1;
    m_counted += 1;
    if (missed <= 0) return;
    m_counted += static_cast<double>(missed);
    for (const auto& [id, record] : cases_list.entries()) {
        Value live = record;
        skip(live, missed);
    }
}

void BuildingTimers::register_case(const Value& building) {
    store(building);
    const std::string id = building.text("id"_k);
    const Value former = cases_list[id];
    Value record = building.clone();
    if (record.integer("res_left_time"_k) > 0) record.set("res_status"_k, 1);
    if (record.has("res_pass_time"_k) && record.integer("res_pass_time"_k) < time_can_get)
        record.set("res_pass_status"_k, 1);
    cases_list.set(id, record);
    if (!former.isNone() && former.num("level"_k) != building.num("level"_k)) tellAll("end_tick"_k, building);
}

void BuildingTimers::setHelpedByBid(const Value& buildingId) {
    Value record = cases_list[buildingId.text()];
    if (record.isMap()) record.set("can_help"_k, Value::list());
}

void BuildingTimers::clearBuildingCanHelp(int kind) {
    const Value& record = game_data->updateBuildingData(kind, Value::map({{"can_help", Value::list()}}));
    if (!record.isNone()) setHelpedByBid(record["id"_k]);
}

void BuildingTimers::tick() {
    std::vector<Value> records;  // a listener may register others
    for (const auto& [id, record] : cases_list.entries()) records.push_back(record);
    for (const Value& record : records) tickRecord(record);
}

void BuildingTimers::tickRecord(Value record) {
    const bool upgraded = upgradeEnds(record);
    const bool produced = productionEnds(record);
    const bool collectable = becomesCollectable(record);
    if (upgraded || produced || collectable) return;
    store(record);
    tellAll("update_tick"_k, record);
}

bool BuildingTimers::upgradeEnds(Value& record) {
    const std::int64_t left = record.integer("lefttime"_k);
    if (left <= 0) return false;
    record.set("lefttime"_k, left - 1);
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
    record.set("res_status"_k, 0);
    store(record);
    tellFarm("end_res_tick"_k, record);
    return true;
}

bool BuildingTimers::becomesCollectable(Value& record) {
    const std::int64_t passed = record.integer("res_pass_time"_k);
    if (passed <= 0) return false;
    record.set("res_pass_time"_k, passed + 1);
    if (passed + 1 < time_can_get || record.num("res_pass_status"_k) != 1) return false;
    record.set("res_pass_status"_k, 0);
    store(record);
    tellFarm("end_get_tick"_k, record);
    return true;
}

// The level has risen here at once; a second later the server says how its buildings stand.
void BuildingTimers::end_show(const Value& id) {
    eng::context().scheduler->after(
        1,
        [this, id] {
            auto request = std::make_shared<NetParams>("build_list");
            request->responseFunc = [this, id](const Value& answer) { refreshed(answer, id); };
            request->owner = m_life.alive();
            sendRequest(request);
        },
        m_life.alive());
}

void BuildingTimers::takeList(const Value& answer) {
    const Value list = answer["data"_k]["build_list"_k];
    game_data->setBuildingData(list);
    for (const Value& record : list.items()) register_case(record);
    for (const auto& [key, record] : list.entries()) register_case(record);
}

void BuildingTimers::refreshed(const Value& answer, const Value& id) {
    takeList(answer);
    if (const Value live = cases_list[id.text()]; live.isMap()) tellAll("end_tick"_k, live);
}

}  // namespace app
