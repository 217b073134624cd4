// Looks at the layouts of the UI packages, without the screens that fill them.
//     ui_check
// opens every component on each of its pages, and fails on any report.
//     ui_check Common/pop_rewards [c1:2 …] a.png
// saves the picture of one, on page 2 of its controller c1; texts without words show their names.
#include <cstdio>
#include <filesystem>
#include <set>
#include <string>
#include <vector>

#include "app/game.h"
#include "app/screens.h"
#include "app/utils/runtime_options.h"
#include "engine/base/text.h"
#include "engine/runtime/driver.h"
#include "engine/scene/director.h"
#include "engine/ui/package.h"
#include "engine/ui/ui.h"

namespace {

using namespace eng;

// The client's texts, fonts and common package, and a scene to show things in.
class Stage {
  public:
    // The driver is built in the initialiser list, ahead of the body's use of context(); the game
    // is set before the scene is shown.
    explicit Stage(Graphics graphics, int width = 1334, int height = 750)
        : driver(app::runtimeOptions({.graphics = graphics, .width = width, .height = height})) {
        app::game_mgr.set(std::make_shared<app::Game>(app::allScreens()));
        auto scene = make<Node>();
        root = make<UiRoot>();
        scene->add(root);
        context().director->replaceScene(scene);
    }
    // Runs before the members go, so the game shuts down while the driver and the root still
    // exist.
    ~Stage() {
        app::game_mgr->shutDown();
        app::game_mgr.set(nullptr);
    }

    int printReports() {
        std::vector<std::string> reports = driver.takeReports();
        for (const std::string& report : reports) std::fprintf(stderr, "%s\n", report.c_str());
        return reports.empty() ? 0 : 1;
    }

    // Declared before root, so it is destroyed after it.
    Driver driver;
    Ref<UiRoot> root;
};

// --- checking

void checkTexts(const Node& node, const std::string& component) {
    if (auto* text = dynamic_cast<const Text*>(&node)) {
        // The prefix marks a text whose key was not found; cutting its 6 characters turns
        // "nokey_shop" into "shop".
        if (text->text().starts_with("nokey_"))
            warnOnce(component + ": text \"" + text->name() + "\" has the unknown key " +
                     text->text().substr(6));
        if (text->leavesFrame())
            warnOnce(component + ": text \"" + text->name() + "\" leaves its frame: " + text->text());
    }
    for (const Ref<Node>& child : node.children()) checkTexts(*child, component);
}

// Groups share the names of their component; a component described in place has names of its own.
void checkNames(const Package& package, pugi::xml_node parent, std::set<std::string>& taken) {
    for (pugi::xml_node node : parent.children()) {
        std::string_view kind = node.name();
        std::string name = node.attribute("name").value();
        // Skipped with all they hold, so their names may equal those of other nodes.
        if (kind == "controller" || kind == "transition") continue;
        if (!name.empty() && !taken.insert(name).second) package.complain(node, "the name is taken already");
        std::set<std::string> own;
        // A group passes the caller's set on, so an "ok" inside it clashes with an "ok" beside it;
        // other nodes start an empty set.
        checkNames(package, node, kind == "group" ? taken : own);
    }
}

// Checks the names in the XML, then builds the component and flips through its pages. Controllers
// are gone through one after another, not in combination, and each is left on its last page, which
// is what checkTexts then sees.
void openOnEachPage(Stage& stage, const Package& package, const std::string& name) {
    std::set<std::string> names;
    checkNames(package, package.component(name), names);
    auto component = context().packages->create(package.name(), name);
    stage.root->layer(0)->add(component);
    for (pugi::xml_node node : package.component(name).children("controller")) {
        Controller& controller = component->controller(node.attribute("name").value());
        for (int page = 0; page < controller.pageCount(); ++page) controller.select(page);
    }
    stage.driver.step();
    checkTexts(*component, package.name() + "/" + name);
    component->dispose();
}

int checkAll() {
    Stage stage(Graphics::None);
    // All packages first: one may show parts of another.
    std::vector<std::string> names;
    // The path is relative, so the tool has to run from the folder that holds res. Folders that
    // hold() turns down are left out.
    for (const auto& folder : std::filesystem::directory_iterator("res/ui"))
        if (std::string name = folder.path().filename(); context().packages->hold("ui/" + name))
            names.push_back(name);
    int components = 0;
    for (const std::string& name : names) {
        const Package& package = *context().packages->loaded(name);
        for (const std::string& component : package.components()) {
            openOnEachPage(stage, package, component);
            ++components;
        }
    }
    std::printf("%d components\n", components);
    return stage.printReports();
}

// --- looking

void fillWithNames(Node& node) {
    if (auto* text = dynamic_cast<Text*>(&node); text && text->markup().empty()) text->setText(text->name());
    // Filled before the children are visited, so that new rows get their names too.
    if (auto* list = dynamic_cast<List*>(&node); list && list->count() == 0) {
        constexpr int rows = 5;
        list->setCount(rows);
    }
    // Walks a copy, so a change to the children does not upset the loop.
    for (const Ref<Node>& child : std::vector(node.children())) fillWithNames(*child);
}

int savePicture(const std::string& item, const std::vector<std::string>& words, const std::string& file) {
    int width = 1334, height = 750;
    // A word such as 800x600 sets the size of the stage; c1:2 does not begin with a number and
    // leaves it alone. This comes first because Stage takes the size when built.
    for (const std::string& word : words) std::sscanf(word.c_str(), "%dx%d", &width, &height);
    Stage stage(Graphics::Offscreen, width, height);
    std::size_t slash = item.find('/');
    context().packages->hold("ui/" + item.substr(0, slash));
    auto component = context().packages->create(item.substr(0, slash), item.substr(slash + 1));
    // c1:2 splits at the colon into controller c1 and page 2, the third, as pages count from 0.
    for (const std::string& word : words)
        if (std::size_t colon = word.find(':'); colon != word.npos)
            component->controller(word.substr(0, colon)).select(std::atoi(word.c_str() + colon + 1));
    // Only a component of exactly the default size is made to fill the stage; any other keeps its
    // size and is centred.
    if (component->size() == Size{1334, 750}) UiRoot::fillScreen(component);
    auto ground = make<Rectangle>();
    ground->setColor({143, 163, 159, 255});
    ground->setSize(stage.root->size());
    stage.root->layer(0)->add(ground);
    stage.root->layer(0)->add(component);
    component->center();
    fillWithNames(*component);
    stage.driver.wait(1);
    if (Outcome saved = stage.driver.savePicture(file); !saved)
        std::fprintf(stderr, "%s\n", saved.error().c_str());
    return stage.printReports();
}

}  // namespace

int main(int count, char** arguments) {
    std::vector<std::string> words(arguments + 1, arguments + count);
    if (words.empty()) return checkAll();
    // The last word is the file and those between are sizes or pages; the slash is checked here
    // because savePicture splits the item there.
    if (words.size() >= 2 && words[0].find('/') != std::string::npos)
        return savePicture(words[0], {words.begin() + 1, words.end() - 1}, words.back());
    std::fputs("ui_check [PACKAGE/COMPONENT [CONTROLLER:PAGE …] OUT.png]\n", stderr);
    // 2 tells wrong use from 1, which stands for reports.
    return 2;
}
