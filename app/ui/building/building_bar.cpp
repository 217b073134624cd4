/*
 * Builds the bar from a fill, an icon and a label, and draws one moment of a countdown at each
 * show(). It has no clock of its own, so the caller has to call again as time passes. With a name
 * given, write() lets name and time take turns.
 */
#include "app/ui/building/building_bar.h"

#include <algorithm>

#include "app/utils/time_util.h"
#include "engine/scene/action.h"

namespace app::ui::building {

using namespace eng;

BuildingBar::BuildingBar(const Look& look) : Sprite(look.frame) {
    const Vec2 middle{size().width / 2, size().height / 2};
    m_bar = make<FillSprite>(look.bar);
    m_bar->setPosition(middle);
    add(m_bar);
    m_icon = make<Sprite>(look.icon);
    m_icon->setScale(look.iconScale);
    m_icon->setPosition(0, middle.y);
    add(m_icon);
    m_time = make<Label>("", 16, "ui_bold");
    m_time->setOutline({60, 40, 26, 255});
    m_time->setPosition(middle);
    add(m_time);
    setVisible(false);
}

void BuildingBar::show(std::int64_t left, std::int64_t total, const std::string& name) {
    setVisible(left > 0);
    if (left <= 0) return;
    // Keeps the divisor above 0 and the fill between 0 and 1: 30 left of 120 gives 0.75.
    total = std::max(total, left);
    m_bar->setAmount(static_cast<float>(total - left) / static_cast<float>(total));
    write(time_util::convertSecondToString(static_cast<double>(left), time_util::DurationStyle::DaysHours),
          name, left);
}

void BuildingBar::write(const std::string& time, const std::string& name, std::int64_t left) {
    if (name.empty()) return m_time->setText(time);
    // The turn changes when the seconds left divide by 5. In between the text is only renewed, and
    // not during a fade, which sets its own.
    if (left % 5 != 0) {
        if (!m_time->acting()) m_time->setText(m_showsName ? name : time);
        return;
    }
    m_showsName = !m_showsName;
    const std::string next = m_showsName ? name : time;
    m_time->stopActions();
    m_time->run(sequence(fadeOut(0.45f), call([label = m_time.get(), next] { label->setText(next); }),
                         fadeIn(0.45f)));
}

}  // namespace app::ui::building
