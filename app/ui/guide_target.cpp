#include "app/ui/guide_target.h"

#include "engine/scene/node.h"

namespace app {

Value guideTarget(const std::shared_ptr<eng::Node>& node, float part) {
    const eng::Node* parent = node->parent();
    const eng::Rect covered = parent ? parent->toWorld().frame(node->box()) : node->box();
    const eng::Size size{covered.width * part, covered.height * part};
    return Value::map({{"node_tar", Value::object(node)},
                       {"posx", covered.centre().x - size.width / 2},
                       {"posy", covered.centre().y - size.height / 2},
                       {"width", size.width},
                       {"height", size.height}});
}

}  // namespace app
