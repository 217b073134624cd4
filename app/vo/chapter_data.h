#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/game_context.h"

namespace app {

// Where the player stands in the story campaign: volumes hold stages, and stages hold chapters, one battle
// each.
class ChapterData {
  public:
    void setChapterTotalMax(int volumes) { chapter_total_max = volumes; }  // open to the player
    int getChapterTotalMax() const { return chapter_total_max; }

    // The server's results of a stage, which is the current one from now on: chapter id → {star,
    // day_r_status, cond}.
    void setChapterStageListInfo(int stageId, const Value& results, int totalId);
    const Value& getChapterStageListInfo() const { return getChapterStageListInfo(stage_id); }
    const Value& getChapterStageListInfo(int stageId) const { return stage_info[std::to_string(stageId)]; }

    // The chapter chosen for the next battle.
    void enterChapter(int chapterId) { chapter_id = chapterId; }
    int getCurChapterId() const { return chapter_id; }

    void setMaxPassChapterId(int chapterId);  // only ever raises it
    int getMaxPassChapterId() const { return maxPassChapterId; }

    // The chapter of the battle just started; none forgets it.
    void setLastMissionChapterId(std::optional<int> chapterId = {}) { lastMissionChapterId = chapterId; }

    // Whether the campaign map opens the chapter list of the last battle's stage at once, and that battle's
    // chapter.
    struct AutoOpen {
        bool needed = false;
        std::optional<int> chapterId;
    };
    AutoOpen isNeedAutoOpenChapterList() const { return {checkAutoOpenChapterList(), lastMissionChapterId}; }
    bool checkAutoOpenChapterList() const;
    bool isLastestInStage(std::optional<int> chapterId) const;

  private:
    int total_id = 1;
    int stage_id = 1;
    int chapter_id = 1;
    int chapter_total_max = 1;
    Value stage_info = Value::map();
    int maxPassChapterId = 1;
    std::optional<int> lastMissionChapterId = 1;
};

}  // namespace app
