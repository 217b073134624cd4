#pragma once

#include <vector>

#include "app/vo/chapter_data.h"
#include "engine/ui/component.h"

// The rewards of a chapter, as all screens of the campaign show them.
namespace app::ui::chapter {

// In a row from the upper left of `holder`: those of the first victory, and one for each star every day. What
// the player has got is grey and ticked.
void showFirstRewards(eng::Component& holder, const ChapterData::ChapterInfo& chapter, float scale);
void showStarRewards(eng::Component& holder, const ChapterData::ChapterInfo& chapter, float scale);

}  // namespace app::ui::chapter
