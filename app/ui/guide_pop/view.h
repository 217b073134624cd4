#pragma once

#include <memory>
#include <string>

#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/guide_pop/step.h"
#include "engine/scene/shapes.h"
#include "engine/skeleton/skeleton.h"
#include "engine/ui/ui.h"

namespace app::ui::guide_pop {

// Shows one step of the tutorial at a time and takes every touch: most are eaten, one inside the target
// reaches the screen below or its callback.
class View : public PopOf<dataBase> {
  public:
    View();
    void show(const Value& params);
    const Step& step() const { return m_step; }
    bool waits() const;  // for something to happen: there is nothing to press, or no longer

  private:
    void onCreate() override;
    void onEnter() override;

    void watch(double seconds);
    void redraw();
    void drawBackground();
    void drawCultivation();
    eng::Ref<eng::Skeleton> addBackground(std::string_view name, std::string_view action, bool repeats);
    void drawDialogue(const Dialogue& dialogue);
    void drawPlayer(const Dialogue& dialogue);
    void drawSpeaker(const Dialogue& dialogue);
    void drawAnimation(const Dialogue& dialogue);
    void drawPointer();
    void drawFinger();
    void pointAtTarget();
    void drawSwipe();
    void hideDialogue();
    void hidePointer();
    void clear();

    void lockTouches(double seconds);
    eng::Claim touchBegan(const eng::Touch& touch);
    void touchEnded(const eng::Touch& touch);
    void missed();
    void callBack();

    Step m_step;
    std::string m_speaker;
    eng::Ref<eng::Node> m_listener;
    eng::Ref<eng::ColorLayer> m_spotlight;
    eng::Ref<eng::Skeleton> m_finger, m_swipe, m_swipeHand;
    std::optional<eng::Vec2> m_pointed;  // where the finger stands
    eng::Ref<eng::Text> m_text;
    eng::Ref<eng::Picture> m_box, m_speakerIcon;
    eng::Ref<eng::Component> m_left, m_right, m_playerHolder, m_speakerHolder, m_animation, m_background;
    std::string m_backgroundShown;
    eng::TimerId m_unlock = 0, m_delay = 0;
    bool m_locked = false, m_animationPlays = false, m_cultivates = false;
    bool m_hearsEnd = false;  // the present touch counts when it ends
    bool m_pressed = false;   // what the step points at
    double m_astray = 0;      // seconds since the step can't be done any more
};

}  // namespace app::ui::guide_pop
