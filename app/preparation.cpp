/*
 * Spreads the loading of tables, UI packages, skeletons and text over quiet moments in the town.
 * The constructor only fills a stack of small jobs; a scheduled step later takes them from its end
 * for about a millisecond at a time. Jobs may push further ones: a screen's job holds its
 * packages, a package yields a job for each component, and a component yields jobs for text styles
 * not met before. The sets of package names and styles keep the same work from being queued twice.
 */
#include "app/preparation.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/frame/root_controller.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/draw/textures.h"
#include "engine/scene/director.h"
#include "engine/scene/rehearsal.h"
#include "engine/skeleton/skeleton_cache.h"
#include "engine/store/files.h"
#include "engine/ui/component.h"
#include "engine/ui/package.h"
#include "engine/ui/packages.h"
#include "engine/ui/text.h"
#include "engine/ui/ui_root.h"

namespace app {

namespace {

constexpr double SETTLING = 1;   // seconds in the town
constexpr double SHARE = 0.001;  // seconds of a frame that pieces may take; one runs in any case

// Where the town's own buttons lead, the most usual way first.
const char* const NEAREST[] = {
    "backpack",      "mail",   "chat",  "card",    "alliance.main",         "daily",
    "chapter_big",   "mine",   "equip", "profile", "shop.putong",           "gacha",
    "science.enter", "friend", "rank",  "vip",     "mainscene.function_pop"};

// What nearly every screen writes: numbers, prices, levels and times.
const char* const USUAL_CHARACTERS = "0123456789+-/%.,:()级小时分钟秒天";

}  // namespace

Preparation::Preparation(const std::vector<ScreenEntry>& screens) {
    // Pushed in reverse of the order wanted: tables run first, then items, the town's nearest
    // screens, skeletons, and last the full list of screens.
    for (const ScreenEntry& entry : screens) addScreen(entry);
    for (const char* folder : {"res/anim/", "res/anim_effect/"})
        m_pieces.emplace_back([this, folder] { addSkeletons(folder); });
    // Walked backwards so that "backpack" ends on top of the others; a name that is not among the
    // screens is skipped.
    for (auto name = std::rbegin(NEAREST); name != std::rend(NEAREST); ++name)
        if (auto entry = std::ranges::find(screens, *name, &ScreenEntry::name); entry != screens.end())
            addScreen(*entry);
    m_pieces.emplace_back([] { config_tables->all<config::Item>(); });
    for (const std::string& table : game_config_field::names())
        m_pieces.emplace_back([table] { getTableConfig(TableName(table)); });
    eng::context().scheduler->every(
        0, [this](double seconds) { step(seconds); }, m_life.alive());
}

void Preparation::addScreen(const ScreenEntry& entry) {
    // Holds the entry by reference, so the list given to the constructor must outlive the pieces.
    m_pieces.emplace_back([this, &entry] {
        const Layout layout = entry.screen().layout;
        for (const std::string& package : layout.alsoUses) preparePackage(package);
        if (layout.component.empty()) return;
        preparePackage(layout.package);
        // Pushed after the package's own components, so the screen itself is made ready before
        // them.
        m_pieces.emplace_back(
            [this, layout] { prepareComponent(layout.package, layout.component, layout.fullScreen); });
    });
}

// With its rows and whatever else screens make of it.
void Preparation::preparePackage(const std::string& name) {
    // Noted before loading, so a package that cannot be held is not tried again.
    if (!m_packages.insert(name).second) return;
    eng::UiPackages& packages = *eng::context().packages;
    if (!packages.hold("ui/" + name)) return;
    for (const std::string& component : packages.loaded(name)->components())
        m_pieces.emplace_back([this, name, component] { prepareComponent(name, component, false); });
}

void Preparation::prepareComponent(const std::string& package, const std::string& name, bool fullScreen) {
    const auto component = eng::context().packages->create(package, name);
    if (fullScreen) eng::UiRoot::fillScreen(component);
    eng::rehearse(*component);
    prepareStyles(*component);
}

void Preparation::prepareStyles(const eng::Node& node) {
    if (auto* text = dynamic_cast<const eng::Text*>(&node)) {
        const eng::TextStyle& style = text->style();
        // The style is copied into the piece, as the node it came from may be gone when that runs.
        if (m_styles.emplace(style.font, style.size, style.outline).second)
            m_pieces.emplace_back([style] {
                const auto usual = eng::make<eng::Text>();
                usual->setStyle(style);
                usual->setText(USUAL_CHARACTERS);
                eng::rehearse(*usual);
            });
    }
    for (const auto& child : node.children()) prepareStyles(*child);
}

// Kept, since screens that close free what nobody holds.
void Preparation::addSkeletons(const std::string& folder) {
    constexpr std::string_view ending = ".atlas";
    for (const std::string& file : eng::context().files->list(folder)) {
        if (!file.ends_with(ending)) continue;
        // "hero.atlas" loses its last 6 characters and becomes "res/anim/hero".
        m_pieces.emplace_back([this, path = folder + file.substr(0, file.size() - ending.size())] {
            const auto rig = eng::context().skeletons->load(path);
            m_skeletons.emplace_back(rig, eng::context().textures->find(rig->picture));
        });
    }
}

void Preparation::step(double seconds) {
    const auto scene = rootController->getRootControl();
    // An open child or another scene restarts the whole second; a touch merely holds pieces back
    // while it lasts.
    if (!scene || scene->name() != "mainscene" || rootController->getChildrenNum() > 0) m_settles = SETTLING;
    m_settles -= seconds;
    if (m_settles > 0 || m_pieces.empty() || eng::context().director->touches().active()) return;
    const eng::SystemClock clock;
    const double end = clock.monotonic() + SHARE;
    do {
        // Moved out and popped first: a running piece may push others, and popping afterwards
        // would drop one of those.
        const auto piece = std::move(m_pieces.back());
        m_pieces.pop_back();
        eng::guarded("preparation", piece);
    } while (!m_pieces.empty() && clock.monotonic() < end);
}

}  // namespace app
