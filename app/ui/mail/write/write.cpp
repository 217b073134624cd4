// A mail to one or more players, or to the whole alliance.
#include <cmath>

#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/portraits.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/ui/ui.h"

namespace app::ui::mail::write {

namespace {

// Values of the mailType parameter. ALLIANCE_MAIL fixes the recipients, while NO_PICKER only hides
// the button that chooses players.
constexpr int ALLIANCE_MAIL = 2, NO_PICKER = 3;

// An empty nickname falls back to the name, which is also how the alliance row gets its text:
// onEnter gives it nothing but a name.
std::string nameOf(const Value& player) {
    const std::string nickname = player.text("nickname"_k);
    return nickname.empty() ? player.text("name"_k) : nickname;
}

class Model : public dataBase {
  public:
    int mailType() const { return params().integer("mailType"_k); }
    const Value& receivers() const { return m_receivers; }
    // Takes a copy, because removeReceiver erases from this list and the caller's own must not
    // shrink with it.
    void setReceivers(const Value& players) { m_receivers = players.clone(); }
    void removeReceiver(int index) { m_receivers.erase(index); }

  private:
    void onEnter() override {
        if (mailType() == ALLIANCE_MAIL)
            m_receivers.push(Value::map({{"name", _("email_guild_mail_hint")}}));
        else if (!params()["tos"_k].isNone())
            m_receivers.push(params()["tos"_k]);
    }
    Value m_receivers = Value::list();
};

class View : public PopOf<Model> {
  public:
    // Nothing watches the model, so this has to follow each change of the receivers. The avatar
    // appears only for a single player whose record has one; two players, or the alliance row,
    // leave it hidden.
    void refreshReceivers() {
        const Value& players = model().receivers();
        get<eng::Widget>("receiverArea")->setVisible(players.empty());
        m_players->setVisible(!players.empty());  // it lies where a name is typed
        m_players->setCount(static_cast<std::ptrdiff_t>(players.size()));
        const bool known = players.size() == 1 && !players[0]["avatar"_k].isNone();
        auto avatar = get<eng::Component>("avatar");
        avatar->setVisible(known);
        if (known) updateAvatar(*avatar, players[0]);
    }

    std::string typed(const char* input) const { return get<eng::TextInput>(input)->text(); }

  private:
    void onCreate() override {
        window(richText("mail_write"));
        postOnClick("btnSend", "send"_k);
        auto pick = get<eng::Widget>("btnSel");
        pick->setVisible(model().mailType() != ALLIANCE_MAIL && model().mailType() != NO_PICKER);
        postOnClick(pick, "Select"_k);
        m_players = get<eng::List>("receiverList");
        // Rows keep no data of their own. They look the player up by index when drawn, so the
        // count set in refreshReceivers must match the model's list.
        m_players->onRender(
            [this](int index, eng::Component& row) { row.setTitle(nameOf(model().receivers()[index])); });
        m_players->onClickItem([this](int index, eng::Component&) { post("remove"_k, index); });
        get<eng::TextInput>("bodyInput")->onChange([this] { showLength(); });
        // Sets the counter once by hand, since onChange speaks up only after an edit.
        showLength();
    }

    void showLength() {
        get<eng::Text>("n5")->setText(std::to_string(util::getStringLength(typed("bodyInput"))) + "/2000");
    }

    eng::Ref<eng::List> m_players;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("Select"_k, [this] { openView("mail.select"); });
        // The chosen players replace the whole list and aren't added to it, so a player given by
        // tos stays only if chosen again.
        on("Selected"_k, [this](const Value& players) {
            model().setReceivers(players);
            view().refreshReceivers();
        });
        on("remove"_k, [this](const Value& index) {
            // The alliance row can't be removed: without it the list would be empty and the input
            // for a name would appear.
            if (model().mailType() == ALLIANCE_MAIL) return;
            model().removeReceiver(index.integer());
            view().refreshReceivers();
        });
        on("send"_k, &Control::send);
    }
    void onEnter() override { view().refreshReceivers(); }
    void onDestroy() override { updateMsg("return"_k, {}, "alliance.alliance_list"); }

    // The checks stop at the first thing that is lacking, and nothing is sent then. A typed name
    // counts only while no player is listed.
    void send() {
        const std::string typed = view().typed("receiverInput");
        const std::string subject = view().typed("subjectInput"), body = view().typed("bodyInput");
        if (model().receivers().empty() && typed.empty()) return addMoveTips(_("email_input_err1"));
        if (subject.empty()) return addMoveTips(_("email_input_err2"));
        if (body.empty()) return addMoveTips(_("email_input_err3"));

        Value mail = Value::map({{"title", ""},
                                 {"subject", subject},
                                 {"body_j", body},
                                 {"ts", std::floor(eng::context().clock->device())}});
        const bool toAlliance = model().mailType() == ALLIANCE_MAIL;
        // The alliance row has no id to send; the request's own name already says who gets the
        // mail.
        if (!toAlliance) mail.set("tos"_k, receiverIds(typed));
        // Runs with the answer and not right after the request, so the text stays on the screen
        // until then.
        auto sent = [this](const Value&) {
            addMoveTips(_("email_send_ok"));
            closeView();
        };
        model().getNetData(std::make_shared<NetParams>(toAlliance ? "send_guild_email" : "send_normal_email",
                                                       mail, sent, "POST"));
    }

    // A name that was typed stands in the place of an id.
    Value receiverIds(const std::string& typed) {
        Value ids = Value::list();
        // The uid is preferred and role_id serves records without one. A player with uid 7 and
        // another with only role_id 9 give the list 7, 9.
        for (const Value& player : model().receivers().items())
            ids.push(player["uid"_k].isNone() ? player.text("role_id"_k) : player.text("uid"_k));
        if (ids.empty()) ids.push(typed);
        return ids;
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Mail", .component = "MailWriteNormal", .transfer = true});
}

}  // namespace app::ui::mail::write
