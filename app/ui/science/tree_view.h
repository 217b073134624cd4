#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/component.h"

namespace eng {
class Picture;
class Skeleton;
}  // namespace eng

namespace app::ui::science {

// Technologies in an area that scrolls sideways: a node for each, and lines to those that follow. Add them
// all, then show each; show() may be called again at any time.
class TreeView {
  public:
    TreeView(eng::Ref<eng::Component> area, std::function<void(int tech)> tapped)
        : m_area(std::move(area)), m_tapped(std::move(tapped)) {}

    struct Place {
        float left = 0, middle = 0;
    };
    void add(int tech, const std::string& name, Place place, std::vector<int> needs);

    struct State {
        std::string icon;
        int level = 0, highest = 0;
        bool researched = false;  // right now
        bool ready = false, recommended = false;
    };
    void show(int tech, const State& state);

    bool has(int tech) const { return m_nodes.contains(tech); }
    std::vector<int> technologies() const;
    bool moveTo(int tech, float before = 0);  // with so many points before it; false when it stays in place
    eng::Ref<eng::Widget> iconOf(int tech) const;  // null for one that is not in the tree

  private:
    struct Node {
        eng::Ref<eng::Component> widget;
        std::vector<int> needs;
        std::map<int, eng::Ref<eng::Picture>> lines;  // by the technology that follows
        eng::Ref<eng::Skeleton> glow;
    };
    void glow(Node& node, bool on);
    void showLines(int tech, Node& node, bool learned);

    eng::Ref<eng::Component> m_area;
    std::function<void(int)> m_tapped;
    std::map<int, Node> m_nodes;
};

}  // namespace app::ui::science
