#include "app/frame/double_taps.h"

#include <cctype>

#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "engine/ui/component.h"
#include "engine/ui/text.h"

namespace app {

namespace {

// Without numbers: a price or a level that has risen makes no other button.
std::string wordsOf(const eng::Node& node) {
    const auto* component = dynamic_cast<const eng::Component*>(&node);
    const auto title = component ? component->find<eng::Text>("title") : nullptr;
    std::string words = title ? title->text() : "";
    std::erase_if(words, [](unsigned char letter) { return letter < 128 && !std::isalpha(letter); });
    return words;
}

}  // namespace

DoubleTaps::DoubleTaps(std::function<bool()> waits) : m_waits(std::move(waits)) {
    constexpr int BEFORE_ALL = -10'000;
    eng::context().director->touches().listen(
        BEFORE_ALL,
        {.began = [this](const eng::Touch& touch) { return began(touch); },
         .ended = [this](const eng::Touch& touch) { ended(touch); }},
        m_life.alive());
    // Counted in frames, of which a long one counts as short: who taps while a window is built taps quickly.
    eng::context().scheduler->every(
        0,
        [this](double seconds) {
            if (m_last && !m_waits() && (m_left -= seconds) <= 0) m_last.reset();
        },
        m_life.alive());
}

bool DoubleTaps::isLast(const Aim& aim) const {
    using eng::Command;
    if (aim.command == m_last->command) {
        if (aim.command == Command::GoOn) return true;  // whatever shows the next page
        if (aim.command == Command::Leave && !m_opened) return true;
    }
    const bool same = !aim.node.owner_before(m_last->node) && !m_last->node.owner_before(aim.node);
    return same && aim.subjects == m_last->subjects && aim.words == m_last->words;
}

DoubleTaps::Aim DoubleTaps::aimAt(eng::Vec2 world) {
    const auto scene = eng::context().director->scene();
    const eng::Node* node = scene ? scene->foremostAt(world) : nullptr;
    if (!node) return {};
    Aim aim{.node = node->weak_from_this(), .words = wordsOf(*node), .command = node->command()};
    for (; node; node = node->parent()) aim.subjects.push_back(node->subject());
    return aim;
}

eng::Claim DoubleTaps::began(const eng::Touch& touch) {
    m_now = aimAt(touch.point);
    // Whoever presses Escape again means the next window, too.
    if (touch.id == eng::PRESSED_BY_KEY && m_now.command == eng::Command::Leave) return eng::Claim::None;
    const bool again = m_last && (touch.point - m_point).length() < eng::STILL_TAPS;
    m_counts = !again || isLast(aimAt(m_point));
    if (m_counts) m_opened = false;
    return m_counts ? eng::Claim::Follow : eng::Claim::Swallow;
}

void DoubleTaps::ended(const eng::Touch& touch) {
    constexpr double AT_ONCE = 0.45;
    if ((touch.point - touch.start).length() >= eng::STILL_TAPS) return;  // no tap
    // A page that has come needs only a glance: whoever taps on is led past it.
    if (m_counts || m_now.command != eng::Command::GoOn) m_left = AT_ONCE;
    if (!m_counts) return;
    m_last = std::move(m_now);
    m_point = touch.start;
}

}  // namespace app
