#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>

#include "engine/scene/node.h"

namespace app {

// An alliance's flag is told by a code, ground and emblem joined by "_": "7_3". Codes come from other
// players' alliances: anything but two whole numbers is none. An empty one is the first flag.
struct FlagCode {
    std::int64_t ground = 1, emblem = 1;
};
std::optional<FlagCode> readFlagCode(std::string_view code);

// The flag of a code; that of monsters for one that is none.
eng::Ref<eng::Node> getFlagNode(std::string_view code);
// The same for a frame of that height, whose content lies about its middle.
eng::Ref<eng::Node> getFramedFlag(std::string_view code, float height);

}  // namespace app
