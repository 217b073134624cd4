// The client as a whole: its start with all pictures read, and frames in which nothing happens.

#include "app/frame/root_controller.h"
#include "app/game.h"
#include "app/vo/chat_data.h"
#include "app/vo/game_data.h"
#include "app/vo/queue_data.h"
#include "bench/frame/bench.h"
#include "engine/net/network.h"
#include "tools/drive/client_driver.h"

namespace {

constexpr int FRAMES = 60;

// From the first frame to the account window, with the stand-in server in the same process.
std::unique_ptr<drive::ClientDriver> startToLogin() {
    auto client = std::make_unique<drive::ClientDriver>(
        drive::ClientDriver::Options{.graphics = eng::Graphics::Offscreen});
    app::game_mgr->run();
    if (!client->untilOpen("login.accountlogin")) throw std::runtime_error("the login did not open");
    return client;
}

void loginToTown(drive::ClientDriver& client) {
    client.type("login.accountlogin/input_account", "early");
    client.type("login.accountlogin/input_password", "early");
    client.tap("login.accountlogin/btnLogin");
    client.untilShows("login/btnEnterGame");
    client.tap("login/btnEnterGame");
    if (!client.untilOpen("mainscene")) throw std::runtime_error("the town did not open");
}

// A second in which 100 messages of all kinds reach the HUD. A status brings four.
void newsForTheHud(drive::ClientDriver& client) {
    using eng::operator""_k;
    app::GameData& player = *app::game_data;
    auto tell = [](eng::Key message) { app::rootController->updateMsg(message, {}, "widget"); };
    for (int frame = 0; frame < FRAMES; ++frame) {
        if (frame % 4 == 0) {
            eng::Value status = player.getUserStatusData().clone();
            eng::Value amounts = status["res"_k];
            for (const char* currency : {"food", "wood", "jade", "reiki", "crystal"})
                amounts.set(currency, amounts.num(currency) + 12'345);
            player.setUserStatus(status, frame % 8 == 0);
            tell("updateCurrencyJump"_k);
        } else if (frame % 4 == 1) {
            player.getQueueData().updateMainUIData();
            tell("BUFF_LIST_CHANGED"_k);
        } else {
            player.chatData->addMsg("ch2", eng::Value::map({{"usr", eng::Value::map({{"name", "白露"}})},
                                                            {"msg", eng::Value::map({{"content", frame}})}}));
            app::rootController->updateMsg("RecvText"_k, "ch2", "widget");
        }
        client.engine().step();
    }
}

}  // namespace

int main() {
    int failed = bench::run(
        {{.name = "start to the login", .ours = [] { startToLogin(); }, .limit = 1},
         {.name = "start into the town", .ours = [] { loginToTown(*startToLogin()); }, .limit = 3}});

    drive::ClientDriver client;
    client.signIn();
    client.open("mainscene");
    client.wait(2);
    auto frames = [&] { client.engine().step(FRAMES); };
    failed |= bench::run(
        {{.name = "frame of the town at rest", .ours = frames, .limit = 0.004 * FRAMES, .steps = FRAMES},
         {.name = "frame under 100 messages a second to the HUD",
          .ours = [&] { newsForTheHud(client); },
          .limit = 0.006 * FRAMES,
          .steps = FRAMES}});

    client.open("login");  // a scene that does nothing
    client.wait(1);
    for (int i = 0; i < 10; ++i) app::rootController->openView("announcement", {}, i, true);
    client.wait(1);
    if (!app::rootController->find("announcement", 0) || !app::rootController->find("announcement", 9))
        throw std::runtime_error("there are no ten pop-ups");
    failed |= bench::run({{.name = "idle frame under ten pop-ups",
                           .ours = frames,
                           .limit = 0.0005 * FRAMES,
                           .steps = FRAMES}});
    return failed;
}
