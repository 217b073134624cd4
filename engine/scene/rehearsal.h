#pragma once

#include "engine/scene/node.h"

namespace eng {

// Draws a node that is on no stage where nobody sees it: its characters are drawn then, and its pictures on
// their way to the graphics card as far as that has room.
void rehearse(Node& node);

}  // namespace eng
