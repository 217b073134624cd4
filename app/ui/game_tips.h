#pragma once

#include <functional>
#include <string>

#include "app/game_context.h"
#include "app/rules/goods.h"
#include "engine/ui/markup.h"

namespace app {

// A question of the dialog "common.game_tips". A second question takes the place of the first, which is then
// never answered.
struct GameTips {
    eng::Markup content;
    std::function<void(bool confirmed)> callback = {};
    rules::Goods cost = {};  // shown on the confirm button
    // STAR_COST_CRYSTAL or STAR_COST_SPECIAL of ui_const: the player may tick that they don't want to be
    // asked again today. The first one then confirms by itself; for the other its screen decides.
    std::string checkbox_key = {};
    eng::Markup title = {}, confirm_text = {}, cancel_text = {};  // empty: the usual ones
    int m_priority = 0;                                           // the layer

    // As the frame carries it; texts are mark-up.
    static GameTips read(const Value& params);
    Value params() const;
};

void openGameTips(const GameTips& question);

}  // namespace app
