#include "app/frame/red_dot.h"

#include "engine/scene/sprite.h"

namespace app {

namespace {

const char* const NAME = "RED_DOT";
const char* const PICTURE = "ui/Common/common_redot.png";
constexpr int ORDER = 100;

// Widgets count from their upper left corner and other nodes from their lower left one; the box does not
// care.
eng::Vec2 upperRight(const eng::Node& node) {
    eng::Rect box = node.box();
    return node.toParent().inverse().apply({box.x + box.width, box.y + box.height});
}

}  // namespace

void setRedDot(const eng::Ref<eng::Node>& node, bool shown, const RedDotPlace& place) {
    if (!node) return;
    if (auto dot = node->child(NAME)) return dot->setVisible(shown);
    eng::Vec2 offset{place.right, place.top.value_or(place.right)};
    auto dot = eng::make<eng::Sprite>(PICTURE);
    dot->setName(NAME);
    dot->setPosition(place.point.value_or(upperRight(*node) - offset));
    dot->setScale(place.scale);
    dot->setVisible(shown);
    node->add(dot, ORDER);
}

}  // namespace app
