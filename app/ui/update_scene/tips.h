#pragma once

#include "engine/ui/progress_bar.h"
#include "engine/ui/text.h"

namespace app::ui {

// The line of tips under a progress bar: a new one every few seconds, never the same twice in a row. Ends
// with its label.
void rotateTips(const std::shared_ptr<eng::Text>& label);

}  // namespace app::ui
