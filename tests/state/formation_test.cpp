/*
 * Checks what a request to form a team aims at, without a player's stores: a rally's aim goes
 * before the request's own, and a request survives being written to params and read back.
 */
#include "app/vo/formation_params.h"
#include "tests/state/player_state.h"

namespace app {
namespace {

TEST(FormationParams, AimsAtTheRallyOnceThereIsOne) {
    FormationParams request;
    EXPECT_EQ(request.getTeamEvent(), ui_const::TEAM_EVENT::PVE_MISSION);
    EXPECT_TRUE(request.getAimId().isNone());

    Value rally = json(R"({"aim_info":{"aim_id":"5-6","aim_type":11},"suggest_cnt":"010"})");
    // Rally keeps the map it was read from, so the sub id set below lands in rally itself.
    request.setGaInfo(Rally::read(rally));
    request.setAimId("7-8");
    request.setAimSubId(2);
    EXPECT_EQ(request.getAimId(), "5-6");
    EXPECT_EQ(rally["aim_info"].num("sub_id"), 2);
    // A suggest_cnt of three digits is not taken over, and the missing duration_index counts as 1.
    EXPECT_EQ(request.getGaInfo().suggest_cnt, "0000");
    EXPECT_EQ(request.getGaInfo().duration_index, 1);
}

TEST(FormationParams, TravelsWhole) {
    FormationParams request(ui_const::TEAM_EVENT::TEMPLE_MONSTER, ui_const::TEAM_ACTION::GA_Create, "5-6");
    request.setAimSubId(3);
    request.setFromView("mine.temple.monster_pop");
    request.setExtra(json(R"({"block_id":"5-6"})"));
    EXPECT_EQ(FormationParams::read(request.params()).params(), request.params());
    EXPECT_EQ(FormationParams::read({}).getTeamEvent(), ui_const::TEAM_EVENT::PVE_MISSION);
}

}  // namespace
}  // namespace app
