// What is written on paper can be read on its darkest sheets, too.
#include <gtest/gtest.h>

#include <cmath>
#include <map>
#include <regex>

#include "app/utils/game_const.h"
#include "engine/store/folder.h"

namespace {

// As the eye sees it, from 0 to 1.
double brightness(eng::Color color) {
    // Channel values up to 10 take the linear branch, since 10 / 255 is about 0.0392; 11 and above
    // take the power curve. Full 255 gives 1, so white comes to 1 in all.
    auto part = [](int value) {
        const double share = value / 255.0;
        return share <= 0.03928 ? share / 12.92 : std::pow((share + 0.055) / 1.055, 2.4);
    };
    return 0.2126 * part(color.r) + 0.7152 * part(color.g) + 0.0722 * part(color.b);
}

double contrastOnPaper(eng::Color ink) {
    constexpr eng::Color darkestSheet{237, 224, 197};
    // The paper stands on top as the lighter of the two, so an ink that is lighter than the sheet
    // gives less than 1. The 0.05 keeps black ink from dividing by zero.
    return (brightness(darkestSheet) + 0.05) / (brightness(ink) + 0.05);
}

TEST(Inks, StandOutOnPaperFourToOne) {
    const std::string text = *eng::readFile("res/ui/Common/package.xml");
    std::map<std::string, eng::Color> inks{{"gain", app::GAIN_ON_PAPER}};
    for (const app::Quality& quality : app::QUALITY_TABLE) inks[quality.name] = quality.onPaper;
    const std::regex form("<color name=\"(ink|faint|jade|gold|red)\" value=\"#(..)(..)(..)\"");
    for (std::sregex_iterator found(text.begin(), text.end(), form), end; found != end; ++found) {
        auto part = [&](std::size_t i) {
            return static_cast<std::uint8_t>(std::stoi((*found)[i], nullptr, 16));
        };
        inks[(*found)[1]] = {part(2), part(3), part(4)};
    }
    // The map holds one entry for each name, so an ink that the pattern misses, or two that share
    // a name, makes the count fall short.
    EXPECT_EQ(inks.size(), 11u);
    for (const auto& [name, ink] : inks) EXPECT_GE(contrastOnPaper(ink), 4) << name;
}

}  // namespace
