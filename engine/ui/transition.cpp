/*
 * Plays a Timeline on the children of a component. play sets the clock, step advances it and show
 * writes each track's value at that time to its child. m_children runs parallel to the timeline's
 * tracks, so both must keep the same order. Reaching the end starts the next round or calls the
 * end handler, which stop drops uncalled.
 */
#include "engine/ui/transition.h"

#include "engine/ui/component.h"
#include "engine/ui/timeline.h"

namespace eng {

namespace {

void apply(Widget& widget, Timeline::Kind kind, Vec2 value) {
    switch (kind) {
        case Timeline::Kind::Move:
            return widget.setShift(value);
        case Timeline::Kind::At:
            return widget.setXY(value.x, value.y);
        case Timeline::Kind::Scale:
            return widget.setScale(value.x, value.y);
        case Timeline::Kind::Fade:
            return widget.setOpacity(value.x);
        case Timeline::Kind::Turn:
            return widget.setRotation(value.x);
        case Timeline::Kind::Show:
            return widget.setVisible(value.x != 0);
    }
}

}  // namespace

Vec2 Timeline::Track::valueAt(float time) const {
    // Needs at least one key, and rising times: then next->time > time >= last.time, so the
    // division below can't be by zero, even with two keys at one time. Linear keys of 0 at 0 and
    // 30 at 0.3 give 10 at 0.1.
    auto next = std::find_if(keys.begin(), keys.end(), [&](const Key& key) { return key.time > time; });
    if (next == keys.begin()) return next->value;
    if (next == keys.end() || kind == Kind::Show) return std::prev(next)->value;
    const Key& last = *std::prev(next);
    float part = easing((time - last.time) / (next->time - last.time));
    return last.value + (next->value - last.value) * part;
}

Transition::Transition(Component& owner, Timeline timeline)
    : m_timeline(std::make_unique<Timeline>(std::move(timeline))) {
    for (const Timeline::Track& track : m_timeline->tracks)
        m_children.push_back(track.child.empty() ? std::static_pointer_cast<Widget>(owner.shared_from_this())
                                                 : owner.find<Widget>(track.child));
}

Transition::Transition() = default;
Transition::~Transition() = default;

void Transition::play(Handler<> ended, PlayOptions options) {
    if (!m_timeline) return ended("end of a transition");
    m_options = options;
    m_ended = std::move(ended);
    m_time = -options.delay;
    m_round = 0;
    m_playing = true;
    // With a delay the children keep their looks until step has brought the time up to 0.
    if (options.delay <= 0) show(0);
}

void Transition::stop() {
    m_playing = false;
    m_ended = nullptr;
}

void Transition::finish() {
    if (!m_playing) return;
    show(m_timeline->length);
    end();
}

void Transition::end() {
    m_playing = false;
    // Taken out before the call, so the handler may play this transition again with a new one.
    std::exchange(m_ended, nullptr)("end of a transition");
}

void Transition::setValue(std::string_view label, Vec2 value) {
    if (!m_timeline) return;
    for (Timeline::Track& track : m_timeline->tracks)
        for (Timeline::Key& key : track.keys)
            if (key.label == label) key.value = value;
}

void Transition::step(double seconds) {
    if (!m_playing) return;
    float before = m_time;
    m_time += static_cast<float>(seconds);
    if (m_time < 0) return;
    show(std::min(m_time, m_timeline->length));
    // The span includes its start but not its end, so an event on the border of two steps isn't
    // called twice.
    if (!m_options.backwards)
        for (const Timeline::Event& event : m_timeline->events)
            if (event.time >= before && event.time < m_time) m_event("event of a transition", event.name);
    // An event handler may have stopped the transition just now.
    if (!m_playing || m_time < m_timeline->length) return;
    if (m_options.times > 0 && ++m_round >= m_options.times) return end();
    // Carries the overshoot into the next round: 1.05 at a length of 1 goes on at 0.05. A length
    // of 0 is kept from fmod, which would give NaN.
    m_time = m_timeline->length > 0 ? std::fmod(m_time, m_timeline->length) : 0;
}

void Transition::show(float time) {
    if (m_options.backwards) time = m_timeline->length - time;
    for (std::size_t i = 0; i < m_children.size(); ++i)
        if (auto child = m_children[i].lock())
            apply(*child, m_timeline->tracks[i].kind, m_timeline->tracks[i].valueAt(time));
}

}  // namespace eng
