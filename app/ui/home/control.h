#pragma once

#include "app/frame/control_base.h"
#include "app/ui/home/home_guide.h"
#include "app/ui/home/model.h"
#include "app/ui/home/view.h"

namespace app::ui::home {

// The player's own estate: taps on its buildings lead to their screens or to their menu.
class Control : public ControlOf<Model, View> {
  public:
    bool soakIsOver() const;
    void completeSoak();  // the hot spring's guests come out with their rewards

  private:
    void onCreate() override;
    void onEnter() override;

    void hearCostumes();
    void setTouchable(bool touchable);
    void refresh(int kind);
    void refreshAll();
    void openBuilding(const Value& data);
    void dress(const Value& costumes);
    void reloadBuildings();

    HomeGuide m_guide{*this};
    bool canClick = false;
};

}  // namespace app::ui::home
