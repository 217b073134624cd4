/*
 * Shows a server channel by its icon and a custom group by its other member's avatar, hiding
 * whichever of the two pictures is not in use.
 */
#include "app/ui/chat/channel_head.h"

#include "app/ui/portraits.h"
#include "app/utils/chat_const.h"

namespace app::ui::chat {

void ChannelHead::show(const Channel& channel) const {
    const bool isGroup = CHAT_CONST::isCustomGroup(channel.id);
    m_title->setText(channel.title);
    m_avatar->setVisible(isGroup);
    m_icon->setVisible(!isGroup);
    if (!isGroup) return m_icon->setUrl(channel.icon);
    const Value& other = otherMember(channel.group);
    // Without another member an empty map goes in, so updateAvatar() gets a map either way.
    updateAvatar(*m_avatar, other.isMap() ? other : Value::map());
}

}  // namespace app::ui::chat
