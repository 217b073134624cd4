#pragma once

#include "app/frame/control_base.h"
#include "app/ui/hot_springs/model.h"
#include "app/ui/hot_springs/view.h"

namespace app::ui::hot_springs {

// Tired characters are sent into the water and fetched out of it.
class Control : public ControlOf<Model, View> {
    void onCreate() override;
    void onEnter() override;
    void onDestroy() override;

    void reload() { fetchBathers(false); }
    void fetchBathers(bool quietly);
    void reloadBuildings();
    void soakOver();
    void startSoak(const std::string& character, const std::string& place);
    void showDetail(const std::string& character);
    void award_card();
    void execGuide();
    void showDrag();
};

}  // namespace app::ui::hot_springs
