// The client as a whole: its start, and frames in which nothing happens.

#include <chrono>
#include <thread>

#include "app/frame/root_controller.h"
#include "app/game.h"
#include "app/vo/chat_data.h"
#include "app/vo/game_data.h"
#include "app/vo/queue_data.h"
#include "bench/frame/bench.h"
#include "engine/base/context.h"
#include "engine/draw/fonts.h"
#include "engine/scene/director.h"
#include "tools/drive/client_driver.h"

namespace {

constexpr int FRAMES = 60;

// All CPU time of a process that has just begun, the stand-in server's too. The window is small, since
// filling it is the graphics card's work.
int measureStart() {
    drive::ClientDriver client(
        {.graphics = eng::Graphics::Offscreen, .width = 89, .height = 50, .usesThreads = true});
    eng::context().fonts->setPixelsPerPoint(1);
    auto drawUntil = [&client](const char* path) {
        constexpr int longest = 60 * FRAMES;
        for (int frame = 0; !client.has(path); ++frame) {
            if (frame == longest) throw std::runtime_error(std::string(path) + " did not show");
            client.step();
            eng::context().director->draw();
            std::this_thread::sleep_for(std::chrono::milliseconds(2));  // for the one that reads pictures
        }
        return bench::processSeconds();
    };
    app::game_mgr->run();
    const double login = drawUntil("login.accountlogin/btnLogin");
    client.type("login.accountlogin/input_account", "early");
    client.type("login.accountlogin/input_password", "early");
    client.tap("login.accountlogin/btnLogin");
    drawUntil("login/btnEnterGame");
    client.wait(0.5);  // it lies where the first button was: a quicker tap would be that one's second half
    client.tap("login/btnEnterGame");
    const double town = drawUntil("mainscene"), yardstick = bench::fixedWork();
    return bench::toldOnce("start to the login", login, yardstick, 14) |
           bench::toldOnce("start into the town", town, yardstick, 28);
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
    int failed = measureStart();

    drive::ClientDriver client;
    client.signIn();
    client.open("mainscene");
    client.wait(2);
    auto frames = [&] { client.engine().step(FRAMES); };
    failed |= bench::run(
        {{.name = "frame of the town at rest", .ours = frames, .limit = 40e-6 * FRAMES, .steps = FRAMES},
         {.name = "frame under 100 messages a second to the HUD",
          .ours = [&] { newsForTheHud(client); },
          .limit = 80e-6 * FRAMES,
          .steps = FRAMES}});

    client.open("login");  // a scene that does nothing
    client.wait(1);
    for (int i = 0; i < 10; ++i) app::rootController->openView("announcement", {}, i, true);
    client.wait(1);
    if (!app::rootController->find("announcement", 0) || !app::rootController->find("announcement", 9))
        throw std::runtime_error("there are no ten pop-ups");
    failed |= bench::run(
        {{.name = "idle frame under ten pop-ups", .ours = frames, .limit = 40e-6 * FRAMES, .steps = FRAMES}});
    return failed;
}
