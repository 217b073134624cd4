// A name (`type` 1) or a short name (2) for an alliance. Opened by the form of its profile; `iscreate` says
// that the alliance is yet to be, so that its name costs nothing of its own.
#include "app/frame/view_base.h"
#include "app/rules/text_util.h"
#include "app/services/data_base.h"
#include "app/ui/alliance/alliance.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "engine/base/text.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::settings::rename {

namespace {

enum class Msg { Confirm };

// Both ways of ending report here: hand() sends the new name to this address, and onDestroy()
// sends "return".
constexpr const char* FORM = "alliance.create";

class Model : public dataBase {
  public:
    // Text rather than a number, since it is appended to string keys: a short name reads
    // "alliance_setting_title_name2". A `type` other than 2 counts as 1.
    std::string type() const { return isShort() ? "2" : "1"; }
    bool isShort() const { return params().integer("type"_k) == 2; }
    bool creates() const { return params().boolean("iscreate"_k); }
    const rules::AllianceName& rule() const { return isShort() ? rules::SHORT_NAME : rules::LONG_NAME; }
    // The same key is used in the query, in the update and in reading the update's answer, so a
    // change here reaches all three.
    Key field() const { return isShort() ? "sname"_k : "name"_k; }
};

class View : public PopOf<Model> {
  public:
    // The last text that passed typed(), trimmed and cut, which can differ from what stands in the
    // box.
    const std::string& name() const { return m_accepted; }

    // Changes only the display. The accepted name stays, and the next edit that is allowed sets
    // the button and the mark by the rule again.
    void showTaken() {
        get<eng::Widget>("lb_note")->setVisible(true);
        showGood(false);
    }

  private:
    void onCreate() override {
        window(richText("alliance_setting_title_name" + model().type()));
        get<eng::Text>("lb_des")->setText(_("alliance_setting_des_name" + model().type()));
        get<eng::Text>("lb_note")->setText(_("alliance_create_name_already_exists" + model().type()));
        auto confirm = get<eng::Component>("btn_confirm");
        confirm->setTitle(_(model().creates() ? "confirm" : "common_change"));
        postOnClick(confirm, Msg::Confirm);
        confirmOnReturn("btn_confirm");
        m_input = get<eng::TextInput>("input_name");
        m_input->onChange([this] { typed(); });
        showAccepted();
    }

    // Text that the rule doesn't allow is replaced by the last accepted one. Allowed text is
    // trimmed and cut for m_accepted, but the box is left alone until the limit is reached: after
    // "Red " the accepted name is "Red", while the box keeps the space so that a second word can
    // follow. At the limit the box takes over the accepted text, which drops whatever was too
    // much.
    void typed() {
        const rules::AllianceName& rule = model().rule();
        if (!rule.allows(m_input->text())) return m_input->setText(m_accepted);
        m_accepted = util::subString(eng::trim(m_input->text()), 1, rule.longest);
        if (util::getStringLength(m_accepted) == rule.longest) m_input->setText(m_accepted);
        showAccepted();
    }

    void showAccepted() {
        // Measured in the same way as the limit in typed(), so a full name shows 0 left.
        const int left = model().rule().longest - util::getStringLength(m_accepted);
        get<eng::Text>("lb_left")->setText(_("alliance_setting_name_last_putin", {left}));
        showGood(model().rule().accepts(m_accepted));
    }
    void showGood(bool good) {
        get<eng::Widget>("btn_confirm")->setGrey(!good);
        get<eng::Picture>("sp_mark")->setUrl(good ? "ui://Common/common_sp_confirm_1"
                                                  : "ui://Common/common_sp_cancel_1");
    }

    eng::Ref<eng::TextInput> m_input;
    std::string m_accepted;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override { on(Msg::Confirm, &Control::confirm); }

    // First asks the server whether the name exists. A name that is found only brings up the note.
    // For an alliance still to be created the name goes straight back to the form, with no update
    // sent. Otherwise the player is asked about the price, and change() runs only after that.
    void confirm() {
        // Tested again whatever the button looks like, because the Return key leads here too.
        if (!model().rule().accepts(view().name())) return;
        // A copy, since the player may type on while the query runs: the name that was checked
        // must be the one that is handed over or paid for.
        const std::string name = view().name();
        model().getNetData("guild_query", Value::map({{model().field(), name}}),
                           [this, name](const Value& answer) {
                               if (answer.boolean("find"_k)) return view().showTaken();
                               if (model().creates()) return hand(name);
                               askForPrice("alliance_rename_tips" + model().type(), PRICE, *this,
                                           [this, name] { change(name); });
                           });
    }

    void change(const std::string& name) {
        // The form receives the name from the server's answer, not the one that was typed.
        model().getNetData("guild_update", Value::map({{model().field(), name}}),
                           [this](const Value& answer) { hand(answer[model().field()]); });
    }
    void hand(const Value& name) {
        updateMsg(model().isShort() ? "changeName2"_k : "changeName1"_k, name, FORM);
        closeView();
    }

    // Sent however the view was closed, so the form also hears of a cancel. After hand() it comes
    // second, behind the message with the name.
    void onDestroy() override { updateMsg("return"_k, {}, FORM); }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Alliance", .component = "allRename", .transfer = true});
}

}  // namespace app::ui::alliance::settings::rename
