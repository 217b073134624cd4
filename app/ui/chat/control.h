/*
 * Declares the controller of the chat screen, whose private handlers answer events by changing the
 * model, asking the server and turning the view.
 */
#pragma once

#include <functional>

#include "app/ui/chat/model.h"
#include "app/ui/chat/view.h"

namespace app::ui::chat {

class Control : public ControlOf<Model, View> {
  public:
    Control();

    // Shows a message as if the server had sent it.
    void testAppendMsg(const Value& record);
    static Value testNewMessage(std::string_view content, std::string_view ch);  // by the player

  private:
    void onCreate() override;
    void onEnter() override;
    void onDestroy() override;

    void send(std::string_view typed);
    void sendTextMessage(const std::string& text);
    void received(const Value& news);
    void creatGroup(const Value& ids, std::function<void(const Value& group)> callback);
    // Asks the server for the group with this one player and turns to it in the answer, not at
    // once.
    void speakTo(const Value& player);
    void leaveGroup(const Value& groupId);
    void lookAt(const Value& sender);
    void goToBlock(const Value& block);
};

}  // namespace app::ui::chat
