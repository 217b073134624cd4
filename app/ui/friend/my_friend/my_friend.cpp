// The friends that the chat leads to: groups of players, the page of one of them, and the search for more.
#include "app/services/clean_redot.h"
#include "app/ui/friend/my_friend/view.h"
#include "app/ui/game_tips.h"
#include "app/utils/rich_text.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"
#include "engine/codec/url.h"

namespace app::ui::friend_::my_friend {

namespace {

// Ties messages from the view to requests, and puts their answers into the model before the view
// is redrawn, since the view draws from the model. Handlers keep the uid they were sent for, as
// the player shown may have changed by the time an answer comes.
class Control : public ControlOf<Model, View> {
    using Done = std::function<void(const Value& data)>;

    void onCreate() override {
        on(MSG_CLOSE, &Control::tryClose);
        on(Msg::LookAt, [this](const Value& player) {
            showPlayer(player);
            view().showPage(Page::Player);
        });
        on("LookAtProfile"_k, [this](const Value& player) {
            openView("profile", Value::map({{"uid", player["uid"_k]}}));
        });
        on("private_chat"_k, [this](const Value& player) {
            updateMsg("ChangeToPrivate"_k, player, "chat");
            closeView();
        });
        on("del_friend"_k, [this](const Value& player) { deleteFriend(player["uid"_k]); });
        on("add_friend"_k, [this](const Value& player) { add(player["uid"_k]); });
        // The search posts the bare uid, where the player's page posts the whole record, hence the
        // two forms of handler.
        on("search_add"_k, &Control::add);
        on("accept_friend"_k, [this](const Value& player) { accept(player["uid"_k]); });
        on("search_accept"_k, &Control::accept);
        on("search_friend"_k, [this](const Value& name) { search(name.text()); });
        // The pair is made by View::toggles: the uid, then the state that is wanted.
        on("shield_guy"_k, [this](const Value& change) { shield(change[0], change[1].boolean()); });
        on("mute_guy"_k, [this](const Value& change) { mute(change[0], change[1].boolean()); });
    }

    void onEnter() override {
        const Page start = model().getInitPage();
        view().showPage(start);
        // On a player's page no tree is built, and refreshGroupList() then returns at once.
        if (start == Page::Player)
            showPlayer(model().usr);
        else
            view().buildTree();
    }

    void onDestroy() override { clearRedDot(); }

    void tryClose() {
        // The page it started with closes the screen, and others lead back to the tree. Started on
        // Tree, a close on Player shows Tree, and the next one leaves.
        if (view().page() == model().getInitPage()) return closeView();
        view().showPage(Page::Tree);
    }

    void clearRedDot() {
        if (game_data->reddotData->get_redot_friend()) cleanRedotByKey("friend");
    }

    // --- what is shown

    void showPlayer(const Value& player) {
        model().usr = player;
        view().setPlayerInfo();
        // Looking at someone who has asked counts as having seen the request, so the dot goes.
        if (getRelationshipStatus(player) == Relationship::HasAsked) clearRedDot();
    }

    void showResult(const Value& player) {
        model().result = player;
        view().refreshSearchResult();
        if (getRelationshipStatus(player) == Relationship::HasAsked) clearRedDot();
    }

    // An answer may come when another player is looked at: it changes only whom it is about.
    void change(const Value& uid, Key field, bool state) {
        // Both places are checked, as the same player can be on the page and in the search result.
        // set() acts on a copy of a copied Value, so it reaches the model only while such copies
        // share their contents.
        for (const Value& shown : {model().usr, model().result})
            if (eng::sameId(shown["uid"_k], uid)) Value(shown).set(field, state);
        showAgain(uid, model().usr, model().result);
    }

    void showAgain(const Value& uid, const Value& player, const Value& result) {
        // Each place is redrawn only if it still shows the player the answer is about.
        if (eng::sameId(model().usr["uid"_k], uid)) showPlayer(player);
        if (eng::sameId(model().result["uid"_k], uid)) showResult(result);
    }

    // --- what is done with a player

    void request(const char* api, const Value& uid, Done done) {
        model().getNetData(api, Value::map({{"role_id", uid}}), std::move(done));
    }

    void deleteFriend(const Value& uid) {
        request("delete_friend", uid, [this, uid](const Value& friends) {
            model().setFriends(friends);
            view().refreshGroupList(GroupConst::Friend);
            // With the friend flag gone, btnDel is hidden and btnAdd takes its place.
            change(uid, "friend"_k, false);
        });
    }

    void add(const Value& uid) {
        request("add_request", uid, [this, uid](const Value&) { change(uid, "has_sendreqed"_k, true); });
    }

    void accept(const Value& uid) {
        // The answer replaces all four groups; the two redrawn are the one the player leaves and
        // the one they join.
        request("agree_request", uid, [this, uid](const Value& lists) {
            model().setGroups(lists);
            view().refreshGroupList(GroupConst::Friend);
            view().refreshGroupList(GroupConst::NewRequests);
            const Value& accepted = model().friendOf(uid);
            // One who is no friend after all has no request any more either.
            if (accepted.isNone()) return change(uid, "has_reqed"_k, false);
            showAgain(uid, accepted, accepted);
        });
    }

    void shield(const Value& uid, bool blocked) {
        // Both ways use this: lifting a block calls it with true at once, while blocking leaves
        // the choice to the question below.
        auto send = [this, uid, blocked](bool confirmed) {
            if (!confirmed) return;
            request(blocked ? "add_black" : "delete_black", uid, [this, uid, blocked](const Value&) {
                change(uid, "black"_k, blocked);
                if (!eng::sameId(model().usr["uid"_k], uid)) return;
                model().setBlocked(model().usr, blocked);
                view().refreshGroupList(GroupConst::BlackList);
            });
        };
        if (!blocked) return send(true);
        openGameTips({.content = richText("friend_pingbi_content"),
                      .callback = life().bind(send),
                      .title = richText("friend_pingbi_title")});
    }

    // One request serves both ways, with is_add true to mute and false to lift it.
    void mute(const Value& uid, bool muted) {
        model().getNetData("set_chat_mute", Value::map({{"is_add", muted}, {"role_id", uid}}),
                           [this, uid, muted](const Value&) { change(uid, "chat_mute"_k, muted); });
    }

    void search(const std::string& name) {
        // An empty name sends nothing; the empty Value is no map, so the view hides the result and
        // shows its tip.
        if (name.empty()) return showResult({});
        model().getNetData("search_friend", Value::map({{"alias", eng::urlEncode(name)}}),
                           [this](const Value& answer) { showResult(answer[0]); });
    }
};

}  // namespace

Screen screen() { return screenOf<Model, Control, View>({.package = "Friend", .component = "MyFriend"}); }

}  // namespace app::ui::friend_::my_friend
