#pragma once

#include <map>

#include "app/services/data_base.h"

namespace app::ui::friend_::my_friend {

enum class Page { Tree, Player, Search };
enum class GroupConst { NewRequests = 1, Friend, Group, BlackList };

// What another player is to us, by their record.
enum class Relationship { Friend, Stranger, Asked, HasAsked };
Relationship getRelationshipStatus(const Value& player);

// Opened with the player `usr` it has the page of that player alone; otherwise it has all groups, and begins
// with `page`.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    Page getInitPage() const;

    const Value& group(GroupConst group) const { return m_groups.at(group); }
    void setGroups(const Value& lists);
    void setFriends(const Value& friends) { m_groups[GroupConst::Friend] = friends; }
    // A player has been blocked, or no longer is.
    void setBlocked(const Value& player, bool blocked);
    // The friend with this id, or none.
    const Value& friendOf(const Value& uid) const;

    // The records that the player's page and the search show, or none.
    Value usr, result;

  private:
    void onCreate() override;
    void onEnter() override;

    std::map<GroupConst, Value> m_groups;
};

}  // namespace app::ui::friend_::my_friend
