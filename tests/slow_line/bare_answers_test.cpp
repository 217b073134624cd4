// Some fields are a convenience of the stand-in server alone. Without them every screen opens all the same,
// shows the same, and its buttons work.
#include <gmock/gmock.h>

#include <map>
#include <set>

#include "tests/slow_line/shown_texts.h"
#include "tools/drive/buttons.h"
#include "tools/drive/client_driver.h"
#include "tools/drive/screen_cases.h"

using eng::Value;
using eng::operator""_k;
using testing::IsEmpty;

namespace {

using Fields = std::set<std::string>;

// By request or push message, wherever they stand in it.
const std::map<std::string, Fields> ADDED = {
    {"any answer", {"grows_soon"}},
    {"friend_detail", {"fight", "frame", "guild_base", "guild_short_name", "ico", "lv", "online", "vip"}},
    {"friend_list", {"frame", "guild_base", "ico", "lv", "vip"}},
    {"get_guild_res", {"ago", "who"}},
    {"list_block_building", {"guild_fight"}},
    {"user_status", {"block"}},
    {"Wild__block_building_data__s2c", {"guild_fight"}},
};

// A Value shares its data when copied, so erasing here changes the caller's record although it
// comes by value. Fields go before the descent, at every depth: without "lv", {"a": {"lv": 3,
// "ico": 1}} becomes {"a": {"ico": 1}}.
void strip(Value record, const Fields& added) {
    for (const std::string& field : added) record.erase(eng::Key(field));
    for (const auto& [key, inside] : record.entries()) strip(inside, added);
    for (const Value& inside : record.items()) strip(inside, added);
}

class BareAnswers : public testing::TestWithParam<std::string> {
  protected:
    // What the screen shows; then each of its buttons is pressed.
    static std::vector<std::string> play(const std::string& who, const Value& params, bool bare) {
        drive::ClientDriver client;
        // Has to come before signing in, so that the very first answers are bare too.
        if (bare) leaveOutWhatIsAdded(client.server());
        client.signInFor(who);
        client.enterTown();
        client.open(GetParam(), params);
        client.wait(1);
        // Read before any button is pressed; the presses would change what is compared.
        std::vector<std::string> texts = slow_line::textsOf(GetParam());
        if (bare) {
            pressAll(client);
            EXPECT_THAT(client.takeReports(), IsEmpty());
        }
        return texts;
    }

    // Puts itself between server and client on both ways that data takes: answers to requests and
    // pushed messages.
    static void leaveOutWhatIsAdded(dev::Server& server) {
        const auto leaveOut = [](const std::string& of, const Value& record) {
            strip(record, ADDED.at("any answer"));
            // Most names have no fields of their own in the table; they lose only what any answer
            // may carry.
            if (const auto own = ADDED.find(of); own != ADDED.end()) strip(record, own->second);
        };
        // The user's status travels beside the data of an answer, so it is stripped under its own
        // name whichever request was made.
        server.rewrite = [leaveOut](const std::string& api, const Value& answer) {
            leaveOut("user_status", answer["user_status"_k]);
            leaveOut(api, answer["data"_k]);
        };
        // The old deliver is captured before the new one takes its place, so the call at the end
        // reaches the old one and not itself.
        server.world().deliver = [leaveOut, deliver = server.world().deliver](
                                     const dev::Player& to, std::string_view message, const Value& body) {
            // Stripping works in place, so it gets a copy; the world's own record keeps its
            // fields.
            const Value told = body.clone();
            leaveOut(std::string(message), told);
            deliver(to, message, told);
        };
    }

    static void pressAll(drive::ClientDriver& client) {
        // A press may rebuild the screen or close it, so screen and buttons are looked up anew
        // each time. The loop ends when the screen is gone or the index has passed the last
        // button.
        for (std::size_t i = 0;; ++i) {
            const auto screen = app::rootController->find(GetParam());
            if (!screen) return;
            const auto buttons = drive::buttonsOf(screen->viewOf()->getRootView());
            if (i >= buttons.size()) return;
            client.engine().tap(drive::middleOf(*buttons[i].node));
            client.wait(0.4);
        }
    }
};

TEST_P(BareAnswers, ShowTheSame) {
    const Value cases = drive::casesOf(GetParam());
    for (const auto& [name, params] : cases.entries()) {
        SCOPED_TRACE(name.toText());
        // Two fresh clients play the same case one after the other, so the bare fields are the
        // intended difference between them.
        const auto whole = play(name.toText(), params, false), bare = play(name.toText(), params, true);
        EXPECT_THAT(slow_line::changes(whole, bare), IsEmpty());
    }
}

INSTANTIATE_TEST_SUITE_P(Screens, BareAnswers, testing::ValuesIn(drive::screenNames()), drive::testName);

}  // namespace
