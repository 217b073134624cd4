// Inside the blocks of the world map, played through the client.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/ui/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/mines.h"
#include "tools/drive/client_driver.h"

using eng::Value;
using eng::operator""_k;
using testing::IsEmpty;

namespace {

constexpr const char* HOME = "16-16";
constexpr int FOOD = 3;

class Blocks : public testing::Test {
  protected:
    Blocks() {
        client.signIn();
        client.open("mainscene");
        client.wait(1);
        player = world().playerNamed("青崖");
        client.open("mine.detail", Value::map({{"id", HOME}, {"gid", 7}, {"groundGID", 30}}));
        client.wait(1);
    }
    ~Blocks() override { EXPECT_THAT(client.takeReports(), IsEmpty()); }

    dev::World& world() { return client.server().world(); }
    dev::Mine* mine(int position) { return dev::mineAt(world(), {HOME, position}); }
    void tapMine(int position) {
        client.tap("mine.detail/com_map/" + std::to_string(position));
        client.wait(0.3);
    }
    void tapTip(const std::string& button) {
        client.tap("popup/" + button);
        client.wait(0.5);
    }
    // What the formation screen tells once the player has picked a team.
    void pickTeam(int number) {
        app::rootController->updateMsg(app::ui_const::MSG_TEAM::Team_Created, number, "mine.detail");
        client.wait(0.5);
    }
    void skip(double seconds) {
        world().time.skip(seconds);
        client.wait(1);
    }
    static std::int64_t food() { return app::game_data->player->countForType(1, FOOD); }

    drive::ClientDriver client;
    dev::Player* player = nullptr;
};

TEST_F(Blocks, AGatheredMineBringsItsGoodsAndGoes) {
    const std::int64_t before = food();
    tapMine(1);
    EXPECT_EQ(client.text("popup/lbl_miner"), "暂无");
    tapTip("btn_mine");
    pickTeam(1);
    EXPECT_EQ(mine(1)->miner, player->id);
    EXPECT_TRUE(client.has("mine.detail/com_map/1/group_avatar"));

    skip(6 * 3600);
    EXPECT_EQ(mine(1), nullptr);
    EXPECT_FALSE(client.has("mine.detail/com_map/1"));
    EXPECT_EQ(food(), before + 216000);
    EXPECT_EQ(dev::teamOf(*player, 1)->status, dev::TeamStatus::Idle);
}

TEST_F(Blocks, ATeamThatIsCalledBackBringsItsPart) {
    tapMine(1);
    tapTip("btn_mine");
    pickTeam(1);
    skip(3600);
    const std::int64_t before = food();
    tapMine(1);
    EXPECT_THAT(client.text("popup/lbl_progress_title2"), testing::StartsWith("已采集："));
    tapTip("btn_mine");
    EXPECT_GT(food(), before + 30000);
    EXPECT_LT(food(), before + 80000);
    EXPECT_EQ(mine(1)->miner, 0);
    EXPECT_LT(mine(1)->left, 216000 - 30000);
    EXPECT_FALSE(client.has("mine.detail/com_map/1/group_avatar"));
}

}  // namespace
