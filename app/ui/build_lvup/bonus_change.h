#pragma once

#include <string>
#include <vector>

#include "app/config_utils/build_lv.h"
#include "engine/ui/markup.h"

namespace app::ui::build_lvup {

// What the next level changes of one bonus: "每小时灵木产量", "1260 +315".
struct BonusChange {
    std::string name;
    eng::Markup value;
};

// All bonuses of two levels by their effects, and the combat power at the end.
std::vector<BonusChange> bonusChanges(const config::BuildLv& now, const config::BuildLv& next);

}  // namespace app::ui::build_lvup
