/*
 * Turns "fog" into "#fog.png", and takes a named child off a tile if present.
 */
#include "app/ui/mine/tiles.h"

namespace app::ui::mine {

std::string frame(const std::string& name) { return "#" + name + ".png"; }

void removeChild(eng::Node& tile, const std::string& name) {
    if (auto child = tile.child(name)) child->removeFromParent();
}

}  // namespace app::ui::mine
