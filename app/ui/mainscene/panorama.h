#pragma once

#include <array>
#include <functional>
#include <vector>

#include "app/ui/mainscene/building_node.h"
#include "engine/scene/scroll_view.h"

namespace app::ui::mainscene {

// The town as a wide picture of twelve layers; the farther one lies, the slower it moves. The buildings stand
// on them.
class Panorama : public eng::ScrollView {
  public:
    explicit Panorama(eng::Size screen);

    const std::vector<std::shared_ptr<BuildingNode>>& buildings() const { return m_buildings; }
    std::shared_ptr<BuildingNode> building(int kind) const;  // null for another kind
    std::shared_ptr<BuildingNode> building(std::string_view skeleton) const;

    // Scrolls until the building's menu has room on the screen, then calls back; at once when it has room.
    void lockViewPort(const BuildingNode& building, std::function<void()> inView);
    void scrollToPercent(float percent, float seconds, eng::Easing easing = eng::ease::quadOut);

    void setSize(eng::Size screen) override;

  private:
    void addLayer(int index);
    void placeLayers();
    float scrollWay() const;  // from the left end to the right one

    std::vector<std::shared_ptr<eng::Node>> m_layers;  // from the front
    std::vector<std::shared_ptr<BuildingNode>> m_buildings;
    eng::TimerId m_locking = 0;
};

}  // namespace app::ui::mainscene
