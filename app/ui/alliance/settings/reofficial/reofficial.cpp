// Changes a member's official level, up to handing over the leadership. Opened with a list: the member's
// group and record.
#include <algorithm>

#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/alliance/members.h"
#include "app/ui/game_tips.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::settings::reofficial {

namespace {

enum class Msg { Confirm };

// Works with two scales: the group, which is the member's place in the panel's list, and the
// official level. Members converts one into the other, and the opening list holds only the group.
class Model : public dataBase {
  public:
    int level = 0;  // the chosen one

    int group() const { return params()[0].integer(); }
    int present() const { return Members::levelOfGroup(group()); }
    const Value& role_data() const { return params()[1]; }

  private:
    // The present level starts as the chosen one, so confirming without a click ends at the first
    // test in confirm().
    void onEnter() override { level = present(); }
};

class View : public PopOf<Model> {
    void onCreate() override {
        window(richText("alliance_member_mng_title") + " " + model().role_data().text("nickname"_k));
        get<eng::Text>("lb_des")->setText(_("alliance_member_mng_des"));
        postOnClick("btn_confirm", Msg::Confirm);
        auto list = get<eng::List>("list_level");  // the leader first
        // Levels fall as rows go down: row 0 is LEADER and the last row, LEADER - 1, is level 1.
        list->onRender([](int index, eng::Component& cell) { showLevel(LEADER - index, cell); });
        // Posts the position counted from 1, not the level. The control turns it back: row 0 posts
        // 1, and LEADER + 1 - 1 gives LEADER. Both formulas must change together with the order of
        // the rows.
        list->onClickItem([this](int index, eng::Component&) { post("change"_k, index + 1); });
        list->setCount(LEADER);
        list->select(LEADER - model().level);
    }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("change"_k,
           [this](const Value& choice) { model().level = LEADER + 1 - static_cast<int>(choice.integer()); });
        on(Msg::Confirm, &Control::confirm);
        on("outdated"_k, [this] { closeView(); });  // the member has gone
    }

    // The order of the tests matters. An unchanged level is turned away first, so a member who is
    // OFFICIAL already never reaches the test for room and isn't told that the places are full.
    // Only handing over the leadership asks for a confirmation; other changes are sent at once.
    void confirm() {
        const int level = model().level;
        if (level == model().present()) return addMoveTips(_("alliance_science_do_already_thislevel"));
        if (level == OFFICIAL && !hasRoom()) return addMoveTips(_("alliance_member_mng_full"));
        if (level != LEADER) return change();
        // The answer is bound to the life of this control, because it arrives later, when the view
        // may have been closed.
        openGameTips(
            {.content = richText("alliance_member_mng_zhuanrang"), .callback = life().bind([this](bool yes) {
                 if (yes) change();
             })});
    }

    // Counts only entries whose level is exactly OFFICIAL; holders of other levels take up none of
    // these places. The last free place can still be given, as the count must be below the limit
    // before the change.
    static bool hasRoom() {
        const Value alliance = game_data->allianceData->getAllianceData();
        return std::ranges::count_if(alliance["official"_k].entries(), [](const auto& member) {
                   return member.value.integer() == OFFICIAL;
               }) < rules::MOST_OFFICIALS;
    }

    void change() {
        const Value args =
            Value::map({{"level", model().level}, {"role_id", model().role_data()["role_id"_k]}});
        // The panel gets the server's answer with the group that the member leaves and the one
        // that he joins. group() still gives the old one here, since it reads the opening
        // parameters, which the change doesn't touch.
        model().getNetData("guild_set_official", args, [this](const Value& alliance) {
            updateMsg("updateMember"_k,
                      Value::list({alliance, model().group(), Members::groupOfLevel(model().level)}),
                      "alliance.panel_humans");
            closeView();
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Alliance", .component = "Main_mem_manage", .transfer = true});
}

}  // namespace app::ui::alliance::settings::reofficial
