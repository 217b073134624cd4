#pragma once

#include <deque>
#include <optional>
#include <type_traits>
#include <utility>

#include "app/game_context.h"

namespace app {

// The name of a message: a word of an enum within a screen, a text between screens.
class MsgKey : public Key {
  public:
    using Key::Key;
    MsgKey(Key key) : Key(key) {}
    template <class Enum>
    requires std::is_enum_v<Enum> MsgKey(Enum msg) : Key(static_cast<int>(msg)) {}
};

// What one screen says to another: a name and one value.
struct ScreenMessage {
    Key msg;
    Value data;
    bool byItself = false;  // see Acting
};

// First in, first out.
template <class Item>
class msgList {
  public:
    void addMsg(Item item) { m_items.push_back(std::move(item)); }
    std::optional<Item> pop() {
        if (m_items.empty()) return std::nullopt;
        Item first = std::move(m_items.front());
        m_items.pop_front();
        return first;
    }
    bool hasData() const { return !m_items.empty(); }
    void cleanAll() { m_items.clear(); }

    auto begin() { return m_items.begin(); }
    auto end() { return m_items.end(); }

  protected:
    std::deque<Item> m_items;
};

// Last in, first out.
template <class Item>
class stack : public msgList<Item> {
  public:
    void addData(Item item) { this->m_items.push_front(std::move(item)); }
};

}  // namespace app
