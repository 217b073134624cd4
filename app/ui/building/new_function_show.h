#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/ui/component.h"

namespace app::ui::building {

// A disc of light in the middle of the darkened screen that presents a building.
struct NewFunction {
    std::string picture;
    float scale = 1;
    std::string name;
    std::string hint = {};
};

// Plays over the whole `screen` until the caller disposes of it; `opened` is told once it can be read. Null
// without its artwork: then the caller goes on at once.
eng::Ref<eng::Node> showNewFunction(eng::Component& screen, const NewFunction& function,
                                    std::function<void()> opened);

}  // namespace app::ui::building
