#pragma once

#include <vector>

#include "app/config_utils/table.h"
#include "app/game_context.h"

namespace eng {
class Component;
class Widget;
}  // namespace eng

// The skills of a character: four, and a fifth that awakens when they are complete.
namespace app::ui::card {

struct SkillEntry {
    Row config;           // of "skill_detail", at its level
    Row exchange_config;  // what the awakened skill turns another one into, or none
    Value data;           // {config_id, level, …}; level 0: not open yet
    int slot = 0;         // from 0

    bool special() const;
    std::int64_t level() const { return data.integer("level"_k); }
};

std::vector<SkillEntry> getSkillList(const Value& skills);

// Into a row with "icon", "title" and a controller "kind".
void showSkill(eng::Component& row, const SkillEntry& skill);
void showSkillTip(const eng::Widget& beside, const SkillEntry& skill);

}  // namespace app::ui::card
