#pragma once

#include <functional>
#include <memory>

#include "app/frame/control_base.h"
#include "engine/scene/node.h"

// The tutorial's steps about the hot spring: they lie in its four screens, one after the other.
namespace app::ui::hot_springs::guide {

// To a step, when the present one is `from`, or between the first two.
void goOn(int from, int to);
void goOn(int first, int last, int to);

// Points at a node of the screen while this step is the present one; a tap there acts.
struct Pointer {
    int step;
    int saves;
    std::shared_ptr<eng::Node> target;
    std::function<void()> tapped = {};
    Value params = Value::map();
};
void pointAt(const controlBase& screen, const Pointer& pointer);

}  // namespace app::ui::hot_springs::guide
