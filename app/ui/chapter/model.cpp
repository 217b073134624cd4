/*
 * Loads the chapters of one stage and keeps them in the order of the stage's configuration. The
 * server's answer goes into the player's shared ChapterData first, and the list here is built from
 * what that object then reports. Later changes take the same way: a new request rereads
 * everything, while a collected reward changes the shared record and refreshes the entry made from
 * it.
 */
#include "app/ui/chapter/model.h"

#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/reddot_data.h"

namespace app::ui::chapter {

Value Model::stage() const { return Value::map({{"chapter_id", params().integer("stage_id"_k, 1)}}); }

void Model::onCreate() { getData("mission_list", stage()); }

// The flag comes from the map that opened the screen; only askAnew() takes it from the red dot
// data.
void Model::onEnter() {
    m_hasRewards = params().boolean("hasRewards"_k);
    read(data());
}

void Model::read(const Value& answer) {
    ChapterData& progress = *game_data->player->chapter_data;
    const int stage = params().integer("stage_id"_k, 1);
    progress.setChapterStageListInfo(stage, answer, params().integer("total_id"_k, 1));
    m_chapters.clear();
    for (const Value& id : progress.getStageTotalCfg()["chapter_detail"_k].items()) {
        const int chapter = id.integer();
        m_chapters.push_back({chapter, progress.getChapterInfo(chapter)});
    }
}

void Model::askAnew(std::function<void()> came) {
    getNetData("mission_list", stage(), [this, came = std::move(came)](const Value& answer) {
        m_hasRewards = game_data->reddotData->get_redot_story_onekey();
        read(answer);
        came();
    });
}

// With stars 3, 1, 0, 0 the last starred position is 2 and the bound 3. With all four starred it
// stays 4, and without chapters it is 0.
int Model::openBound() const {
    int last = 0;
    for (int position = 1; position <= std::ssize(m_chapters); ++position)
        if (chapter(position).info.server.star > 0) last = position;
    return std::min(last + 1, static_cast<int>(m_chapters.size()));
}

void Model::collected(int position) {
    constexpr int COLLECTED = 2;
    const ChapterData& progress = *game_data->player->chapter_data;
    for (int one = 1; one <= std::ssize(m_chapters); ++one) {
        Chapter& chapter = m_chapters[one - 1];
        // A chapter without a star has earned nothing, so it is passed over even when all are
        // collected.
        if ((position != 0 && position != one) || chapter.info.server.star == 0) continue;
        Value(progress.getChapterStageListInfo()[std::to_string(chapter.id)])
            .set("day_r_status"_k, COLLECTED);
        chapter.info = progress.getChapterInfo(chapter.id);
    }
    if (position == 0) m_hasRewards = false;
}

}  // namespace app::ui::chapter
