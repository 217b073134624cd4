// A screen that nobody touches takes no taps: what it asks meanwhile, and what the server has it ask, runs
// behind the player's back.
#include <gmock/gmock.h>

#include "devserver/world/players/status.h"
#include "tools/drive/client_driver.h"
#include "tools/drive/screen_cases.h"

namespace {

class ByItself : public testing::TestWithParam<std::string> {};

TEST_P(ByItself, NothingWaits) {
    const eng::Value cases = drive::casesOf(GetParam());
    for (const auto& [name, params] : cases.entries()) {
        drive::ClientDriver client;
        client.signInFor(name.toText());
        client.enterTown();
        client.open(GetParam(), params);
        // Lets the requests made on opening finish; only what comes later counts.
        client.wait(3);
        // The ASSERT leaves just this lambda, so the later stages still run after a failure.
        // Looking once a second for five seconds catches a wait that starts late.
        const auto nothingWaits = [&client, account = name.toText()](const char* when) {
            for (int seconds = 0; seconds < 5; ++seconds) {
                client.wait(1);
                ASSERT_FALSE(client.isOpen("loading")) << account << ", " << seconds << " s " << when;
            }
        };
        dev::Server& server = client.server();
        // Stays in force for all three stages. An answer that takes a second leaves a loading
        // window time to be seen.
        server.answerLate(1);
        server.skip(0);
        nothingWaits("later");
        server.dropLines();
        nothingWaits("after the line broke");
        // Moves the server on by exactly what is left until the next day begins, whatever second
        // it is at.
        server.skip(static_cast<double>(dev::nextDay(server.world().second()) - server.world().second()));
        nothingWaits("after midnight");
    }
}

INSTANTIATE_TEST_SUITE_P(Screens, ByItself, testing::ValuesIn(drive::screenNames()), drive::testName);

}  // namespace
