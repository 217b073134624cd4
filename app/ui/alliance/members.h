#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "app/game_context.h"
#include "app/ui/alliance/alliance.h"

namespace eng {
class Component;
}

namespace app::ui::alliance {

// The members of an alliance as its record tells them: the leader, who has the official level 5, and four
// groups, from 1 with the highest officials (level 4) to 4 with the plain members (level 1).
class Members {
  public:
    static constexpr int GROUPS = 4;
    static constexpr int groupOfLevel(int level) { return LEADER - level; }
    static constexpr int levelOfGroup(int group) { return LEADER - group; }

    void read(const Value& alliance);
    void readTitles(const Value& titles);  // `guild_titles` of the record

    const Value& leader() const { return leader_data; }  // none when the leader is no member
    const std::vector<Value>& group(int number) const { return at(number).members; }
    int titleOf(const Value& member) const;  // a row of "guild_position", or 0

    bool isOpen(int group) const { return at(group).isopen; }
    void toggle(int group);

  private:
    struct Group {
        std::vector<Value> members;
        bool isopen = false;
    };
    const Group& at(int number) const { return m_groups[number - 1]; }

    std::array<Group, GROUPS> m_groups;
    Value leader_data;
    std::map<std::string, int> title;  // by role id
};

// Component "leader": the card of the leader.
void showLeader(const Members& members, eng::Component& card);

// Component "Main_R_2_item": a group's heading and, while it is open, its members. Its child "btn_arrow"
// opens and closes it.
void showGroup(const Members& members, int group, eng::Component& row);

// The picture and the name of an official level.
void showLevel(int level, eng::Component& cell);

}  // namespace app::ui::alliance
