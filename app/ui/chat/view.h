#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "app/frame/view_base.h"
#include "app/ui/chat/channel_rows.h"
#include "app/ui/chat/input_bar.h"
#include "app/ui/chat/message_rows.h"
#include "app/ui/chat/model.h"

namespace app::ui::chat {

class View : public PopOf<Model> {
  public:
    void changeToSysChannByIndex(int position);
    void keepChannel();  // after the list was built anew; the first one in the place of one that is gone
    const std::string& getCurChannel() const { return m_channel; }  // "" while none is selected

    void refreshChList();
    // The messages of the selected channel; does nothing when `ch` is another one.
    void updateMessage(std::string_view ch = {});
    void clearInput() { m_input->clear(); }

  private:
    void onCreate() override;
    void onEnter() override;

    void setSelectedChData(const Channel& channel);
    void markRead() const;
    void setUpFriendMenu();

    void changeChExpand();
    void showExpand() const;
    void setNewMsg() const;
    void close();

    std::string m_channel;
    bool m_expanded = true;
    std::unique_ptr<ChannelRows> m_channels;
    std::unique_ptr<MessageRows> m_messages;
    std::unique_ptr<InputBar> m_input;
    eng::Ref<eng::Component> m_window, m_newMsgNum;
};

// Which way a finger went along a line: 1 to the right, -1 to the left, 0 neither.
int getDragDirection(eng::Vec2 way);

}  // namespace app::ui::chat
