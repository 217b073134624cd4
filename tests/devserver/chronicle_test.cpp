// What the server's milestones open is there once they have begun, and not before.
#include <gtest/gtest.h>

#include "app/rules/building_kinds.h"
#include "app/rules/duration.h"
#include "devserver/world/buildings.h"
#include "devserver/world/chronicle.h"
#include "devserver/world/mines.h"
#include "devserver/world/seals.h"
#include "devserver/world/sessions.h"
#include "tests/devserver/client.h"

namespace {

struct ChronicleOfTheServer : testing::Test, Play {
    std::int64_t strongestKing() {
        std::int64_t strongest = 0;
        for (int times = 0; times < 100; ++times) {
            call("refresh_seal_enemy", Value::map(), token);
            const Value& seal = server.world().table("seal")[player.part<dev::Seals>().places[0]];
            if (seal.integer("type") == 2) strongest = std::max(strongest, seal.integer("level"));
        }
        return strongest;
    }
    // In the middle of the map, where nobody has looked yet.
    std::int64_t richestMine(int column) {
        std::int64_t richest = 0;
        for (const char* row : {"-51", "-53", "-55"})
            for (const auto& [position, mine] : dev::minesOf(server.world(), std::to_string(column) + row))
                richest = std::max(richest, server.world().table("mine")[mine.id].integer("level"));
        return richest;
    }

    std::string token = enter("late");
    dev::Player& player = *dev::playerOfSession(server.world(), token);
};

TEST_F(ChronicleOfTheServer, OpensStrongerKingsAndRicherMines) {
    constexpr int TOP = 25;
    for (const auto& [id, building] : player.buildings.entries())
        if (building.integer("config_id") == app::buildings::KIND_MAIN) Value(building).set("level", TOP);
    ASSERT_EQ(dev::levelOf(player, app::buildings::KIND_MAIN), TOP);

    struct Case {
        int days, milestone, king, mine;
    };
    int passed = 0, column = 20;
    for (const Case& one : {Case{0, 6, 2, 7}, {1, 7, 3, 7}, {5, 9, 4, 7}, {7, 10, 4, 8}, {11, 12, 5, 9}}) {
        server.skip((one.days - passed) * app::rules::DAY + 1.0);
        frame();
        passed = one.days;
        ASSERT_EQ(dev::milestones(server.world()).size(), one.milestone);
        EXPECT_EQ(strongestKing(), one.king) << "milestone " << one.milestone;
        EXPECT_EQ(richestMine(column++), one.mine) << "milestone " << one.milestone;
    }
}

}  // namespace
