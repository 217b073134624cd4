// The client's services and the stand-in server talk to each other in earnest.
#include "devserver/server.h"
#include "devserver/world/players/newcomer.h"
#include "devserver/world/players/sessions.h"
#include "devserver/world/players/status.h"
#include "tests/push/channel.h"

namespace app {
namespace {

class WithTheServer : public Channel {
  protected:
    // Status, address and session all come from the same player of the server's world, so both
    // sides agree on who is speaking. This overrides the address of the fixture's front. The
    // connection is only begun here, as the server is stepped in hears().
    WithTheServer() {
        dev::Player& player = dev::addPlayerLike(server.world(), "early");
        game_data->setUserStatus(dev::statusOf(server.world(), player));
        game_data->account->setCurrentChatServer(server.world().pushAddress);
        game_data->account->setApiToken(eng::Secret(dev::openSession(server.world(), player)));
        connect_mgr->connect();
    }
    // Looks through the messages without taking them, so one that came earlier satisfies a later
    // call at once. A message should therefore be waited for only once in a test.
    bool hears(const std::string& message) {
        return until([&] {
            server.step();
            return std::ranges::find(screens->messages, message) != screens->messages.end();
        });
    }

    // As a member of the derived class it is destroyed before the base's destructor shuts the
    // client down.
    dev::Server server;
};

TEST_F(WithTheServer, SpeaksItsLanguage) {
    // The test has sent nothing yet: both replies belong to requests the client makes when the
    // line opens.
    EXPECT_TRUE(hears("* RecvHistory"));
    EXPECT_TRUE(hears("* GA_SYNC"));

    proto_mgr->send(NOBODY, proto::chat_chat, Value::map({{"to", "ch0"}, {"msg", msg_obj(1, "大家好")}}));
    EXPECT_TRUE(hears("* RecvText"));
    // The short list holds the latest messages at its end, so the new one is at index 2, after two
    // older ones.
    EXPECT_EQ(game_data->chatData->getShortMsgs("ch0")[2]["msg"_k].text("content"_k), "大家好");

    proto_mgr->send(NOBODY, proto::wild_map_world);
    EXPECT_TRUE(hears("* UpdateBlockBatch"));
    // The map's answer and the user status have to name the same home block.
    EXPECT_EQ(game_data->wildData->getBornBlock(), game_data->getUserStatusByKey("block"_k));

    proto_mgr->send(NOBODY, proto::ga_create,
                    json(R"({"team_index":1,"aim_info":{"aim_type":11,"aim_id":"14-13"}})"));
    EXPECT_TRUE(hears("* GA_Created"));
    EXPECT_TRUE(hears("* Team_Status_Changed"));
    // The new rally stands behind three that the server already had, and is led by the player.
    EXPECT_EQ(game_data->gaData->getGaList()[3].leader().usr.text("name"_k), "青崖");
}

}  // namespace
}  // namespace app
