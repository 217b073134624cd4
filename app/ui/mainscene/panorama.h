#pragma once

#include "app/ui/building/building_panorama.h"

namespace app::ui::mainscene {

// The town: twelve layers with its nine buildings.
class Panorama : public building::BuildingPanorama {
  public:
    explicit Panorama(eng::Size screen);

  private:
    void addLayer(int index);
    void placeLayers() override;

    std::vector<eng::Ref<eng::Node>> m_layers;  // from the front
};

}  // namespace app::ui::mainscene
