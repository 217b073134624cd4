// The client as a whole, without drawing: its start, and frames in which nothing happens.

#include "app/frame/root_controller.h"
#include "app/game.h"
#include "bench/frame/bench.h"
#include "engine/net/network.h"
#include "tools/drive/client_driver.h"

namespace {

constexpr int FRAMES = 60;

// From the first frame to the account window, with the stand-in server in the same process.
std::unique_ptr<drive::ClientDriver> startToLogin() {
    auto client = std::make_unique<drive::ClientDriver>();
    app::game_mgr->run();
    if (!client->untilOpen("login.accountlogin")) throw std::runtime_error("the login did not open");
    return client;
}

void loginToTown(drive::ClientDriver& client) {
    client.type("login.accountlogin/input_account", "early");
    client.type("login.accountlogin/input_password", "early");
    client.tap("login.accountlogin/btnLogin");
    client.until([&] { return client.has("login/btnEnterGame"); });
    client.tap("login/btnEnterGame");
    if (!client.untilOpen("mainscene")) throw std::runtime_error("the town did not open");
}

}  // namespace

int main() {
    eng::pretendNetwork(eng::Network{.reachable = true, .wifi = true});
    int failed = bench::run(
        {{.name = "start to the login", .ours = [] { startToLogin(); }, .limit = 1},
         {.name = "start into the town", .ours = [] { loginToTown(*startToLogin()); }, .limit = 3}});

    drive::ClientDriver client;
    client.signIn();
    client.open("mainscene");
    client.wait(2);
    auto frames = [&] { client.engine().step(FRAMES); };
    failed |= bench::run(
        {{.name = "frame of the town at rest", .ours = frames, .limit = 0.004 * FRAMES, .steps = FRAMES}});

    client.open("login");  // a scene that does nothing
    client.wait(1);
    for (int i = 0; i < 10; ++i) app::rootController->openView("announcement", {}, {}, true);
    client.wait(1);
    failed |= bench::run({{.name = "idle frame under ten pop-ups",
                           .ours = frames,
                           .limit = 0.0005 * FRAMES,
                           .steps = FRAMES}});
    return failed;
}
