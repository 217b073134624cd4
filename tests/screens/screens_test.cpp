// Opens every screen of the game, in windows from a tablet's to the widest phone's: nothing may be reported,
// no text may leave its frame, and every control can be pressed where it is drawn.
//
// tests/screens/cases/<screen>.json names what a screen is opened with, one map of parameters a case:
// "usual", "empty", "extreme" with the longest texts and largest numbers … Without the file it is opened
// once, without parameters. A case named "…@late" is what the player "late" sees.
#include <gmock/gmock.h>

#include <algorithm>
#include <map>

#include "app/frame/root_controller.h"
#include "app/frame/screen.h"
#include "app/frame/view_base.h"
#include "app/screens.h"
#include "engine/ui/text.h"
#include "tests/screens/reach.h"
#include "tools/drive/client_driver.h"
#include "tools/drive/screen_cases.h"

using eng::Value;
using testing::IsEmpty;

namespace {

// Screens that leave the HUD as it is below them, and where players open them.
const std::map<std::string, std::string> OPENED_OVER = {{"mine.detail.pop", "mine.detail"}};

class ScreenTest : public testing::TestWithParam<std::string> {};

void collectTexts(const eng::Node& node, std::vector<std::string>& leaving) {
    if (!node.visible()) return;
    if (auto text = dynamic_cast<const eng::Text*>(&node); text && text->leavesFrame())
        leaving.push_back(text->name() + ": " + text->text());
    for (const auto& child : node.children()) collectTexts(*child, leaving);
}

// Some screens open another by themselves, or a hint for newcomers.
void closeAbove(const drive::ClientDriver& client, const std::string& screen) {
    if (screen != "guide_trigger_pop") app::rootController->closeView("guide_trigger_pop");
    const std::vector<std::string> open = client.openScreens();
    const auto at = std::ranges::find(open, screen);
    for (auto above = open.rbegin(); at != open.end() && *above != screen; ++above)
        app::rootController->closeView(*above);
}

TEST_P(ScreenTest, Opens) {
    const std::string& screen = GetParam();
    const Value cases = drive::casesOf(screen);
    for (int width : {1000, 1334, 1624, 1800}) {
        for (const auto& [name, params] : cases.entries()) {
            SCOPED_TRACE(name.toText() + ", " + std::to_string(width) + " wide");
            drive::ClientDriver client({.width = width});
            client.signInFor(name.toText());
            client.enterTown();
            if (auto below = OPENED_OVER.find(screen); below != OPENED_OVER.end())
                client.open(below->second, drive::casesOf(below->second)[eng::Key("usual")]);
            if (screen != "widget") client.open(screen, params);  // the town has the HUD, as players see it
            client.wait(0.5);
            if (auto control = app::rootController->find(screen)) {
                std::vector<std::string> leaving;
                collectTexts(*control->viewOf()->getRootView(), leaving);
                EXPECT_THAT(leaving, IsEmpty());
            } else {
                ADD_FAILURE() << "it did not open";
            }
            client.wait(1);
            EXPECT_THAT(client.takeReports(), IsEmpty());
            closeAbove(client, screen);
            if (width == 1334) {  // the player makes the window narrower
                client.engine().runtime().resize(1000, 750);
                client.wait(0.2);
            }
            if (auto control = app::rootController->find(screen); control)
                EXPECT_THAT(drive::outOfReach(*control->viewOf()->getRootView()), IsEmpty());
        }
    }
}

// What says that it covers all below it leaves no gap, in the widest window either.
class CoveringTest : public ScreenTest {};

TEST_P(CoveringTest, LeavesNothingOfTheTownToBeSeen) {
    drive::ClientDriver client({.graphics = eng::Graphics::Offscreen, .width = 425, .height = 187});
    const Value cases = drive::casesOf(GetParam());
    const auto& [name, params] = *cases.entries().begin();
    client.signInFor(name.toText());
    client.enterTown();
    client.open(GetParam(), params);
    client.wait(1);
    const auto& town = app::rootController->uiRootScene()->children().front();
    town->setVisible(true);
    const eng::Pixels with = client.engine().picture();
    town->setVisible(false);
    EXPECT_EQ(with.colors, client.engine().picture().colors);
}

std::vector<std::string> names(bool covering = false) {
    std::vector<std::string> names;
    for (const app::ScreenEntry& entry : app::allScreens())
        if (!covering || entry.screen().layout.covers) names.push_back(entry.name);
    return names;
}

std::string testName(const testing::TestParamInfo<std::string>& info) {
    std::string name;  // "alliance.mine" and "alliance_mine" are two screens
    for (char c : info.param) name += c == '.' ? "__" : std::string(1, c);
    return name;
}

INSTANTIATE_TEST_SUITE_P(Screens, ScreenTest, testing::ValuesIn(names()), testName);
INSTANTIATE_TEST_SUITE_P(Screens, CoveringTest, testing::ValuesIn(names(true)), testName);

}  // namespace
