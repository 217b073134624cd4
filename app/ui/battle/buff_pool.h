#pragma once

#include <map>
#include <string>

#include "app/rules/battle/buffer_model.h"
#include "engine/scene/node.h"

namespace app::ui::battle {

// The icons of a fighter's buffs: rows of four, the first one centred on the origin.
class BuffPool : public eng::Node {
  public:
    static constexpr int m_buffMaxCount = 12;

    bool addone(const rules::BufferModel& buff);  // false: it has no icon, or there is no place for it
    bool removeone(const rules::BufferModel& buff);
    std::size_t count() const { return m_buffMap.size(); }

  private:
    struct Icon {
        eng::Ref<eng::Node> node;
        int slot;  // from 0
    };
    static eng::Vec2 placeOf(int slot);
    void flushIcon(int emptied);  // all behind it move up
    void centre();

    std::map<std::string, Icon, std::less<>> m_buffMap;  // by instance id
};

}  // namespace app::ui::battle
