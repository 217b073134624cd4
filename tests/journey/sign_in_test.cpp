// Players who change their minds while a misbehaving server takes its time: the town that opens is the one of
// the account and the server that the login showed last, and there is always a way on.
#include <gmock/gmock.h>

#include "app/game.h"
#include "app/services/network_wrap.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/user_account.h"
#include "devserver/world/players/accounts.h"
#include "devserver/world/players/sessions.h"
#include "engine/base/random.h"
#include "engine/ui/text_input.h"
#include "tools/drive/client_driver.h"

namespace {

// Plays sign-ins by chance against a faulty server, 10 groups of 20 starts, with the group's
// number as the seed. A start first has up to 12 rounds in which something is spoiled and an
// undecided player taps; then the faults are cleared and a determined player has 30 rounds to get
// in. Meanwhile look() notes the account and server that the login showed, and
// expectTheTownOfTheirs() compares them with the session's player. A new session for the same
// player then sends the client back to the login, where the next start begins.
constexpr int GROUPS = 10, STARTS = 20;  // of a group

// The client and the noted names live through all starts of a group, so a later start also meets
// what an earlier one left behind.
class SignIn : public testing::TestWithParam<int> {
  protected:
    // Both ends have to be possible: oneOf() passes size - 1 to reach the last entry, and upTo(3)
    // == 0 is meant as one case in four.
    int upTo(int most) { return static_cast<int>(m_chance.range(0, most)); }
    template <class T, std::size_t size>
    T oneOf(const T (&all)[size]) {
        return all[upTo(size - 1)];
    }

    void spoilSomething() {
        using enum dev::Fault::Kind;
        const char* const requests[] = {"login", "login", "make_user", "card_open", "push", "register"};
        const dev::Fault::Kind kinds[] = {Http, Refuse, Slow, Slow, Slow, Garbage, Cut, Drop};
        const dev::Fault::Kind kind = oneOf(kinds);
        // Entries that stand several times come up more often: "login" in two of six cases, Slow
        // in three of eight. Slow gets 1.0 + upTo(7), a delay from 1 to 8; the other kinds get 0.
        client.server().faults().add(
            {.request = oneOf(requests), .kind = kind, .value = kind == Slow ? 1.0 + upTo(7) : 0});
    }

    // Whatever lies on top is answered first; `determined` players only want to get in.
    void act(bool determined) {
        if (client.isOpen("loading")) return;  // it takes all touches
        // The undecided player confirms for 1 and 2 out of 0 to 2, and types an account in four
        // cases of five, closing the window in the fifth.
        if (client.isOpen("common.game_tips"))
            tap(determined || upTo(2) > 0 ? "common.game_tips/btn_confirm" : "common.game_tips/btn_cancel");
        else if (client.isOpen("login.accountlogin"))
            determined || upTo(4) > 0 ? typeAccount() : closeWindow("login.accountlogin/btnClose");
        else if (client.isOpen("login.selectserver"))
            tap(upTo(1) ? "login.selectserver/serverList/#1" : "login.selectserver/serverList/#0");
        else if (client.isOpen("login"))
            atTheLogin(determined);
    }

    // The name stays in m_typed until look() finds the window closed, because the tap alone
    // doesn't mean that the account was accepted.
    void typeAccount() {
        m_typed = oneOf({"early", "late", "new"});
        m_story += " " + m_typed;
        for (const char* field : {"input_account", "input_password"}) {
            const std::string path = std::string("login.accountlogin/") + field;
            std::dynamic_pointer_cast<eng::TextInput>(client.widget(path))->setText(m_typed);
        }
        tap("login.accountlogin/btnLogin");
    }
    void closeWindow(const char* button) {
        // This comes before the tap, or look() would take the closed window for an accepted
        // sign-in.
        m_typed.clear();
        tap(button);
    }

    void atTheLogin(bool determined) {
        // Without the enter button there is no account to enter with, so even a determined player
        // goes to the account window. An undecided one does so in one of four cases as well, and
        // looks at the servers in a third of the rest.
        if (!client.has("login/btnEnterGame") || (!determined && upTo(3) == 0))
            tap("login/btnAccount");
        else
            tap(!determined && upTo(2) == 0 ? "login/comServerInfo" : "login/btnEnterGame");
    }

    // What the player knows of the account and the server.
    void look() {
        // The exchange empties m_typed, so one typed name is taken over once. The server's name is
        // read while the enter button shows and otherwise stays as last seen.
        if (!m_typed.empty() && !client.isOpen("login.accountlogin")) m_account = std::exchange(m_typed, {});
        if (client.has("login/btnEnterGame")) m_server = client.text("login/comServerInfo/lbServerName");
    }

    void wait(double seconds) {
        // Short slices let look() catch a login that shows briefly; a single long wait could end
        // in the town with an outdated name. Zero seconds means no look.
        for (; seconds > 0; seconds -= 0.05) {
            client.wait(0.05);
            look();
        }
    }

    void expectTheTownOfTheirs() {
        dev::World& world = client.server().world();
        // The client's own token is looked up in the server's sessions, so the check rests on whom
        // the server takes the client for.
        const std::string token(app::game_data->account->getApiToken().reveal());
        const dev::Player* player = playerOfSession(world, token);
        ASSERT_NE(player, nullptr);
        // The number before the sign is the key of the server: "2区 昆仑虚" gives "2".
        const std::string server = m_server.substr(0, m_server.find("区"));
        EXPECT_EQ(player->id, accountsOf(world)[m_account].players[server])
            << m_account << " on " << m_server << ", after" << m_story;
        EXPECT_EQ(app::game_data->player->getUid().text(), std::to_string(player->id));
    }

    void tap(const std::string& path) {
        m_story += " " + path.substr(path.rfind('/') + 1);
        client.tap(path);
    }

    drive::ClientDriver client;

  private:
    eng::Random m_chance{static_cast<std::uint64_t>(GetParam())};
    std::string m_typed, m_account, m_server;
    std::string m_story;  // what was tapped
};

TEST_P(SignIn, LeadsIntoTheTownThatThePlayerSawLast) {
    app::game_mgr->run();
    ASSERT_TRUE(client.untilOpen("login"));
    for (int start = 0; start < STARTS; ++start) {
        SCOPED_TRACE(start);
        // Zero rounds are possible, and then the determined player starts at once.
        for (int step = upTo(12); step > 0 && !client.isOpen("mainscene"); --step) {
            spoilSomething();
            act(false);
            // Three rounds in four last a tenth of a second, so that taps overtake slow answers;
            // the others last 0 to 4 seconds.
            wait(upTo(3) > 0 ? 0.1 : upTo(4));
        }
        // From here on nothing new goes wrong, so a client that is still outside after 30 rounds
        // has no way on.
        client.server().faults().clear();
        for (int step = 0; step < 30 && !client.isOpen("mainscene"); ++step) {
            act(true);
            wait(1);
        }
        ASSERT_TRUE(client.isOpen("mainscene"))
            << "no way on from " << testing::PrintToString(client.openScreens());
        expectTheTownOfTheirs();

        // Somebody signs in with the account elsewhere, and the next tap tells.
        dev::World& world = client.server().world();
        openSession(world,
                    *playerOfSession(world, std::string(app::game_data->account->getApiToken().reveal())));
        // Opening the mail makes the client ask the server, which is how it finds out about the
        // other session.
        client.open("mail");
        ASSERT_TRUE(client.untilOpen("login"));
        client.step(5);
    }
    client.takeReports();  // what the server did wrong is among them
}

// Range leaves out its end, so the seeds are 1 to 10.
INSTANTIATE_TEST_SUITE_P(Seeds, SignIn, testing::Range(1, GROUPS + 1));

}  // namespace
