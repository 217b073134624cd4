#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "app/frame/view_base.h"
#include "app/ui/profile/model.h"

namespace eng {
class List;
}

namespace app::ui::profile {

enum class Msg { AddStamina = 1, EditName, OpenScreen, NotOpen, Music };

class View : public PopOf<Model> {
  public:
    void refresh();
    void refreshAvatar();
    void refreshStamina();
    void showMusic(bool on);

    eng::Ref<eng::Component> avatar() const;
    eng::Ref<eng::Component> pencil() const;  // beside the name

  private:
    // A button of the bottom row, by the number of its icon and text. One without a message does nothing.
    struct BottomButton {
        int number;
        std::optional<Msg> msg = {};
        const char* screen = "";
    };
    void onCreate() override;
    const std::vector<BottomButton>& bottomButtons() const;
    void showKills();

    eng::Ref<eng::List> m_buttons;
};

}  // namespace app::ui::profile
