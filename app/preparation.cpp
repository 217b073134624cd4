#include "app/preparation.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/frame/root_controller.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "engine/scene/rehearsal.h"
#include "engine/ui/component.h"
#include "engine/ui/packages.h"
#include "engine/ui/ui_root.h"

namespace app {

namespace {

constexpr double SETTLING = 1;         // seconds in the town
constexpr double TOWNS_SHARE = 8;      // times as long as a piece has taken,
constexpr double LONGEST_REST = 0.25;  // but no longer than this

// Where the town's own buttons lead.
const char* const NEAREST[] = {
    "backpack",      "mail",   "chat",  "card",    "alliance.main",         "daily",
    "chapter_big",   "mine",   "equip", "profile", "shop.putong",           "gacha",
    "science.enter", "friend", "rank",  "vip",     "mainscene.function_pop"};

void prepare(const Layout& layout) {
    eng::UiPackages& packages = *eng::context().packages;
    for (const std::string& package : layout.alsoUses) packages.hold("ui/" + package);
    if (layout.component.empty() || !packages.hold("ui/" + layout.package)) return;
    const auto component = packages.create(layout.package, layout.component);
    if (layout.fullScreen) eng::UiRoot::fillScreen(component);
    eng::rehearse(*component);
}

}  // namespace

Preparation::Preparation(const std::vector<ScreenEntry>& screens) {
    auto add = [this](const ScreenEntry& entry) {
        m_pieces.emplace_back([&entry] { prepare(entry.screen().layout); });
    };
    for (const ScreenEntry& entry : screens) add(entry);
    for (std::string_view name : NEAREST)
        if (auto entry = std::ranges::find(screens, name, &ScreenEntry::name); entry != screens.end())
            add(*entry);
    for (std::string_view table : game_config_field::NAMES)
        m_pieces.emplace_back([table] { getTableConfig(*TableName::find(table)); });
    eng::context().scheduler->every(
        0, [this](double seconds) { step(seconds); }, m_life.alive());
}

void Preparation::step(double seconds) {
    const auto scene = rootController->getRootControl();
    if (!scene || scene->name() != "mainscene" || rootController->getChildrenNum() > 0) m_rest = SETTLING;
    m_rest -= seconds;
    if (m_rest > 0 || m_pieces.empty() || eng::context().director->touches().active()) return;
    const auto piece = std::move(m_pieces.back());
    m_pieces.pop_back();
    const eng::SystemClock clock;
    const double start = clock.monotonic();
    eng::guarded("preparation", piece);
    m_rest = std::min((clock.monotonic() - start) * TOWNS_SHARE, LONGEST_REST);
}

}  // namespace app
