#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "app/game_context.h"
#include "engine/base/life.h"
#include "engine/base/scheduler.h"
#include "engine/ui/ui.h"

namespace app::ui::widget {

// What the player has of the five main currencies.
class CurrencyBar {
  public:
    // `tapped` gets the place in the bar, from 1.
    CurrencyBar(eng::Component& panel, std::function<void(int place)> tapped);

    void refresh();
    void refresh(int currency);
    void countUp();  // the same, but what has risen runs up to its new amount

    std::array<eng::Vec2, 5> iconPlaces() const;  // their middles, in the world

  private:
    struct Cell {
        int currency;
        Key field;  // of the amounts in the user status
        eng::Ref<eng::Component> widget;
        eng::Ref<eng::Text> title;
        std::optional<std::int64_t> amount = {};  // as last drawn, or where it is running to
        double shown = 0, step = 0;               // while it runs; a step of 0: it stands

        std::int64_t now() const;
        void show(double number) const;
        void countUp();
        void advance();
    };
    void step();

    std::vector<Cell> m_cells;
    eng::TimerId m_timer = 0;
    eng::Life m_life;
};

}  // namespace app::ui::widget
