/*
 * Draws technologies as cards in a scrolling area and joins them with lines. add() places a card
 * and stores what it needs; show() fills a card and draws the lines that lead away from it. Those
 * lines are found by searching the stored needs of the other nodes, so a follower added after
 * show() gets its line only at the next show(). Cards, lines and glows live in m_nodes and are
 * reused from one show() to the next.
 */
#include "app/ui/science/tree_view.h"

#include <algorithm>
#include <cmath>

#include "app/ui/ui_effect.h"
#include "app/utils/res_utils.h"
#include "engine/ui/ui.h"

namespace app::ui::science {

void TreeView::add(int tech, const std::string& name, Place place, std::vector<int> needs) {
    auto widget = eng::context().packages->create("Common", "common_science_item");
    // The place names the card's vertical centre: middle 200 with a height of 80 puts the top at
    // 160.
    widget->setXY(place.left, place.middle - widget->height() / 2);
    widget->setName(std::to_string(tech));
    widget->setTitle(name);
    widget->onClick([tapped = m_tapped, tech] { tapped(tech); });
    m_area->scroll().items()->add(widget);
    m_nodes[tech] = {.widget = widget, .needs = std::move(needs)};
}

void TreeView::show(int tech, const State& state) {
    auto found = m_nodes.find(tech);
    if (found == m_nodes.end()) return;
    Node& node = found->second;
    node.widget->setIcon(res_utils::getIcon(state.icon));
    node.widget->get<eng::Text>("lb_level")
        ->setText(std::to_string(state.level) + "/" + std::to_string(state.highest));
    auto progress = node.widget->get<eng::ProgressBar>("prog_level");
    progress->setMax(state.highest);
    progress->setValue(state.level);
    progress->setTitle("");
    // Level 0 means not learned yet: the card is grey until the first level.
    for (const char* part : {"sp_bg", "icon", "prog_level"})
        node.widget->get<eng::Widget>(part)->setGrey(state.level == 0);
    node.widget->get<eng::Widget>("sp_ready")->setVisible(state.ready);
    node.widget->get<eng::Widget>("sp_recommend")->setVisible(state.recommended);
    glow(node, state.researched);
    showLines(tech, node, state.level > 0);
}

std::vector<int> TreeView::technologies() const {
    std::vector<int> all;
    for (const auto& [tech, node] : m_nodes) all.push_back(tech);
    return all;
}

bool TreeView::moveTo(int tech, float before) {
    const auto node = m_nodes.find(tech);
    if (node == m_nodes.end()) return false;
    eng::Scroll& scroll = m_area->scroll();
    scroll.fit();
    // The target stays within the scroll range: a card at 500 with 100 before it asks for 400, but
    // a range of 300 gives 300. If the area already stands there, the result is false and nothing
    // scrolls.
    const float to = std::clamp(node->second.widget->x() - before, 0.f, scroll.range().x);
    if (to == scroll.offset().x) return false;
    scroll.scrollTo({to, 0}, 0.3f);
    return true;
}

eng::Ref<eng::Widget> TreeView::iconOf(int tech) const {
    auto node = m_nodes.find(tech);
    return node == m_nodes.end() ? nullptr : node->second.widget->get<eng::Widget>("icon");
}

// Brings the glow to the wanted state and does nothing if it is there already, so repeated show()
// calls don't restart the animation. If createAnim gives null, node.glow stays empty and the next
// show() tries again.
void TreeView::glow(Node& node, bool on) {
    if (!on && node.glow) std::exchange(node.glow, nullptr)->dispose();
    if (!on || node.glow) return;
    node.glow = createAnim("xiulian2");
    if (!node.glow) return;
    auto icon = node.widget->get<eng::Widget>("icon");
    node.glow->setPosition(eng::atXY(icon->x() + icon->width() / 2, icon->y() + icon->height() / 2));
    node.glow->play("action", true);
    node.widget->get<eng::Widget>("sp_bg")->setOrder(-1);  // the glow lies between the card and its icon
    node.widget->add(node.glow, -1);
}

// Lit once the technology is learned.
void TreeView::showLines(int tech, Node& node, bool learned) {
    constexpr float thick = 30;
    enum Shape { Flat, Down, Up };
    const char* const dark[] = {"21", "14", "11"};
    const char* const lit[] = {"22", "13", "12"};
    const eng::Component& from = *node.widget;
    for (const auto& [follower, other] : m_nodes) {
        // Only technologies that name this one among their needs get a line from it.
        if (std::ranges::find(other.needs, tech) == other.needs.end()) continue;
        const eng::Component& to = *other.widget;
        const float fall = to.y() - from.y();
        // The entry is empty at first, so the picture is made and placed once; later calls change
        // just its image and order. Cards are therefore expected to stay where add() put them.
        auto& line = node.lines[follower];
        if (!line) {
            line = eng::make<eng::Picture>();
            line->setTouchable(false);
            line->setSize(to.x() - from.x(), std::abs(fall) + thick);
            // The picture's top belongs to the higher end of the line. With a fall of -100 it is
            // 130 high and starts 115 above the card's centre; with a fall of 100 it starts 15
            // above it.
            line->setXY(from.x() + from.width() - 90,
                        from.y() + from.height() / 2 - thick / 2 + std::min(0.f, fall));
            m_area->scroll().items()->add(line, -1);
        }
        // Differences under one point count as level, so fractions in the coordinates don't bend a
        // line.
        const Shape shape = std::abs(fall) < 1 ? Flat : fall > 0 ? Down : Up;
        line->setUrl(std::string("ui://Common/common_sp_sceneline_type") + (learned ? lit : dark)[shape]);
        line->setOrder(learned ? -1 : -2);  // lit ones show where they share a way
    }
}

}  // namespace app::ui::science
