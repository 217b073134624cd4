// All lists of friends in four tabs: friends, the search, requests and blocked players.
#include <array>

#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/rules/friends.h"
#include "app/services/data_base.h"
#include "app/ui/friend/players.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "engine/base/text.h"
#include "engine/codec/url.h"
#include "engine/ui/ui.h"

namespace app::ui::friend_ {

namespace {

// The order is shared with listOf(), EMPTY, TABS and the pages of the layout's controller, which
// count from 0. A tab added or moved here has to change in all of them.
enum class Tab { Friends = 1, Found, Requests, Blocked };

// Holds the four lists that the tabs show. Three come from the server's "friend_list"; the search
// result exists just on this screen.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    Tab tab = Tab::Friends;
    Value friends, searchlist, requestlist, blacklist;

    const Value& listOf(Tab of) const {
        // The array is temporary but holds pointers to the members, so the returned reference
        // stays valid. Tab::Requests is 3 and picks index 2, the requestlist.
        return *std::array{&friends, &searchlist, &requestlist, &blacklist}[static_cast<std::size_t>(of) - 1];
    }
    const Value& shown() const { return listOf(tab); }

    // Replaces all the lists from one answer, at the start and again after requests are accepted
    // or answered together. The search result is emptied as well, since such an answer brings
    // none.
    void initGameData(const Value& lists) {
        friends = listOr(lists["whitelist"_k]);
        searchlist = Value::list();
        requestlist = largestFirst(lists["requestlist"_k], "req_time"_k);
        blacklist = listOr(lists["blacklist"_k]);
    }

  private:
    void onCreate() override { getData("friend_list"); }
    void onEnter() override { initGameData(data()); }
};

// Shows the model's current tab. showTab() redraws everything, while showList() is enough when
// rows change but the count above them doesn't.
class View : public PopOf<Model> {
  public:
    void showTab() {
        const int page = static_cast<int>(model().tab) - 1;
        for (int i = 0; i < std::ssize(TABS); ++i) get<eng::Button>(TABS[i])->setSelected(i == page);
        u_view->controller("c1").select(page);
        showList();
        showCount(model().tab);
    }

    void showList() {
        static constexpr std::array EMPTY{"friend_des_none", "friend_find_none", "friend_request_none",
                                          "friend_black_none"};
        m_list->setCount([this] { return std::ssize(model().shown().items()); });
        const std::size_t page = static_cast<std::size_t>(model().tab) - 1;
        auto nothing = get<eng::Component>("lbl_empty_tips");
        // The hint for an empty list has its own text on each tab.
        nothing->setVisible(model().shown().empty());
        nothing->setTitle(_(EMPTY[page]));
    }

    void showCount(Tab tab) {
        const bool blocked = tab == Tab::Blocked;
        // The search and the requests also show the number of friends against their limit, as that
        // is the number an accepted request adds to. Just the blocked tab counts its own list.
        const std::size_t count = blocked ? model().blacklist.size() : model().friends.size();
        get<eng::Text>("lb_count")
            ->setText(_(blocked ? "friend_black" : "friend_friend") + std::to_string(count) + "/" +
                      std::to_string(blocked ? rules::MOST_BLOCKED : rules::MOST_FRIENDS));
    }

  private:
    static constexpr std::array TABS{"m_friend_list", "m_friend_add", "m_apply", "m_black_list"};

    void onCreate() override {
        window(richText("friend_menu_friend"));
        // The tab's number is captured by value as i + 1, to match Tab. A tap on the open tab
        // posts nothing and so causes no redraw.
        for (int i = 0; i < std::ssize(TABS); ++i)
            get<eng::Widget>(TABS[i])->onClick([this, tab = i + 1] {
                if (tab != static_cast<int>(model().tab)) post("changeMenu"_k, tab);
            });
        get<eng::Widget>("btn_req")->onClick(
            [this, input = get<eng::TextInput>("ed_search").get()] { post("search"_k, input->text()); });
        postOnClick("btn_all_agree", "all_agree"_k);
        postOnClick("btn_all_reject", "all_reject"_k);
        m_list = get<eng::List>("c_list");
        m_list->onRender([this](int index, eng::Component& row) { showPlayer(index, row); });
    }

    // A row may have shown another player before, so both the online and the offline sign are set
    // each time. The actions send the row's index in the shown list, but the detail button sends
    // the uid, because the profile needs no list.
    void showPlayer(int index, eng::Component& row) {
        const Value& player = model().shown()[index];
        row.controller("c1").select(static_cast<int>(model().tab) - 1);
        row.get<eng::Widget>("lb_online")->setVisible(player.boolean("online"_k));
        row.get<eng::Widget>("lb_offline")->setVisible(!player.boolean("online"_k));
        row.get<eng::Text>("lb_name")->setText(player.text("name"_k));
        row.get<eng::Text>("lb_combat")->setText(richText("friend_combat", {player.text("fight"_k)}));
        row.get<eng::Text>("lb_alliance")->setText(allianceOf(player));
        postOnClick(row.get<eng::Widget>("btn_apply"), "apply"_k, index);
        postOnClick(row.get<eng::Widget>("btn_agree"), "agree"_k, index);
        postOnClick(row.get<eng::Widget>("btn_reject"), "reject"_k, index);
        postOnClick(row.get<eng::Widget>("btn_remove"), "remove"_k, index);
        postOnClick(row.get<eng::Widget>("btn_detail"), "showdetail"_k, player["uid"_k]);
    }

    // No guild gives empty markup. The short name is optional and decides between the text with
    // two values and the one with the name alone.
    static eng::Markup allianceOf(const Value& player) {
        const std::string name = player.text("guild_name"_k), brief = player.text("guild_short_name"_k);
        if (name.empty()) return {};
        return brief.empty() ? richText("friend_guild2", {name}) : richText("friend_guild1", {brief, name});
    }

    eng::Ref<eng::List> m_list;
};

// Carries out what the view posts: it asks the server first and changes the model when the answer
// arrives. Depending on the answer it takes over whole lists or removes one player, then redraws.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        onTab("changeMenu"_k, [this](const Value& tab) {
            model().tab = static_cast<Tab>(tab.integer());
            view().showTab();
        });
        on("search"_k, [this](const Value& name) { search(std::string(eng::trim(name.text()))); });
        on("apply"_k, [this](const Value& row) {
            request("add_request", model().searchlist, row, [this](const Value& uid, const Value&) {
                addMoveTips(_("common_exec_success"));
                // The player leaves the search result, so the same request can't be sent again
                // from that row.
                remove(model().searchlist, uid);
            });
        });
        // Accepting moves a player from one list to another, so the lists are all taken from the
        // answer instead of being edited here.
        on("agree"_k, [this](const Value& row) {
            request("agree_request", model().requestlist, row,
                    [this](const Value&, const Value& lists) { load(lists); });
        });
        on("reject"_k, [this](const Value& row) {
            // Just the requests shrink, and the count above them is of friends, so redrawing the
            // rows is enough.
            request("delete_request", model().requestlist, row,
                    [this](const Value& uid, const Value&) { remove(model().requestlist, uid); });
        });
        on("remove"_k, [this](const Value& row) {
            request("delete_black", model().blacklist, row, [this](const Value&, const Value& blocked) {
                // The answer is the new blocked list itself, and its size is shown, so the whole
                // tab is redrawn.
                model().blacklist = listOr(blocked);
                view().showTab();
            });
        });
        on("all_agree"_k, [this] { answerAll("agree_all_request"); });
        on("all_reject"_k, [this] { answerAll("delete_all_request"); });
        on("showdetail"_k, [this](const Value& uid) { openView("profile", Value::map({{"uid", uid}})); });
    }

    void onEnter() override { view().showTab(); }

    void request(const char* api, const Value& players, const Value& row,
                 std::function<void(const Value& uid, const Value& data)> done) {
        // The uid is copied before sending, because rows can shift until the answer comes. If rows
        // 0 and 1 are rejected in quick succession, the first answer moves the second player to
        // row 0, and the uid still finds them.
        const Value uid = players[static_cast<int>(row.integer())]["uid"_k];
        model().getNetData(api, Value::map({{"role_id", uid}}),
                           [uid, done = std::move(done)](const Value& answer) { done(uid, answer); });
    }

    // The answer must have the same form as "friend_list", as load() replaces the lists with it.
    void answerAll(const char* api) {
        model().getNetData(api, {}, [this](const Value& answer) { load(answer); });
    }

    void load(const Value& lists) {
        model().initGameData(lists);
        view().showTab();
    }

    void remove(Value& players, const Value& uid) {
        // A player already gone has no position, so a repeated answer erases nothing.
        if (const int at = positionOf(players, uid); at >= 0) players.erase(at);
        view().showList();
    }

    void search(const std::string& name) {
        // The name arrives trimmed, so one made of spaces also ends here with a hint and no
        // request.
        if (name.empty()) return addMoveTips(_("friend_input_none"));
        // Encoding keeps spaces and signs such as "&" in the name from being read as part of the
        // request.
        model().getNetData("search_friend", Value::map({{"alias", eng::urlEncode(name)}}),
                           [this](const Value& answer) {
                               model().searchlist = largestFirst(answer, "uid"_k);
                               // The result is stored whichever tab is open by now; showList()
                               // draws the current one, so it can't appear under another tab.
                               view().showList();
                           });
    }
};

}  // namespace

Screen screen() { return screenOf<Model, Control, View>({.package = "Friend", .component = "Main"}); }

}  // namespace app::ui::friend_
