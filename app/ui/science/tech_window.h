#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/game_context.h"
#include "engine/ui/markup.h"

namespace eng {
class Component;
}

// What the windows of technologies have in common: the left side of the layout "pop_common_lvup".
namespace app::ui::science {

// The pages of its controller "c1", which serves buildings, too.
namespace PAGE {
inline constexpr int COSTS = 6, CONDITIONS = 7, WORKING = 8, DONATION = 9, HIGHEST = 10, SKILL_LOCKED = 11;
}

struct EffectValue {
    std::string name;
    eng::Markup value;
};

struct TechWindow {
    std::string name, icon, story;
    int level = 0, highest = 0;
    std::vector<EffectValue> effects = {};
};
void showTechnology(eng::Component& window, const TechWindow& tech, std::function<void()> closes);

// A value and what the next level changes about it, "3% +1%".
eng::Markup gainText(double value, double gain, const std::string& unit);

// What must come first, each with the way to it.
struct Condition {
    std::string icon, title;
    Value goal;
};
void showConditions(eng::Component& window, const std::vector<Condition>& conditions,
                    std::function<void(const Value& goal)> goes);

// How far something is that takes its time.
void showWorking(eng::Component& window, double total, double left, const std::string& text);

}  // namespace app::ui::science
