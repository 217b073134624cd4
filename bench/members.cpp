// An alliance of a thousand: its lists build what shows, not a row for each member.
#include "app/frame/root_controller.h"
#include "bench/frame/bench.h"
#include "devserver/world/alliance/alliances.h"
#include "tools/drive/client_driver.h"

using eng::operator""_k;

int main() {
    constexpr int MEMBERS = 1000, PLAIN = 4;  // the group of those without an office, in both lists
    drive::ClientDriver client;
    client.signIn();
    dev::World& world = client.server().world();
    // The new players join the alliance of this one by carrying its id in their status.
    const std::int64_t alliance = world.playerNamed("青崖")->alliance();
    for (int i = 0; i < MEMBERS; ++i) {
        dev::Player& member = world.addPlayer();
        member.status.set("nickname", "弟子" + std::to_string(i));
        member.status.set("guild_id", alliance);
    }
    client.enterTown();
    // Opens the screen right away and gives back only the work to be timed: one message to the
    // screen and the frame that follows. The opening itself is thus not counted. The closure
    // copies its parameters, which are gone by the time it runs, but refers to the client, which
    // lives until the end of main.
    auto shows = [&client](const char* screen, eng::Key message, int data) {
        if (!client.isOpen(screen)) client.open(screen);
        if (!client.untilOpen(screen)) throw std::runtime_error(std::string(screen) + " did not open");
        return [=, &client] {
            app::rootController->updateMsg(message, data, screen);
            client.step();
        };
    };
    // With no yardstick, the limit stands in for it: a run may take 90 microseconds of CPU time.
    const int receivers = bench::run({{.name = "1,000 members to choose as receivers",
                                       .ours = shows("mail.select", "tick"_k, PLAIN),
                                       .limit = 90e-6}});
    app::rootController->closeView("mail.select");
    // The first result is already known here, so the second benchmark runs even if the first
    // missed its aim, and either miss makes the exit code 1.
    return receivers | bench::run({{.name = "1,000 members of an alliance shown and hidden",
                                    .ours = shows("alliance.panel_humans", "toggle"_k, PLAIN),
                                    .limit = 130e-6}});
}
