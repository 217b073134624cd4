// The server's midnight.
#include "app/utils/event_mgr.h"
#include "app/vo/game_data.h"
#include "devserver/world/players/status.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "tools/drive/in_town.h"

namespace {

using Day = drive::InTown;

// Both tests count the client's event for a new day while time passes the server's midnight. One
// has a second screen open over the town and a fresh state coming in, and still expects a single
// event; the other cuts the network off and expects the event to wait for it.
TEST_F(Day, BeginsOnceForAllScreens) {
    enterTown();
    int days = 0;
    app::event_mgr->addEventListener(app::UI_EVENT::NEW_DAY, [&](app::GameEvent&) { ++days; });
    const std::int64_t now = app::game_data->getServerTime();
    // Stops five seconds before midnight: after three seconds no day has begun, after eight
    // exactly one has.
    world().time.skip(static_cast<double>(app::rules::nextDay(now) - now) - 5);
    client.open("backpack");
    app::game_data->updateGameData(
        app::Value::map({{"user_status", dev::statusOf(world(), *world().playerNamed("青崖"))}}));
    client.wait(3);
    EXPECT_EQ(days, 0);
    client.wait(5);
    EXPECT_EQ(days, 1);
}

TEST_F(Day, WaitsForTheNetwork) {
    enterTown();
    int days = 0;
    app::event_mgr->addEventListener(app::UI_EVENT::NEW_DAY, [&](app::GameEvent&) { ++days; });
    // Every request is dropped, so midnight passes without an answer from the server.
    client.server().faults().add({.request = "*", .kind = dev::Fault::Kind::Drop, .times = 1000});
    const std::int64_t now = app::game_data->getServerTime();
    dynamic_cast<eng::VirtualClock&>(*eng::context().clock)
        .advance(static_cast<double>(app::rules::nextDay(now) - now));
    client.wait(30);
    EXPECT_EQ(days, 0);
    client.server().faults().clear();
    client.wait(15);
    EXPECT_EQ(days, 1);
}

}  // namespace
