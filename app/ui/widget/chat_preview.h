#pragma once

#include <functional>
#include <vector>

#include "app/game_context.h"
#include "engine/ui/ui.h"

namespace app::ui::widget {

// The latest messages of the main channels, a page for each.
class ChatPreview {
  public:
    ChatPreview(const eng::Ref<eng::Component>& panel, std::function<void()> opened);

    void refresh(std::vector<Value> pages);  // of each channel its last messages, oldest first

  private:
    void showPage(int index, eng::Component& page) const;
    void showDots() const;

    eng::Ref<eng::Component> m_panel;
    eng::Ref<eng::List> m_list;
    std::vector<Value> m_pages;
};

}  // namespace app::ui::widget
