#include "devserver/world/alliances.h"

namespace dev {

namespace {
struct Alliances {
    Value byId;
};
}  // namespace

Value allianceOf(World& world, std::int64_t id) {
    Value& alliances = world.part<Alliances>().byId;
    if (alliances.isNone()) {
        alliances = Value::map();
        const Value seeds = world.seed("alliances");
        for (const Value& alliance : seeds.items()) alliances.set(alliance.integer("id"), alliance);
    }
    return alliances[id];
}

}  // namespace dev
