/*
 * Holds what the map of the campaign knows: the server's stage records by volume, the volume on
 * show and the furthest chapter passed. Configuration tables supply the volumes and stages, and
 * the records are laid over them, so a stage without a record still appears in the lists. read()
 * replaces the records as a whole and picks the volume to begin with; after that change() moves
 * between volumes.
 */
#include "app/ui/chapter_big/model.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/vo/buildings.h"

namespace app::ui::chapter_big {

bool Stage::isOpen() const {
    // A stage that has a star stays open whatever the building's level. A level below 1 counts as
    // 1, so a stage that needs level 1 is open from the start.
    return data.integer("star"_k) > 0 || config["need_build_level"_k].integer() <=
                                             std::max(1, buildings::playerLevel(buildings::KIND_MAIN));
}

void Model::read(const Value& answer) {
    m_open.clear();
    for (const auto& [volume, stages] : answer["chapter"_k].entries())
        m_open[static_cast<int>(Value(volume.toText()).integer())] = stages;
    m_current = m_open.empty() ? 1 : m_open.rbegin()->first;
    m_maxPassed = answer.integer("max_pass_chapter_id"_k);
    // A 0 in the answer means that rewards are still waiting.
    m_hasRewards = answer.integer("reward"_k) == 0;
}

// Only the table decides here, so a volume without records can be chosen too. On false the current
// volume stays.
bool Model::change(int total_id) {
    if (!getTableConfig("chapter_total")[total_id]) return false;
    m_current = total_id;
    return true;
}

std::vector<Stage> Model::stages() const {
    std::vector<Stage> stages;
    // Without records for the volume each stage gets an empty value and so counts as not reached.
    const auto records = m_open.find(m_current);
    for (const Value& id : getTableConfig("chapter_total")[m_current]["stage"_k].items())
        stages.push_back({static_cast<int>(id.integer()), getTableConfig("stage_total")[id.asKey()],
                          records == m_open.end() ? Value() : records->second[id.text()]});
    return stages;
}

Value Model::totals() const {
    Value list = Value::list();
    for (Row row : getTableConfig("chapter_total")) {
        // The number is counted, not read from the row, so the table's order must follow the
        // numbers of the volumes from 1.
        const int id = static_cast<int>(list.size()) + 1;
        Value entry = Value::map({{"id", id}, {"name", row["name"_k]}, {"is_open", isOpen(id)}});
        if (isOpen(id)) {
            // Records of 9/9 and 4/9 add up to 13 of 18.
            std::int64_t star = 0, total = 0;
            for (const auto& [stage, record] : m_open.at(id).entries()) {
                star += record.integer("star"_k);
                total += record.integer("total"_k);
            }
            entry.set("star"_k, star);
            entry.set("total"_k, total);
        }
        list.push(entry);
    }
    return list;
}

// After chapter 12 this is 13 if that has a place in the tables, otherwise still 12.
int Model::nextChapterId() const { return m_maxPassed + (placeOf(m_maxPassed + 1).position != 0 ? 1 : 0); }

Place Model::placeOf(int chapterId) {
    Row chapter = getTableConfig("chapter")[chapterId];
    const int total_id = chapter["chapter_total"_k].integer();
    const auto stages = getTableConfig("chapter_total")[total_id]["stage"_k].items();
    const auto stage = std::ranges::find(stages, chapter["stage_total"_k]);
    if (!chapter || stage == stages.end()) return {};
    // Counting from 1 leaves position 0 free to mean nowhere, which the callers test for.
    return {total_id, static_cast<int>(stage - stages.begin()) + 1};
}

}  // namespace app::ui::chapter_big
