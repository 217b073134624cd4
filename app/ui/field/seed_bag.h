#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "app/config_utils/seed.h"
#include "engine/ui/ui.h"

namespace app::ui::field {

// The panel with all seeds, by tabs; it comes in from below.
class SeedBag {
  public:
    explicit SeedBag(const eng::Ref<eng::Component>& screen);

    // `bestPlot`: the highest level of a plot; seeds that need more are grey.
    void show(int bestPlot, std::function<void()> shown);
    void hide();
    bool covers(eng::Vec2 world) const { return m_open && m_panel->hit(world); }
    void countPlanted(int plots);

    // The seed under a finger, or null.
    const config::ProduceSeed* seedAt(eng::Vec2 world) const;
    eng::Ref<eng::Component> cellOf(const config::ProduceSeed& seed) const;
    eng::Ref<eng::Component> firstCell() const { return m_list->row(0); }

  private:
    void selectTab(int tab);
    void fillCell(int index, eng::Component& cell) const;

    eng::Ref<eng::Component> m_screen, m_panel;
    eng::Ref<eng::List> m_list;
    std::vector<const config::ProduceSeed*> m_seeds;  // of the present tab
    int m_bestPlot = 1;
    bool m_open = false;
};

}  // namespace app::ui::field
