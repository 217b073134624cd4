// Developers bring their own player to any state, and nobody else's.
#include <gmock/gmock.h>

#include "devserver/world/alliance/alliances.h"
#include "devserver/world/players/sessions.h"
#include "devserver/world/town/buildings.h"
#include "tests/devserver/client.h"

namespace {

// Requests go out with the player's token, while results are mostly read from the player object
// inside the server. The token is declared first because the player is found by it.
struct Developers : testing::Test, Play {
    Value ask(const char* api, const Value& args = Value::map()) { return call(api, args, token); }

    std::string token = enter("early");
    dev::Player& player = *dev::playerOfSession(server.world(), token);
};

// All requests run in turn on the same player, so their order matters: character 50001 is created
// before it is deleted, and the tasks are reset before task 20 is set, or the last check would not
// find it. Numbers are sent both as text and as numbers, as in "1000" and 10000, and the guild
// resource of 9999999999 does not fit in 32 bits; each form has to be accepted.
TEST_F(Developers, HaveARequestForEverything) {
    const Value step = Value::map({{"step", Value::map()}, {"stage_step", Value::map()}});
    const std::pair<const char*, Value> requests[] = {
        {"test_create_character", Value::map({{"config_id", "50001"}, {"level", 10}, {"star", 1}})},
        {"test_delete_character", Value::map({{"config_id", "50001"}})},
        {"test_item_update", Value::map({{"config_id", "105"}, {"num", "1000"}})},
        {"test_create_item", Value::map({{"config_id", 901}, {"num", 10000}})},
        {"test_create_fashion", Value::map({{"config_id", "104103"}})},
        {"test_set_fatigue_vule", Value::map({{"config_id", "20001"}, {"value", "5"}})},
        {"test_role_update", Value::map({{"food", "5000"}})},
        {"test_role_update", Value::map({{"area", "2"}})},
        {"test_set_vip_level", Value::map({{"level", "3"}, {"exp", "1"}})},
        {"test_building_setlevel", Value::map({{"bid", 11}, {"level", "9"}})},
        {"test_init_build", {}},
        {"test_init_builder", {}},
        {"test_set_personal_tech", Value::map({{"tech_id", "102"}})},
        {"test_init_task", {}},
        {"test_all_task", Value::map({{"task_id", "20"}})},
        {"test_guide_step", step},
        {"test_reset_role_explore", {}},
        {"test_seal_init", {}},
        {"test_clean_my_help_request", {}},
        {"test_add_guild_resource", Value::map({{"category", 14}, {"amount", 9999999999}})},
        {"test_guild_update", Value::map({{"guild_coin", "500"}})},
        {"test_guild_gift", Value::map({{"gift_id", "104"}})},
        {"test_set_guild_tech_level", Value::map({{"config_id", "1001"}, {"new_level", "2"}})},
        {"test_full_guild_skill", Value::map({{"skill_id", "1007"}})},
        {"test_init_temple", {}},
        {"guild_all_check", {}},
        {"history_skip", {}},
        {"history_clean", {}},
        {"query_token", {}}};
    // A request listed with {} holds no value, so an empty map is sent in its place. The name is
    // printed on failure, since one loop covers them all.
    for (const auto& [api, args] : requests)
        EXPECT_EQ(ask(api, args.isNone() ? Value::map() : args).integer("status"), 0) << api;
    // Status 0 alone would not show that anything changed, so three results are looked up as well:
    // two in the player's state and one through the ordinary task request.
    EXPECT_EQ(player.packages["105"].integer("amount"), 1000);
    EXPECT_EQ(player.status["res"].num("food"), 5000);
    EXPECT_EQ(ask("task_all_list")["data"]["main_task"].integer("task_id"), 20);
}

// The request names another player's role_id, yet the food of 7 must land on the player whose
// token was sent. Both sides are checked: if the request were simply ignored, the other's food
// would be unchanged too.
TEST_F(Developers, ChangeNobodyElse) {
    const dev::Player& other = *server.world().playerNamed("阿篱");
    const double food = other.status["res"].num("food");
    ask("test_role_update", Value::map({{"role_id", other.id}, {"food", 7}}));
    EXPECT_EQ(other.status["res"].num("food"), food);
    EXPECT_EQ(player.status["res"].num("food"), 7);
}

}  // namespace
