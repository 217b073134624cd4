// What a technology lacks for its next level, and the way there. With `isSkill` it tells that a skill waits
// for its technology.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/alliance/science/science_data.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::science::ills {

namespace {

using namespace ui::science;

class Model : public dataBase {
  public:
    ScienceData science;

    int tech() const { return params().integer("guild_tech_id"_k); }
    int level() const { return science.of(tech()).level; }
    // The tree passes this for a skill that is still at level 0, and leaves it out for a
    // technology with unmet needs.
    bool isSkill() const { return params().boolean("isSkill"_k); }

  private:
    void onCreate() override { getData("get_guild_techs"); }
    void onEnter() override { science.read(data()); }
};

class View : public PopOf<Model> {
    // The window is drawn once and never refreshed, so the model must have read its data in
    // `onEnter` before this runs.
    void onCreate() override {
        addGrayBg();
        postOnClick("btn_info", "showinfo"_k);
        postOnClick("btn_skill_goto", "skipto"_k);
        get<eng::Text>("lb_tip")->setText(_("alliance_science_skill_unlock"));
        u_view->controller("c1").select(model().isSkill() ? PAGE::SKILL_LOCKED : PAGE::CONDITIONS);

        const int tech = model().tech(), level = model().level();
        // The window describes the next level if there is one, else the present one. At level 3 of
        // 5 it shows row 4 and compares the effects of 3 and 4; at level 5 it falls back to row 5.
        // `shown` is null only when neither row exists.
        const auto *now = technology::allianceLevel(tech, level),
                   *next = technology::allianceLevel(tech, level + 1), *shown = next ? next : now;
        if (!shown) return;
        showTechnology(*u_view,
                       {.name = shown->name,
                        .icon = shown->icon,
                        .story = shown->story,
                        .level = level,
                        .highest = technology::highestAllianceLevel(tech),
                        .effects = compareEffects(now ? now->effect : Value(), next ? next->effect : Value(),
                                                  Units::PercentOnly)},
                       [this] { post(MSG_CLOSE); });

        std::vector<Condition> conditions;
        // Each unmet need becomes a line with the icon, the name and the level it asks for, as in
        // a name followed by level 4. A need whose level has no row is left out. The row's key
        // goes along, so that a tap tells which technology to open.
        for (const technology::Gate& gate : model().science.unmet(tech))
            if (const auto* row = technology::allianceLevel(gate.tech, gate.level))
                conditions.push_back({res_utils::getIcon(row->icon),
                                      row->name + " " + _("common_level2") + std::to_string(gate.level),
                                      row->id});
        showConditions(*u_view, conditions, [this](const Value& key) { post("goto"_k, key); });
    }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        // The key comes from the tapped condition, and the tree opens the window of that
        // technology.
        on("goto"_k, [this](const Value& key) { leaveFor("goto"_k, key); });
        // Here the window's own id is sent, and the tree scrolls to it and marks it instead of
        // opening a window.
        on("skipto"_k, [this] { leaveFor("skipTo"_k, model().tech()); });
        on("showinfo"_k, [this] { openLevelTable(*this, model().tech()); });
    }
    // Both ways lead back to the tree. The message is sent first and this window closes after it,
    // so the tree does the rest by itself.
    void leaveFor(Key msg, const Value& technology) {
        updateMsg(msg, technology, TREE);
        closeView();
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Common", .component = "pop_common_lvup", .transfer = true});
}

}  // namespace app::ui::alliance::science::ills
