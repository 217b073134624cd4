#pragma once

#include "devserver/world/world.h"

namespace dev {

// The rallies against places of the map, one for each: a flag, a fort, a temple, or a monster in a temple
// (`slot`).
struct Sieges {
    std::map<std::string, Value> rallies;  // by key()

    static std::string key(const Value& aim) { return aim.text("aim_id") + "/" + aim.text("sub_id"); }
};

// One of those around a temple, and not the place itself. `aim`: a rally's `aim_info`.
inline bool attacksMonster(const Value& aim) { return !aim.text("sub_id").empty(); }

inline Value siegeOf(World& world, const std::string& place, const std::string& slot = {}) {
    const auto& rallies = world.part<Sieges>().rallies;
    const auto found = rallies.find(place + "/" + slot);
    return found == rallies.end() ? Value() : found->second;
}

// The fields by which the records of a place tell of its siege.
Value siegeFields(World& world, const std::string& place);

// Begins or ends with the rally; who looks at the place is told.
void besiege(World& world, const Value& rally);
void liftSiege(World& world, const Value& rally);
void tellPlace(World& world, const std::string& place);  // also after its garrison has changed

}  // namespace dev
