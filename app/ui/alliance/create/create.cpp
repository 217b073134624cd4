// The profile of an alliance: of a new one, or (`type` 2) of the player's own. The flag and the names are
// chosen in windows of their own, which tell what was chosen; of an alliance that exists they change it at
// once.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/alliance/alliance.h"
#include "app/ui/cost_label.h"
#include "app/ui/ui_elements.h"
#include "app/utils/event_mgr.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "app/vo/missing_goods.h"
#include "engine/base/text.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::create {

namespace {

// Edits the profile of an alliance in one form, for founding a new one or changing the player's
// own. The model holds the flag, names and joining condition; the notice lives in the input field
// and is read when the form is sent. Windows opened above the form report back by messages, which
// the control writes into the model before the view redraws. Sending either founds the alliance,
// after the player agrees to the price, or updates the existing one.
enum class Msg { PickFlag = 1, Save = 2, LastCondition = 11, NextCondition = 12 };

class Model : public dataBase {
  public:
    FlagCode flag;
    int cond_id = 1;
    std::string alliance_name, alliance_sname, notice;

    bool edits() const { return params().integer("type"_k, 1) != 1; }
    // What a new alliance needs: both names and enough to pay the price. The notice may stay
    // empty.
    bool isComplete() const { return !alliance_name.empty() && !alliance_sname.empty() && canPay({PRICE}); }
    // Ground first, then emblem: ground 3 and emblem 7 give "3_7".
    std::string icon() const { return std::to_string(flag.ground) + "_" + std::to_string(flag.emblem); }

  private:
    void onEnter() override {
        // A new alliance starts from the defaults above; there is no record to read.
        if (!edits()) return;
        const Value alliance = game_data->allianceData->getAllianceData();
        // A flag code that cannot be read gives the default flag.
        flag = readFlagCode(alliance.text("icon"_k)).value_or(FlagCode());
        cond_id = alliance.integer("cond"_k, 1);
        alliance_name = alliance.text("name"_k);
        alliance_sname = alliance.text("sname"_k);
        notice = alliance.text("desc"_k);
    }
};

class View : public PopOf<Model> {
  public:
    // Draws everything but the notice. Putting the model's notice into the field here would wipe
    // out what the player has typed each time a flag, a name or the goods change.
    void showProfile() {
        showFlag(*u_view, model().flag);
        get<eng::Text>("lb_name")->setText(model().alliance_name);
        get<eng::Text>("lb_sname")->setText(model().alliance_sname);
        get<eng::Text>("lb_cond")->setText(_("alliance_create_cond" + std::to_string(model().cond_id)));
        // Changing an existing alliance costs nothing here, so its button is not greyed.
        get<eng::Widget>("btn_save")->setGrey(!model().edits() && !model().isComplete());
    }
    // The text as it stands in the field, without blanks around it. The model's notice is just
    // what the field started with.
    std::string notice() const { return std::string(eng::trim(m_notice->text())); }

    // While another window lies over the form, the keyboard is that window's.
    void setNoticeOpen(bool open) { m_notice->setEnabled(open); }

  private:
    void onCreate() override {
        const bool edits = model().edits();
        window(richText(edits ? "alliance_setting_title" : "alliance_create_btn2"));
        get<eng::Text>("lb_des")->setText(_(edits ? "alliance_setting_des" : "alliance_create_des"));
        postOnClick("btn_icon", Msg::PickFlag);
        postOnClick("btn_name", "open_name"_k);
        postOnClick("btn_sname", "open_sname"_k);
        postOnClick("btn_cond_last", Msg::LastCondition);
        postOnClick("btn_cond_next", Msg::NextCondition);
        m_notice = get<eng::TextInput>("input_notice");
        m_notice->setMaxLength(rules::LONGEST_ALLIANCE_NOTICE);
        m_notice->setText(model().notice);

        auto save = get<eng::Component>("btn_save");
        save->setTitle(_(edits ? "save" : "alliance_create_btn2"));
        postOnClick(save, Msg::Save);
        // The same button serves both uses; the price belongs to founding alone.
        if (edits)
            hideCostPrefab(*save);
        else
            updateCostPrefab(*save, PRICE);
        showProfile();
    }

    eng::Ref<eng::TextInput> m_notice;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::PickFlag, [this] {
            // Passes the present flag as a starting point, and as the last number 2 for an
            // alliance that exists or 1 for a new one, like `type` here.
            openAbove("alliance.settings.reicon",
                      Value::list({model().flag.emblem, model().flag.ground, model().edits() ? 2 : 1}));
        });
        // 1 stands for the name and 2 for the short name; the answers come back as "changeName1"
        // and "changeName2".
        on("open_name"_k, [this] { openNames(1); });
        on("open_sname"_k, [this] { openNames(2); });
        on(Msg::LastCondition, [this] { turnCondition(-1); });
        on(Msg::NextCondition, [this] { turnCondition(1); });
        on(Msg::Save, [this] { model().edits() ? save() : create(); });

        on("changeIcon"_k, [this](const Value& flag) {
            // The two numbers fill FlagCode in the order of its fields, so the message has to list
            // them that way.
            model().flag = {flag[0].integer(), flag[1].integer()};
            view().showProfile();
        });
        on("changeName1"_k, [this](const Value& name) {
            model().alliance_name = name.text();
            view().showProfile();
        });
        on("changeName2"_k, [this](const Value& name) {
            model().alliance_sname = name.text();
            view().showProfile();
        });
        on(UI_EVENT::GOODS_CHANGED, [this] { view().showProfile(); });  // the price can be paid by now
        on("return"_k, [this] { view().setNoticeOpen(true); });
    }

    // The notice is disabled before the window opens; the message "return" enables it again.
    void openAbove(const char* screen, const Value& params) {
        view().setNoticeOpen(false);
        openView(screen, params);
    }
    void openNames(int type) {
        openAbove("alliance.settings.rename", Value::map({{"type", type}, {"iscreate", !model().edits()}}));
    }

    void turnCondition(int step) {
        // Steps round in a circle from 1 to JOIN_CONDITIONS. With 3 conditions, one back from 1 is
        // (0 - 1 + 3) % 3 + 1 = 3, and one on from 3 is (2 + 1 + 3) % 3 + 1 = 1. Without the added
        // count, a step back from 1 would give 0, as % keeps the minus sign.
        model().cond_id = (model().cond_id - 1 + step + rules::JOIN_CONDITIONS) % rules::JOIN_CONDITIONS + 1;
        view().showProfile();
    }

    void create() {
        // Tested again here, whatever the button looks like, so that an incomplete form does not
        // get as far as the question.
        if (!model().isComplete()) return;
        askForPrice("alliance_create_tips", PRICE, *this, [this] {
            // Runs when the player agrees to pay, and takes names, flag, notice and condition as
            // they are then.
            model().getNetData("guild_create",
                               Value::map({{"name", model().alliance_name},
                                           {"sname", model().alliance_sname},
                                           {"desc", view().notice()},
                                           {"icon", model().icon()},
                                           {"cond", model().cond_id}}),
                               [this](const Value&) { enterAlliance(*this); });
        });
    }

    // Sends the notice and the condition, which change nothing on the server before this; closing
    // the form without saving drops them. The form closes when the answer arrives.
    void save() {
        model().getNetData("guild_update", Value::map({{"desc", view().notice()}, {"cond", model().cond_id}}),
                           [this](const Value&) { closeView(); });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Alliance", .component = "allCreate", .transfer = true, .hud = {"rt"}});
}

}  // namespace app::ui::alliance::create
