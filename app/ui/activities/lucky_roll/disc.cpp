/*
 * Turns a wheel so that a list of slots comes to rest under the needle one after another, and
 * calls back once at the end. turnTo starts a loop: nextTurn works out the way, turnBy runs the
 * movement, arrived lights the slot and after a pause returns to nextTurn, until the list is used
 * up and finish calls back. finish can also cut the loop short at any point with the same result.
 * The stored callback doubles as the mark that a turn is under way. The movement passes through
 * show, which keeps the angle and flicks the needle.
 */
#include "app/ui/activities/lucky_roll/disc.h"

#include <cmath>
#include <string>
#include <utility>

#include "app/utils/game_sound.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/scene/action.h"

namespace app::ui::activities::lucky_roll {

namespace {

// 30 degrees. At rest the needle is in the middle of a slot, 15 degrees from the next peg, so
// neither the pull back nor the swing below is wide enough to pass one.
constexpr float SLOT = 360.0f / SLOTS;
constexpr float PULL_BACK = 12, PULL_SECONDS = 0.25f;  // before it is let go
constexpr float SWING = 5, SWING_SECONDS = 0.3f;       // how far it runs on before the needle holds it

// Gathers speed for a short while and then runs out slowly.
float runOut(float t) {
    // ALL is the area under the speed curve and scales the result to end at 1. Both branches meet
    // at t = 0.12 with about 0.17 of the way done and the same speed, so there is no jerk; a
    // change to one needs the same in the other.
    constexpr float UNTIL = 0.12f, ALL = UNTIL / 2 + (1 - UNTIL) / 3;
    if (t < UNTIL) return t * t / (2 * UNTIL) / ALL;
    const float left = (1 - t) / (1 - UNTIL);
    return 1 - (1 - UNTIL) / 3 * left * left * left / ALL;
}

}  // namespace

Disc::Disc(eng::Ref<eng::Component> disc, eng::Ref<eng::Widget> needle)
    : m_disc(std::move(disc)), m_needle(std::move(needle)) {}

void Disc::turnTo(std::vector<int> slots, std::function<void()> done) {
    // A turn still running is ended first, so its callback isn't lost when the new one replaces
    // it.
    finish();
    darken();
    m_slots = std::move(slots);
    m_next = 0;
    m_done = std::move(done);
    nextTurn();
}

// The first turn is the long one; the others follow quickly.
void Disc::nextTurn() {
    if (m_next == m_slots.size()) return finish();
    const bool first = m_next == 0;
    // Adding 720 keeps the value positive before fmod. At 300 with slot 2 next, at 330, the way is
    // 30; a later turn makes that 390, a first one 1470.
    float way = std::fmod(angleOf(m_slots[m_next]) - m_angle + 720, 360.0f);
    if (first)
        way += 4 * 360;
    else if (way < 120)
        way += 360;
    turnBy(way, first ? 3.2f : 1.0f);
}

void Disc::turnBy(float degrees, float seconds) {
    const float from = m_angle, low = from - PULL_BACK, high = from + degrees + SWING;
    auto between = [this](float begin, float end) {
        return [this, begin, end](eng::Node&, float t) { show(std::lerp(begin, end, t)); };
    };
    m_disc->run(eng::sequence(eng::tween(PULL_SECONDS, between(from, low), eng::ease::sineOut),
                              eng::tween(seconds, between(low, high), runOut),
                              eng::tween(SWING_SECONDS, between(high, from + degrees), eng::ease::sineInOut),
                              eng::call([this] { arrived(); })));
}

void Disc::arrived() {
    constexpr float LOOK = 0.25f, LAST_LOOK = 0.7f;
    // Back into one circle after the full rounds, as nextTurn reckons from here: 690 becomes 330.
    m_angle = std::fmod(m_angle, 360.0f);
    light(m_slots[m_next++], true);
    game_sound->playUISound("xuanze1");
    m_disc->run(eng::sequence(eng::delay(m_next == m_slots.size() ? LAST_LOOK : LOOK),
                              eng::call([this] { nextTurn(); })));
}

void Disc::finish() {
    if (!m_done) return;
    m_disc->stopActions();
    if (!m_slots.empty()) show(angleOf(m_slots.back()));
    for (int slot : m_slots) light(slot, true);
    // The callback is emptied before it is called, so turning() is already false inside it and it
    // may start a new turn.
    std::exchange(m_done, nullptr)();
}

void Disc::darken() {
    for (int slot = 1; slot <= SLOTS; ++slot) light(slot, false);
}

// The pegs stand between the slots.
void Disc::show(float angle) {
    // The peg number changes halfway between two slots: 14 degrees gives 0, 16 gives 1. Several
    // pegs passed in one step make one flick.
    auto pegs = [](float at) { return std::floor((at + SLOT / 2) / SLOT); };
    if (pegs(angle) != pegs(m_angle)) flickNeedle(angle > m_angle);
    m_angle = angle;
    m_disc->setRotation(std::fmod(angle, 360.0f));
}

void Disc::flickNeedle(bool clockwise) {
    constexpr float PUSHED = 24, BACK_SECONDS = 0.16f;
    constexpr double APART = 0.05;  // more ticks in a second are only noise
    m_needle->stopActions();
    m_needle->run(eng::tween(
        BACK_SECONDS,
        [pushed = clockwise ? -PUSHED : PUSHED](eng::Node& needle, float t) {
            needle.setRotation(pushed * (1 - t));
        },
        eng::ease::quadOut));
    const double now = eng::context().clock->monotonic();
    if (now - m_lastFlick < APART) return;
    m_lastFlick = now;
    game_sound->playUISound("lunpan");
}

// Slots are numbered against the turning direction: slot 1 is at 0, slot 2 at 330, slot 12 at 30.
float Disc::angleOf(int slot) const { return SLOT * static_cast<float>((SLOTS + 1 - slot) % SLOTS); }

void Disc::light(int slot, bool on) {
    m_disc->get<eng::Component>("slot_" + std::to_string(slot))->controller("won").select(on ? "yes" : "no");
}

}  // namespace app::ui::activities::lucky_roll
