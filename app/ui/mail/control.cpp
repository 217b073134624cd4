// The mail box answers its buttons and leads from reports to where they happened.
#include "app/frame/control_base.h"
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/rules/mail_rewards.h"
#include "app/ui/game_tips.h"
#include "app/ui/goods_cell.h"
#include "app/ui/mail/reports.h"
#include "app/ui/mail/view.h"
#include "app/utils/event_mgr.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/chat_data.h"
#include "app/vo/game_data.h"

namespace app::ui::mail {

namespace {

using namespace ui_const::EMSG_CAT;

// Changes go to the server first, and the Model's lists are altered when it answers. Answers may
// arrive after the player has turned to another tab, so handlers remember their category or look
// the mail up again.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(MSG_CLOSE, [] {});  // only by its own button
        on("close"_k, [this] {
            updateMsg("execGuide"_k, {}, "parent");
            closeView();
        });
        onTab("MenuSwitch"_k, [this](const Value& category) { openTab(category.integer()); });
        // Any of these may mean that the lists held here are behind the server's, so each one
        // loads them afresh.
        for (const char* changed :
             {ui_const::EMSG_EVENT::MAIL_CHANGED, UI_EVENT::WS_CONNECT_SUCCESS, "outdated"})
            on(changed, &Control::fetch);
        once(Key(ui_const::EMSG_EVENT::MAIL_CHANGED));
        on("ReadMail"_k, &Control::read);
        on("OneKeyRead"_k, &Control::readAll);
        on("DeleteReaded"_k, &Control::deleteRead);
        on("DeleteMail"_k, &Control::askToDelete);
        // The button brings no mail along; the one on display is meant.
        on("GetRewards"_k, [this] { getRewards(view().shown()); });
        hearLinks();
    }

    void onEnter() override { openTab(model().getNewMsgCat()); }

    // The requests for a single mail name it by this id alone.
    static Value eidOf(const Value& item) { return Value::map({{"eid", recordOf(item)["eid"_k]}}); }

    // --- lists

    void openTab(std::int64_t category) {
        // The tab is selected first because showMailList() asks the view which category is open.
        view().selectMenu(static_cast<int>(category));
        showMailList();
    }

    // New mail has come, or may have while the line was down, or an answer was lost.
    void fetch() {
        // The lists are taken over before anything is drawn, as both the list and the open mail
        // are shown from the Model.
        model().getNetData("list_email", Model::everything(), [this](const Value& answer) {
            model().take(answer);
            showMailList();
            view().refreshContent();  // its goods may have been claimed
        });
    }

    void showMailList() {
        const int category = view().getCurrentIndex();
        // Received mail is shown from what the Model already holds. Sent mail is requested each
        // time its tab is shown, up to 30 of them.
        if (category != SENT) return view().loadMailList(model().getMailList(category));
        model().getNetData("list_email", Value::map({{"limit", 30}, {"category", SENT}}),
                           [this](const Value& answer) {
                               model().setMailList(answer["emails"_k], SENT);
                               // The sent mails are kept in any case but drawn only if their tab
                               // is still open; otherwise they would cover another tab's list.
                               if (view().getCurrentIndex() == SENT)
                                   view().loadMailList(model().getMailList(SENT));
                           });
    }

    void read(const Value& item) {
        const Value& record = recordOf(item);
        if (categoryOf(record) != view().getCurrentIndex()) return;  // another tab was turned to meanwhile
        view().showContent(item);
        // The content is shown before the server is asked. Mail that is already read, or that the
        // player sent, needs no request.
        if (isRead(record) || categoryOf(record) == SENT) return;
        model().getNetData("set_email_read", eidOf(item), [this, item](const Value&) {
            // The mail is looked up again because a fetch may have replaced the lists since the
            // tap. If it is gone by now there is nothing to mark, and the check for a map skips
            // it.
            if (Value record = recordOf(model().find(item)); record.isMap()) record.set("st"_k, 1);
            showMailList();
            // Its answer brings the red dots.
            model().getNetData("list_email", Value::map({{"category", 0}, {"limit", 1}}));
        });
    }

    void readAll() {
        // The category is kept from the moment of the tap. If the player changes tabs before the
        // answer, the right mails are still marked, and showMailList() draws the tab open by then.
        const int category = view().getCurrentIndex();
        model().getNetData("set_all_email_read", Value::map({{"category", category}}),
                           [this, category](const Value&) {
                               for (const Value& item : model().getMailList(category).items())
                                   Value(recordOf(item)).set("st"_k, 1);
                               showMailList();
                           });
    }

    void deleteRead() {
        const int category = view().getCurrentIndex();
        model().getNetData("delete_all_read_email", Value::map({{"category", category}}),
                           [this, category](const Value&) {
                               // The Model cleans its own copy of the list instead of loading it
                               // again.
                               model().cleanMailList(category);
                               showMailList();
                               // Looks at what is left after cleaning: if a mail with unclaimed
                               // goods is among it, the player is told why it is still there.
                               if (std::ranges::any_of(model().getMailList(category).items(), unclaimed))
                                   addMoveTips(_("email_rewards_kept"));
                           });
    }

    static bool unclaimed(const Value& item) { return rules::hasUnclaimed(recordOf(item)); }

    void askToDelete(const Value& item) {
        // Mail without unclaimed goods is deleted at once; otherwise the player has to agree to
        // losing them.
        if (!unclaimed(item)) return deleteMail(item);
        openGameTips(
            {.content = richText("email_delete_reward"), .callback = life().bind([this, item](bool yes) {
                 if (yes) deleteMail(item);
             })});
    }

    void deleteMail(const Value& item) {
        model().getNetData("delete_email", eidOf(item), [this, item](const Value&) {
            // Taken from the list only after the server has answered, so a mail whose deletion
            // fails doesn't vanish from view.
            model().remove(item);
            showMailList();
        });
    }

    void getRewards(const Value& item) {
        model().getReward("get_annex", eidOf(item), [this, item](const Value& answer) {
            // Shows the goods named in the answer, not those listed in the mail.
            rewardsTip(rules::readGoodsList(answer["reward"_k]));
            // Marks the goods as claimed in the Model's own record, so that the refreshed content
            // shows it without another fetch. The check covers a mail that has left the lists
            // meanwhile.
            Value annex = recordOf(model().find(item))["annex"_k];
            if (annex.isMap()) annex.set("is_got"_k, 1);
            view().refreshContent();
        });
    }

    // --- other screens

    void hearLinks() {
        on("Write"_k, [this] { openView("mail.write"); });
        on("Reply"_k, [this](const Value& item) {
            // The record's field names differ from those the writing window takes: "ico" becomes
            // "avatar" and "frame" becomes "icon_frame". "MailTo" below passes its player on as it
            // is.
            const Value& sender = recordOf(item)["usr"_k];
            openView("mail.write", Value::map({{"tos", Value::map({{"name", sender["name"_k]},
                                                                   {"uid", sender["uid"_k]},
                                                                   {"avatar", sender["ico"_k]},
                                                                   {"icon_frame", sender["frame"_k]}})}}));
        });
        on("MailTo"_k, [this](const Value& player) {
            openView("mail.write", Value::map({{"tos", player}}));
        });
        on("Collect"_k, [] { addMoveTips(_("setting_not_open")); });
        on("Share"_k, [](const Value& item) {
            rootController->openView("chat.share_pop", ChatData::getShareFightReportInfo(recordOf(item)));
        });
        on("ReportMail"_k, [] {
            openGameTips({.content = richText("email_jvbao_tip"), .callback = [](bool confirmed) {
                              if (confirmed) addMoveTips(_("email_jvbao_tip2"));
                          }});
        });
        on("LookUser"_k, [](const Value& id) {
            rootController->openView("profile", Value::map({{"uid", id}}));
        });
        on("KickOut"_k, [this](const Value& player) {
            // The mail box closes and the toast names the member only once the server has
            // answered, not at the tap.
            model().getNetData("guild_delete_member", Value::map({{"role_id", player["uid"_k]}}),
                               [this, player](const Value&) {
                                   closeView();
                                   addMoveTips(_("email_del_member_ok", {player["name"_k]}));
                               });
        });
        // One handler serves all three links; each keeps its own key, by which openFromFight()
        // tells them apart.
        for (const char* msg : {"WatchBattle", "LookBuff", "TeamDetail"})
            on(Key(msg), [msg = Key(msg)](const Value& data) { openFromFight(msg, data); });
        on("skipto_tech"_k, [](const Value& body) {
            // An old mail may still carry this link after the player has left the guild; the tap
            // then does nothing.
            if (game_data->hasGuild())
                rootController->openView("alliance.science",
                                         Value::map({{"go_recommend", body["tech_id"_k]}}));
        });
        on("skipto_mine"_k, [this](const Value& block) {
            skipToView("mine", Value::map({{"map_id", block}}));
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Mail", .component = "Main", .alsoUses = {"Card"}, .transfer = true});
}

}  // namespace app::ui::mail
