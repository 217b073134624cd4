/*
 * Lists the looks that a node of a story can take, each with a function that applies it. Other
 * code keeps a look by its type or by its place in this list.
 */
#include "app/ui/story/filters.h"

#include "engine/scene/action.h"

namespace app::ui::story {

namespace {

void darken(SerNode& node) { node.setTint({128, 128, 128}); }
void thin(SerNode& node) { node.setOpacity(10 / 255.f); }
void soften(SerNode& node) { node.setBlur({.radius = 5, .samples = 3}); }

void bob(SerNode& node) {
    static constexpr float SECONDS = 0.3f;
    static constexpr eng::Vec2 WAY{0, 5};
    // The place is taken once, so the node swings 5 up and 5 down around it without drifting.
    const eng::Vec2 place = node.position();
    node.run(eng::forever([place] {
        return eng::sequence(eng::moveTo(SECONDS, place + WAY), eng::moveTo(SECONDS, place - WAY));
    }));
}

constexpr Filter FILTERS[] = {
    {"normalfilter", "无", "operafilter1", [](SerNode&) {}}, {"blackfilter", "变黑", "operafilter4", darken},
    {"opacityfilter", "透明", "operafilter3", thin},         {"movefilter", "抖动", "operafilter5", bob},
    {"blurfilter", "模糊", "operafilter5", soften},
};

}  // namespace

std::span<const Filter> filters() { return FILTERS; }

}  // namespace app::ui::story
