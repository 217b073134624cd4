#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/config_utils/chapter_cfg_util.h"
#include "app/game_context.h"

namespace app {

// What the server says of a chapter that the player has tried.
struct ChapterResult {
    int star = 0;          // 0: not passed
    int day_r_status = 0;  // of its daily reward
    Value cond;            // of each condition in order: above 0 when it was reached

    static ChapterResult read(const Value& result);
};

// Where the player stands in the story campaign: volumes hold stages, and stages hold chapters, one battle
// each.
class ChapterData {
  public:
    void setChapterTotalMax(int volumes) { chapter_total_max = volumes; }  // open to the player
    int getChapterTotalMax() const { return chapter_total_max; }

    // The server's results of a stage, which becomes the current one: chapter id → result.
    void setChapterStageListInfo(int stageId, const Value& results, int totalId);
    const Value& getChapterStageListInfo() const { return getChapterStageListInfo(stage_id); }
    const Value& getChapterStageListInfo(int stageId) const { return stage_info[std::to_string(stageId)]; }
    Row getChapterTotalCfg() const { return getChapterTotalCfg(total_id); }
    Row getChapterTotalCfg(int totalId) const;
    Row getStageTotalCfg() const { return getStageTotalCfg(stage_id); }
    Row getStageTotalCfg(int stageId) const;

    // The chapter chosen for the next battle.
    void enterChapter(int chapterId) { chapter_id = chapterId; }
    int getCurChapterId() const { return chapter_id; }
    Row getCurChapterCfg() const { return ChapterCfgUtil(chapter_id).getCurChapter(); }

    struct ChapterInfo {
        Row chapter;
        ChapterCfgUtil::StarRewards rewards;
        std::vector<ChapterCfgUtil::PassCondition> conditions;
        ChapterResult server;
    };
    ChapterInfo getChapterInfo() const { return getChapterInfo(chapter_id, stage_id); }
    ChapterInfo getChapterInfo(int chapterId) const { return getChapterInfo(chapterId, stage_id); }
    ChapterInfo getChapterInfo(int chapterId, int stageId) const;

    void setMaxPassChapterId(int chapterId) { maxPassChapterId = std::max(maxPassChapterId, chapterId); }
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
