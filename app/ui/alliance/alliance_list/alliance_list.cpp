// The alliances of the server: a player without one applies here, members look around.
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/rules/text_util.h"
#include "app/ui/alliance/alliance.h"
#include "app/ui/alliance/alliance_list/model.h"
#include "app/ui/portraits.h"
#include "app/ui/ui_elements.h"
#include "app/utils/log.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"
#include "app/vo/game_data.h"
#include "engine/base/text.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::alliance_list {

namespace {

// Shows a list of alliances beside the details of the chosen one, and lets the player search,
// look, apply, withdraw or write to the leader. Clicks and input become messages to the control,
// which asks the server or changes the model and then calls the view to redraw. The model holds
// the rows on show and the id of the chosen one, and both list and details are drawn from it. An
// answer must therefore reach the model before the view is called.
class View : public PopOf<Model> {
  public:
    // Redraws in place and leaves the scroll position alone, which suits a changed row or a
    // refresh. The selection is set after the count, because it is a position among the new rows;
    // it is -1 when nothing is chosen.
    void showList() {
        m_list->setCount([this] { return std::ssize(model().alliances()); });
        m_list->select(model().selected());
        showDetails();
    }
    // For another set of rows, such as a search result: the old scroll position means nothing
    // there.
    void showNewList() {
        m_list->scroll().toTop();
        showList();
    }

    void showDetails() {
        const Alliance* alliance = model().selectedAlliance();
        const bool empty = model().alliances().empty();
        // Three cases: an alliance is chosen, there are no rows, or there are rows but the chosen
        // one is no longer among them. The last can follow a refresh, which keeps the chosen id
        // even if its alliance has gone.
        u_view->controller("state").select(alliance ? "list" : empty ? "empty" : "unchosen");
        if (empty) {
            log::warning("[alliance_list] 列表为空");
            return addMoveTips("列表为空");
        }
        if (!alliance) return;
        get<eng::Text>("lb_title")->setText(alliance->title());
        get<eng::Text>("lb_leader")
            ->setText(richText("alliance_list_own_name",
                               {_("alliance_list_title_5"), alliance->leader.text("nickname"_k)}));
        get<eng::Text>("notice/lb_notice")->setText(alliance->notice);
        // The notice before may have been scrolled down; the new one starts at its beginning.
        get<eng::Component>("notice")->scroll().toTop();
        updateAvatar(*get<eng::Component>("avatar"), alliance->leader);
        get<eng::Component>("btn_action")->setTitle(_(actionTitle(*alliance)));
    }

    // While another window lies over the screen, the keyboard is that window's.
    void setSearchOpen(bool open) { m_search->setEnabled(open); }

  private:
    void onCreate() override {
        window(richText("alliance_list_title_1"));
        setAutoClose(get<eng::Widget>("common_pop_normal_1"));
        m_search = get<eng::TextInput>("input_search");
        m_search->onChange([this] { keepWhatFits(); });
        m_search->onReturn([this] { search(); });
        get<eng::Widget>("btn_search")->onClick([this] { search(); });
        get<eng::Widget>("btn_action")->onClick([this] { act(); });
        postOnClick("btn_mail", "send"_k);

        m_list = get<eng::List>("list_alliance");
        m_list->onRender([this](int index, eng::Component& row) { showAlliance(index, row); });
        m_list->onClickItem([this](int index, eng::Component&) { post("changeCell"_k, index); });
    }
    void onEnter() override { showList(); }

    void showAlliance(int index, eng::Component& row) {
        const Alliance& alliance = model().alliances()[index];
        row.get<eng::Picture>("icon_bg")->setUrl(alliance.icon_bg);
        row.get<eng::Picture>("icon")->setUrl(alliance.icon);
        row.get<eng::Text>("lb_name")->setText(alliance.title());
        row.get<eng::Text>("lb_cond")->setText(_("alliance_create_cond" + std::to_string(alliance.cond)));
        row.get<eng::Text>("lb_combat")->setText(util::shortNumberCombat(alliance.combat));
        row.get<eng::Text>("lb_num")->setText(std::to_string(alliance.num) + "/" +
                                              std::to_string(alliance.max_num));
        // The id is copied into the handler, because the reference to the row's alliance ends when
        // the model's list is replaced.
        row.get<eng::Widget>("btn_look")->onClick([this, id = alliance.id] { post("look"_k, id); });
    }

    // Has to choose by the same conditions as act(), or the button would say one thing and do
    // another.
    const char* actionTitle(const Alliance& alliance) const {
        if (!model().applies()) return "common_look";
        return alliance.request ? "alliance_list_btn_cancel" : "alliance_list_btn_apply";
    }
    // One button with three meanings: look for a player who does not apply here, withdraw if a
    // request is pending, apply otherwise. Without a chosen alliance it does nothing.
    void act() {
        const Alliance* alliance = model().selectedAlliance();
        if (!alliance) return;
        const Key wanted = !model().applies() ? "look"_k : alliance->request ? "unjoin"_k : "join"_k;
        post(wanted, alliance->id);
    }

    // Blanks alone are trimmed to an empty text, which brings back the whole list.
    void search() { post("search"_k, eng::trim(m_search->text())); }
    void keepWhatFits() {
        constexpr int LONGEST = 10;  // characters
        const std::string text = util::subString(eng::trim(m_search->text()), 1, LONGEST);
        // Writes back just when the limit is reached and the field differs: 12 letters are cut to
        // 10, while "ab " keeps its blank so that a second word can follow. Once the field holds
        // the cut text, another pass changes nothing.
        if (util::getStringLength(text) == LONGEST && text != m_search->text()) m_search->setText(text);
    }

    eng::Ref<eng::List> m_list;
    eng::Ref<eng::TextInput> m_search;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("search"_k, [this](const Value& text) { search(text.text()); });
        on("changeCell"_k, [this](const Value& position) {
            model().select(position.integer());
            view().showDetails();
        });
        // Passes the id without an official level, so the member list reached from that card opens
        // at the leader's group.
        on("look"_k, [this](const Value& id) { openView("alliance.alliance_info", Value::list({id})); });
        on("join"_k, &Control::join);
        on("unjoin"_k, [this](const Value& id) {
            model().getNetData("guild_cancel_request", Value::map({{"guild_id", id}}),
                               [this, id](const Value&) { showRequest(id, false); });
        });
        on("send"_k, &Control::writeToLeader);
        on("outdated"_k, [this] {
            // Uses readAll, not show, so that the chosen alliance stays chosen and the stored full
            // list is renewed as well.
            model().getNetData("guild_all_list", Model::all(), [this](const Value& answer) {
                model().readAll(answer);
                view().showList();
            });
        });
        on("return"_k, [this] { view().setSearchOpen(true); });
    }

    void search(const std::string& text) {
        // Remembered before anything is sent, also when empty. If the player types "ab" and then
        // "abc", the late answer for "ab" no longer matches and is dropped; the same happens after
        // the field was cleared.
        m_sought = text;
        if (text.empty()) {
            model().showAll();
            return view().showNewList();
        }
        model().getNetData("guild_search", Value::map({{"name", text}}), [this, text](const Value& answer) {
            if (text != m_sought) return;  // the player wants something else by now
            model().show(answer);
            view().showNewList();
        });
    }

    void join(const Value& id) {
        model().getNetData("guild_add_request", Value::map({{"guild_id", id}}), [this](const Value& answer) {
            // An application can be accepted at once, and then the player already has an alliance
            // when the answer is handled. Otherwise the request is pending and the answer names
            // the alliance it went to.
            if (game_data->hasGuild()) return enterAlliance(*this);
            showRequest(answer[0]["guild"_k], true);
        });
    }

    // Marks the request in the model first, then redraws in place, so the button's title and the
    // row follow without losing the player's position.
    void showRequest(const Value& id, bool pending) {
        model().setRequest(id, pending);
        view().showList();
    }

    void writeToLeader() {
        const Alliance* alliance = model().selectedAlliance();
        if (!alliance) return;
        const Value& leader = alliance->leader;
        // The letter screen gets the leader under other keys than the alliance record uses:
        // nickname becomes name and role_id becomes uid.
        const Value receiver = Value::map({{"name", leader["nickname"_k]},
                                           {"uid", leader["role_id"_k]},
                                           {"icon_frame", leader["icon_frame"_k]},
                                           {"avatar", leader["avatar"_k]}});
        rootController->openView("mail.write", Value::map({{"tos", receiver}}));
        // The field stays disabled until the message "return" enables it again.
        view().setSearchOpen(false);
    }

    std::string m_sought;
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Alliance", .component = "allList", .transfer = true});
}

}  // namespace app::ui::alliance::alliance_list
