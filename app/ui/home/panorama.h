#pragma once

#include "app/ui/building/building_panorama.h"

namespace app::ui::home {

// The home: eighteen layers, nine of them with a building, and the player's own figure.
class Panorama : public building::BuildingPanorama {
  public:
    explicit Panorama(eng::Size screen);

    eng::Node& avatar() const { return *m_avatar; }

    // The layer of a building; a hidden one takes no taps.
    void setStanding(int kind, bool stands);

  private:
    void addLayer(int index);
    void addBuilding(eng::Node& layer, int index);
    void placeLayers() override;

    std::vector<eng::Ref<eng::Node>> m_layers;     // from the back
    std::vector<eng::Ref<eng::Skeleton>> m_posed;  // they move only as the home scrolls
    eng::Ref<eng::Node> m_avatar;
};

}  // namespace app::ui::home
