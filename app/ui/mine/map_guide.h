#pragma once

#include <optional>

#include "app/game_context.h"
#include "app/rules/world_map.h"

namespace app::ui::mine {

class Control;

// The map's part of the tutorial: a first scout is sent into the fog, its box opened, a second one sent.
class MapGuide {
  public:
    explicit MapGuide(Control& map) : m_map(map) {}

    void chooseTarget();  // the block that the map shows first, where a step wants a certain one
    void run();           // shows the current step; without one the player moves freely

  private:
    bool runStep(int id);
    bool pointAtBlock(int step, int saves, const std::optional<rules::Block>& block);
    bool pointAtScoutButton(int step, int saves, const std::optional<rules::Block>& block,
                            std::function<void()> sent = {});
    bool secondBlock(int id);
    std::optional<rules::Block> randomFogged() const;
    void showHud();

    Control& m_map;
    std::optional<rules::Block> guide_to_map_id_next;
};

}  // namespace app::ui::mine
