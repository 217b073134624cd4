#pragma once

#include "engine/runtime/runtime.h"

namespace app {

// Layouts are drawn for a screen of this size; it is always as high, and as wide as the device's form allows.
inline constexpr eng::Size DESIGN_SIZE{1334, 750};

// What the engine has to know of this game, the same for the program, its tools and its tests.
eng::RuntimeOptions runtimeOptions(eng::RuntimeOptions run = {});

}  // namespace app
