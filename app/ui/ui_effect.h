#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "engine/skeleton/skeleton.h"

namespace app {

// A skeletal effect of "anim_effect/", at its set-up pose; none, with an error line, where its files are missing. Its
// event "sound" plays the event's text as an interface sound.
std::shared_ptr<eng::Skeleton> createAnim(std::string_view name, std::function<void()> ended = {},
                                          std::function<void(const eng::SkeletonEvent&)> event = {},
                                          std::string_view folder = "anim_effect/");

}  // namespace app
