#pragma once

#include "app/ui/mainscene/building_panorama.h"

namespace app::ui::mainscene {

// The town: twelve layers with its nine buildings.
class Panorama : public BuildingPanorama {
  public:
    explicit Panorama(eng::Size screen);

  private:
    void addLayer(int index);
    void placeLayers() override;
    float wayOf(const BuildingNode& building) const override;

    std::vector<std::shared_ptr<eng::Node>> m_layers;  // from the front
};

}  // namespace app::ui::mainscene
