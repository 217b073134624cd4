#pragma once

#include <map>
#include <vector>

#include "app/config_utils/table.h"
#include "app/services/data_base.h"

namespace app::ui::chapter_big {

// A stage of the volume on the map. Positions count from 1.
struct Stage {
    int id = 0;
    Row config;
    Value data;  // the server's record {star, total}; none for a stage that the player has not reached

    bool isReached() const { return data.isMap(); }
    bool isNew() const { return isReached() && data.integer("star"_k) == 0; }
    bool isOpen() const;
};

// Where a chapter stands: in which volume, and at which position there its stage.
struct Place {
    int total_id = 0, position = 0;
};

class Model : public dataBase {
  public:
    Model() { m_duress = true; }  // after a battle the map asks anew

    void read(const Value& answer);  // of "chapter_total_list"

    int current() const { return m_current; }
    bool change(int total_id);  // false for a volume that there is not
    bool isOpen(int total_id) const { return m_open.contains(total_id); }
    std::vector<Stage> stages() const;
    Value totals() const;  // the parameters of the list of volumes

    int maxPassChapterId() const { return m_maxPassed; }
    int nextChapterId() const;            // the one to fight; past the last one, the last
    static Place placeOf(int chapterId);  // nowhere for a chapter that there is not

    bool hasRewards() const { return m_hasRewards; }
    void setRewards(bool waiting) { m_hasRewards = waiting; }

  private:
    std::map<int, Value> m_open;  // stage records by volume
    int m_current = 1, m_maxPassed = 0;
    bool m_hasRewards = false;
};

}  // namespace app::ui::chapter_big
