// Gives one of the alliance's titles to a member. Opened with a list: the member's group and record.
#include "app/config_utils/config_tables.h"
#include "app/config_utils/effect_lines.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/alliance/members.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/vo/alliance_data.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::designate {

namespace {

enum class Msg { Confirm };

// The alliance's record is requested in onCreate and read in onEnter, which works out the title
// that the member holds now. Entry 1 of the params is the member's record; entry 0, the group, is
// not read here.
class Model : public dataBase {
  public:
    int sel = 0;  // the chosen title, a row of "guild_position"; 0: none

    const Value& member() const { return params()[1]; }
    // Compares with the title held on entering, not with the last click: if the member holds 3,
    // picking 5 and then 3 again counts as unchanged.
    bool isChanged() const { return sel != cur_sel; }

  private:
    void onCreate() override { getData("guild_info", AllianceData::own()); }
    void onEnter() override {
        Members members;
        members.readTitles(data()["guild_titles"_k]);
        // Both start equal, so a confirm without a pick sends nothing.
        sel = cur_sel = members.titleOf(member());
    }

    int cur_sel = 0;
};

class View : public PopOf<Model> {
    void onCreate() override {
        window(richText("alliance_member_mng_designate") + " " + model().member().text("nickname"_k));
        postOnClick("btn_confirm", Msg::Confirm);

        const Table& titles = getTableConfig("guild_position");
        auto list = get<eng::List>("list_title");
        // List rows count from 0 and table rows from 1, so index 0 shows title 1; the click
        // handler and the select() below shift by the same one. A sel of 0 becomes -1, which is no
        // row's index.
        list->onRender([&titles](int index, eng::Component& card) { show(titles, index + 1, card); });
        list->onClickItem([this](int index, eng::Component&) { post("sel"_k, index + 1); });
        list->setCount(static_cast<std::ptrdiff_t>(titles.size()));
        list->select(model().sel - 1);
    }

    static void show(const Table& titles, int id, eng::Component& card) {
        const Row title = titles[id];
        // The id also names the picture: title 3 needs "alliance_sp_official_3" in the package.
        card.setIcon("ui://Alliance/alliance_sp_official_" + std::to_string(id));
        card.setTitle(title["name"_k].text());
        card.get<eng::Text>("lb_des")->setText(title["declaration"_k].text());
        auto list = card.get<eng::List>("list_effect");
        const auto effects = getBuffEffectList(title["effect"_k]);
        // The lambda keeps its own copy of the effects, because the list still holds it after
        // show() has returned and the local is gone.
        list->onRender([effects](int index, eng::Component& row) {
            const EffectLine& effect = effects[index];
            row.setTitle(effect.name + effect.value_desc);
        });
        list->setCount(effects.size());
    }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("sel"_k, [this](const Value& title) { model().sel = title.integer(); });
        on(Msg::Confirm, &Control::confirm);
        on("outdated"_k, [this] { closeView(); });  // the member has gone
    }

    void confirm() {
        if (!model().isChanged()) return addMoveTips(_("alliance_designate_unchanged"));
        model().getNetData(
            "guild_set_title",
            Value::map({{"title_id", model().sel}, {"role_id", model().member()["role_id"_k]}}),
            [this](const Value& answer) {
                addMoveTips(_("common_exec_success"));
                // The answer is handed to the member panel before this window closes; the model
                // here is not updated.
                updateMsg("update_designate"_k, answer, "alliance.panel_humans");
                closeView();
            });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Alliance", .component = "Main_mem_designate", .transfer = true});
}

}  // namespace app::ui::alliance::designate
