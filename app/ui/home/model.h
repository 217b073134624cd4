#pragma once

#include "app/ui/building/building_model.h"

namespace app::ui::home {

// The nine function buildings of the home, and what the player wears there.
class Model : public building::BuildingModel {
  public:
    Model() : building::BuildingModel({2, 3, 4, 5, 6, 18, 19, 24, 25}) { m_duress = true; }

    // The ids of the costumes that are worn, or none before the list has come.
    const Value& wornCostumes() const { return m_worn; }
    void loadCostumes(std::function<void()> loaded);

  private:
    void onCreate() override;
    void onEnter() override;

    Value m_worn;
};

}  // namespace app::ui::home
