#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/ui/chat/model.h"
#include "engine/ui/ui.h"

namespace app::ui::chat {

// The list of channels. A row slides aside and uncovers its buttons; one at a time stays open.
class ChannelRows {
  public:
    struct Events {
        std::function<void(const Channel&)> selected;
        std::function<void(const std::string&id)> top, del;
    };
    ChannelRows(const eng::Ref<eng::List>& list, const Model& model, Events events);

    void refresh(const std::string& selected);

  private:
    struct Parts;
    void show(const Channel& channel, eng::Component& row);
    static void showNewest(const Value& message, Parts& parts);
    void slide(Parts& parts, const eng::UiEvent& event);
    void release(Parts& parts);

    eng::Ref<eng::List> m_list;
    const Model& m_model;
    Events m_events;
    std::string m_selected, m_open;
    bool m_slid = false;  // the present touch moves a row, so it is no tap
};

}  // namespace app::ui::chat
