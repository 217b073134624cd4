#pragma once

#include <string>
#include <vector>

#include "app/game_context.h"
#include "app/rules/goods.h"

namespace app::ui::battle::settle {

// How a battle ended, as its screen tells it.
struct Outcome {
    struct Condition {  // that earns a star
        std::string text;
        bool met;
    };

    bool won = false;
    int team_event = 0;  // of ui_const::TEAM_EVENT
    int star = 3;
    int chapter_id = 0;
    std::string leader_id;
    std::vector<rules::Goods> rewards;  // those that are shown
    std::vector<Condition> conditions;

    static Outcome read(const Value& params);
    std::string animation() const;  // of the skeleton "jiesuan"
    struct Tip {
        std::string icon, text;
    };
    std::vector<Tip> tips() const;
};

}  // namespace app::ui::battle::settle
