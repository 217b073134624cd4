#include "app/ui/build_lvup/raise_building.h"

#include "app/services/data_base.h"

namespace app {

void raiseBuilding(dataBase& model, const Value& id, bool atOnce,
                   std::function<void(const Value&)> answered) {
    Value params = Value::map({{"bid", id}});
    if (atOnce) params.set("build_type"_k, "once");
    auto request = std::make_shared<NetParams>("building_levelup", params, std::move(answered));
    request->returnFlag = true;
    model.getNetData(request);
}

}  // namespace app
