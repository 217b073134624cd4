#pragma once

#include <string>

#include "app/ui/building/building_node.h"
#include "app/vo/buildings.h"
#include "engine/ui/component.h"

namespace app::config {
struct ProduceSeed;
}

namespace app::ui::field {

// The farm's buildings are known by their sites: 31 to 34 are the plots, 4 to 9 the others.
constexpr int FIRST_PLOT = 31, LAST_PLOT = 34;
constexpr int siteOf(int kind, int sort) { return kind == buildings::KIND_FARM ? 30 + sort : kind - 4; }
constexpr int SITE_BARRIER = siteOf(buildings::KIND_BARRIER, 1),
              SITE_CRANE = siteOf(buildings::KIND_CRANE, 1), SITE_TREASURY = siteOf(buildings::KIND_STORE, 1);
constexpr int kindOf(int site) { return site >= FIRST_PLOT ? buildings::KIND_FARM : site + 4; }
constexpr int sortOf(int site) { return site >= FIRST_PLOT ? site - 30 : 1; }

// What a building bears, by its record: the seed in a plot, or what fills by itself.
struct Crop {
    std::string seed;       // a row of "produce_seed"; empty: none
    std::int64_t left = 0;  // seconds until it has grown, or until the building is full
    std::int64_t total = 0;
    bool ripe = false;  // it can be harvested

    static Crop read(const Value& record);
};

std::int64_t growSeconds(const config::ProduceSeed& seed);  // if the player sows it now

// A building of the farm, with what grows there and a button to harvest it.
class Site : public building::BuildingNode {
  public:
    Site(int number, const building::BuildingPlace& place);

    int number() const { return m_number; }
    bool isPlot() const { return m_number >= FIRST_PLOT; }

    void onHarvest(std::function<void()> harvest);  // sites without a crop have no button
    void refreshCrop(const Crop& crop, bool upgrading);

    const eng::Ref<eng::Component>& harvestButton() const { return m_harvest; }
    bool isOverBed(eng::Vec2 world) const;  // a seed that falls there falls into this plot
    eng::Vec2 cropInWorld() const { return ground().worldPoint(place().hitCentre); }

  private:
    void alternateBars(bool both);
    void plant(const Crop& crop);
    void addPlant(eng::Vec2 place);

    int m_number;
    eng::Ref<building::BuildingBar> m_growth;
    eng::Ref<eng::Node> m_plants;
    eng::Ref<eng::Component> m_harvest;
    const config::ProduceSeed* m_planted = nullptr;
    bool m_alternates = false;
};

}  // namespace app::ui::field
