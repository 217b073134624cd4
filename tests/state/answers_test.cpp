/*
 * Checks how server answers change the player's state and whom they tell. Answers go in as JSON
 * through setUserStatus, updateCardsOpen or updateGameData; the tests then read the state back
 * and, where it matters, the events and screen calls in their order. Time is moved by the driver,
 * which lets the server clock be checked to the second.
 */
#include "app/utils/ui_const.h"
#include "app/vo/reddot_data.h"
#include "app/vo/user_account.h"
#include "app/vo/warning_data.h"
#include "tests/state/player_state.h"

namespace app {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class AnswersTest : public PlayerState {
  protected:
    AnswersTest() {
        event_mgr->addEventListener(ui_const::EVENT_GUILD_CHANGED,
                                    [this](GameEvent&) { events.push_back("guild"); });
        event_mgr->addEventListener(UI_EVENT::COMBAT_CHANGED, [this](GameEvent& event) {
            events.push_back("combat " + event.params.text());
        });
        event_mgr->addEventListener(UI_EVENT::CURRENCY_CHANGED,
                                    [this](GameEvent&) { events.push_back("currency"); });
    }
    // Empties the list as it hands it over, so each check sees only what came since the last.
    std::vector<std::string> takeEvents() { return std::exchange(events, {}); }

    std::vector<std::string> events;
};

TEST_F(AnswersTest, TellsOfANewAllianceAndCombatPowerOnlyAfterTheFirstStatus) {
    game_data->setUserStatus(json(R"({"role_id":9,"guild_id":3,"fight_combat":{"a":10.6,"b":20.7}})"));
    // The parts are added before the fraction goes: 10.6 + 20.7 is 31.3, so 31. Cutting each part
    // first would give 30.
    EXPECT_EQ(game_data->getFightCombatNum(), 31);
    // The first status has nothing to compare with, so neither the alliance nor the combat power
    // counts as changed.
    EXPECT_THAT(takeEvents(), ElementsAre("currency"));
    EXPECT_THAT(screens->take(), ElementsAre("* updateNameCard", "* updateCurrency",
                                             "* updateCurrencyCrystal", "* refreshPower"));

    // The guild goes from 3 to 0 and the power from 31 to 29, told as the difference -2. With true
    // the screens get no updateCurrency, though the currency event is still sent.
    game_data->setUserStatus(json(R"({"role_id":9,"guild_id":0,"fight_combat":{"a":29}})"), true);
    EXPECT_THAT(takeEvents(), ElementsAre("guild", "combat -2", "currency"));
    EXPECT_THAT(screens->take(),
                ElementsAre("* updateNameCard", "* updateCurrencyCrystal", "* refreshPower"));

    // An empty status is no news: the player stays 9 and nobody is told.
    game_data->setUserStatus(Value::map());
    EXPECT_EQ(game_data->player->getUid(), 9);
    EXPECT_THAT(takeEvents(), IsEmpty());
    EXPECT_THAT(screens->take(), IsEmpty());
}

TEST_F(AnswersTest, DamagedValuesLeaveTheStateAsItIs) {
    // 1e300 is a valid number in JSON but fits no integer, so the power counts as 0.
    game_data->setUserStatus(json(R"({"role_id":9,"fight_combat":{"a":1e300}})"));
    EXPECT_EQ(game_data->getFightCombatNum(), 0);
    game_data->setUserStatus(json(R"([1,2])"));
    EXPECT_EQ(game_data->player->getUid(), 9);
    // A time that can't be used is passed over, and the device's clock goes on serving.
    game_data->setUserStatus(json(R"({"role_id":9,"server_time":1e300})"));
    EXPECT_EQ(game_data->getServerTime(), static_cast<std::int64_t>(eng::context().clock->device()));
    // Clears away whatever the damaged values had reported; this test makes no claim about it.
    driver.takeReports();
}

TEST_F(AnswersTest, CountsServerTimeOnWhateverTheDeviceBelieves) {
    EXPECT_EQ(game_data->getServerTime(), static_cast<std::int64_t>(eng::context().clock->device()));
    game_data->setUserStatus(json(R"({"server_time":1000})"));
    driver.wait(5);
    EXPECT_EQ(game_data->getServerTime(), 1005);
    // The copy still carries the old server_time of 1000. Taking it for news would set the clock
    // back by five seconds.
    game_data->setUserStatus(game_data->getUserStatusData().clone());  // with a changed field, say
    EXPECT_EQ(game_data->getServerTime(), 1005);
}

TEST_F(AnswersTest, BelievesAServerThatGoesOnTellingAnEarlierTime) {
    game_data->setUserStatus(json(R"({"server_time":1000})"));
    // The count stands at 1030.1 when the server says 1001. A single earlier time is put down to
    // delay and changes nothing.
    driver.wait(30.1);
    game_data->setUserStatus(json(R"({"server_time":1001})"));
    EXPECT_EQ(game_data->getServerTime(), 1030) << "the answer was long on its way";
    driver.wait(70);
    // The own count would be 1100 by now. The server has moved from 1001 to 1071 in the same 70
    // seconds, so its clock agrees with itself and is believed.
    game_data->setUserStatus(json(R"({"server_time":1071})"));
    EXPECT_EQ(game_data->getServerTime(), 1071);
}

TEST_F(AnswersTest, AppliesAnAnswerTwiceAsOnce) {
    game_data->player->updateCardsOpen(json(R"({"chat_ws_url":"wss://chat","characters":{"30001":{"level":1}},
        "packages":{"1001":{"amount":5},"1002":{"amount":5}},"equips":{"e1":{"amount":1},"e2":{"amount":1}},
        "builds":[{"id":"b1","config_id":"1"}],"warning":[{"warning_id":"w"}]})"));
    EXPECT_EQ(game_data->account->getCurrentChatServer(), "wss://chat");
    EXPECT_EQ(game_data->player->warningData->getWarningList().size(), 1u);

    // Amounts are totals and not differences, which is why a second pass changes nothing: item
    // 1002 goes from 5 to 3 and stays at 3.
    Value answer = json(R"({"status":0,"user_status":{"role_id":9,"res":{"crystal":70}},"data":{
        "_client_cache_update":{"characters":{"30001":{"level":2,"amount":0}},
                                "packages":{"1001":{"amount":0},"1002":{"amount":3}},
                                "equips":{"e1":{"amount":0},"bad":"-1","e3":{"config_id":"17"}}},
        "badge":{"friend":0}}})");
    for (int time = 0; time < 2; ++time) {
        game_data->updateGameData(answer);
        // An amount of 0 removes goods but not a character, whose new level is still taken.
        EXPECT_EQ(game_data->player->getCardByID(30001).num("level"), 2);
        EXPECT_EQ(game_data->player->countItemForId(1001), 0);
        // The item is gone from the list, not kept with an amount of 0.
        EXPECT_FALSE(game_data->player->getItemsData().has("1001"));
        EXPECT_EQ(game_data->player->countItemForId("1002"), 3);
        // e1 goes for its amount of 0, e3 is new and needs no amount, e2 wasn't mentioned and
        // stays. The text under "bad" is no record and is left out.
        EXPECT_EQ(game_data->player->getAllEquip(), json(R"({"e2":{"amount":1},"e3":{"config_id":"17"}})"));
        EXPECT_FALSE(game_data->reddotData->get_redot_friend());  // what follows a bad entry still counts
        // The 70 is the crystal from the user_status that came in the same answer.
        EXPECT_EQ(game_data->player->countForType(1, 7), 70);
    }
}

}  // namespace
}  // namespace app
