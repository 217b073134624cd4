// The hub's third page: looking around among the alliances, and running the player's own.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/alliance/alliance.h"
#include "app/ui/go_to.h"
#include "app/utils/string_config.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::panel_settings {

namespace {

// The values are the numbers of the buttons "btn_1" to "btn_5". Leave has to stay the last one,
// because the loop in View::onCreate runs up to it.
enum class Msg { Edit = 1, List, Ranking, Applicants, Leave };

class View : public PopOf<dataBase> {
  public:
    // The level is read from game_data at each call, so "outdated" can simply call this again when
    // the player may have gained or lost the lead.
    void showLeave() {
        const bool leads = game_data->allianceData->ownLevel() == LEADER;
        get<eng::Component>("btn_5")->setTitle(
            _(leads ? "alliance_settings_btn_t51" : "alliance_settings_btn_t5"));
    }

  private:
    void onCreate() override {
        consumeTouch(false);
        for (int number = 1; number <= static_cast<int>(Msg::Leave); ++number)
            get<eng::Widget>("btn_" + std::to_string(number))->onClick([this, number] { post(Key(number)); });
        showLeave();
    }
};

class Control : public ControlOf<dataBase, View> {
    void onCreate() override {
        on(Msg::Edit, [this] {
            // Checked at the tap and not when the page is built, so a level that changed in
            // between counts.
            if (reachesLevel(LEADER)) openView("alliance.create", Value::map({{"type", 2}}));
        });
        on(Msg::List, [this] { openView("alliance.alliance_list", Value::map({{"type", 2}})); });
        on(Msg::Ranking, [this] { openView("rank", 1); });
        on(Msg::Applicants, [this] { openView("alliance.applicants"); });
        // Both captions of this button lead to the same view; the leader's case isn't told apart
        // here.
        on(Msg::Leave, [this] { openView("alliance.exit"); });
        on("outdated"_k, [this] { view().showLeave(); });
    }
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>(
        {.package = "Alliance", .component = "Main_R_3_Content", .comesBack = false});
}

}  // namespace app::ui::alliance::panel_settings
