#pragma once

#include "engine/ui/markup.h"

namespace app {

// A short message that rises over the scene and goes by itself. Plain text shows as it is.
void addMoveTips(const eng::Markup& text);

}  // namespace app
