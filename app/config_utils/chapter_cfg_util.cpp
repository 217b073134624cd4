/*
 * Follows a chapter's id through the design tables. Conditions and rewards come from its row of
 * "star_reward"; enemies are found from "chapter" by way of "enemy_team" and "enemy" to
 * "enemy_show". The id is the only state, so each call looks its rows up anew and a changed id
 * takes effect at once.
 */
#include "app/config_utils/chapter_cfg_util.h"

#include "app/config_utils/config_tables.h"
#include "app/utils/string_config.h"

namespace app {

Row ChapterCfgUtil::getCurChapter() const { return getTableConfig("chapter")[m_chapterId]; }

int ChapterCfgUtil::getMaxQueueNum() const { return getCurChapter()["queue_max"_k].integer(); }

std::vector<ChapterCfgUtil::PassCondition> ChapterCfgUtil::getPassCondition() const {
    std::vector<PassCondition> conditions;
    // The first number of a pair also picks its text: [2, 30] is described by "mission_pass_cond2"
    // with 30 filled in.
    for (const Value& pair : getTableConfig("star_reward")[m_chapterId]["condition"_k].items())
        conditions.push_back({static_cast<int>(pair[0].integer()), pair[1],
                              _("mission_pass_cond" + pair[0].text(), {pair[1]})});
    return conditions;
}

ChapterCfgUtil::StarRewards ChapterCfgUtil::getStarRewards() const {
    Row row = getTableConfig("star_reward")[m_chapterId];
    // Of the first three reward lists only the first entry counts, while "reward4" is read whole.
    auto first = [&](Key field) { return rules::Goods::read(row[field][0]); };
    return {{first("reward1"_k), first("reward2"_k), first("reward3"_k)},
            rules::readGoodsList(row["reward4"_k])};
}

std::vector<std::vector<Row>> ChapterCfgUtil::getEnemyList() const {
    std::vector<std::vector<Row>> waves;
    for (const Value& team : getCurChapter()["monster_team"_k].items()) {
        // The wave is added before its enemies are looked up, so a team without enemies still
        // keeps its place in the order.
        auto& wave = waves.emplace_back();
        for (const Value& enemy : getTableConfig("enemy_team")[team.asKey()]["enemy_team"_k].items())
            wave.push_back(getEnemyInfoById(enemy));
    }
    return waves;
}

Row ChapterCfgUtil::getEnemyInfoById(const Value& enemyId) {
    Row enemy = getTableConfig("enemy")[enemyId.text()];
    return getTableConfig("enemy_show")[enemy["show_id"_k].text()];
}

}  // namespace app
