#pragma once

#include <array>
#include <string>
#include <vector>

#include "app/config_utils/table.h"
#include "app/rules/goods.h"

namespace app {

// What the design tables say of one chapter of the story campaign. A chapter that they don't know has nothing
// of it all.
class ChapterCfgUtil {
  public:
    explicit ChapterCfgUtil(int chapterId) : m_chapterId(chapterId) {}

    void setChapterId(int chapterId) { m_chapterId = chapterId; }
    Row getCurChapter() const;
    int getMaxQueueNum() const;  // teams that may be sent

    // What earns a star; whether it was reached is the server's to say.
    struct PassCondition {
        int id = 0;
        eng::Value value;
        std::string desc;
    };
    std::vector<PassCondition> getPassCondition() const;

    struct StarRewards {
        std::array<rules::Goods, 3> daily;  // for one, two and three stars
        std::vector<rules::Goods> firstClear;
    };
    StarRewards getStarRewards() const;

    // Rows of "enemy_show": wave by wave, enemy by enemy.
    std::vector<std::vector<Row>> getEnemyList() const;
    static Row getEnemyInfoById(const eng::Value& enemyId);

  private:
    int m_chapterId;
};

}  // namespace app
