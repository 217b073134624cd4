#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/scene/ref.h"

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
    using Content = std::vector<std::pair<int, eng::Ref<eng::Widget>>>;

    // A new engine scene with a root of its own takes the place of the running one, and this content is in it
    // as soon as it is entered. What is still in the old scene moves over.
    void replaceScene(const Content& content);

    eng::Ref<eng::Component> layer(int number) const;  // none where there is none
    const eng::Ref<eng::UiRoot>& root() const { return UIRoot; }
    const eng::Ref<eng::Node>& scene() const { return UIRootScene; }

  private:
    void initUIRoot(const eng::Ref<eng::Node>& scene);
    void showTap(eng::Vec2 xy);

    eng::Ref<eng::Node> UIRootScene;
    eng::Ref<eng::UiRoot> UIRoot;
};

}  // namespace app
