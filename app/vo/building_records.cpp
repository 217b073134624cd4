/*
 * Keeps one map of building records under their ids as text; lookups by kind walk through it, and
 * updates write into the stored record itself.
 */
#include "app/vo/building_records.h"

namespace app {

void BuildingRecords::setBuildingData(const Value& records) {
    for (const Value& record : records.items()) setBuildingSimpData(record);
    for (const auto& [id, record] : records.entries()) setBuildingSimpData(record);
}

void BuildingRecords::setBuildingSimpData(const Value& record) {
    buildingData.set(record.text("id"_k), record.clone());
}

const Value& BuildingRecords::find(int kind, std::optional<int> sort) const {
    static const Value none;
    // With no `sort` given, the first building of the kind in the map's order is taken.
    for (const auto& [id, record] : buildingData.entries())
        if (record.num("config_id"_k) == kind && (!sort || record.num("sort"_k) == *sort)) return record;
    return none;
}

Value BuildingRecords::getBuildingDataById(int kind, std::optional<int> sort) const {
    const Value& record = find(kind, sort);
    return record.isNone() ? Value::map() : record.clone();
}

const Value& BuildingRecords::updateBuildingData(int kind, const Value& fields) {
    const Value& record = find(kind);
    // Value(record) refers to the same stored record, so the merge reaches the store although
    // find() returns it const.
    if (!record.isNone()) Value(record).merge(fields);
    return record;
}

void BuildingRecords::setBuildingHelpedByBid(const Value& id) {
    Value record = getBuildingDataBybId(id);
    if (!record.isNone()) record.set("can_help"_k, Value::list());
}

}  // namespace app
