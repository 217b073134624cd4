/*
 * Shows a value as a child cut to length: the setters store their field and call show(), which
 * turns value and range into a part from 0 to 1 and sets bar, marker and title from it. The bar's
 * full room comes from margins measured once in built(), so a resized component still gets the
 * right length.
 */
#include "engine/ui/progress_bar.h"

#include "engine/base/numbers.h"
#include "engine/scene/action.h"
#include "engine/ui/text.h"

namespace eng {

void ProgressBar::built() {
    // The child must still have its full length here, as show() shortens it from then on. At x 10
    // and 180 wide in a width of 200 it leaves margins of 10 left and right.
    if (auto bar = find<Widget>("bar")) {
        Rect frame = bar->frame();
        m_margins = {frame.x, frame.y, width() - frame.x - frame.width, height() - frame.y - frame.height};
    }
    show();
}

void ProgressBar::setRange(double min, double max) {
    m_min = min;
    m_max = max;
    show();
}

void ProgressBar::setValue(double value) {
    stopActions();
    m_value = value;
    show();
}

void ProgressBar::moveTo(double value, float seconds) {
    stopActions();
    // From 20 to 80 the way is 60, so a part of 0.5 gives 50.
    run(tween(seconds, [this, from = m_value, way = value - m_value](Node&, float part) {
        m_value = from + way * part;
        show();
    }));
}

void ProgressBar::setTitleKind(Title kind) {
    if (kind == Title::Own && m_title != Title::Own) Component::setTitle({});  // the value so far
    m_title = kind;
    show();
}

void ProgressBar::setTitle(const Markup& title) {
    m_title = Title::Own;
    Component::setTitle(title);
}

void ProgressBar::setFillWay(FillWay way) {
    m_way = way;
    show();
}

double ProgressBar::part() const {
    // An empty or reversed range gives 0 instead of a division by zero.
    return m_max > m_min ? std::clamp((m_value - m_min) / (m_max - m_min), 0.0, 1.0) : 0;
}

Rect ProgressBar::barRoom() const {
    return {m_margins.x, m_margins.y, width() - m_margins.x - m_margins.width,
            height() - m_margins.y - m_margins.height};
}

void ProgressBar::sizeChanged(Size before) {
    Component::sizeChanged(before);
    show();
}

void ProgressBar::show() {
    float filled = static_cast<float>(part());
    Rect bar = barRoom();
    Vec2 end;  // where the filled part ends, for the marker
    if (m_way == FillWay::ToRight || m_way == FillWay::ToLeft) {
        float length = bar.width * filled;
        // The right edge stays put: of a room at x 10, 180 wide, a quarter is 45 long and begins
        // at 145.
        if (m_way == FillWay::ToLeft) bar.x += bar.width - length;
        end = {m_way == FillWay::ToLeft ? bar.x : bar.x + length, bar.y + bar.height / 2};
        bar.width = length;
    } else {
        float length = bar.height * filled;
        if (m_way == FillWay::Up) bar.y += bar.height - length;
        end = {bar.x + bar.width / 2, m_way == FillWay::Up ? bar.y : bar.y + length};
        bar.height = length;
    }
    if (auto widget = find<Widget>("bar")) {
        widget->setXY(bar.x, bar.y);
        widget->setSize(bar.width, bar.height);
        widget->setVisible(filled > 0);
    }
    if (auto marker = find<Widget>("marker"))
        marker->setXY(end.x - marker->width() / 2, end.y - marker->height() / 2);

    std::string value = numberText(std::floor(m_value));
    // The small addition keeps 29 of 100, which comes out just below 29 in floating point, from
    // showing as 28%. The base's setTitle is called because the own one would switch the kind to
    // Own.
    if (m_title == Title::Percent) Component::setTitle(numberText(std::floor(part() * 100 + 1e-6)) + "%");
    if (m_title == Title::Value) Component::setTitle(value);
    if (m_title == Title::ValueOfMax) Component::setTitle(value + "/" + numberText(m_max));
}

}  // namespace eng
