#pragma once

#include <span>

#include "app/ui/story/ser_node.h"

namespace app::ui::story {

// A look for a whole node of a story.
struct Filter {
    const char* type;
    const char* name;     // as the player reads it
    const char* picture;  // of the package "Story"
    void (*execute)(SerNode& node);
};
std::span<const Filter> filters();

}  // namespace app::ui::story
