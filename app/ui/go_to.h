#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "app/game_context.h"
#include "engine/scene/ref.h"

namespace eng {
class Node;
}

// The way to where something can be had or done. Links of tasks are in game_skip_mng.h.
namespace app {

class controlBase;

namespace ui_util {

// Opens the place that a row of the table "skip" names, a text or a number, once the player has reached it.
// `params` go over the place's own. The screens in `fromViewWillClose` close before. False when nothing has
// opened: the player is told what is still closed, the log what leads nowhere.
bool skipToView(const Value& skipId, const Value& params = {},
                const std::vector<std::string>& fromViewWillClose = {});

}  // namespace ui_util

// Asks whether to go to the world map. It then shows the block, where there is one, and the asking screen
// closes.
void askToShowBlock(controlBase& asker, const Value& block);

// A link gives the screen that it opens a pointer, as its parameter "callback". Once the thing to press is in
// view, the screen calls pointAt(callback, button), and a ring marks it until the next touch. Without a
// pointer nothing happens.
Value goToPointer();
void pointAt(const Value& pointer, const eng::Ref<eng::Node>& target);

}  // namespace app
