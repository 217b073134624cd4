#pragma once

#include <string>
#include <vector>

#include "engine/ui/widget.h"

namespace drive {

// Something that a player can press, and the names that lead to it. Rows of a list share theirs.
struct Button {
    std::string name;
    eng::Ref<eng::Node> node;
};

eng::Vec2 middleOf(const eng::Node& node);  // on the screen

// What shows inside the window and has a click, from back to front.
std::vector<Button> buttonsOf(const eng::Ref<eng::Node>& root);
// The same with the rows of lists that hear of a tap, and with buttons that are no widgets, such as those
// beside a building.
std::vector<Button> controlsOf(const eng::Ref<eng::Node>& root);

// The front one of all below this node that may take a touch there.
const eng::Node* frontAt(const eng::Node& node, eng::Vec2 world);

}  // namespace drive
