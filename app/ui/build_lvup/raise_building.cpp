/*
 * Turns a confirmed raise into one "building_levelup" request and hands the caller's two callbacks
 * to it.
 */
#include "app/ui/build_lvup/raise_building.h"

#include "app/services/data_base.h"

namespace app {

void raiseBuilding(dataBase& model, const Value& id, std::optional<std::int64_t> price,
                   std::function<void()> raised, std::function<void(const Refusal&)> refused) {
    Value params = Value::map({{"bid", id}});
    // The test is for presence, so a price of 0 still makes it a "once" request.
    if (price) params.merge(Value::map({{"build_type", "once"}, {"price", *price}}));
    auto request = std::make_shared<NetParams>("building_levelup", params,
                                               [raised = std::move(raised)](const Value&) { raised(); });
    request->refused = std::move(refused);
    model.getNetData(request);
}

}  // namespace app
