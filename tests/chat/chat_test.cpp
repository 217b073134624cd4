// The chat, played through the client against the stand-in server.
#include <gmock/gmock.h>

#include "app/config_utils/config_tables.h"
#include "app/frame/root_controller.h"
#include "app/services/game_chat.h"
#include "app/services/push/connect_mgr.h"
#include "app/ui/chat/chat_config.h"
#include "app/ui/chat/control.h"
#include "app/ui/chat/message_text.h"
#include "app/ui/chat/view.h"
#include "app/vo/chat_data.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"
#include "engine/codec/json.h"
#include "engine/ui/list.h"
#include "engine/ui/text_input.h"
#include "tools/drive/in_town.h"

using namespace app::ui::chat;
using eng::Value;
using eng::operator""_k;
using testing::ElementsAre;
using testing::StartsWith;

namespace {

// --- what players write

TEST(ChatText, OnlyANumberedEmojiMakesSignsTravelAsEntities) {
    // One emoji in the form of number, underscore, number turns every < and & of the text into an
    // entity, even an & that already begins one. A named or unfinished emoji changes nothing.
    // Reading must undo exactly what sending did.
    for (const auto& [typed, sent] : std::vector<std::pair<std::string, std::string>>{
             {"a < b & c [:1_05]", "a &lt; b &amp; c [:1_05]"},
             {"&lt; [:[:2_1]", "&amp;lt; [:[:2_1]"},
             {"a < b [:smile]", "a < b [:smile]"},
             {"a < b [:1_] [:_1] [:1_0", "a < b [:1_] [:_1] [:1_0"},
         }) {
        EXPECT_EQ(sentText(typed), sent);
        EXPECT_EQ(receivedText(sent), typed);
    }
}

TEST(ChatText, APreviewIsOneShortLine) {
    const auto times = [](int count, const std::string& text) {
        std::string all;
        for (int i = 0; i < count; ++i) all += text;
        return all;
    };
    EXPECT_EQ(truncatMenuMsg(times(49, "a")), times(49, "a"));
    EXPECT_EQ(truncatMenuMsg(times(50, "a")), times(47, "a") + "...");
    // Length is counted in bytes: 50 or more are cut to at most 47 and three dots. This sign takes
    // 3 bytes, so 17 make 51; a sixteenth would end at byte 48, and 15 are kept rather than a
    // broken one.
    EXPECT_EQ(truncatMenuMsg(times(17, "灵")), times(15, "灵") + "...");
    EXPECT_EQ(truncatMenuMsg("一\n二"), "一");
    EXPECT_EQ(truncatMenuMsg("&lt;[:1_05]"), "<[:1_05]");
}

TEST(ChatText, OldFacesHaveIcons) {
    EXPECT_EQ(chat_config::getIconByName("1_01"), "face/comui_emoji_e01.png");
    EXPECT_EQ(chat_config::getIconByName("1_53"), "face/comui_emoji_e53.png");
    EXPECT_EQ(chat_config::getIconByName("3_1"), "");
    // The text becomes a JSON string, with quotes around it and the inner quote escaped.
    EXPECT_EQ(chat_config::chat_msg{.content = "灵\""}.toString(), "\"灵\\\"\"");
}

// 7 aside from 30 still counts as level, 9 does not, and a way of 19 is too short even when quite
// level. The sign gives the side.
TEST(ChatText, AFingerGoesAsideOrNowhere) {
    EXPECT_EQ(getDragDirection({30, 7}), 1);
    EXPECT_EQ(getDragDirection({-30, -7}), -1);
    EXPECT_EQ(getDragDirection({30, 9}), 0);
    EXPECT_EQ(getDragDirection({19, 0}), 0);
}

// --- the screen

class Chat : public drive::InTown {
  protected:
    // The fixture's own tap() takes paths below chat/, while client.tap() wants the whole path.
    // The line has to stand and the first messages have to be through, or they would mix with
    // those that a test counts.
    Chat() : InTown({.below = "chat/"}) {
        client.signIn();
        client.open("mainscene");
        client.until([] { return app::connect_mgr->isConnected(); });
        client.wait(3);  // the town's first messages have gone
    }

    void open(const Value& params = Value::map()) {
        client.open("chat", params);
        client.wait(1);
    }
    void say(const std::string& text) {
        client.type("chat/input", text);
        tap("btnSend");
    }
    eng::Ref<eng::List> list(const std::string& name) {
        return std::dynamic_pointer_cast<eng::List>(client.widget("chat/" + name));
    }
    std::string text(const std::string& path) { return client.text("chat/" + path); }
    std::string row(int index, const char* part) {
        return text("chList/#" + std::to_string(index) + "/face/" + part);
    }
    std::vector<std::string> channels() {
        std::vector<std::string> titles;
        for (int i = 0; i < list("chList")->count(); ++i) titles.push_back(row(i, "title"));
        return titles;
    }
    // Reads from the newest message, which is the last row; the list must hold at least one.
    std::string last(const char* part) {
        return text("msg_list/#" + std::to_string(list("msg_list")->count() - 1) + "/" + part);
    }
    std::string typed() {
        return std::dynamic_pointer_cast<eng::TextInput>(client.widget("chat/input"))->text();
    }
    // Drags a row of the channels aside.
    void slide(int index, float way) {
        // The place is read from the screen at each call, because rows change places. The finger
        // starts inside the row, 100 and 40 from its corner.
        const eng::Rect place = client.widget("chat/chList/#" + std::to_string(index))->screenFrame();
        const eng::Vec2 from{place.x + 100, place.y + 40};
        client.engine().drag(from, from + eng::Vec2{way, 0});
        client.wait(0.2);
    }
    float slid(int index) {
        return client.widget("chat/chList/#" + std::to_string(index) + "/face")->shift().x;
    }
    // A way of 100 uncovers the button. The pinned row then stands at the head, so it is row 0
    // that is pushed back, by more than the 124 a row can stand aside.
    void toPin(int index) {
        slide(index, 100);
        tap("chList/#" + std::to_string(index) + "/btnTop");
        slide(0, -130);
    }
    std::int64_t idOf(const char* name) { return world().playerNamed(name)->id; }
};

TEST_F(Chat, TheHudOpensItAndWhatIsSaidComesBackLiterally) {
    client.tap("widget/btn_chat");
    client.wait(1);
    EXPECT_THAT(channels(), ElementsAre("世界", "仙门·听雪阁", "GM", "白露", "道院夜谈"));
    EXPECT_EQ(text("lbAimName"), "世界");
    // Spaces at the ends are dropped and markup is shown as it was typed. [:smile] becomes a
    // picture and leaves only spaces in the text, while [:nobody] names no emoji and stays as
    // written.
    say("  [b]粗[/b]<img src='x'/> [:smile] [:nobody]  ");
    EXPECT_EQ(typed(), "");
    EXPECT_EQ(last("content"), "[b]粗[/b]<img src='x'/>   [:nobody]") << "the picture is no text";
    EXPECT_EQ(last("title"), "[TXG] 青崖");
    EXPECT_THAT(row(0, "lbNewMsg"), StartsWith("[b]粗[/b]"));

    const int count = list("msg_list")->count();
    say("   ");
    EXPECT_EQ(list("msg_list")->count(), count);
    tap("chList/#1");
    say("到");
    EXPECT_EQ(last("title"), "青崖") << "everybody here is of one alliance";
}

TEST_F(Chat, PinnedChannelsStayAtTheHead) {
    open();
    // The latest pin goes first. GM moves from row 2 to the head and pushes the others down, so
    // row 4 is still the last one, 道院夜谈, which then goes above GM. The channels without a pin keep
    // their order.
    toPin(2);
    EXPECT_EQ(text("lbAimName"), "世界") << "the button selects nothing";
    toPin(4);
    const auto pinned = ElementsAre("道院夜谈", "GM", "世界", "仙门·听雪阁", "白露");
    EXPECT_THAT(channels(), pinned);
    open();
    EXPECT_THAT(channels(), pinned);
    toPin(4);
    EXPECT_EQ(channels()[0], "白露");
    toPin(0);  // once more: no longer
    EXPECT_THAT(channels(), pinned);
    // The pins are kept as numbers for each channel; -1 says that it is not pinned, as with ch0,
    // the channel of the whole world.
    EXPECT_EQ(app::game_chat->getCacheChListTop()["ch9"_k].integer(), 2);
    EXPECT_EQ(app::game_chat->getCacheChListTop()["ch0"_k].integer(), -1);
}

TEST_F(Chat, OneRowAtATimeStaysAside) {
    open();
    // A row stays aside only when it is drawn further than half its room, and then it goes all the
    // way. Row 0 has 62: 31 is just half and falls back, 40 is enough. Row 3 has 124: 62 falls
    // back, 200 ends at 124.
    slide(0, 31);
    EXPECT_EQ(slid(0), 0);
    slide(0, 40);
    EXPECT_EQ(slid(0), 62);
    slide(3, 62);
    EXPECT_EQ(slid(3), 0);
    slide(3, 200);
    EXPECT_EQ(slid(3), 124);
    EXPECT_EQ(slid(0), 0);
    EXPECT_EQ(text("lbAimName"), "世界") << "a slide is no tap";
    tap("chList/#1");
    EXPECT_EQ(text("lbAimName"), "仙门·听雪阁");
}

TEST_F(Chat, NoHiddenButtonIsPressedThroughARow) {
    open();
    const auto all = channels();
    for (const char* button : {"btnTop", "btnDel"}) {
        // Row 0 is chosen first in both rounds, so that the name checked below proves this tap:
        // the row's face covers the buttons, takes the touch and selects the channel.
        tap("chList/#0");
        tap(std::string("chList/#4/") + button);
        EXPECT_EQ(text("lbAimName"), "道院夜谈") << button;
        EXPECT_EQ(channels(), all) << button;
    }
}

TEST_F(Chat, ANewMessageLeavesThePlayerWhereHeReads) {
    const auto hear = [this](const Value& speaker) {
        app::game_chat->appendMsg(Value::map({{"to", "ch0"},
                                              {"fr", speaker},
                                              {"usr", Value::map({{"uid", speaker}, {"name", "云"}})},
                                              {"msg", app::msg_obj(1, "好")}}));
        client.wait(0.2);
    };
    open();
    for (int i = 0; i < 20; ++i) hear(5);
    // Both are asked anew each time, since the end moves down with every message.
    const auto place = [this] { return list("msg_list")->scroll().offset().y; };
    const auto end = [this] { return list("msg_list")->scroll().range().y; };
    EXPECT_NEAR(place(), end(), 10);
    // The player now reads far from the end. A stranger's message must not move the list, but one
    // from 青崖, who is signed in here, leads to the end.
    list("msg_list")->scroll().setOffset({0, 300});
    hear(5);
    EXPECT_NEAR(place(), 300, 1);
    hear(idOf("青崖"));
    EXPECT_NEAR(place(), end(), 10) << "the player has said it";
}

TEST_F(Chat, APrivateChatBeginsIsAnsweredAndEnds) {
    open(Value::map({{"user", Value::map({{"uid", idOf("阿篱")}})}}));
    ASSERT_EQ(text("lbAimName"), "阿篱");
    say("在吗？");
    EXPECT_EQ(list("msg_list")->count(), 1);
    // Leaves the new channel, so that the answer arriving there counts as unread. It stands in row
    // 5, behind the five that were there before.
    tap("chList/#0");
    client.wait(10);
    EXPECT_EQ(text("newMsgNum/title"), "1");
    tap("chList/#5");
    EXPECT_EQ(last("title"), "[TXG] 阿篱");
    EXPECT_FALSE(client.has("chat/newMsgNum"));

    tap("chList/#0");
    slide(5, 124);
    tap("chList/#5/btnDel");
    EXPECT_THAT(channels(), ElementsAre("世界", "仙门·听雪阁", "GM", "白露", "道院夜谈"));
    EXPECT_EQ(text("lbAimName"), "道院夜谈") << "the one above it";
}

TEST_F(Chat, WhatIsBeingWrittenStaysAfterALostAnswer) {
    open();
    tap("chList/#1");
    const std::string channel = text("lbAimName");
    client.type("chat/input", "稍等");
    // Rebuilds the open screens, as happens after a lost answer; the half-written text and the
    // chosen channel must outlive that.
    app::rootController->renewScreens();
    client.wait(1);
    EXPECT_EQ(typed(), "稍等");
    EXPECT_EQ(text("lbAimName"), channel);
}

TEST_F(Chat, WhoWantsToSpeakToOneDoesNotSpeakToAllAfterALostAnswer) {
    for (const bool again : {true, false}) {
        client.server().faults().add({.request = "chat_create_group", .kind = dev::Fault::Kind::Cut});
        client.open("chat", Value::map({{"user", Value::map({{"uid", idOf("阿篱")}})}}));
        ASSERT_TRUE(client.untilOpen("common.game_tips"));
        client.wait(0.5);
        // Confirming sends the request again and leads to the private chat. After cancelling no
        // target may be chosen: falling back to the world channel would show everybody what was
        // meant for one.
        client.tap(again ? "common.game_tips/btn_confirm" : "common.game_tips/btn_cancel");
        client.wait(1);
        EXPECT_EQ(text("lbAimName"), again ? "阿篱" : "");
    }
}

TEST_F(Chat, WithoutATargetNothingIsSentOrLost) {
    open(Value::map({{"user", Value::map({{"uid", 1}})}}));
    EXPECT_EQ(text("lbAimName"), "");
    say("你好");
    EXPECT_EQ(typed(), "你好");

    tap("chList/#0");
    client.server().dropLines();
    client.until([] { return !app::connect_mgr->isConnected(); });
    // The line is down, so the text has to stay in the field. Only three steps follow instead of
    // the fixture's longer wait, in which the line could come back.
    client.tap("chat/btnSend");
    client.step(3);
    EXPECT_EQ(typed(), "你好");
    client.until([] { return app::connect_mgr->isConnected(); });
    tap("btnSend");
    EXPECT_EQ(last("content"), "你好");
}

TEST_F(Chat, AStrangersGroupGetsAChannelOfItsOwn) {
    // An unknown channel leads to the world channel. A message for an unknown group, however, adds
    // a channel at the end, named after its sender with the markup left as text.
    open(Value::map({{"ch", "nowhere"}}));
    EXPECT_EQ(text("lbAimName"), "世界");
    const Value sender = Value::map({{"uid", "5"}, {"name", "[b]云"}});
    app::game_chat->appendMsg(
        Value::map({{"to", "g1"}, {"fr", "5"}, {"usr", sender}, {"msg", app::msg_obj(1, "hi")}}));
    client.wait(0.5);
    EXPECT_EQ(channels().back(), "[b]云");
}

TEST_F(Chat, AnOpenChatKeepsUpWithACrowd) {
    open();
    int said = 0;
    for (int frame = 0; frame < 300; ++frame) {
        // In each frame i = 1 and 3 go to ch0 and the other three to ch2. Of 1500 messages ch0
        // gets 600, the last being 299 * 5 + 4 = 1499, and only the newest MOST_MESSAGES of them
        // are kept.
        for (int i = 0; i < 5; ++i)
            app::game_chat->appendMsg(Value::map({{"to", i % 2 ? "ch0" : "ch2"},
                                                  {"fr", "5"},
                                                  {"usr", Value::map({{"uid", "5"}, {"name", "云"}})},
                                                  {"msg", app::msg_obj(1, std::to_string(++said))}}));
        client.step();
    }
    client.step(3);
    EXPECT_EQ(last("content"), "1499");
    EXPECT_EQ(app::game_data->chatData->getMsgsByChId("ch0").size(), app::ChatData::MOST_MESSAGES);
    client.tap("chat/btnClose");
    client.wait(0.6);
    EXPECT_FALSE(client.isOpen("chat"));
}

TEST_F(Chat, WhatOthersSendIsCut) {
    open();
    const std::string endless(1 << 20, 'a');
    Value message = Control::testNewMessage(endless, "ch0");
    message.set("usr", Value::map({{"uid", "5"}, {"name", endless}}));
    app::game_chat->appendMsg(message);
    client.wait(0.5);
    // The text is cut to 2000 signs and the name to 100. The name is cut in the stored data too,
    // not merely where it is shown.
    EXPECT_EQ(last("content"), endless.substr(0, 2000));
    EXPECT_EQ(last("title"), endless.substr(0, 100));
    EXPECT_EQ(app::game_data->chatData->getMsgsByChId("ch0").items().back()["usr"].text("name").size(), 100u);
}

TEST_F(Chat, LongSilencesShowTheTime) {
    Value messages = Value::list();
    for (int ts : {2200, 1600, 1000})
        messages.push(Value::map({{"to", "ch0"}, {"msg", Value::map({{"ts", ts}, {"content", ts}})}}));
    // The history comes newest first, and the list shows it oldest first. The silences last 600,
    // 600 and 601, and only the one above 600 gets a time: three messages, the time in row 3, then
    // the last message.
    messages.insert(0, Value::map({{"to", "ch0"}, {"msg", Value::map({{"ts", 2801}})}}));
    open();
    app::game_chat->setHistroyMsgs("ch0", messages);
    client.wait(0.5);
    EXPECT_EQ(list("msg_list")->count(), 5);
    EXPECT_EQ(text("msg_list/#3/title"), "1970-01-01");
}

TEST_F(Chat, DaysBeginAtTheGamesMidnight) {
    // It is 1:00 by the device and 9:00 by the server, whose midnight is 16:00 on the device. The
    // hour shown is the device's, the day the server's: 9 hours ago is just today, 10 hours ago is
    // yesterday.
    const double now = 20000 * 86400.0 + 3600;  // 9:00 on a Friday where the server stands
    const auto ago = [now](double hours) { return showChatTime(now - hours * 3600, now); };
    EXPECT_EQ(ago(1.5), "23:30") << "the device stands elsewhere";
    EXPECT_EQ(ago(9), "16:00");
    EXPECT_EQ(ago(10), "昨天 15:00");
    EXPECT_EQ(ago(34), "前天 15:00");
    EXPECT_EQ(ago(58), "周二 15:00");
    EXPECT_EQ(ago(130), "2024-09-28");
    // A time beyond all reason is replaced by the present one, 1:00.
    EXPECT_EQ(ago(-1e300), "01:00") << "no moment at all";
}

TEST_F(Chat, WhatWasSaidTodayWasSaidYesterdayAfterMidnight) {
    open();
    Value messages = Value::list();
    // Newest first again. 700 is a longer silence than 600, so a time stands between the two
    // messages, in row 1.
    for (int ago : {0, 700})
        messages.push(Value::map(
            {{"to", "ch0"}, {"msg", Value::map({{"ts", app::game_data->getServerTime() - ago}})}}));
    app::game_chat->setHistroyMsgs("ch0", messages);
    client.wait(0.5);
    const std::string time = text("msg_list/#1/title");
    client.server().skip(86400);
    client.wait(3);
    EXPECT_EQ(text("msg_list/#1/title"), "昨天 " + time);
    EXPECT_EQ(text("chList/#0/time"), "昨天 " + time);
}

TEST_F(Chat, ASharedPlaceLeadsToTheMap) {
    open(Value::map({{"ch", "ch2"}}));
    EXPECT_EQ(last("comShareP/title"), "分享坐标");
    EXPECT_EQ(last("comShareP/content"), "界碑");
    tap("msg_list/#" + std::to_string(list("msg_list")->count() - 1) + "/comShareP");
    // The chat closes only if the map's screen is there to go to; otherwise it has to stay open.
    EXPECT_EQ(client.isOpen("chat"), !app::rootController->hasScreen("mine"));
}

TEST_F(Chat, ADamagedShareLeadsNowhere) {
    open(Value::map({{"ch", "ch2"}}));
    // Broken JSON, two types without what they should carry, and a type that is not known. Each
    // must still appear as a message, and a tap on it must open nothing.
    for (const char* share : {"{", R"({"type":2})", R"({"type":1})", R"({"type":7,"emailMsg":{}})"}) {
        Value message = Control::testNewMessage("", "ch2");
        message.set("msg", app::msg_obj(3, share));
        app::game_chat->appendMsg(message);
        client.wait(0.5);
        tap("msg_list/#" + std::to_string(list("msg_list")->count() - 1) + "/comShareP");
        EXPECT_TRUE(client.isOpen("chat")) << share;
        EXPECT_FALSE(client.isOpen("mail.share_fight_report")) << share;
    }
}

// A shared report is whatever its sender says: it names them, and no other mail can pass for one.
TEST_F(Chat, NobodyCanShareAFakedNotice) {
    const auto shared = [this](int kind) {
        const Value mail =
            Value::map({{"subcategory", kind},
                        {"title", "系统公告"},
                        {"subject", "账号异常"},
                        {"sharer", "系统"},
                        {"body_j", R"({"logs":[]})"},
                        {"annex", Value::map({{"reward", Value::list({Value::list({1, 1, 9})})}})}});
        const Value share =
            Value::map({{"type", 2}, {"title", "战报"}, {"content", "x"}, {"emailMsg", mail}});
        app::game_chat->appendMsg(Value::map({{"to", "ch0"},
                                              {"fr", "5"},
                                              {"usr", Value::map({{"uid", "5"}, {"name", "贾仁"}})},
                                              {"msg", app::msg_obj(3, eng::writeJson(share))}}));
        client.wait(0.5);
        tap("msg_list/#" + std::to_string(list("msg_list")->count() - 1) + "/comShareP");
        return std::dynamic_pointer_cast<eng::List>(client.widget("mail.share_fight_report/contentList"))
            ->count();
    };
    open();
    // The report window opens for both kinds, but 25 is no battle report and shows no row. For 22
    // the heading is made from the name in the message's usr, so neither the title nor the sharer
    // written inside the mail appears.
    EXPECT_EQ(shared(25), 0);
    client.tap("mail.share_fight_report/btn_win_close");
    client.wait(0.5);
    EXPECT_EQ(shared(22), 1);
    EXPECT_EQ(client.text("mail.share_fight_report/txt_win_title"), "贾仁分享的战报");
}

TEST_F(Chat, APlaceIsSharedOnceThePlayerHasConfirmed) {
    client.open("chat.share_pop", app::game_data->chatData->getSharePositionInfo("24-19", "none"));
    client.wait(0.5);
    const std::string place = app::getTableConfig("temple")["24-19"]["name"_k].text();
    // Cancelling closes only the question and leaves the list of channels open, so the second
    // round can choose again. Confirming closes both and opens the chat at the chosen channel.
    for (const char* button : {"btnCancel", "btnConfirm"}) {
        EXPECT_FALSE(client.isOpen("chat"));
        client.tap("chat.share_pop/listView/#3");
        client.wait(0.5);
        EXPECT_EQ(client.text("chat.share_pop.confirm/title"), "白露");
        EXPECT_EQ(client.text("chat.share_pop.confirm/lbAimName"), place + "()");
        client.tap(std::string("chat.share_pop.confirm/") + button);
        client.wait(1);
        EXPECT_FALSE(client.isOpen("chat.share_pop.confirm"));
    }
    EXPECT_FALSE(client.isOpen("chat.share_pop"));
    EXPECT_EQ(text("lbAimName"), "白露");
    EXPECT_EQ(last("comShareP/content"), place);
}

TEST_F(Chat, TheConsoleTakesWhatIsShared) {
    client.open("chat.share_pop", app::game_data->chatData->getSharePositionInfo("24-19", "none"));
    client.wait(0.5);
    client.tap("chat.share_pop/listView/#2");
    client.wait(0.5);
    client.tap("chat.share_pop.confirm/btnConfirm");
    client.wait(1);
    EXPECT_EQ(text("lbAimName"), "GM");
    EXPECT_EQ(last("comShareP/title"), "分享坐标");
}

TEST_F(Chat, LinesAreWrittenOneAfterTheOtherAndSentByReturn) {
    open();
    const auto write = [this](const char* line) {
        // Typed on the keyboard without touching the field first: it has to hold the keyboard from
        // the opening on and keep it after each Return, or the next line would go nowhere.
        client.engine().type(line);
        client.engine().key(eng::EditKey::Return);
        client.wait(0.5);
        EXPECT_EQ(last("content"), line);
    };
    write("晚上好");
    write("有人吗");
    tap("input");  // it has the keyboard already
    write("一起去封妖");
}

TEST_F(Chat, EmojisAreAddedToTheText) {
    open();
    tap("btnEmoj");
    tap("emojiList/#0/list/#1");
    EXPECT_EQ(typed(), "[:laugh]");
    // A touch outside the emojis folds them away, and the input line returns to its place at 670.
    tap("msg_list");  // beside them
    EXPECT_EQ(client.widget("chat/inputCom")->y(), 670);
}

TEST_F(Chat, TheWindowStaysFolded) {
    open();
    const float wide = client.widget("chat/btnClose")->screenFrame().x;
    tap("btnChExpand");
    open();
    EXPECT_LT(client.widget("chat/btnClose")->screenFrame().x, wide);
    // A drag of 100 to the left unfolds the channels again, and the button is back exactly where
    // it was. The tap after it lies beside the window and closes it.
    client.engine().drag({400, 300}, {300, 300});
    client.wait(0.5);
    EXPECT_EQ(client.widget("chat/btnClose")->screenFrame().x, wide);
    client.engine().tap({1200, 300});
    client.wait(0.5);
    EXPECT_FALSE(client.isOpen("chat"));
}

}  // namespace
