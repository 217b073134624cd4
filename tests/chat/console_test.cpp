// What developers type on the GM channel.
#include <gmock/gmock.h>

#include <functional>

#include "app/services/push/connect_mgr.h"
#include "app/utils/build_settings.h"
#include "app/vo/chat_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/ui/text_input.h"
#include "tools/drive/in_town.h"

using app::game_data;
using eng::Value;
using eng::operator""_k;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

// Types lines into the chat window as a player would and judges them by the client's own data, so
// a check passes once the server's change has come back to the client. openChat has to run before
// say, which looks up widgets of that window.
class Console : public drive::InTown {
  protected:
    void openChat() {
        client.open("chat", Value::map({{"ch", "ch9"}}));
        client.wait(1);
    }
    // The cast result is used at once, so chat/input has to exist and be a TextInput. The wait
    // after the tap gives the answer time to arrive before the caller looks at game_data.
    void say(const std::string& line) {
        std::dynamic_pointer_cast<eng::TextInput>(client.widget("chat/input"))
            ->setText("");  // it keeps the last
        client.type("chat/input", line);
        client.tap("chat/btnSend");
        client.wait(1);
    }
    // Takes the last message of the channel the chat was opened on, so it belongs right after say.
    // The channel must hold a message by then: with none the index would be -1.
    static std::string answer() {
        const Value& messages = game_data->chatData->getMsgsByChId("ch9");
        return messages[static_cast<int>(messages.size()) - 1]["msg"_k].text("content"_k);
    }
    static std::int64_t owns(const char* currency) {
        return game_data->getUserStatusByKey("res"_k).integer(currency);
    }
    static const Value& card(const char* id) { return game_data->player->getCardByConfigID(id); }
};

TEST_F(Console, BringsANewPlayerToAFullStateInUnderAMinute) {
    client.signIn("fresh", "fresh");
    client.enterTown();
    openChat();
    say("kit");
    // Together with the wait inside say this makes 14 for the whole kit, which takes longer than a
    // single command. The checks below read the state once and do not wait for it.
    client.wait(13);
    for (const char* currency : {"food", "wood", "jade", "reiki", "crystal"})
        EXPECT_EQ(owns(currency), 100000);
    EXPECT_EQ(card("50001").integer("level"_k), 50);
    EXPECT_EQ(card("50001").integer("star"_k), 5);
    EXPECT_EQ(card("20001").integer("star"_k), 2);
    EXPECT_EQ(game_data->player->getItemCountById("2903"), 1000);
    say("ov card");
    EXPECT_TRUE(client.untilOpen("card"));
}

TEST_F(Console, EachCommandDoesWhatItSays) {
    client.signIn();
    client.enterTown();
    openChat();
    // These helpers return closures instead of values, because the table is built before any line
    // is sent. The number has to be read after say, when the command has done its work.
    const auto level = [](const char* id) { return [id] { return card(id).integer("level"_k); }; };
    const auto currency = [](const char* name) { return [name] { return owns(name); }; };
    const auto items = [](const char* id) {
        return [id] { return game_data->player->getItemCountById(id); };
    };
    // The rows run in order on one player, so each starts from what the former ones left. Card
    // 50004 comes at level 10, stands at 12 after the second line, which also has two spaces
    // between its words, and reads 0 after dc.
    const struct {
        const char* line;
        std::function<std::int64_t()> what;
        std::int64_t expected;
    } cases[] = {
        {"ac 50004", level("50004"), 10},
        {"ac  50004 12 3", level("50004"), 12},
        {"dc 50004", level("50004"), 0},
        {"ai 105 7", items("105"), 7},
        {"currency", currency("reiki"), 999999},
        {"currency 5000", currency("my_guild_coin"), 5000},
        {"currency 3 100", currency("food"), 100},
        {"currency wood 70", currency("wood"), 70},
        {"vip 3 20", [] { return game_data->getUserStatusByKey("vip"_k, "level"_k).integer(); }, 3},
        {"build 1 9", [] { return game_data->getBuildingDataById(1).integer("level"_k); }, 9},
        {"rg 2", [] { return game_data->getGuideData().integer("1"); }, 102},
    };
    for (const auto& [line, what, expected] : cases) {
        say(line);
        EXPECT_EQ(what(), expected) << line;
    }
}

TEST_F(Console, AListIsWalkedToItsEndWithoutTheChat) {
    client.signIn();
    client.enterTown();
    openChat();
    say("aitime 30");
    // The window goes while the list is still being worked through, so the items must go on
    // arriving without it. At least 30 is asked for, so that what the player already owned does no
    // harm.
    client.tap("chat/btnClose");
    client.wait(6);
    for (const char* first : {"901", "1213"})
        EXPECT_GE(game_data->player->getItemCountById(first), 30) << first;
}

TEST_F(Console, AnswersOnTheChannelWithoutTheToken) {
    client.signIn();
    client.enterTown();
    openChat();
    say("help");
    EXPECT_THAT(answer(), HasSubstr("\nov\n\topen view 打开界面\n"));
    // The tabs are counted over the whole help text, so this number has to follow when a line with
    // a tab is added or dropped.
    EXPECT_EQ(std::ranges::count(answer(), '\t'), 38);
    say("token");
    // MatchesRegex compares the whole answer, so one more line in it, such as the token itself,
    // would fail here.
    EXPECT_THAT(answer(), testing::MatchesRegex("account:early\ncurrent_role_id:[0-9]+\ncurrent_server_id:1\n"
                                                "account_id:early\nguild_id:[0-9]+"));
}

TEST_F(Console, PlayersHaveNoCommands) {
    client.signIn();
    client.enterTown();
    openChat();
    // Set after entering the town, so sign-in still runs under the former region. The setting is
    // shared by the whole process and not by this fixture, hence the last line of the test puts it
    // back.
    app::build_settings().GAME_REGION = "prd";
    const std::int64_t before = owns("food");
    for (const char* line : {"currency 3 1", "help", "ov card"}) say(line);
    EXPECT_EQ(owns("food"), before);
    // The channel stays empty altogether: there is no answer, and the typed lines do not show up
    // as chat either.
    EXPECT_TRUE(game_data->chatData->getMsgsByChId("ch9").empty());
    EXPECT_FALSE(client.isOpen("card"));
    // EXPECT checks do not leave the test when they fail, so this line is reached all the same. An
    // ASSERT above it would leave the region changed for the tests that follow.
    app::build_settings().GAME_REGION = "local";
}

}  // namespace
