#pragma once

#include <memory>
#include <optional>

#include "app/frame/view_base.h"
#include "app/ui/building/building_ring.h"
#include "app/ui/field/farm.h"
#include "app/ui/field/model.h"
#include "app/ui/field/planting.h"
#include "app/ui/field/seed_bag.h"

namespace app::ui::field {

// The farm lies over the town and covers it: its picture, the menu of a building, and the seed bag.
class View : public PopOf<Model> {
  public:
    enum class Action { Info, LevelUp, Seeds, SpeedUp };

    // Shows a building as it stands now.
    void refresh(int site);
    void refreshPlanted() { m_bag->countPlanted(model().plantedPlots()); }
    void tick() { m_planting->refreshCard(); }
    void playFinished(int site);

    // The menu of a building; a go-to link gets the button to press there.
    void showMenu(int site, const Value& pointer);
    void hideMenu();
    eng::Ref<eng::Node> menuButton(Action action) const;  // null while it has none

    void showSeeds(int plot);
    void hideSeeds();
    bool toldOfPlot() const { return m_planting->toldOfPlot(); }
    eng::Ref<eng::Node> firstSeed() const { return m_bag->firstCell(); }

    // What was harvested flies into the HUD, and its amount rises where it grew.
    void flyHarvest(int site, const rules::Goods& harvest, int heap);

    void reveal(int site);  // presents a building that the tutorial opens
    void setGuideMarks(bool canShow) { build_guide_canshow = canShow; }
    Farm& farm() const { return *m_farm; }

  private:
    void onCreate() override;
    void hearSite(Site& site);

    eng::Ref<Farm> m_farm;
    eng::Ref<building::BuildingRing> m_menu;
    std::vector<Action> m_actions;  // of the open menu
    std::optional<SeedBag> m_bag;
    std::optional<Planting> m_planting;
    bool build_guide_canshow = false;
    bool flagNewOpen = false;
    bool m_tapTaken = false;  // a touch belongs to the front building alone
};

}  // namespace app::ui::field
