/*
 * Checks where pushed chat messages are filed, which of them count as news, and what a new
 * GameChat finds of the old one's contacts. Messages enter through receive() and are then read
 * back from game_chat, the chat data and the red dots. The fixture starts with an open line whose
 * opening traffic has been thrown away, so a test sees only what it causes itself.
 */
#include "app/utils/string_config.h"
#include "app/vo/reddot_data.h"
#include "tests/push/channel.h"

namespace app {
namespace {

class Chat : public Channel {
  protected:
    // The opening makes the client send requests of its own and tell the screens of the
    // connection; both are discarded here, the requests by sent() and the messages by take().
    Chat() {
        open();
        sent();
        screens->take();
    }
    // The texts of one talk in the order in which the chat data keeps them.
    std::vector<std::string> contents(const char* talk) const {
        std::vector<std::string> texts;
        for (const Value& message : game_data->chatData->getMsgsByChId(talk).items())
            texts.push_back(message["msg"_k].text("content"_k));
        return texts;
    }
};

TEST_F(Chat, AMessageBelongsToItsChannelGroupOrSender) {
    struct Case {
        const char *message, *talk;
        bool isNews;
    };
    // The player is 7. A message to "7" is therefore filed under its sender "9", while one to a
    // group stays under the group. Neither a channel's message nor the player's own, from "7" to
    // g56, is news.
    for (const Case& one :
         {Case{R"({"to":"ch2","fr":"9","msg":{"content":"a"}})", "ch2", false},
          Case{R"({"to":"g55","fr":"9","msg":{"content":"b"},"usr":{"uid":"9"}})", "g55", true},
          Case{R"({"to":"7","fr":"9","msg":{"content":"c"},"usr":{"uid":"9"}})", "9", true},
          Case{R"({"to":"g56","fr":"7","msg":{"content":"d"},"usr":{"uid":"7"}})", "g56", false}}) {
        receive(proto::chat_chat_handle, one.message);
        EXPECT_EQ(contents(one.talk).size(), 1u) << one.talk;
        EXPECT_EQ(game_chat->hasNewPrivateMessageByUid(one.talk), one.isNews) << one.talk;
        EXPECT_EQ(game_data->reddotData->getRedotChatNewById(one.talk), one.isNews) << one.talk;
        EXPECT_THAT(screens->take(), ElementsAre("* RecvText"));
    }
    EXPECT_EQ(game_chat->getConcatList().size(), 1u);  // the group is none
}

TEST_F(Chat, ContactsAndNewsOutliveTheRun) {
    // "9" writes twice but must stay one contact, moved ahead of "12" by the second message.
    for (const char* from : {"9", "12", "9"})
        receive(proto::chat_chat_handle,
                R"({"to":"7","fr":")" + std::string(from) + R"(","usr":{"uid":")" + from + "\"}}");
    game_chat->insertConcat(json(R"({"group_id":"g55"})"));
    game_chat->cacheChListTop(json(R"({"ch0":1,"g55":-1})"));

    // A fresh GameChat stands in for the next run: it has only what initCacheData() reads back.
    game_chat.set(std::make_shared<GameChat>());
    game_chat->initCacheData();
    std::vector<std::string> uids;
    for (const Value& contact : game_chat->getConcatList().items())
        uids.push_back(contact["user"_k].text("uid"_k));
    // Latest first: the group put in last, which has no user and so yields an empty uid, then "9",
    // who wrote after "12".
    EXPECT_THAT(uids, ElementsAre("", "9", "12"));
    EXPECT_EQ(game_chat->getCacheChListTop(), json(R"({"ch0":1,"g55":-1})"));

    // Removing an unknown contact leaves the others' news alone. The number 9 and the text "9"
    // name the same contact.
    game_chat->delConcat("nobody");
    EXPECT_TRUE(game_chat->hasNewPrivateMessageByUid(9));
    game_chat->delConcat(9);
    EXPECT_FALSE(game_chat->hasNewPrivateMessageByUid(9));
    EXPECT_TRUE(game_chat->hasNewPrivateMessage());
    game_chat->delConcat("g55");
    game_chat->delConcat("12");
    EXPECT_FALSE(game_chat->hasNewPrivateMessage());
}

TEST_F(Chat, HistoriesComeNewestFirstAndAreAskedForOnceAConnection) {
    // The server lists the newest first, the chat data keeps the oldest first, so 4, 3, 2, 1 is
    // turned round. The short list begins at "2", which leaves the last three of the four.
    receive(proto::chat_history_handle,
            R"({"chid":"g55","msgs":[{"msg":{"content":"4"}},{"msg":{"content":"3"}},{"msg":{"content":"2"}},
                                     {"msg":{"content":"1"}}]})");
    EXPECT_THAT(contents("g55"), ElementsAre("1", "2", "3", "4"));
    EXPECT_EQ(game_data->chatData->getShortMsgs("g55")[0]["msg"_k].text("content"_k), "2");

    // True if the pull sent exactly one message. sent() also empties the line, so each call judges
    // its own pull only.
    auto asks = [this] {
        game_chat->pullHistory("g55");
        return sent().size() == 1;
    };
    EXPECT_TRUE(asks());
    EXPECT_FALSE(asks());
    line.reset();
    // The client has to notice the break first; otherwise the next wait would be satisfied by the
    // old connection.
    until([] { return !connect_mgr->isConnected(); });
    until([] { return connect_mgr->isConnected(); });
    // Drops the requests of the new opening, which would spoil the count in asks().
    sent();
    EXPECT_TRUE(asks());
}

TEST_F(Chat, ASharedPositionNamesItsPlace) {
    const ChatData& chat = *game_data->chatData;
    Value position = chat.getSharePositionInfo("24-19", 21, 4);
    EXPECT_EQ(position.text("content"_k),
              position.text("targetName"_k) + "(" + position.text("areaName"_k) + ")");
    // Renaming the target has to rebuild content as well, since that text contains the name.
    ChatData::setSharePositionTargetName(position, "阵眼");
    EXPECT_THAT(position.text("content"_k), testing::StartsWith("阵眼("));
    // For a type that is not known the content is the general mine text alone, with no name and no
    // area.
    EXPECT_EQ(chat.getSharePositionInfo("1-1", "none").text("content"_k), _("mine_type_flag"));
}

}  // namespace
}  // namespace app
