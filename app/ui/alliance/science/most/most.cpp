// A technology at its highest level.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/alliance/science/science_data.h"
#include "app/utils/string_config.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::science::most {

namespace {

using namespace ui::science;

class Model : public dataBase {
  public:
    int tech() const { return params().integer("guild_tech_id"_k); }
    // Filled in `onEnter` before the window is drawn. It is the one thing needed from the answer,
    // so the rest of the science data is dropped there.
    int level = 0;

  private:
    void onCreate() override { getData("get_guild_techs"); }
    void onEnter() override {
        ScienceData science;
        science.read(data());
        level = science.of(tech()).level;
    }
};

class View : public PopOf<Model> {
    void onCreate() override {
        addGrayBg();
        postOnClick("btn_info", "showinfo"_k);
        // The page and its tip are set before the row is looked up, so they appear even when the
        // level has no row.
        u_view->controller("c1").select(PAGE::HIGHEST);
        get<eng::Text>("lb_tip")->setText(_("alliance_science_is_the_most"));
        const auto* now = technology::allianceLevel(model().tech(), model().level);
        if (!now) return;
        // There is no level after this one, so the effects are compared with an empty value. The
        // level shown is the one from the server's data, not a number from the parameters.
        showTechnology(*u_view,
                       {.name = now->name,
                        .icon = now->icon,
                        .story = now->story,
                        .level = model().level,
                        .highest = technology::highestAllianceLevel(model().tech()),
                        .effects = compareEffects(now->effect, {})},
                       [this] { post(MSG_CLOSE); });
    }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        // The table of levels needs just the technology's id, which the parameters hold; nothing
        // is loaded for it here.
        on("showinfo"_k, [this] { openLevelTable(*this, model().tech()); });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Common", .component = "pop_common_lvup", .transfer = true});
}

}  // namespace app::ui::alliance::science::most
