#pragma once

#include "app/game_context.h"
#include "engine/scene/ref.h"

namespace eng {
class Node;
}

namespace app::ui::field {

class Control;

// The farm's part of the tutorial. Every run starts from the current step; nothing is kept.
class FieldGuide {
  public:
    explicit FieldGuide(Control& farm) : m_farm(farm) {}

    void run();
    void explainTreasury();

    // What the steps wait for.
    void buildingPresented();
    void buildingFinished(int site);
    void planted();
    void grown();
    void harvested();

    bool mayPlant(int plot) const;  // while plots are pointed at, only the one of the step
    bool plants() const;
    bool harvests() const;
    bool isBefore(int step) const;  // false where there is no tutorial

  private:
    void runStep(int id);
    void next(int id);  // on this device only
    void goOn(int id);  // the player has done something for it
    void leaveHome();
    void pointAt(const eng::Ref<eng::Node>& target, int step, int saves, std::function<void()> tapped = {});
    void pointAtPlanting(int id);
    void pointAtHarvest(int id);

    Control& m_farm;
};

}  // namespace app::ui::field
