#pragma once

#include "devserver/world/world.h"

namespace dev {

// What the whole server knows of an alliance: `id`, `name`, `short_name`, `icon`. None for id 0.
Value allianceOf(World& world, std::int64_t id);

}  // namespace dev
