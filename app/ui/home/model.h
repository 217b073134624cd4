#pragma once

#include "app/rules/building_kinds.h"
#include "app/ui/building/building_model.h"

namespace app::ui::home {

// The nine function buildings of the home, and what the player wears there.
class Model : public building::BuildingModel {
  public:
    Model()
        : building::BuildingModel({buildings::KIND_RALLIES, buildings::KIND_SCIENCE, buildings::KIND_HELP,
                                   buildings::KIND_SCOUTS, buildings::KIND_HOT_SPRING,
                                   buildings::KIND_PAINTINGS, buildings::KIND_COSTUMES, buildings::KIND_FIELD,
                                   buildings::KIND_BUILDERS}) {
        m_duress = true;
    }

    // The ids of the costumes that are worn, or none before the list has come.
    const Value& wornCostumes() const { return m_worn; }
    void loadCostumes(std::function<void()> loaded);

  private:
    void onCreate() override;
    void onEnter() override;

    Value m_worn;
};

}  // namespace app::ui::home
