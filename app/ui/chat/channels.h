#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "app/game_context.h"

namespace app::ui::chat {

struct Channel {
    std::string id, title;
    std::string icon;  // of the server's own channels
    Value group;       // of a private chat or a group: what the server tells of it
    std::int64_t top = NOT_PINNED;
    int index = 0;  // its place while it is not pinned

    static constexpr int NOT_PINNED = -1;
    bool pinned() const { return top > NOT_PINNED; }
};

// The channels that the player can speak on: the pinned ones first, the latest at the head, then the server's
// own, then private chats and groups. Positions count from 0; -1 is none.
class Channels {
  public:
    // `groups` as the server lists them, `places` as places() gave them.
    void build(const Value& groups, const Value& places);

    const std::vector<Channel>& list() const { return m_list; }
    int find(std::string_view id) const;

    void pin(int position);
    void unpin(int position);
    Value places() const;  // channel id → place among the pinned ones from 1, or -1

    // A new one comes last. Gives its position; none for a group without an id.
    int add(const Value& group);
    int remove(std::string_view id);  // gives the position that it had

  private:
    void addOwn(const char* id, std::string title, const char* icon);
    void readPlaces(const Value& places);
    void sort();

    std::vector<Channel> m_list;
    std::int64_t m_lastPin = 0;  // the `top` of the latest
};

// The member of a group who is not the player: in a private chat the other one. None without members.
const Value& otherMember(const Value& group);

}  // namespace app::ui::chat
