// Friends, played through the client against the stand-in server.
#include <gmock/gmock.h>

#include "app/services/push/connect_mgr.h"
#include "app/vo/chat_data.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"
#include "devserver/handlers/api.h"
#include "devserver/handlers/push.h"
#include "devserver/world/players/ties.h"
#include "engine/ui/list.h"
#include "tools/drive/in_town.h"

using app::game_data;
using dev::Fault;
using eng::Value;
using eng::operator""_k;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Drives the friend windows through the client and checks both what they show and what the
// server's world holds. Friends signs in, waits for the push connection and hands tests the
// server's Ties by player name, so a test can change them directly and then open a window on the
// result. FriendPanel works in the friend.my_friend window, with its tree, player page and search;
// FriendLists works in the friend window, with its tabs over one list. Rows are addressed by
// position, so a press depends on which groups are open and who has left the list before it.
class Friends : public drive::InTown {
  protected:
    Friends() : InTown({.pause = 0.6}) {
        client.signIn();
        client.open("mainscene");
        client.until([] { return app::connect_mgr->isConnected(); });
        client.wait(3);  // the town's first messages have gone
    }
    // The name has to belong to somebody in the world, because the lookup's result is dereferenced
    // as it comes.
    dev::Player& player(const char* name) { return *world().playerNamed(name); }
    dev::Ties& ties(const char* name) { return dev::tiesOf(world(), player(name)); }
    dev::Ties& own() { return ties("青崖"); }

    // Has to be called before the press that sends the request. One call spoils one request: in
    // ARefusalChangesNothing the second press on the same button gets through without any
    // clean-up.
    void refuse(const char* request) {
        client.server().faults().add({.request = request, .kind = Fault::Kind::Refuse});
    }
};

TEST_F(Friends, AreAHundredAtMost) {
    const Value asker = Value::map({{"role_id", player("小满").id}});
    // The request has to exist, or the refusal below could be put down to there being nothing to
    // agree to.
    own().requests[player("小满").id] = 1;
    // Counts by size, so friends who are already there are included. Negative ids fill the
    // remaining places without standing for players of the world.
    for (int id = 1; own().friends.size() < 100; ++id) own().friends.insert(-id);
    EXPECT_NE(dev::api::agree_request(world(), player("青崖"), asker).status, 0);
    // Now 99 friends remain here, leaving one place. The other side gets the same 99 and then -1
    // on top, which makes 100, so only the asker's full list can cause the second refusal.
    own().friends.erase(-1);
    ties("小满").friends = own().friends;
    ties("小满").friends.insert(-1);
    EXPECT_NE(dev::api::agree_request(world(), player("青崖"), asker).status, 0) << "the other has no room";
    // Still 99, so the refused agreement has not been entered on this side alone.
    EXPECT_EQ(own().friends.size(), 99u);
}

class FriendPanel : public Friends {
  protected:
    // A failed ASSERT_TRUE leaves only this helper, not the test that called it; the test goes on
    // and fails at its later steps.
    void open(const Value& params = Value::map()) {
        client.open("friend.my_friend", params);
        ASSERT_TRUE(client.untilOpen("friend.my_friend"));
        client.wait(0.6);
    }
    void openPlayer(const char* name) { open(Value::map({{"usr", Value::map({{"uid", player(name).id}})}})); }
    void press(const std::string& button) { tap("friend.my_friend/" + button); }
    void close() { press("btnClose"); }
    bool isOpen() { return client.isOpen("friend.my_friend"); }
    bool shows(const std::string& path) { return client.has("friend.my_friend/" + path); }
    std::string text(const std::string& path) { return client.text("friend.my_friend/" + path); }
    // The toggle keeps its state as the page of its "radio" controller, where page 1 is on. The
    // path has to name a Component, or the cast yields null.
    bool isOn(const std::string& toggle) {
        auto row = std::dynamic_pointer_cast<eng::Component>(client.widget("friend.my_friend/" + toggle));
        return row->controller("radio").page() == 1;
    }
    // Reads the tree as it stands, top to bottom. Players come out with "- " before the name and
    // group headings without it; the members of a closed group are no rows and don't appear. An
    // index in the result is also the row number for press("tree/#n").
    std::vector<std::string> lines() {
        std::vector<std::string> all;
        const auto tree = std::dynamic_pointer_cast<eng::List>(client.widget("friend.my_friend/tree"));
        for (int i = 0; i < tree->count(); ++i) {
            const std::string row = "tree/#" + std::to_string(i);
            // Only player rows have a "name" widget, which is how they are told from headings,
            // whose text is in "title".
            all.push_back(tree->row(i)->find<eng::Widget>("name") ? "- " + text(row + "/name")
                                                                  : text(row + "/title"));
        }
        return all;
    }
    void search(const char* name) {
        client.type("friend.my_friend/searchInput", name);
        press("searchDo");
    }
};

TEST_F(FriendPanel, TheChatLeadsToNewRequestsWhichBecomeFriends) {
    client.open("chat");
    client.wait(1);
    tap("chat/friendOp");
    tap("popup/myFriend");
    ASSERT_TRUE(isOpen());
    EXPECT_THAT(lines(), ElementsAre("新的朋友", "- 小满", "- 陆行舟", "好友", "群组", "屏蔽"));
    // Kept from here on, so the check after the player's page has opened looks at this same node.
    const auto dot = client.node("friend.my_friend/tree/#0/RED_DOT");
    EXPECT_TRUE(dot->visible());

    // Opening one asker's page is enough to put the dot out, though nothing is answered yet and
    // 陆行舟 is still waiting.
    press("tree/#1");
    EXPECT_EQ(text("friendHeader/name"), "小满");
    EXPECT_EQ(text("btnAdd/title"), "同意申请");
    EXPECT_FALSE(shows("btnDel"));
    EXPECT_FALSE(dot->visible()) << "the request has been seen";
    press("btnAdd");
    EXPECT_TRUE(shows("btnDel"));
    EXPECT_FALSE(shows("btnAdd"));

    // On a page reached from the tree, the first close only goes back to the tree; a second one
    // shuts the window.
    close();
    // With 小满 gone from the requests, row 2 is the heading "好友", and pressing it unfolds the
    // friends. That puts 白露 in row 3 for the next press.
    press("tree/#2");
    EXPECT_THAT(lines(),
                ElementsAre("新的朋友", "- 陆行舟", "好友", "- 白露", "- 沈惊鸿", "- 小满", "群组", "屏蔽"));
    press("tree/#3");
    press("btnDel");
    EXPECT_EQ(text("btnAdd/title"), "添加好友");
    close();
    EXPECT_THAT(lines(), ElementsAre("新的朋友", "- 陆行舟", "好友", "- 沈惊鸿", "- 小满", "群组", "屏蔽"));
    close();
    EXPECT_FALSE(isOpen());
}

TEST_F(FriendPanel, WithoutRequestsTheFriendsAreOpenAndClosingClearsTheRedDot) {
    // Done after sign-in but before the window opens, which is early enough for the tree to show
    // no requests. The friends' group is then unfolded without a press.
    own().requests.clear();
    open();
    EXPECT_THAT(lines(), ElementsAre("新的朋友", "好友", "- 白露", "- 沈惊鸿", "群组", "屏蔽"));
    // The flag is kept by the client and is still up although the server's requests are gone.
    // Closing the window is what lowers it.
    EXPECT_TRUE(game_data->reddotData->get_redot_friend());
    close();
    client.wait(0.5);
    EXPECT_FALSE(game_data->reddotData->get_redot_friend());
}

TEST_F(FriendPanel, AnAvatarInTheChatLeadsToItsPlayer) {
    client.open("chat");
    client.wait(1);
    tap("chat/msg_list/#1/comAvatar");
    ASSERT_TRUE(isOpen());
    // The test doesn't fix who wrote the message; it takes the name from the page and expects the
    // profile to agree.
    const std::string name = text("friendHeader/name");
    press("friendHeader");
    ASSERT_TRUE(client.isOpen("profile"));
    EXPECT_EQ(client.text("profile/lbl_nickname"), name);
    tap("profile/btn_win_close");
    // This page was opened directly for a player, so one close shuts the window, with no tree to
    // go back to.
    close();
    EXPECT_FALSE(isOpen());
    EXPECT_TRUE(client.isOpen("chat"));
}

TEST_F(FriendPanel, APrivateChatStartsFromThePage) {
    client.open("chat");
    client.wait(1);
    openPlayer("阿篱");
    press("btnChat");
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(client.text("chat/lbAimName"), "阿篱");
}

TEST_F(FriendPanel, BlockingIsAskedForAndUnblockingIsNot) {
    // Without requests the rows are 0 "新的朋友", 1 "好友", 2 白露, 3 沈惊鸿, 4 "群组", 5 "屏蔽", which the
    // presses below count on.
    own().requests.clear();
    open();
    press("tree/#2");
    press("radioShield");
    tap("common.game_tips/btn_cancel");
    EXPECT_FALSE(isOn("radioShield"));
    press("radioShield");
    tap("common.game_tips/btn_confirm");
    EXPECT_TRUE(isOn("radioShield"));
    EXPECT_TRUE(own().blocked.contains(player("白露").id));

    close();
    // The blocked group unfolds below the friends, so 白露 stays in row 2 for the press after this.
    press("tree/#5");
    EXPECT_THAT(lines(), testing::Contains("- 白露").Times(2)) << "among the friends and the blocked";
    press("tree/#2");
    press("radioShield");
    EXPECT_FALSE(client.isOpen("common.game_tips"));
    EXPECT_FALSE(isOn("radioShield"));
    close();
    EXPECT_THAT(lines(), testing::Contains("- 白露").Times(1));
}

TEST_F(FriendPanel, WhoIsMutedIsNotHeard) {
    // Sends a channel message in 白露's name and looks for its text in the client's own chat data,
    // not on the screen. Each call needs a new text, or an earlier message could be taken for the
    // present one.
    const auto heard = [this](const char* said) {
        const Value message = Value::map({{"type", 1}, {"content", said}});
        dev::push::chat_chat(world(), player("白露"), Value::map({{"to", "ch0"}, {"msg", message}}));
        client.wait(0.5);
        const Value messages = game_data->chatData->getMsgsByChId("ch0");
        for (const Value& record : messages.items())
            if (record["msg"_k].text("content"_k) == said) return true;
        return false;
    };
    openPlayer("白露");
    press("radioMute");
    EXPECT_TRUE(isOn("radioMute"));
    EXPECT_FALSE(heard("一"));
    press("radioMute");
    EXPECT_FALSE(isOn("radioMute"));
    // Also gives weight to the check before it: the same path and the same wait do deliver a
    // message once the mute is off.
    EXPECT_TRUE(heard("二"));
}

TEST_F(FriendPanel, ARefusalChangesNothing) {
    openPlayer("阿篱");
    refuse("add_request");
    press("btnAdd");
    EXPECT_EQ(text("btnAdd/title"), "添加好友");
    press("btnAdd");
    EXPECT_EQ(text("btnAdd/title"), "已申请");
    // Emptied so that a repeated request would show; with the first one still there, a second
    // would go unnoticed.
    ties("阿篱").requests.clear();
    press("btnAdd");
    EXPECT_THAT(ties("阿篱").requests, IsEmpty()) << "it is no button any more";
    refuse("set_chat_mute");
    press("radioMute");
    EXPECT_FALSE(isOn("radioMute"));
}

TEST_F(FriendPanel, TheSearchFindsPlayersAndAsksThem) {
    // Would read differently if any step interpreted it: [b] as markup for bold, & as a separator,
    // + as a space and %41 as the letter A in a URL.
    player("阿篱").status.set("nickname", "[b]阿篱[/b]&+%41");
    // Page 2 leads straight to the search. No tip is shown until a search has been made, and an
    // empty one counts as finding nobody.
    open(Value::map({{"page", 2}}));
    EXPECT_FALSE(shows("lbNoneTip"));
    press("searchDo");
    EXPECT_TRUE(shows("lbNoneTip"));
    search("白露");
    EXPECT_FALSE(shows("lbNoneTip"));
    EXPECT_EQ(text("searchResult/name"), "白露\n听雪阁");
    EXPECT_EQ(text("searchResult/lbAdded"), "已是好友");
    EXPECT_FALSE(shows("searchResult/btnDo"));

    client.type("friend.my_friend/searchInput", "");
    tap("friend.my_friend/btnClose");
    open(Value::map({{"page", 2}}));
    search("[b]阿篱[/b]&+%41");
    EXPECT_EQ(text("searchResult/name"), "[b]阿篱[/b]&+%41\n听雪阁") << "names are literal";
    press("searchResult/btnDo");
    EXPECT_EQ(text("searchResult/lbAdded"), "已申请");
    EXPECT_FALSE(shows("searchResult/btnDo"));
    close();

    open(Value::map({{"page", 2}}));
    // 陆行舟 has already asked, so the result offers agreement in place of a new request, and one
    // press makes a friend.
    search("陆行舟");
    EXPECT_EQ(text("searchResult/btnDo/title"), "同意申请");
    press("searchResult/btnDo");
    EXPECT_EQ(text("searchResult/lbAdded"), "已是好友");
    close();
    EXPECT_FALSE(isOpen());
}

TEST_F(FriendPanel, AnUnknownPlayerHasNoPage) {
    // Opened without the helper, which asserts that the window appears.
    client.open("friend.my_friend", Value::map({{"usr", Value::map({{"uid", 5}})}}));
    client.wait(1);
    EXPECT_FALSE(isOpen());
}

// --- all lists

class FriendLists : public Friends {
  protected:
    FriendLists() {
        client.open("friend");
        client.wait(1);
    }
    void press(const std::string& button) { tap("friend/" + button); }
    std::string text(const std::string& path) { return client.text("friend/" + path); }
    std::vector<std::string> names() {
        std::vector<std::string> all;
        const auto list = std::dynamic_pointer_cast<eng::List>(client.widget("friend/c_list"));
        for (int i = 0; i < list->count(); ++i)
            all.push_back(text("c_list/#" + std::to_string(i) + "/lb_name"));
        return all;
    }
};

TEST_F(FriendLists, RequestsAreAnsweredOneByOneAndAllAtOnce) {
    EXPECT_THAT(names(), ElementsAre("白露", "沈惊鸿"));
    EXPECT_EQ(text("lb_count"), "好友：2/100");
    EXPECT_EQ(text("c_list/#0/lb_alliance"), "[TXG]听雪阁");
    press("m_apply");
    EXPECT_THAT(names(), ElementsAre("小满", "陆行舟"));
    // The list must wait for the server's word: the refused rejection leaves both rows, and the
    // same press repeated removes 小满.
    refuse("delete_request");
    press("c_list/#0/btn_reject");
    EXPECT_THAT(names(), ElementsAre("小满", "陆行舟"));
    press("c_list/#0/btn_reject");
    EXPECT_THAT(names(), ElementsAre("陆行舟"));
    // Row 0 is 陆行舟 by now, since the row above has gone.
    press("c_list/#0/btn_agree");
    EXPECT_EQ(text("lb_count"), "好友：3/100");
    EXPECT_EQ(text("lbl_empty_tips"), "暂无好友申请");

    // Set on the server only, so the window is closed and opened again to fetch them.
    own().requests = {{player("阿篱").id, 1}, {player("小满").id, 2}};
    tap("friend/common_pop_normal_1/btn_win_close");
    client.open("friend");
    client.wait(1);
    press("m_apply");
    press("btn_all_agree");
    // Two friends at the start, one agreed to singly and two together make 5.
    EXPECT_EQ(text("lb_count"), "好友：5/100");
    EXPECT_THAT(names(), IsEmpty());
}

TEST_F(FriendLists, WhoIsAskedLeavesTheResults) {
    press("m_friend_add");
    client.type("friend/ed_search", "  ");
    press("btn_req");
    EXPECT_THAT(names(), IsEmpty());
    // The spaces around the name are dropped before the search; spaces alone find nobody.
    client.type("friend/ed_search", " 阿篱 ");
    press("btn_req");
    EXPECT_THAT(names(), ElementsAre("阿篱"));
    press("m_friend_list");
    press("m_friend_add");
    EXPECT_THAT(names(), ElementsAre("阿篱")) << "the last results stay";
    // Asking takes the player out of the results at once, and the emptied list shows the same tip
    // as a search without a find.
    press("c_list/#0/btn_apply");
    EXPECT_EQ(text("lbl_empty_tips"), "没有找到这位仙友");
    EXPECT_TRUE(ties("阿篱").requests.contains(player("青崖").id));
}

TEST_F(FriendLists, BlockedPlayersAreLetGo) {
    press("m_black_list");
    EXPECT_EQ(text("lb_count"), "黑名单：1/50");
    // Removal takes effect without a question first, as unblocking does on the player's page.
    press("c_list/#0/btn_remove");
    EXPECT_EQ(text("lb_count"), "黑名单：0/50");
    EXPECT_EQ(text("lbl_empty_tips"), "黑名单空空如也");
}

}  // namespace
