#pragma once

#include "app/ui/mail/notices.h"

// The reports that carry records of their own: what was gathered, fought and scouted.
namespace app::ui::mail {

void setMineReportItem(const Notice& notice, eng::Component& row);   // one of the gatherings
void setFightReportItem(const Notice& notice, eng::Component& row);  // one of the battles
void renderScoutItem(const Notice& notice, eng::Component& row);

// What a battle's buttons post leads to its replay and to its sides, from wherever the report is read.
void openFromFight(Key msg, const Value& data);

}  // namespace app::ui::mail
