/*
 * Checks what UserAccount keeps on the device and which server it settles on. One test writes
 * through one account and reads through another, so only stored values can pass between them. The
 * others hand in server lists or single servers as JSON and look at the address, the role and the
 * refusal that come of it.
 */
#include "app/utils/build_settings.h"
#include "app/vo/user_account.h"
#include "engine/store/files.h"
#include "tests/state/player_state.h"

namespace app {
namespace {

class AccountTest : public PlayerState {
  protected:
    // Reads the stored text itself and not through the account, to see what really lies in the
    // file. It has to have been written before.
    static std::string deviceFile() { return *eng::context().files->writable().read("values.json"); }
};

TEST_F(AccountTest, KeepsSecretsOutOfTheDevicesFile) {
    UserAccount account;
    account.save("mei", eng::Secret("hunter2"));
    account.setApiToken(eng::Secret("t0k3n"));

    std::string file = deviceFile();
    EXPECT_THAT(file, testing::HasSubstr("mei"));
    EXPECT_THAT(file,
                testing::Not(testing::AnyOf(testing::HasSubstr("hunter2"), testing::HasSubstr("t0k3n"))));
    // A new object knows nothing of the first, so these values come from storage.
    UserAccount again;
    EXPECT_EQ(again.getAccountInfo().account, "mei");
    EXPECT_EQ(again.getAccountInfo().password.reveal(), "hunter2");
    EXPECT_EQ(again.getApiToken().reveal(), "t0k3n");

    again.clearAccountCache();
    again.resetApiToken();
    EXPECT_THAT(deviceFile(), testing::Not(testing::HasSubstr("mei")));
    // The first account sees the clearing as well: it doesn't go on answering from a copy of its
    // own.
    EXPECT_TRUE(account.getAccountInfo().password.empty());
    EXPECT_TRUE(account.getApiToken().empty());
}

TEST_F(AccountTest, ChoosesTheNamedServerElseTheLast) {
    const char* servers = R"("servers":[{"server_id":1,"master_url":"https://one","role":[{"role_id":7}]},
                                        {"server_id":2,"master_url":"https://two","role":[]}])";
    struct Case {
        std::string current, url;
        Value role;
    };
    // The current server is pasted in as raw JSON, so 1 and "1" are a number and a text that name
    // the same server. An empty text and 99 match nothing, and the last in the list is taken; it
    // has no roles, so the role is empty.
    for (const Case& one : {Case{"1", "https://one", 7}, Case{"\"1\"", "https://one", 7},
                            Case{"\"\"", "https://two", {}}, Case{"99", "https://two", {}}}) {
        UserAccount account;
        EXPECT_TRUE(account.setServerList(
            json("{" + std::string(servers) + ",\"current_server\":" + one.current + "}")));
        EXPECT_EQ(account.SERVICE_URL, one.url) << one.current;
        EXPECT_EQ(account.getCurrentRoleId(), one.role) << one.current;
    }
    EXPECT_EQ(UserAccount::getRoleId(json(R"({"server_id":3})")), "");
}

TEST_F(AccountTest, KeepsNoAddressWhoseLineIsOpenUnlessTheRegionAllowsIt) {
    const Value server = json(R"({"server_id":1,"master_url":"http://game.invalid"})");
    UserAccount account;
    account.setCurrentServer(server);
    EXPECT_EQ(account.SERVICE_URL, "");
    EXPECT_TRUE(account.isServerRefused());
    // The settings are shared by the whole program, so the region is taken out again right after
    // the call.
    build_settings().openRegions.insert(build_settings().GAME_REGION);
    account.setCurrentServer(server);
    build_settings().openRegions.clear();
    // The address was judged when it was set; closing the region afterwards doesn't take it away.
    EXPECT_EQ(account.SERVICE_URL, "http://game.invalid");
    EXPECT_FALSE(account.isServerRefused());
    account.setCurrentChatServer("ws://game.invalid");
    EXPECT_EQ(account.getCurrentChatServer(), "");
    // The chat address goes through the same rule and raises the same mark, which the accepted
    // server had just lowered.
    EXPECT_TRUE(account.isServerRefused());
}

TEST_F(AccountTest, TellsWhenThereIsNoServer) {
    UserAccount account;
    // The named server 5 is of no use with an empty list: there is no last one to fall back on.
    EXPECT_FALSE(account.setServerList(json(R"({"servers":[],"current_server":5})")));
    EXPECT_EQ(account.SERVICE_URL, "");
    EXPECT_EQ(account.getCurrentServerId(), "");
}

}  // namespace
}  // namespace app
