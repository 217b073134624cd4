#pragma once

#include <optional>

#include "app/frame/view_base.h"
#include "app/ui/mine/camera.h"
#include "app/ui/mine/fog.h"
#include "app/ui/mine/messages.h"
#include "app/ui/mine/model.h"
#include "app/ui/mine/teams.h"
#include "engine/skeleton/skeleton.h"
#include "engine/ui/ui.h"

namespace app::ui::mine {

// The world map with its minimap and buttons. What stands on it is drawn by slots.h, Scouts and Fog.
class View : public PopOf<Model> {
  public:
    const Tiles& tiles() const { return *m_tiles; }
    Scouts& scouts() const { return *m_scouts; }
    Fog& fog() const { return *m_fog; }
    Camera& camera() const { return *m_camera; }

    void setArea(int area);  // marks it on the minimap and shows its middle
    void centerMapToPosition(Block block, bool highlight);
    void setAllViewVisible(bool all);
    void setDraggable(bool draggable) { camera().scroll().setDraggable(draggable); }

    void showScoutPopup(Block block);
    void showReceiveRewardPop(const Value& reward, Block block);

    // What the tutorial points at; null while it doesn't show.
    eng::Ref<eng::Widget> btn_guide_scouting() const { return m_scoutButton.lock(); }
    eng::Ref<eng::Widget> btn_guide_receive_reward() const { return m_rewardButton.lock(); }
    void hideScoutPopup();

  private:
    void onCreate() override;
    void onDestroy() override;
    void buildMinimap();
    void showIndicator();
    void tapped(eng::Vec2 onScreen);
    void toggleScale();
    void showScale();
    void showBlingAnimOnSlot(Block block);
    void showHelpTips();
    void flyToBag(const eng::Ref<eng::Component>& pop, const Value& bag);

    eng::Ref<Tiles> m_tiles;
    std::unique_ptr<Scouts> m_scouts;
    std::unique_ptr<Fog> m_fog;
    std::unique_ptr<Camera> m_camera;
    eng::Ref<eng::Component> m_minimap;
    eng::Ref<eng::Skeleton> m_bling;  // the light on the block touched last
    eng::Vec2 m_touched;              // on the screen: a tap, or the block shown last
    std::weak_ptr<eng::Component> m_scoutPop;
    std::weak_ptr<eng::Widget> m_scoutButton, m_rewardButton;
};

}  // namespace app::ui::mine
