/*
 * Lets a test act as another player, directly on the dev server's world, while the client under
 * test watches through pushes or misses them during a cut line.
 */
#pragma once

#include "app/services/push/connect_mgr.h"
#include "devserver/handlers/api.h"
#include "devserver/handlers/push.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/battle/teams.h"
#include "tests/mine/block_play.h"

// What one player does while others have their windows open.
class Together : public MapPlay {
  protected:
    dev::Player& other(const char* name) { return *world().playerNamed(name); }
    static Value on(const dev::Player& member) { return Value::map({{"role_id", member.id}}); }

    // What happens while the player's line is down.
    void whileCutOff(const std::function<void()>& work) {
        // Pushes made by the work are discarded, not queued. The old deliver is back before the
        // lines drop, so the reconnected client receives pushes again.
        const auto deliver =
            std::exchange(world().deliver, [](const dev::Player&, std::string_view, const Value&) {});
        work();
        client.wait(1);
        world().deliver = deliver;
        client.server().dropLines();
        client.wait(1);
        ASSERT_TRUE(client.until([] { return app::connect_mgr->isConnected(); }));
        client.wait(2);
    }
    std::string callRally(dev::Player& leader, const Value& aim) {
        const Value founds =
            Value::map({{"aim_info", aim}, {"members", Value::list({Value::map({{"team_index", 1}})})}});
        dev::push::ga_create(world(), leader, Value::map({{"ga_info", founds}}));
        // Team 1 is the one that the request names, so its target carries the new id.
        return dev::teamOf(leader, 1)->target.text("ga_id");
    }
};
