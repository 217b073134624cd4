#pragma once

#include <string>
#include <vector>

#include "app/services/data_base.h"

namespace app::ui::widget {

class Model : public dataBase {
  public:
    // The channels of the chat preview: the player's alliance, then the whole server.
    bool showsChannel(const std::string& channel) const;
    void updateChannels();
    std::vector<Value> chatMessages() const;  // of each channel the latest

    std::vector<int> scoutStates() const;  // of those that are out

  private:
    void onEnter() override { updateChannels(); }

    std::vector<std::string> m_channels;
};

}  // namespace app::ui::widget
