/*
 * Declares the controller that joins a Model and a View for the mine map and owns the MapGuide
 * that works on it; the event hooks and drawing steps stay private, so other code drives it
 * through three public calls.
 */
#pragma once

#include "app/frame/control_base.h"
#include "app/ui/mine/map_guide.h"
#include "app/ui/mine/view.h"

namespace app::ui::mine {

class Control : public ControlOf<Model, View> {
  public:
    void showHud(std::vector<std::string> areas);
    void moveTo(Block block);
    // Lets the player choose a scout and sends it.
    void sendScout(Block block, std::function<void()> sent = {});

  private:
    void onCreate() override;
    void onEnter() override;
    void onDestroy() override;
    void hearMap();
    void hearScouts();

    void showFog();
    void openBlock(const Value& data);
    void openInside(Block block, const Value& data);
    void openBox(Block block);
    void explore(const Value& blockId);
    void search(const Value& wanted);
    void showHome();
    void updateCurArea(bool force);
    void lookAnew();

    void showTeams(const Value& teams);
    void showScouts(bool fly);
    void countDown();
    void completeExplore(const Value& done);

    // The guide holds a reference to this control; as a member it is destroyed before the base
    // part.
    MapGuide m_guide{*this};
};

}  // namespace app::ui::mine
