// Which resource a skill shall raise. Opened with the skill's `config_id` and `level`.
#include "app/config_utils/config_tables.h"
#include "app/config_utils/effect_lines.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/alliance/science/science_data.h"
#include "app/ui/ui_elements.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::science::skill::skill_sel {

namespace {

// The skill and its level come from the parameters; the one thing that changes here is the chosen
// place.
class Model : public dataBase {
  public:
    // Counts from 0, while "change" carries places from 1, so Control subtracts 1.
    int sel = 0;  // the place of the effect

    const Value& skill() const { return params()["config_id"_k]; }
    const Value& effects() const {
        // Lets an unknown level return a reference to an empty value.
        static const Value none;
        const auto* row = technology::allianceLevel(skill().integer(), params().integer("level"_k, 1));
        return row ? row->effect : none;
    }
};

class View : public PopOf<Model> {
    void onCreate() override {
        window(richText("alliance_science_skill_sel_title"));
        postOnClick("btn_confirm", "activate"_k);
        auto list = get<eng::List>("list_resource");
        const auto lines = getBuffEffectList(model().effects());
        // The lines are captured by copy because cells are drawn after onCreate has returned. They
        // must stand in the order of effects(), since a clicked place is used as an index there.
        list->onRender([lines](int index, eng::Component& cell) {
            constexpr const char* PICTURES[] = {"mine_icon_xianguo", "mine_icon_lingmu", "mine_icon_xuanyu",
                                                "mine_icon_jinglu"};
            const EffectLine& line = lines[index];
            // The table's rows count from 1, so cell 0 takes row 1.
            const std::string mine = getTableConfig("guild_mine")[index + 1]["name"_k].text();
            // The pictures repeat after four: cell 4 gets the first again.
            cell.setIcon(res_utils::getImage(PICTURES[index % 4]));
            // Keeps what stands before "宝"; a name without it stays whole.
            cell.setTitle(mine.substr(0, mine.find("宝")));
            cell.get<eng::Text>("lb_effect")->setText(line.name + line.value_desc);
        });
        list->onClickItem([this](int index, eng::Component&) { post("change"_k, index + 1); });
        list->setCount(lines.size());
        // Has to agree with the starting value of `sel`, or confirming without a click would
        // activate another effect than the marked one.
        list->select(0);
    }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("change"_k, [this](const Value& place) { model().sel = static_cast<int>(place.integer()) - 1; });
        on("outdated"_k, [this] { closeView(); });  // another official has activated it
        on("activate"_k, [this] {
            // The server gets the third element of the chosen effect, not its place in the list.
            const Value& effect = model().effects()[model().sel][2];
            model().getNetData("activate_guild_skill",
                               Value::map({{"skill_id", model().skill()}, {"skill_index", effect}}),
                               [this](const Value& answer) {
                                   // The skill's screen takes over this answer and needs no
                                   // request of its own.
                                   updateMsg("activateFromSel"_k, answer, "alliance.science.skill");
                                   closeView();
                               });
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Alliance", .component = "pop_skill_sel", .transfer = true});
}

}  // namespace app::ui::alliance::science::skill::skill_sel
