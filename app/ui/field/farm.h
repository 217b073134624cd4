#pragma once

#include <memory>
#include <vector>

#include "app/ui/field/site.h"
#include "engine/scene/backdrop.h"

namespace app::ui::field {

// The picture of the farm, about the middle of the screen: the land, ten buildings, and a crane that walks to
// and fro.
class Farm : public eng::Backdrop {
  public:
    Farm();

    void fitInto(float width);  // of the screen: all buildings stay within reach

    const std::vector<eng::Ref<Site>>& sites() const { return m_sites; }
    Site& site(int number) const;

    // The plots as a seed or the bag wants them: "action3" is as they always are. One of them may differ.
    void posePlots(const char* action, int exceptPlot = 0, const char* exception = "");

    // The plot on which a finger lets a seed fall, 1 to 4, or 0.
    int plotUnder(eng::Vec2 world) const;

    void letCraneWalk();
    bool craneWalks() const { return m_craneWalks; }

  private:
    eng::Ref<eng::Node> m_yard;  // all that is built
    std::vector<eng::Ref<Site>> m_sites;
    bool m_craneWalks = false;
};

}  // namespace app::ui::field
