#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/frame/red_dot.h"
#include "app/vo/red_dots.h"

namespace app {

// Shows and hides the game's red dots. Screens register their buttons for a key and never work a dot
// out themselves; a button that is gone leaves by itself.
class ReddotData : public RedDots {
  public:
    // The button shows the key's dot from now on. `param` keeps apart buttons of one key that are updated one
    // by one.
    void registerButtonWithKey(const eng::Ref<eng::Node>& button, std::string_view key,
                               std::string_view param = {}, RedDotPlace place = {},
                               bool forceRefresh = false);
    void unregisterButtonWithKey(std::string_view key, std::string_view param = {});

    // What the server says of some or all red dots. The dots follow with updateKeyAll, or with updateKey for
    // one.
    void updateRedDotStatus(const Value& redDots);
    void setStatusByKey(std::string_view entry, const Value& value) { redDotData.set(entry, value); }
    void updateKeyAll();
    // True when the key changed; then its parents follow.
    bool updateKey(std::string_view key, std::string_view param = {});

    // Private chats with messages not seen yet.
    void setRedotChatNewById(const Value& id) { chatNew().set(id.text(), true); }
    void clearRedotChatNewById(const Value& id) { chatNew().erase(id.text()); }
    bool getRedotChatNewById(const Value& id) const { return redDotData["chat_new"_k].boolean(id.text()); }

  private:
    struct Button {
        std::weak_ptr<eng::Node> node;
        RedDotPlace place;
    };
    struct Observer {
        void dropGone();
        std::vector<Button> buttons;
        std::optional<bool> value;  // as last worked out
    };
    Observer& observer(std::string_view key, std::string_view param);
    Value chatNew() const { return redDotData["chat_new"_k]; }

    std::map<std::string, Observer> observers;  // by key and param
};

}  // namespace app
