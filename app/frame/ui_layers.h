#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/base/geometry.h"

namespace eng {
class Component;
class Node;
class UiRoot;
class Widget;
}  // namespace eng

namespace app {

// The UI of the running scene: its root with a container for each layer (ui_const::Layer_NORMAL …
// Layer_FINGER), and the effect that shows every tap.
class UiLayers {
  public:
    // Content of a layer, by its number.
    using Content = std::vector<std::pair<int, std::shared_ptr<eng::Widget>>>;

    // A new engine scene with a root of its own takes the place of the running one, and this content is in it
    // as soon as it is entered. What is still in the old scene moves over.
    void replaceScene(const Content& content);

    std::shared_ptr<eng::Component> layer(int number) const;  // none where there is none
    const std::shared_ptr<eng::UiRoot>& root() const { return UIRoot; }
    const std::shared_ptr<eng::Node>& scene() const { return UIRootScene; }

  private:
    void initUIRoot(const std::shared_ptr<eng::Node>& scene);
    void showTap(eng::Vec2 xy);

    std::shared_ptr<eng::Node> UIRootScene;
    std::shared_ptr<eng::UiRoot> UIRoot;
};

}  // namespace app
