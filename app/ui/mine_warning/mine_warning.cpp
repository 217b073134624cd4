// Who is on the way to the player and the alliance, with arms or to look around.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/mine_warning/warning_rows.h"
#include "app/utils/event_mgr.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/warning_data.h"
#include "engine/ui/ui.h"

namespace app::ui::mine_warning {

namespace {

// Looked up anew at each call, so no pointer to an earlier player's data is kept.
WarningData& warnings() { return *game_data->player->warningData; }

class View : public PopOf<dataBase> {
  public:
    void refresh() {
        // A copy, so that the rows and the index of a tap keep matching even if the shared list
        // changes before the next refresh.
        m_warnings = warnings().getWarningList().clone();
        get<eng::Widget>("lbEmpty")->setVisible(m_warnings.empty());
        get<eng::Widget>("btnIgnoreAll")->setEnabled(!m_warnings.empty());
        m_list->setCount([this] { return std::ssize(m_warnings.items()); });
    }

  private:
    void onCreate() override {
        addGrayBg();
        postOnClick("comPopBg/btn_win_close", MSG_CLOSE);
        postOnClick("btnIgnoreAll", "IgnoreAll"_k);
        // Made before the list gets its render function, which uses it for each row.
        m_rows = std::make_unique<WarningRows>(control());
        m_list = get<eng::List>("list");
        m_list->onRender([this](int index, eng::Component& row) { m_rows->show(row, m_warnings[index]); });
        m_list->onClickItem(
            [this](int index, eng::Component&) { post("LookItemDetail"_k, m_warnings[index]); });
    }

    Value m_warnings;
    eng::Ref<eng::List> m_list;
    std::unique_ptr<WarningRows> m_rows;
};

// Fills the list on entering and again with each MINE_WARNING_CHANGED. Ignoring all changes the
// shared data and doesn't redraw by itself, so the rows stay until the next refresh.
class Control : public ControlOf<dataBase, View> {
    void onCreate() override {
        on(UI_EVENT::MINE_WARNING_CHANGED, [this] { view().refresh(); });
        on("IgnoreAll"_k, [] { warnings().ignoreWarningAll(); });
        on("LookItemDetail"_k, [this](const Value& warning) {
            // Just an attack has a detail screen; a tap on another kind of warning does nothing.
            if (warning.integer("guard_type"_k) == WarningData::ATTACK)
                openView("mine_warning.nasty_detail", warning);
        });
    }
    void onEnter() override { view().refresh(); }
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>({.package = "MineWarning", .component = "MainList"});
}

}  // namespace app::ui::mine_warning
