/*
 * Shows the seeds of one tab as a list and tells which seed lies under a finger. selectTab()
 * rebuilds the vector of seeds, and the list's rows follow its order, so filling a cell, finding a
 * seed and finding its cell share one index. The vector points into the config tables, whose rows
 * must therefore stay in place while the bag is used.
 */
#include "app/ui/field/seed_bag.h"

#include <algorithm>
#include <tuple>

#include "app/config_utils/config_tables.h"
#include "app/ui/field/site.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/time_util.h"

namespace app::ui::field {

using namespace eng;

namespace {

constexpr int TABS = 3, PLOTS = 4;
constexpr float BELOW_SCREEN = 1050;

}  // namespace

SeedBag::SeedBag(const eng::Ref<Component>& screen)
    : m_screen(screen), m_panel(screen->get<Component>("bag")), m_list(m_panel->get<List>("list_seeds")) {
    // Tabs count from 1 because the number is also part of the button's name and its text key, and
    // is compared with the seed's sort.
    for (int tab = 1; tab <= TABS; ++tab) {
        auto button = m_panel->get<Component>("tab_" + std::to_string(tab));
        button->setTitle(richText("field_btn_title_" + std::to_string(tab)));
        button->onClick([this, tab] { selectTab(tab); });
    }
    m_list->onRender([this](int index, Component& cell) { fillCell(index, cell); });
    countPlanted(0);
    hide();
}

void SeedBag::show(int bestPlot, std::function<void()> shown) {
    m_open = true;
    m_panel->setVisible(true);
    // Needed before the tab is selected, since the cells turn grey by it.
    m_bestPlot = bestPlot;
    selectTab(1);
    m_screen->transition("t0").play(std::move(shown));
}

void SeedBag::hide() {
    m_open = false;
    // Stopped before the panel is moved, or a running transition could carry it back up.
    m_screen->transition("t0").stop();
    m_panel->setVisible(false);
    m_panel->setY(BELOW_SCREEN);
}

void SeedBag::countPlanted(int plots) {
    // Two planted plots read "2/4".
    m_panel->get<Text>("lb_count")
        ->setText(richText("field_pop_des2", {std::to_string(plots) + "/" + std::to_string(PLOTS)}));
}

void SeedBag::selectTab(int tab) {
    // The controller's pages count from 0, so tab 3 is page 2.
    m_panel->controller("tab").select(tab - 1);
    m_seeds.clear();
    for (const config::ProduceSeed& seed : config_tables->all<config::ProduceSeed>())
        if (seed.sort == tab) m_seeds.push_back(&seed);
    std::ranges::sort(m_seeds, {}, [](const config::ProduceSeed* seed) {
        // Within a level the ids are compared as numbers: 9 comes before 10, which as text would
        // be the other way round.
        return std::make_tuple(seed->build_lv, Value(seed->id).integer());
    });
    // Comes last, when the seeds are complete and in order, as the rows are filled from them by
    // index.
    m_list->setCount([this] { return std::ssize(m_seeds); });
}

void SeedBag::fillCell(int index, Component& cell) const {
    const config::ProduceSeed& seed = *m_seeds[index];
    cell.setTitle(seed.name);
    cell.setIcon(res_utils::getIcon(seed.icon));
    cell.get<Picture>("ground")->setUrl("ui://Common/common_field_q_bg_" + std::to_string(seed.quality));
    cell.get<Text>("lb_time")->setText(time_util::calcLastHMS(static_cast<double>(growSeconds(seed))));
    // Grey is only a look: seedAt() still returns such a seed, so it can be dragged or held like
    // the others.
    const bool tooGood = seed.build_lv > m_bestPlot;
    cell.get<Picture>("ground")->setGrey(tooGood);
    cell.get<Picture>("icon")->setGrey(tooGood);
}

const config::ProduceSeed* SeedBag::seedAt(Vec2 world) const {
    const int index = m_open ? m_list->indexAt(world) : -1;
    return index < 0 ? nullptr : m_seeds[index];
}

eng::Ref<Component> SeedBag::cellOf(const config::ProduceSeed& seed) const {
    // Compares addresses, so the seed must be a table row of the present tab, as one from seedAt()
    // is.
    const auto found = std::ranges::find(m_seeds, &seed);
    return m_list->row(static_cast<int>(found - m_seeds.begin()));
}

}  // namespace app::ui::field
