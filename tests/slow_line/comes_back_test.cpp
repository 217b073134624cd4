// What was open over the town is there again after a battle, and shows what it showed.
#include <gmock/gmock.h>

#include <regex>

#include "app/frame/root_controller.h"
#include "app/frame/screen.h"
#include "app/frame/view_base.h"
#include "app/screens.h"
#include "app/services/requests.h"
#include "engine/ui/text.h"
#include "tools/drive/client_driver.h"
#include "tools/drive/screen_cases.h"

using eng::Value;
using testing::IsEmpty;

namespace {

class ComesBack : public testing::TestWithParam<std::string> {};

void collect(const eng::Node& node, std::vector<std::string>& texts) {
    // What goes on by itself: times, dots that walk, and the last digits of amounts in millions.
    static const std::regex moves(
        "([0-9]+天 ?)?[0-9]+(:[0-9]{2})+|[0-9]+ ?(秒|分|s)|[.]+$|(,[0-9]{3})(?![0-9,])(?=$|[^0-9])");
    if (!node.visible()) return;
    if (auto text = dynamic_cast<const eng::Text*>(&node); text && !text->text().empty())
        texts.push_back(text->name() + ": " + std::regex_replace(text->text(), moves, "~"));
    for (const auto& child : node.children()) collect(*child, texts);
}

std::vector<std::string> textsOf(const std::string& screen) {
    std::vector<std::string> texts;
    if (auto control = app::rootController->find(screen)) collect(*control->viewOf()->getRootView(), texts);
    return texts;
}

std::vector<std::string> changes(const std::vector<std::string>& before,
                                 const std::vector<std::string>& after) {
    std::vector<std::string> changes;
    for (std::size_t i = 0; i < std::max(before.size(), after.size()); ++i) {
        const std::string was = i < before.size() ? before[i] : "nothing";
        const std::string is = i < after.size() ? after[i] : "nothing";
        if (was != is) changes.push_back(was + " -> " + is);
    }
    return changes;
}

TEST_P(ComesBack, AsItWas) {
    const std::string& screen = GetParam();
    const Value cases = drive::casesOf(screen);
    for (const auto& [name, params] : cases.entries()) {
        SCOPED_TRACE(name.toText());
        drive::ClientDriver client;
        client.signInFor(name.toText());
        client.enterTown();
        client.open(screen, params);
        client.wait(1);
        const auto open = client.openScreens();
        const auto texts = textsOf(screen);
        if (std::ranges::count(open, screen) != 1 || open.front() == screen)
            continue;  // another scene, the HUD, or gone by itself

        std::vector<std::string> sent;
        client.open("unit_test1");
        client.step(3);
        client.server().world().journal = [&](const Value& what) {
            if (const std::string api = what.text("api"); !api.empty() && !app::onlyAsks(api))
                sent.push_back(api);
        };
        client.open("mainscene");
        client.wait(1);
        EXPECT_THAT(sent, IsEmpty());
        if (client.isOpen(screen)) {
            EXPECT_THAT(changes(texts, textsOf(screen)), IsEmpty());
        } else {
            EXPECT_FALSE(std::ranges::find(app::allScreens(), screen, &app::ScreenEntry::name)
                             ->screen()
                             .layout.comesBack);
        }
        EXPECT_THAT(client.takeReports(), IsEmpty());
    }
}

INSTANTIATE_TEST_SUITE_P(Screens, ComesBack, testing::ValuesIn(drive::screenNames()), drive::testName);

}  // namespace
