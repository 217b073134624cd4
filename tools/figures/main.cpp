// Lays skeletons out on one picture: a row each, a column for each moment of an action.
//     figures anim/battle_guyu anim/battle_ali wait attack@0.3 attack@0.5 die@0.6 out.png
#include <cstdio>
#include <string>
#include <vector>

#include "app/utils/runtime_options.h"
#include "engine/base/context.h"
#include "engine/runtime/driver.h"
#include "engine/scene/director.h"
#include "engine/scene/shapes.h"
#include "engine/skeleton/skeleton.h"

namespace {

using namespace eng;

// Splits the command line into skeleton names, which hold a slash, and moments, which don't, and
// draws them all in a single offscreen frame. drawSheet starts the driver before it builds any
// node, lays the page out in units of CELL and scales it to the view. The scene has to be in the
// director before the driver steps, and the step has to come before the picture is saved. The exit
// code is 0 for a saved picture without reports, 1 for a failed save or any report, and 2 for
// missing arguments.
constexpr int CELL = 260, FEET = 50;
constexpr Color GROUND{196, 205, 190}, LINE{150, 165, 150};

struct Moment {
    std::string action;
    float seconds;
};

Moment readMoment(const std::string& word) {
    const std::size_t at = word.find('@');
    return {word.substr(0, at), at == word.npos ? 0 : std::strtof(word.c_str() + at + 1, nullptr)};
}

void place(Node& scene, const std::string& name, const Moment& moment, Vec2 at) {
    auto figure = Skeleton::load(name);
    figure->poseAt(moment.action, moment.seconds);
    figure->setPosition(at);
    scene.add(figure);
}

int drawSheet(const std::vector<std::string>& names, const std::vector<Moment>& moments,
              const std::string& file) {
    const auto rows = static_cast<int>(names.size()), columns = static_cast<int>(moments.size());
    RuntimeOptions options = app::runtimeOptions(
        {.graphics = Graphics::Offscreen, .width = columns * CELL, .height = rows * CELL});
    options.names.narrowest = 0;
    Driver driver(options);
    auto scene = make<Node>();
    const Size size = context().director->size();  // always as high as the view
    // The rows share the height of the view, so a height of 780 with two rows gives 390 for a cell
    // and a page scale of 1.5.
    const float cell = size.height / static_cast<float>(rows);
    auto page = make<Node>();
    page->setScale(cell / CELL);
    page->add(
        make<ColorLayer>(GROUND, Size{CELL * static_cast<float>(columns), CELL * static_cast<float>(rows)}));
    for (int row = 0; row < rows; ++row) {
        // The first row gets the largest y: of two rows, the first stands at 310 and the second at
        // 50.
        const auto feet = static_cast<float>((rows - 1 - row) * CELL + FEET);
        auto line = make<ColorLayer>(LINE, Size{CELL * static_cast<float>(columns), 1});
        line->setPosition(0, feet);
        page->add(line);
        for (int column = 0; column < columns; ++column)
            place(*page, names[row], moments[column], {(static_cast<float>(column) + 0.5f) * CELL, feet});
    }
    scene->add(page);
    context().director->replaceScene(scene);
    driver.step();
    const Outcome saved = driver.savePicture(file);
    if (!saved) std::fprintf(stderr, "%s\n", saved.error().c_str());
    const auto reports = driver.takeReports();
    for (const std::string& report : reports) std::fprintf(stderr, "%s\n", report.c_str());
    return saved && reports.empty() ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) {
    std::vector<std::string> names;
    std::vector<Moment> moments;
    // The last word is left out, so an output path with a slash isn't taken for a skeleton.
    for (int i = 1; i + 1 < count; ++i) {
        const std::string word = arguments[i];
        word.find('/') == word.npos ? moments.push_back(readMoment(word)) : names.push_back(word);
    }
    if (!names.empty() && !moments.empty()) return drawSheet(names, moments, arguments[count - 1]);
    std::fputs("figures SKELETON… ACTION[@SECONDS]… OUT.png\n", stderr);
    return 2;
}
