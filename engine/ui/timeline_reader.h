#pragma once

#include <pugixml.hpp>

#include "engine/ui/timeline.h"

namespace eng {

class Component;
class Package;

// Reads a <transition> element. Tracks of children that the component does not have are reported and left
// out.
Timeline readTimeline(const Package& package, pugi::xml_node node, const Component& component);

}  // namespace eng
