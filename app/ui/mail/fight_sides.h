#pragma once

#include "app/game_context.h"
#include "engine/ui/component.h"
#include "engine/ui/text.h"

namespace eng {
class List;
}

// The two sides of a battle as its report keeps them: who led them, their team of three and what it has cost.
namespace app::ui::mail {

inline void write(eng::Component& row, std::string_view label, const eng::Markup& text) {
    row.get<eng::Text>(label)->setText(text);
}

enum class SlotStatus { Filled, Open, Locked, NoLeader };  // a leader's stars open the other two slots

struct FightCardStatus {
    SlotStatus status = SlotStatus::Filled;
    const char* tip = "";  // key of what an empty slot says
};
FightCardStatus getFightCardStatus(const Value& team, int slot);  // from 1

// Fills "pfbHead", "name" and "ld_none" of a place for one of the team, and gives its record, none for an
// empty place.
Value showFightCard(eng::Component& place, const Value& team, int slot);

// Up to five skills, whose records name them by `id`, into small slots.
void showSkills(eng::List& list, const Value& skills, Key id);

std::string namedWithAlliance(const Value& record, const std::string& name);  // "[short]name"

// What the battles have cost each player of a side, by player; none in a report that doesn't tell.
const Value& fatigueRecordOf(const Value& side);

}  // namespace app::ui::mail
