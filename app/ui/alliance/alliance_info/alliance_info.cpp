// Another alliance's card. Opened with a list: the alliance's id and, if its members are of interest, the
// official level whose group the member list shows open.
#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/alliance/members.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::alliance_info {

namespace {

// Fetches one alliance's record from the server by its id and shows it as a card. The model's
// onEnter takes the leader's name out of the member records before the view's onCreate fills the
// texts, since the view reads that name there. The view's two buttons post messages to the
// control, which opens a letter to the leader or the member list and reads the model anew at each
// click.
class Model : public dataBase {
  public:
    const Value& alliance() const { return data(); }
    const std::string& leader_name() const { return m_leaderName; }

  private:
    void onCreate() override { getData("guild_info", Value::map({{"guild_id", params()[0]}})); }
    void onEnter() override {
        Members members;
        members.read(alliance());
        m_leaderName = members.leader().text("nickname"_k);
    }

    std::string m_leaderName;
};

class View : public PopOf<Model> {
    void onCreate() override {
        window(richText("alliance_list_title_1"));
        setAutoClose(get<eng::Widget>("common_pop_normal_1"));
        postOnClick("btn_mail", "mail"_k);
        postOnClick("btn_humans", "humans"_k);

        const Value& alliance = model().alliance();
        showFlag(*u_view, alliance.text("icon"_k));
        get<eng::Text>("lb_sname")->setText(alliance.text("sname"_k));
        get<eng::Text>("lb_name")->setText(alliance.text("name"_k));
        get<eng::Text>("notice/lb_notice")->setText(alliance.text("desc"_k));

        const std::string members = std::to_string(alliance["members"_k].size());
        int line = 0;
        // The position in this list picks both the field and its label: the third value,
        // blocks_num, goes to "lb_des3" behind the text "alliance_other_des3". A new value
        // therefore needs its place, its field and its text to agree.
        for (const std::string& value :
             {alliance.text("fight"_k), model().leader_name(), alliance.text("blocks_num"_k, "0"),
              alliance.text("guild_gift_level"_k), members + "/" + alliance.text("max_num"_k, "0")}) {
            const std::string number = std::to_string(++line);
            get<eng::Text>("lb_des" + number)->setText(_("alliance_other_des" + number) + value);
        }
    }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("mail"_k, [this] {
            const Value leader =
                Value::map({{"name", model().leader_name()}, {"uid", model().alliance()["leader"_k]}});
            rootController->openView("mail.write", Value::map({{"tos", leader}}));
        });
        on("humans"_k, [this] {
            // Hands over the record already fetched, so the member list needs no request of its
            // own. The level may be missing here; the member list then falls back to the leader's
            // group.
            openView("alliance.alliance_info_humans", Value::list({model().alliance(), model().params()[1]}));
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Alliance", .component = "allOther_main", .transfer = true});
}

}  // namespace app::ui::alliance::alliance_info
