#pragma once

#include "app/frame/control_base.h"
#include "app/ui/field/field_guide.h"
#include "app/ui/field/model.h"
#include "app/ui/field/view.h"

namespace app::ui::field {

// The homestead's farm: seeds are dragged onto its plots, and what has grown is harvested.
class Control : public ControlOf<Model, View> {
  public:
    // What a tap on a building opens; `pointer` gets the button that a link is about.
    void openSite(int site, const Value& pointer = {});
    void harvest(int site);
    void setHud(std::vector<std::string> areas);

  private:
    void onCreate() override;
    void onEnter() override;

    void hearTimers();
    void jump();
    void runMenu(View::Action action);
    void showSeeds(bool shown);
    void plant(const std::string& seed, int plot);
    void take(const Value& record);  // from an answer
    void refresh(const Value& record);

    FieldGuide m_guide{*this};
    int selpop = 0;  // the site whose menu was opened last
};

}  // namespace app::ui::field
