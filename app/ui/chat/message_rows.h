#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/game_context.h"
#include "engine/ui/ui.h"

namespace app::ui::chat {

// What was said on a channel: the player's own messages on the right, all others on the left.
class MessageRows {
  public:
    struct Events {
        std::function<void(const Value& sender)> lookAt;
        std::function<void(const Value& block)> position;
        std::function<void(const Value& mail, const Value& sender)> report;
    };
    MessageRows(const eng::Ref<eng::List>& list, Events events);

    // Rows as Model::getMsgsByChId gives them. The latest comes into view, unless the player reads further up
    // and has not said it.
    void show(std::vector<Value> rows, bool namesAlliances);
    void toEnd();

  private:
    struct Parts;
    std::string kindOf(const Value& row) const;
    void showMessage(const Value& message, eng::Component& row) const;
    void showShare(const std::string& content, const Value& sender, eng::Component& card) const;

    eng::Ref<eng::List> m_list;
    Events m_events;
    std::vector<Value> m_rows;
    bool m_namesAlliances = false;
};

}  // namespace app::ui::chat
