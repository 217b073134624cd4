/*
 * Joins the design tables of the campaign with the server's results, which are kept by stage id as
 * text, and decides whether the map opens the chapter list after a battle.
 */
#include "app/vo/chapter_data.h"

#include "app/config_utils/config_tables.h"
#include "app/utils/log.h"

namespace app {

ChapterResult ChapterResult::read(const Value& result) {
    return {static_cast<int>(result.integer("star"_k)), static_cast<int>(result.integer("day_r_status"_k)),
            result["cond"_k]};
}

void ChapterData::setChapterStageListInfo(int stageId, const Value& results, int totalId) {
    stage_id = stageId;
    total_id = totalId;
    // Results received earlier for this stage are replaced as a whole; those of other stages stay.
    stage_info.set(std::to_string(stageId), results);
}

Row ChapterData::getChapterTotalCfg(int totalId) const { return getTableConfig("chapter_total")[totalId]; }

Row ChapterData::getStageTotalCfg(int stageId) const { return getTableConfig("stage_total")[stageId]; }

ChapterData::ChapterInfo ChapterData::getChapterInfo(int chapterId, int stageId) const {
    ChapterCfgUtil tables(chapterId);
    const Value& result = getChapterStageListInfo(stageId)[std::to_string(chapterId)];
    return {tables.getCurChapter(), tables.getStarRewards(), tables.getPassCondition(),
            ChapterResult::read(result)};
}

// The map opens the list again after a battle, unless it was the stage's last chapter and is passed: then the
// player goes on to the next stage.
bool ChapterData::checkAutoOpenChapterList() const {
    log::print({"checkAutoOpenChapterList: self.lastMissionChapterId::",
                lastMissionChapterId ? Value(*lastMissionChapterId) : Value()});
    if (!lastMissionChapterId) return false;
    // With 12 as the stage's last chapter, the list opens while the highest passed is 11 and stays
    // shut once it is 12. Chapter 11 opens it either way.
    return !isLastestInStage(lastMissionChapterId) || maxPassChapterId < *lastMissionChapterId;
}

bool ChapterData::isLastestInStage(std::optional<int> chapterId) const {
    if (!chapterId) return false;
    Row stage =
        getTableConfig("stage_total")[ChapterCfgUtil(*chapterId).getCurChapter()["stage_total"_k].asKey()];
    const Value& chapters = stage["chapter_detail"_k];
    // An empty chapter list gives false before back() is reached.
    return !chapters.empty() && chapters.items().back().num() == *chapterId;
}

}  // namespace app
