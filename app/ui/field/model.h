#pragma once

#include "app/rules/building_kinds.h"
#include "app/ui/building/building_model.h"
#include "app/ui/field/site.h"

namespace app::ui::field {

// The farm's buildings. Nothing is asked of the server: the player's building records are there.
class Model : public building::BuildingModel {
  public:
    Model()
        : building::BuildingModel({buildings::KIND_FARM, buildings::KIND_FARM, buildings::KIND_FARM,
                                   buildings::KIND_FARM, buildings::KIND_WOOD, buildings::KIND_JADE,
                                   buildings::KIND_DEW, buildings::KIND_BARRIER, buildings::KIND_CRANE,
                                   buildings::KIND_STORE}) {}

    building::BuildingRef at(int site) const { return getBuildDataById(kindOf(site), sortOf(site)); }
    Crop cropAt(int site) const;
    int bestPlot() const;  // the highest level of a plot, at least 1
    int plantedPlots() const;

    // Where a link wants the player to look. It is asked once: the farm may be built again.
    struct Jump {
        int site = 0;        // 0: nowhere
        bool opens = false;  // what the building's tap opens; else only its button is pointed at
        Value callback;
    };
    Jump takeJump();

    void plant(int plot, const std::string& seed, std::function<void(const Value& record)> planted);
    void harvest(int site, std::function<void(const Value& record)> harvested);

  private:
    int plotFor(bool highest) const;
};

}  // namespace app::ui::field
