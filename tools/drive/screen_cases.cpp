/*
 * Supplies tests that run once for each screen with the screens' names, their parameters and valid
 * test names.
 */
#include "tools/drive/screen_cases.h"

#include "app/frame/screen.h"
#include "app/screens.h"
#include "engine/codec/json.h"
#include "engine/store/folder.h"

namespace drive {

using eng::Value;

Value casesOf(const std::string& screen) {
    const auto text = eng::readFile("tests/screens/cases/" + screen + ".json");
    if (!text) return Value::map({{"usual", Value::map()}});
    const auto cases = eng::parseJson(*text, screen + ".json");
    // A file that can't be parsed becomes one case named after the error, with a none Value for
    // parameters, so the message reaches the test.
    return cases ? *cases : Value::map({{cases.error(), Value()}});
}

std::vector<std::string> screenNames() {
    std::vector<std::string> names;
    for (const app::ScreenEntry& entry : app::allScreens()) names.push_back(entry.name);
    return names;
}

// "alliance.mine" and "alliance_mine" are two screens.
std::string testName(const testing::TestParamInfo<std::string>& info) {
    std::string name;
    // Test names can't hold dots: "alliance.mine" becomes "alliance__mine", while "alliance_mine"
    // stays.
    for (char c : info.param) name += c == '.' ? "__" : std::string(1, c);
    return name;
}

}  // namespace drive
