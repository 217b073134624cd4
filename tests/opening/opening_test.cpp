// The first scene of a new player: questions over a lake.
#include <gmock/gmock.h>

#include "app/utils/game_const.h"
#include "devserver/world/players/player.h"
#include "tools/drive/client_driver.h"

using testing::IsEmpty;

namespace {

// Where the two answers to each question are tapped.
constexpr eng::Vec2 LEFT{394, 541}, RIGHT{940, 541};

class Opening : public testing::Test {
  protected:
    Opening() {
        // Has to be off before the sign-in, so that the new player gets the opening. The
        // destructor turns it on again for the tests that follow.
        app::game_switches().GUIDE_SKIP = false;
        client.signIn("new", "new");
        player = client.server().world().playerNamed("无名道友");
        client.open("cg");
    }
    ~Opening() override {
        app::game_switches().GUIDE_SKIP = true;
        // A report that a test has not taken itself makes it fail here.
        EXPECT_THAT(client.takeReports(), IsEmpty());
    }

    drive::ClientDriver client;
    // Belongs to the server's world inside client.
    dev::Player* player = nullptr;
};

TEST_F(Opening, TheAnswersChooseACompanionAndTellThePlayersGender) {
    client.wait(1);
    client.engine().tap(LEFT);  // nothing is asked yet
    // LEFT counts as 1 and RIGHT as 2. The first three answers, 1, 2, 1, choose the companion, and
    // the fourth sets the gender to 2.
    for (const eng::Vec2 answer : {LEFT, RIGHT, LEFT, RIGHT}) {
        client.wait(6);
        client.engine().tap({667, 100});
        client.engine().tap(answer);
        client.engine().tap(answer);  // counts once
    }
    ASSERT_TRUE(client.untilOpen("story", 6));
    EXPECT_EQ(player->status.integer("gender"), 2);
    EXPECT_TRUE(player->characters.has("40006")) << "the one of 1, 2, 1";
    client.tap("story/btn_skip");
    EXPECT_TRUE(client.untilOpen("mainscene"));
}

TEST_F(Opening, LeadsBackToTheLoginWhenItsAnswersAreLostOrRefused) {
    for (const auto kind : {dev::Fault::Kind::Drop, dev::Fault::Kind::Refuse}) {
        client.open("cg");
        // Set before the questions, since the request goes out once they are answered.
        client.server().faults().add({.request = "guide_first_gacha", .kind = kind});
        for (int question = 0; question < 4; ++question) {
            client.wait(6);
            client.engine().tap({667, 100});
            client.engine().tap(LEFT);
        }
        // A lost request brings up a dialog first, and its cancel button leads to the login. A
        // refusal goes there directly.
        if (kind == dev::Fault::Kind::Drop) {
            ASSERT_TRUE(client.untilOpen("common.game_tips", 6));
            client.tap("common.game_tips/btn_cancel");
        }
        EXPECT_TRUE(client.untilOpen("login"));
    }
    client.takeReports();  // of the refusal
}

}  // namespace
