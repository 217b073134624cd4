#pragma once

#include <memory>

#include "app/frame/control_base.h"
#include "app/ui/widget/hud_guide.h"
#include "app/ui/widget/model.h"
#include "app/ui/widget/view.h"

namespace app {
struct TeamInfo;
}

namespace app::ui::widget {

// Hears what has changed anywhere in the game and shows it, and opens what the HUD's buttons lead to.
class Control : public ControlOf<Model, View> {
  public:
    void goHome();  // the home button

  private:
    void onCreate() override;
    void onEnter() override;
    void hearChanges();
    void hearScreens();
    void hearButtons();

    void refreshTeams(const std::shared_ptr<TeamInfo>& teams);
    void closeAlliance();
    void closeWaysIn();
    void showChat();
    void checkWarning();
    void requestTeams();

    void openTeam(int row);
    void openButton(const std::string& name);

    HudGuide m_guide{*this};
    std::shared_ptr<TeamInfo> m_teams;  // as last told
    bool m_talking = false;             // a dialogue of the tutorial runs
};

}  // namespace app::ui::widget
