// An alliance that looks for members, shown to a player without one on entering the town.
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/guild_flag.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance_recommend {

namespace {

// Everything shown here is set once, on creation, from the record of the alliance in the
// parameters. There is no refresh, as nothing in that record changes while the window is open.
class View : public PopOf<dataBase> {
    void onCreate() override {
        window(richText("alliance_recommend_title"));
        setAutoClose(get<eng::Widget>("common_pop_normal_1"));
        postOnClick("btn_look", "Look"_k);
        postOnClick("btn_join", "Join"_k);

        const Value& alliance = model().params();
        auto frame = get<eng::Component>("flag");
        auto flag = getFlagNode(alliance.text("icon"_k));
        flag->child("FlagHat")->setVisible(false);
        flag->setScale(0.8f);
        // Half the frame's width puts the flag's origin on the frame's middle line, for instance
        // at x 60 in a frame 120 wide.
        flag->setPosition(eng::atXY(frame->width() / 2, 0));
        frame->add(flag);
        get<eng::Text>("lb_name")->setText("[" + alliance.text("short_name"_k) + "]" +
                                           alliance.text("name"_k));
        get<eng::Text>("notice/lb_des")->setText(alliance.text("desc"_k));
    }
};

class Control : public ControlOf<dataBase, View> {
    void onCreate() override {
        on("Look"_k, [this] { openView("alliance.alliance_info", Value::list({alliance()})); });
        on("Join"_k, [this] {
            // The toast and the closing wait in the callback of the request. Until it runs the
            // window stays, and the player can still look at the alliance or press the button
            // again.
            model().getNetData("guild_add_request", Value::map({{"guild_id", alliance()}}),
                               [this](const Value&) {
                                   addMoveTips(_("alliance_join_success"));
                                   closeView();
                               });
        });
    }

    // Read from the parameters at each use. Look passes it as the only element of a list, Join
    // under the key guild_id.
    const Value& alliance() const { return model().params()["guild_id"_k]; }
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>(
        {.package = "AllianceRecommend", .component = "Main", .transfer = true});
}

}  // namespace app::ui::alliance_recommend
