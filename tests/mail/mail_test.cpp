// The mail box, played through the client, and what its reports say.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/services/push/connect_mgr.h"
#include "app/ui/mail/records.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/players/mailbox.h"
#include "devserver/world/players/ties.h"
#include "engine/ui/list.h"
#include "tools/drive/in_town.h"

using eng::Value;
using eng::operator""_k;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Opens the box from the town as a player does and looks at both ends: the widgets of the client
// and the mailboxes in the server's world.
class Mail : public drive::InTown {
  protected:
    void enter() {
        enterTown();
        client.tap("widget/btn_mail");
        client.wait(1);
    }
    // Counts the rows of the tab that is open now. The box has to be open, since the list is
    // looked up anew at each call.
    int mails() { return std::dynamic_pointer_cast<eng::List>(client.widget("mail/mailList"))->count(); }
    // The name has to belong to a player of the world, as the result is dereferenced at once.
    dev::Player& player(const char* name) { return *client.server().world().playerNamed(name); }
};

TEST_F(Mail, RewardsAreClaimedOnce) {
    enter();
    tap("mail/btn_menu2");
    // The count is taken from the client's data before the claim, so the test holds whatever the
    // player already owns; the mail adds 3.
    const std::int64_t packs = app::game_data->player->countItemForId("102");
    EXPECT_THAT(client.text("mail/contentList/#1/lbContent"), HasSubstr("位列第4名"));
    tap("mail/contentList/#1/btnGet");
    closeRewards();
    EXPECT_EQ(app::game_data->player->countItemForId("102"), packs + 3);
    // A second tap in the same place must bring neither a window nor goods.
    tap("mail/contentList/#1/btnGet");
    EXPECT_FALSE(client.isOpen("common.rewards_pop"));
}

TEST_F(Mail, EveryKindOfMailShowsAndGivesItsRewards) {
    enter();
    auto list = std::dynamic_pointer_cast<eng::List>(client.widget("mail/mailList"));
    std::map<std::string, std::string> rewards;  // the title of the button to claim them, if there is one
    for (const char* menu : {"mail/btn_menu1", "mail/btn_menu2", "mail/btn_menu3", "mail/btn_menu4"}) {
        tap(menu);
        for (int index = 0; index < mails(); ++index) {
            // A row has to be on the screen to be tapped, so the list moves to it first and gets
            // two steps to lay it out.
            list->scrollTo(index);
            client.step(2);
            tap("mail/mailList/#" + std::to_string(index), 0.2);
            const std::string title = client.text("mail/contentList/#0/title");
            // Taking the reports after each mail ties a complaint to the title that caused it,
            // instead of leaving it for the end of the test.
            EXPECT_THAT(client.takeReports(), IsEmpty()) << title;
            // A mail with a button still has its reward to give, while a battle report lists what
            // was won already. A mail with neither is not entered, and asking for its title below
            // would yield an empty string.
            if (client.has("mail/contentList/#1/btnGet/title"))
                rewards[title] = "claim";
            else if (client.has("mail/contentList/#1/side_mine/listReward/#0"))
                rewards[title] = "won";
        }
    }
    EXPECT_EQ(rewards["试剑台每日奖励"], "claim");
    EXPECT_EQ(rewards["活动道具回收"], "claim");
    EXPECT_EQ(rewards["战斗胜利"], "won");
}

TEST_F(Mail, WhatPlayersWriteIsNoReward) {
    enter();
    // The letter's text looks like the JSON of a reward. It has to appear letter for letter and
    // must not be read as a reward.
    dev::sendMail(
        client.server().world(), player("青崖"),
        Value::map({{"subcategory", 13}, {"title", "a"}, {"body_j", R"({"reward": [[1, 7, 9999]]})"}}));
    // Opened afresh, the box begins with its newest mail, which is the one just sent.
    tap("mail/btn_win_close");
    tap("widget/btn_mail", 1);
    EXPECT_EQ(client.text("mail/contentList/#1/text0"), R"({"reward": [[1, 7, 9999]]})");
}

TEST_F(Mail, ReadMailCanBeClearedAway) {
    enter();
    tap("mail/btn_menu3");
    const int all = mails();
    EXPECT_FALSE(client.has("mail/mailList/#0/dot")) << "it is open, so it has been read";
    EXPECT_TRUE(client.has("mail/mailList/#1/dot"));
    tap("mail/btnDelReaded");
    // Opening the tab has read its first mail and no other, so clearing the read ones takes
    // exactly one away.
    EXPECT_EQ(mails(), all - 1);
    // Once all are marked as read, the same button empties the tab, and with no mail to show the
    // button for deleting goes too.
    tap("mail/btnOnekeyRead");
    tap("mail/btnDelReaded");
    EXPECT_EQ(mails(), 0);
    EXPECT_FALSE(client.has("mail/btnDel"));
}

TEST_F(Mail, ADoubleTapOnDeleteSparesTheNextMail) {
    enter();
    tap("mail/btn_menu3");
    // After a deletion the next mail moves up and is opened. If each of the three quick taps
    // counted, 5 mails could shrink to 2; 4 have to remain. Both buttons are held to this.
    for (const char* button : {"mail/btnDel", "mail/btnDelReaded"}) {
        // Gives the pause after a deletion time to end, so that the first tap on the second button
        // is not ignored as well.
        client.wait(1);
        const int all = mails();
        // The place is fixed before the first tap, so that all three hit the same spot even if the
        // button moves or disappears.
        const eng::Vec2 remove = client.middleOf(button);
        for (int i = 0; i < 3; ++i) {
            client.engine().tap(remove);
            client.wait(0.25);
        }
        EXPECT_EQ(mails(), all - 1) << button;
    }
}

TEST_F(Mail, NewMailMovesNoneAwayThatThePlayerLooksAt) {
    const auto come = [&](int number) {
        for (int i = 0; i < number; ++i)
            dev::sendMail(client.server().world(), player("青崖"),
                          Value::map({{"subcategory", 1}, {"title", "a"}, {"body_j", "{}"}}));
        client.wait(1);
    };
    enter();
    tap("mail/btn_menu1");
    // Enough mails that there is a row 9 to scroll to, with others above it.
    come(12);
    auto list = std::dynamic_pointer_cast<eng::List>(client.widget("mail/mailList"));
    list->scrollTo(9);
    client.step(2);
    const float place = list->row(9)->screenFrame().y;
    come(1);
    // The new mail goes in at the top, so what was row 9 is row 10 now. It has to stand at the
    // same height on the screen as before.
    EXPECT_FLOAT_EQ(list->row(10)->screenFrame().y, place);
}

class MailWithRewards : public Mail {
  protected:
    // Sends a mail whose one reward is unclaimed, as is_got is 0, and waits for the news to reach
    // the client.
    void send(const char* title) {
        dev::sendMail(world(), player("青崖"),
                      Value::map({{"subcategory", 41},
                                  {"title", title},
                                  {"subject", title},
                                  {"annex", Value::map({{"reward", Value::list({Value::list({1, 7, 50})})},
                                                        {"is_got", 0}})}}));
        client.wait(0.5);
    }
    // The title in the list on the side, which can differ from that of the mail being read.
    std::string title(int row) { return client.text("mail/mailList/#" + std::to_string(row) + "/title"); }
};

TEST_F(MailWithRewards, ShowsInTheOpenBoxAndStaysUntilItIsClaimed) {
    enter();
    // The open box learns of new mail over the push connection, so the mail must not be sent
    // before that stands.
    client.until([] { return app::connect_mgr->isConnected(); });
    tap("mail/btn_menu4");
    const std::string open = client.text("mail/contentList/#0/title");
    send("甲");
    EXPECT_EQ(title(0), "甲");
    EXPECT_EQ(client.text("mail/contentList/#0/title"), open) << "the player goes on reading";

    // Marking everything as read and then clearing what is read must spare this mail, because its
    // reward has not been claimed.
    tap("mail/btnOnekeyRead");
    tap("mail/btnDelReaded");
    EXPECT_EQ(title(0), "甲");
    tap("mail/mailList/#0");
    const int before = mails();
    // Deleting it by hand is possible, but asks first: after cancelling the count is the same,
    // after confirming it is one less.
    tap("mail/btnDel");
    tap("common.game_tips/btn_cancel");
    EXPECT_EQ(mails(), before);
    tap("mail/btnDel");
    tap("common.game_tips/btn_confirm");
    EXPECT_EQ(mails(), before - 1);
}

TEST_F(MailWithRewards, AnAnswerLeavesTheMailThatIsReadNow) {
    enter();
    client.until([] { return app::connect_mgr->isConnected(); });
    tap("mail/btn_menu4");
    send("甲");
    tap("mail/mailList/#0");
    client.server().answerLate(1);
    // Tapped without a wait, so that the answer is still on its way when the tab changes.
    client.tap("mail/contentList/#1/btnGet");
    app::rootController->updateMsg("MenuSwitch"_k, 3, "mail");
    client.wait(0.1);
    // Noted after the change of tab and compared again when the late answer has had time to
    // arrive. The answer belongs to the mail left behind and must not bring it back into view.
    const std::string read = client.text("mail/contentList/#0/title");
    client.wait(3);
    EXPECT_EQ(client.text("mail/contentList/#0/title"), read);
}

// As after a battle that was watched.
TEST_F(MailWithRewards, ABoxThatComesBackReadsNoMailOnOtherTabs) {
    enter();
    tap("mail/btn_menu1");
    send("甲");
    // Builds the screens anew. While the box finds its way back to its tab, it must not open the
    // first mail of another one, since opening counts as reading.
    app::rootController->renewScreens();
    client.wait(1);
    EXPECT_TRUE(client.has("mail/btnReply")) << "the tab with letters";
    // Asks the server's own record, where the newest mail comes first.
    EXPECT_EQ(player("青崖").part<dev::Mailbox>().mails[0].integer("st"), 0);
}

TEST_F(Mail, ATabBeginsWithItsFirstMail) {
    enter();
    auto list = std::dynamic_pointer_cast<eng::List>(client.widget("mail/mailList"));
    tap("mail/btn_menu2");
    list->scroll().toBottom();
    client.step(2);
    // The list must really have left the top, or the check after the change of tab would prove
    // nothing.
    ASSERT_GT(list->scroll().offset().y, 0);
    tap("mail/btn_menu3");
    EXPECT_EQ(list->scroll().offset().y, 0);
}

TEST_F(Mail, AMemberIsSentAwayFromAMenu) {
    enter();
    const Value absent = Value::map({{"role_id", player("阿篱").id}, {"role_name", "阿篱"}});
    dev::sendMail(
        world(), player("青崖"),
        Value::map({{"subcategory", 35}, {"title", "久未上线"}, {"body_j", Value::list({absent})}}));
    tap("mail/btn_win_close");
    tap("widget/btn_mail", 1);
    tap("mail/btn_menu3");
    tap("mail/contentList/#1/list_players/#0/btnManage");
    // Opening the menu alone changes nothing; the entry chosen next does, and 0 then stands for no
    // alliance.
    EXPECT_EQ(player("阿篱").alliance(), 1);
    tap("popup/n2");
    EXPECT_EQ(player("阿篱").alliance(), 0);
}

TEST_F(Mail, ANameCanBeTypedAndFriendsPicked) {
    enterTown("new");
    client.open("mail.write");
    client.wait(0.5);
    client.type("mail.write/receiverInput", "白露");
    client.type("mail.write/subjectInput", "请教");
    client.type("mail.write/bodyInput", "怎样入门？");
    tap("mail.write/btnSend");
    EXPECT_FALSE(client.isOpen("mail.write"));
    EXPECT_EQ(player("白露").part<dev::Mailbox>().mails[0].text("subject"), "请教");

    // The friend is added in the server's world before the window is opened again, so that the
    // selection can offer him.
    dev::tiesOf(world(), player("无名道友")).friends.insert(player("白露").id);
    client.open("mail.write");
    client.wait(0.5);
    tap("mail.write/btnSel");
    tap("mail.select/list/#1/btnSel");
    tap("mail.select/btnOk");
    EXPECT_EQ(client.text("mail.write/receiverList/#0/title"), "白露");
}

TEST_F(Mail, AReplyReachesTheOtherPlayerAsItWasWritten) {
    enter();
    tap("mail/btn_menu1");
    tap("mail/btnReply");
    // The receiver comes from the letter that is answered, so only the empty text can hold this
    // back.
    tap("mail.write/btnSend");
    EXPECT_TRUE(client.isOpen("mail.write")) << "there is nothing in it";
    // Square brackets and braces like these could be taken for markup or for a template's key.
    // What a player writes has to pass through unchanged, to the server as well as to both
    // screens.
    client.type("mail.write/subjectInput", "[b]好");
    client.type("mail.write/bodyInput", "八点见 {obj}");
    tap("mail.write/btnSend");
    EXPECT_FALSE(client.isOpen("mail.write"));
    const Value& sent = player("白露").part<dev::Mailbox>().mails[0];
    EXPECT_EQ(sent.text("body_j"), "八点见 {obj}");

    tap("mail/btn_menu5");
    // The tab of sent letters shows the subject in row #0 of the content and the text in row #1.
    EXPECT_EQ(client.text("mail/contentList/#0/subject"), "[b]好");
    EXPECT_EQ(client.text("mail/contentList/#1/text0"), "八点见 {obj}");
    EXPECT_FALSE(client.has("mail/btnReply"));
    EXPECT_FALSE(client.has("mail/mailList/#0/dot")) << "nobody has to read the own letters";
    EXPECT_TRUE(client.has("mail/mailList/#0/avatar"));
}

TEST_F(Mail, MembersOfALevelAreTickedTogether) {
    enter();
    tap("mail/btn_write_email");
    tap("mail.write/btnSel");
    // Row #0 ticks a whole level instead of one member; here that brings 白露 into the list of
    // receivers.
    tap("mail.select/list/#0/btnSel");
    tap("mail.select/btnOk");
    EXPECT_EQ(client.text("mail.write/receiverList/#0/title"), "白露");
    tap("mail.write/receiverList/#0");
    EXPECT_TRUE(client.has("mail.write/receiverInput")) << "tapped away, a name can be typed";
}

TEST(MailRecords, ATemplateTakesItsKeysFromTheReport) {
    using app::ui::mail::fillTemplate;
    // Numbers are put in as text. In the second case {num} becomes 3 and {none} vanishes because
    // the body has no such key, while {} and {a b} are no valid keys and stay as they are.
    const Value body = Value::map({{"obj", "界碑"}, {"num", 3}});
    EXPECT_EQ(fillTemplate("{obj}已建成", body), "界碑已建成");
    EXPECT_EQ(fillTemplate("{num}/{none}{}{a b}", body), "3/{}{a b}");
    // A list in place of a map counts as a body without keys.
    EXPECT_EQ(fillTemplate("{obj}", Value::list()), "");
}

TEST(MailRecords, AListShowsTheBeginningOfASubject) {
    using app::ui::mail::truncatMenuMsg;
    // The text ends at the first line break, without dots.
    EXPECT_EQ(truncatMenuMsg("abc\ndef"), "abc");
    // Length is measured in bytes: up to 35 stay, and a longer text is cut to at most 33 before
    // the dots. Twelve Chinese characters take 36 bytes, so eleven are kept. In the last case 32
    // letters fit, but the next character would end at byte 35, so it is dropped whole instead of
    // being split.
    EXPECT_EQ(truncatMenuMsg(std::string(35, 'a')), std::string(35, 'a'));
    EXPECT_EQ(truncatMenuMsg(std::string(36, 'a')), std::string(33, 'a') + "...");
    EXPECT_EQ(truncatMenuMsg("一二三四五六七八九十一二"), "一二三四五六七八九十一...");
    EXPECT_EQ(truncatMenuMsg(std::string(32, 'a') + "一二"), std::string(32, 'a') + "...");
}

}  // namespace
