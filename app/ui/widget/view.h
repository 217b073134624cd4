#pragma once

#include <optional>

#include "app/frame/view_base.h"
#include "app/ui/hud_targets.h"
#include "app/ui/widget/buff_icons.h"
#include "app/ui/widget/chat_preview.h"
#include "app/ui/widget/currency_bar.h"
#include "app/ui/widget/model.h"
#include "app/ui/widget/name_card.h"
#include "app/ui/widget/panels.h"
#include "app/ui/widget/right_buttons.h"
#include "app/ui/widget/team_panel.h"
#include "app/ui/widget/warning_button.h"

namespace app::ui::widget {

// The HUD: eight panels around the scene, each of its own class.
class View : public PopOf<Model> {
  public:
    View();

    Panels& panels() const { return *m_panels; }
    CurrencyBar& currencies() const { return *m_currencies; }
    NameCard& nameCard() const { return *m_nameCard; }
    BuffIcons& buffs() const { return *m_buffs; }
    TeamPanel& teams() const { return *m_teams; }
    ChatPreview& chat() const { return *m_chat; }
    WarningButton& warning() const { return *m_warning; }
    RightButtons& rightButtons() const { return *m_rightButtons; }

    void changeTitle();  // the home button leads home or back to the town

    const eng::Ref<eng::Button>& homeButton() const { return m_home; }
    const eng::Ref<eng::Button>& taskButton() const { return m_task; }

    // In world points, where the panel of a node is at rest.
    eng::Rect restingFrame(const eng::Node& node) const;
    HudTargets targets() const;
    std::optional<eng::Vec2> rightButtonPlace(int index) const;

  private:
    void onCreate() override;
    void place();
    void addButtons();
    eng::Vec2 awayOf(const eng::Node& node) const;

    std::unique_ptr<Panels> m_panels;
    std::unique_ptr<CurrencyBar> m_currencies;
    std::unique_ptr<NameCard> m_nameCard;
    std::unique_ptr<BuffIcons> m_buffs;
    std::unique_ptr<TeamPanel> m_teams;
    std::unique_ptr<ChatPreview> m_chat;
    std::unique_ptr<WarningButton> m_warning;
    std::unique_ptr<RightButtons> m_rightButtons;
    eng::Ref<eng::Button> m_home, m_task;
};

}  // namespace app::ui::widget
