// Temples with their monsters and runes, played through the client.
#include "devserver/world/map/temples.h"
#include "devserver/handlers/push.h"
#include "devserver/world/battle/sieges.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/players/characters.h"
#include "tests/mine/block_play.h"

namespace {

class Temples : public MapPlay {
  protected:
    static constexpr const char* TEMPLE = "14-13";

    // Every test starts with the temple's screen already open.
    Temples() {
        client.open("mine.temple", Value::map({{"id", TEMPLE}, {"groundGID", 30}}));
        client.wait(1);
    }
    // Slots are counted from one here, as in the messages to the server, while the screen counts
    // from zero: slot(6) is m5 on the screen and slots[5] in the temple. The number must be at
    // least 1, since 0 would wrap round to a huge index.
    dev::TempleSlot& slot(std::size_t number) { return dev::templeAt(world(), TEMPLE).slots[number - 1]; }
};

// The same rune is seen through three stages: free, being gathered, and replaced by a monster once
// the buff has been given. Opening the temple again in the middle proves that the sign of
// gathering comes from the temple's state and not only from the news of its start.
TEST_F(Temples, AGatheredRuneStrengthensThePlayer) {
    const std::size_t before = player->buffs.size();
    tap("mine.temple/m5");
    ASSERT_TRUE(client.isOpen("mine.temple.runes_pop"));
    tap("mine.temple.runes_pop/btn_action");
    sendTeam();
    EXPECT_FALSE(client.isOpen("mine.temple.runes_pop"));
    EXPECT_TRUE(client.has("mine.temple/m5/comCaiji"));
    tap("mine.temple/m5");
    EXPECT_FALSE(client.isOpen("mine.temple.runes_pop")) << "somebody gathers it already";
    client.open("mine.temple", Value::map({{"id", TEMPLE}, {"groundGID", 30}}));
    client.wait(1);
    EXPECT_TRUE(client.has("mine.temple/m5/comCaiji")) << "whoever comes later sees it, too";
    client.wait(10);
    EXPECT_GT(player->buffs.size(), before);
    EXPECT_EQ(slot(6).kind, dev::TempleSlot::MONSTER);
    EXPECT_EQ(team(1), dev::TEAM_STATUS::IDLE);
    client.wait(3);
}

// The first team leaves after 5 seconds and the second starts anew. At second 11 the rune is still
// there, as the second team has worked only 6. At second 16 that team has had 11 and the rune is
// gone. If the first team's time were still running, the rune would already be gone at the check
// after 6 seconds.
TEST_F(Temples, ATeamGathersARuneInItsOwnTime) {
    const auto send = [&](int team) {
        dev::push::wild_start_mining_runes(
            world(), *player, Value::map({{"temple_id", TEMPLE}, {"position", 6}, {"team_index", team}}));
    };
    send(1);
    skip(5);
    dev::callBackTeam(world(), *player, *dev::teamOf(*player, 1));
    send(2);
    skip(6);
    EXPECT_EQ(slot(6).kind, dev::TempleSlot::RUNE);
    skip(5);
    EXPECT_EQ(slot(6).kind, dev::TempleSlot::MONSTER);
    EXPECT_EQ(team(2), dev::TEAM_STATUS::IDLE);
}

TEST_F(Temples, ABeatenMonsterLeavesARune) {
    // The monster is counted from zero here, like m0 on the screen, unlike the sub_id "1" that
    // names the same one in a siege.
    dev::beatMonster(world(), TEMPLE, 0);
    client.wait(0.5);
    tap("mine.temple/m0");
    EXPECT_TRUE(client.isOpen("mine.temple.runes_pop"));
}

TEST_F(Temples, WhoBeatsAMonsterLearns) {
    const std::vector<std::string> fighters = dev::teamOf(*player, 1)->cards;
    // The fighters are made strong before the experience is read, so that what they gain by
    // growing is not mistaken for what the fight brings.
    for (const std::string& fighter : fighters) dev::growCharacter(world(), *player, fighter, 59, 6);
    const double before = player->characters[fighters[0]].num("level_exp");
    tap("mine.temple/m0");
    tap("mine.temple.monster_pop/btn_attack");
    sendTeam();
    // The rally has to set off and fight by itself within this time, as nobody presses anything
    // more.
    skip(80);
    EXPECT_GT(player->characters[fighters[0]].num("level_exp"), before);
}

TEST_F(Temples, ARallyAgainstAMonsterShowsAndCanBeCancelled) {
    tap("mine.temple/m0");
    ASSERT_TRUE(client.isOpen("mine.temple.monster_pop"));
    tap("mine.temple.monster_pop/btn_attack");
    sendTeam();
    ASSERT_TRUE(dev::siegeOf(world(), TEMPLE, "1").isMap());
    // One team has joined, the player's own, out of room for 60.
    EXPECT_EQ(client.text("mine.temple.monster_pop/lbJoinedNum"), "队伍 1/60");
    tap("mine.temple.monster_pop/btn_cancel");
    EXPECT_TRUE(dev::siegeOf(world(), TEMPLE, "1").isNone());
    EXPECT_FALSE(client.has("mine.temple.monster_pop/lbJoinedNum"));
    EXPECT_EQ(team(1), dev::TEAM_STATUS::IDLE);
}

// Two others found and join the rally, and the player has no part in it. The count of 2 must
// therefore come from the rally itself and not from the player's own teams.
TEST_F(Temples, ARallyOfOthersShowsAllWhoHaveJoined) {
    const Value aim = Value::map({{"aim_type", 19}, {"aim_id", TEMPLE}, {"sub_id", "1"}});
    const Value founds =
        Value::map({{"aim_info", aim}, {"members", Value::list({Value::map({{"team_index", 1}})})}});
    dev::push::ga_create(world(), *world().playerNamed("白露"), Value::map({{"ga_info", founds}}));
    client.wait(0.5);
    // The server gives the rally its id, so it is read back before the second player can join.
    const Value rally = dev::siegeOf(world(), TEMPLE, "1");
    ASSERT_TRUE(rally.isMap());
    dev::push::ga_join(
        world(), *world().playerNamed("阿篱"),
        Value::map({{"ga_id", rally["ga_id"_k]}, {"joiner", Value::map({{"team_index", 1}})}}));
    client.wait(0.5);
    tap("mine.temple/m0");
    EXPECT_EQ(client.text("mine.temple.monster_pop/lbJoinedNum"), "队伍 2/60");
}

TEST_F(Temples, TheConquerorsHoldItAndMayGuardIt) {
    // Alliance 1 is the player's own, which is what lets the button for support appear.
    dev::takeTemple(world(), TEMPLE, 1);
    client.wait(0.5);
    EXPECT_EQ(client.text("mine.temple/lbl_temple_owner"), "[TXG]风之道院");
    tap("mine.temple/buildingComponent");
    tap("mine.temple.pop/btnSupport");
    tap("mine.temple.queue/list/#0");
    sendTeam();
    EXPECT_TRUE(dev::garrisonOf(world(), TEMPLE).has(player->id, 1));
    EXPECT_EQ(client.text("mine.temple.queue/list/#1/name"), "青崖");

    const std::string state = "mine.temple.pop/com_base_info/state";
    EXPECT_EQ(client.text(state), "开放争夺");
    // One second past four hours the temple goes from open to protected.
    skip(14401);
    EXPECT_EQ(client.text(state), "受到保护");
    // The end of the protection is taken from the temple itself, and the extra second steps over
    // the edge.
    skip(dev::templeAt(world(), TEMPLE).protectedUntil - world().now() + 1);
    EXPECT_EQ(client.text(state), "开放争夺");
    EXPECT_TRUE(client.has("mine.temple.pop/btnSupport")) << "it is still theirs to guard";
    // With alliance 2 as the owner, the open queue is no longer the player's business and must
    // close by itself.
    dev::takeTemple(world(), TEMPLE, 2);
    client.wait(0.5);
    EXPECT_FALSE(client.isOpen("mine.temple.queue")) << "the new masters guard it";
}

}  // namespace
