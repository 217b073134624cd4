#pragma once

#include "app/ui/chat/channels.h"
#include "engine/ui/ui.h"

namespace app::ui::chat {

// A channel's title with its picture: that of the other player, or a sign for the server's own channels.
class ChannelHead {
  public:
    explicit ChannelHead(eng::Component& component)
        : m_title(component.get<eng::Text>("title")),
          m_avatar(component.get<eng::Component>("comAvatar")),
          m_icon(component.get<eng::Picture>("sysIcon")) {}

    void show(const Channel& channel) const;

  private:
    eng::Ref<eng::Text> m_title;
    eng::Ref<eng::Component> m_avatar;
    eng::Ref<eng::Picture> m_icon;
};

}  // namespace app::ui::chat
