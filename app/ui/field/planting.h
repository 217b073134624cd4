#pragma once

#include <functional>
#include <memory>

#include "app/ui/field/farm.h"
#include "app/ui/field/seed_bag.h"

namespace app::ui::field {

// What fingers do with seeds: drag one from the bag onto a plot, or hold one, or a plot that bears something,
// until a card tells of it.
class Planting {
  public:
    struct Events {
        std::function<void(const std::string& seed, int plot)> dropped;
        std::function<void()> ended;  // of every touch on a seed
    };
    Planting(const eng::Ref<eng::Component>& screen, Farm& farm, SeedBag& bag, Events events);

    void cancel();       // what was dragged is gone
    void refreshCard();  // the growth of the plot that it tells of

    // The present touch, or the one that has just ended, told of a plot: it is no tap on it.
    bool toldOfPlot() const { return m_toldOf != 0; }

  private:
    eng::Claim began(const eng::Touch& touch);
    bool take(const eng::Touch& touch);  // whether it is one of ours
    void moved(const eng::Touch& touch);
    void ended(const eng::Touch& touch, bool cancelled);
    void drag(const config::ProduceSeed& seed, eng::Vec2 world);
    void hold(std::function<void()> tell);
    void showCard(const config::ProduceSeed& seed, eng::Vec2 above, bool growing);

    eng::Ref<eng::Component> m_screen, m_card;
    Farm& m_farm;
    SeedBag& m_bag;
    Events m_events;
    eng::Ref<eng::Node> m_layer, m_dragged;
    const config::ProduceSeed* m_seed = nullptr;  // dragged
    eng::TimerId m_hold = 0;
    int m_toldOf = 0;  // plot
    bool m_touched = false;
};

}  // namespace app::ui::field
