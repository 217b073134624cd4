// All bonuses of the player in two tabs: for the economy, and for fights.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/effect_list/overview.h"
#include "app/ui/ui_elements.h"
#include "app/utils/event_mgr.h"
#include "app/utils/rich_text.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "engine/ui/ui.h"

namespace app::ui::effect_list {

namespace {

constexpr int TABS = 2;

class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    // Tabs are numbered from 1, as on the buttons, while the array starts at 0: tab 2 is
    // m_tabs[1]. Any other number would read outside the array.
    const std::vector<Line>& tab(int number) const { return m_tabs[number - 1]; }
    // Builds both tabs from the same answer, so that changing the tab needs no new request. The
    // privilege level is looked up at this moment, and a later change of it shows only after the
    // next read.
    void read(const Value& answer) {
        const int vip = game_data->getUserStatusByKey("vip"_k, "level"_k).integer();
        m_tabs[0] = economyLines(answer, vip);
        m_tabs[1] = combatLines(answer, vip);
    }

  private:
    void onCreate() override { getData("get_buff_list"); }
    void onEnter() override { read(data()); }

    std::vector<Line> m_tabs[TABS];
};

class View : public PopOf<Model> {
  public:
    // The tab number must be stored before refresh(), because both the row count and the row
    // renderer look up their lines through m_tab.
    void show(int tab) {
        setPopInfoWindow(*u_view, richText("build_effect_list_title" + std::to_string(tab)),
                         [this] { post(MSG_CLOSE); });
        for (int number = 1; number <= TABS; ++number) button(number)->setSelected(number == tab);
        m_tab = tab;
        refresh();
        m_list->scroll().toTop();
    }
    // Keeps the scroll position alone; only show() goes back to the top.
    void refresh() { m_list->setCount(model().tab(m_tab).size()); }

  private:
    void onCreate() override {
        addGrayBg();
        get<eng::Text>("lb_des")->setText(richText("build_effect_list_des"));
        m_list = get<eng::List>("list_effect");
        m_list->onRender(
            [this](int index, eng::Component& row) { showLine(model().tab(m_tab)[index], row); });
        // A click only posts the number. The controller answers by calling show(), which then
        // marks the button and fills the list.
        for (int number = 1; number <= TABS; ++number)
            button(number)->onClick([this, number] { post("change"_k, number); });
    }

    eng::Ref<eng::Button> button(int tab) const { return get<eng::Button>("btn_tab" + std::to_string(tab)); }

    // Sets the kind and the colour in both cases, so a row that showed another line before keeps
    // nothing of its look.
    static void showLine(const Line& line, eng::Component& row) {
        constexpr eng::Color usual{96, 73, 106}, reduction{192, 105, 105};
        row.controller("kind").select(line.isMain ? "main" : "origin");
        row.setTitle(line.title);
        auto value = row.get<eng::Text>("lb_value");
        value->setText(line.value);
        value->setColor(line.isReduction ? reduction : usual);
    }

    eng::Ref<eng::List> m_list;
    int m_tab = 1;
};

// Decides when the overview is filled: it opens on the first tab, follows the tab buttons, and
// asks for the bonuses again when one of the listed events says they may differ.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        onTab("change"_k, [this](const Value& tab) { view().show(tab.integer()); });
        // Those of the alliance, of what it has activated, and of a building that has risen.
        for (Key changed :
             {Key(ui_const::EVENT_GUILD_CHANGED), Key(UI_EVENT::BUFF_LIST_CHANGED), "end_tick"_k})
            on(changed, &Control::askAnew);
    }
    void onEnter() override { view().show(1); }

    // The model must take in the answer before the view refreshes, since the rows are read from
    // the model. The player stays on the open tab.
    void askAnew() {
        model().getNetData("get_buff_list", {}, [this](const Value& answer) {
            model().read(answer);
            view().refresh();
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "MainScene", .component = "Effect_List", .transfer = true, .hud = {"rt"}});
}

}  // namespace app::ui::effect_list
