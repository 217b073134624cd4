/*
 * Changes nodes over time. advance() calls start() once, then hands the seconds to step(), which
 * answers with the seconds left over when it is done and with a negative number while it still
 * runs. Interval turns passed time into eased progress for its subclasses; Sequence, Together and
 * Forever drive other actions through the same advance(). The seconds left over pass from one
 * action to the next, so a chain loses no time at the borders of frames. After a child's turn
 * these three ask stopped(), as a callback may have halted the node's actions.
 */
#include "engine/scene/action.h"

#include "engine/base/errors.h"
#include "engine/scene/node.h"

namespace eng {

// start() waits for the first advance(), not for construction: an action late in a sequence takes
// its first values from where the earlier ones left the node.
double Action::advance(Node& node, double seconds) {
    if (!m_started) {
        m_started = true;
        start(node);
    }
    return step(node, seconds);
}

bool Action::stopped(const Node& node) { return !node.m_stopped.empty(); }

namespace {

// Something that goes from one state to another. Subclasses take the first in start().
class Interval : public Action {
  public:
    Interval(float seconds, Easing easing) : m_seconds(seconds), m_easing(std::move(easing)) {}

  protected:
    virtual void apply(Node& node, float progress) = 0;

    // With a length of 0.3 s and 0.25 s passed, a step of 0.1 s ends the interval and gives back
    // 0.05 s.
    double step(Node& node, double seconds) override {
        m_passed += seconds;
        double left = m_passed - m_seconds;
        bool done = left > -1e-6;  // 18 frames of 1/60 s are 0.3 s, whatever the last digit says
        // The end is exactly 1 whatever the easing would give, so the last value is exact. A
        // length of 0 is done on its first step and never gets to the division.
        apply(node, done ? 1.f : m_easing(static_cast<float>(m_passed / m_seconds)));
        // Within the tolerance `left` can be just below 0, which the caller would read as still
        // running.
        return done ? std::max(left, 0.0) : -1;
    }

  private:
    double m_seconds, m_passed = 0;
    Easing m_easing;
};

class Tween : public Interval {
  public:
    Tween(float seconds, std::function<void(Node&, float)> apply, Easing easing)
        : Interval(seconds, std::move(easing)), m_apply(std::move(apply)) {}

  private:
    void apply(Node& node, float progress) override { m_apply(node, progress); }
    std::function<void(Node&, float)> m_apply;
};

// Adds its way to the place step by step, so that two movements of one node add up.
class MoveBy : public Interval {
  public:
    MoveBy(float seconds, Vec2 way, Easing easing) : Interval(seconds, std::move(easing)), m_way(way) {}

  protected:
    void apply(Node& node, float progress) override {
        // Adds only the progress made since the last call: a way of 100 at progress 0.25 and then
        // 0.6 adds 25 and then 35. An easing that runs past 1 is taken back later by a negative
        // part.
        node.setPosition(node.position() + m_way * (progress - m_gone));
        m_gone = progress;
    }
    Vec2 m_way;

  private:
    float m_gone = 0;
};

// Also makes the hops of jumpTo(). The position is set outright from start and end, so what
// another action adds to it meanwhile is lost, unlike with MoveBy.
class MoveTo : public Interval {
  public:
    MoveTo(float seconds, Vec2 position, float height, int count, Easing easing)
        : Interval(seconds, std::move(easing)), m_to(position), m_height(height), m_count(count) {}

  private:
    void start(Node& node) override { m_from = node.position(); }
    void apply(Node& node, float progress) override {
        // The place within the present hop, from 0 to 1. With 2 hops, progress 0.75 gives 0.5,
        // where 4 * 0.5 * 0.5 is 1 and the node stands the full height above the straight line.
        float hop = progress < 1 ? std::fmod(progress * static_cast<float>(m_count), 1.f) : 0;
        Vec2 place = m_from * (1 - progress) + m_to * progress;
        node.setPosition({place.x, place.y + m_height * 4 * hop * (1 - hop)});
    }
    Vec2 m_from, m_to;
    float m_height;
    int m_count;
};

class ScaleTo : public Interval {
  public:
    ScaleTo(float seconds, Vec2 scale, Easing easing) : Interval(seconds, std::move(easing)), m_to(scale) {}

  private:
    void start(Node& node) override { m_from = node.scale(); }
    void apply(Node& node, float progress) override {
        Vec2 scale = m_from * (1 - progress) + m_to * progress;
        node.setScale(scale.x, scale.y);
    }
    Vec2 m_from, m_to;
};

// Sets the starting angle plus a share of the turn, so two of these running together on one node
// do not add up; the one stepped last wins.
class RotateBy : public Interval {
  public:
    RotateBy(float seconds, float degrees, Easing easing)
        : Interval(seconds, std::move(easing)), m_degrees(degrees) {}

  private:
    void start(Node& node) override { m_from = node.rotation(); }
    void apply(Node& node, float progress) override { node.setRotation(m_from + m_degrees * progress); }
    float m_from = 0, m_degrees;
};

class FadeTo : public Interval {
  public:
    FadeTo(float seconds, float opacity, Easing easing)
        : Interval(seconds, std::move(easing)), m_to(opacity) {}

  private:
    void start(Node& node) override { m_from = node.opacity(); }
    void apply(Node& node, float progress) override {
        node.setOpacity(m_from * (1 - progress) + m_to * progress);
    }
    float m_from = 0, m_to;
};

// Takes no time: all seconds go back, so what follows it in a sequence still runs in the same
// frame.
class Call : public Action {
  public:
    explicit Call(std::function<void(Node&)> callback) : m_callback(std::move(callback)) {}

  private:
    // Guarded on its own: what follows in a sequence, such as the node's end, still comes.
    double step(Node& node, double seconds) override {
        guarded("action", [&] { m_callback(node); });
        return seconds;
    }
    std::function<void(Node&)> m_callback;
};

class Sequence : public Action {
  public:
    explicit Sequence(std::vector<ActionPtr> actions) : m_actions(std::move(actions)) {}

  private:
    double step(Node& node, double seconds) override {
        // One step can finish several actions. If a move needs 0.04 s of 0.1 s, a call after it
        // passes on the remaining 0.06 s and the next action begins with them. An empty list is
        // done at once.
        while (m_next < m_actions.size()) {
            seconds = m_actions[m_next]->advance(node, seconds);
            if (seconds < 0 || stopped(node)) return -1;
            ++m_next;
        }
        return seconds;
    }
    std::vector<ActionPtr> m_actions;
    std::size_t m_next = 0;
};

class Together : public Action {
  public:
    explicit Together(std::vector<ActionPtr> actions) : m_actions(std::move(actions)) {}

  private:
    double step(Node& node, double seconds) override {
        double left = seconds;
        // Each child gets the full seconds, and the smallest answer counts: one still running
        // makes it negative, and rests of 0.03 and 0.06 give 0.03, that of the slowest.
        for (ActionPtr& action : m_actions) {
            if (!action) continue;
            double its = action->advance(node, seconds);
            if (stopped(node)) return -1;
            // A finished child is dropped, as a further advance() would run it again; a Call would
            // repeat its callback.
            if (its >= 0) action.reset();
            left = std::min(left, its);
        }
        return left;
    }
    std::vector<ActionPtr> m_actions;
};

// Each round is built anew, because an action keeps its progress and its started mark and cannot
// begin again.
class Forever : public Action {
  public:
    explicit Forever(std::function<ActionPtr()> makeRound) : m_makeRound(std::move(makeRound)) {}

  private:
    double step(Node& node, double seconds) override {
        while (true) {
            if (!m_round) m_round = m_makeRound();
            double left = m_round->advance(node, seconds);
            if (left < 0 || stopped(node)) return -1;
            m_round.reset();
            if (left >= seconds) return -1;  // a round that takes no time comes once a frame
            // The rest goes into the next round, so the rhythm does not drift: with rounds of 0.25
            // s, a step of 0.6 s ends two and gives 0.1 s to the third.
            seconds = left;
        }
    }
    std::function<ActionPtr()> m_makeRound;
    ActionPtr m_round;
};

}  // namespace

ActionPtr moveTo(float seconds, Vec2 position, Easing easing) {
    return std::make_unique<MoveTo>(seconds, position, 0.f, 1, std::move(easing));
}
ActionPtr moveBy(float seconds, Vec2 way, Easing easing) {
    return std::make_unique<MoveBy>(seconds, way, std::move(easing));
}
ActionPtr jumpTo(float seconds, Vec2 position, float height, int count) {
    // Linear, so that all hops last equally long.
    return std::make_unique<MoveTo>(seconds, position, height, count, ease::linear);
}
ActionPtr scaleTo(float seconds, float x, float y, Easing easing) {
    return std::make_unique<ScaleTo>(seconds, Vec2{x, y}, std::move(easing));
}
ActionPtr rotateBy(float seconds, float degrees, Easing easing) {
    return std::make_unique<RotateBy>(seconds, degrees, std::move(easing));
}
ActionPtr fadeTo(float seconds, float opacity, Easing easing) {
    return std::make_unique<FadeTo>(seconds, opacity, std::move(easing));
}
// Begins at fromDegrees whatever the node's present turn is.
ActionPtr flip(float seconds, float fromDegrees, float toDegrees) {
    return tween(seconds, [=](Node& node, float progress) {
        node.setTurn(fromDegrees + (toDegrees - fromDegrees) * progress);
    });
}
ActionPtr tween(float seconds, std::function<void(Node&, float)> apply, Easing easing) {
    return std::make_unique<Tween>(seconds, std::move(apply), std::move(easing));
}
ActionPtr delay(float seconds) {
    return tween(seconds, [](Node&, float) {});
}
ActionPtr call(std::function<void()> callback) {
    return std::make_unique<Call>([callback = std::move(callback)](Node&) { callback(); });
}
ActionPtr disposeNode() {
    return std::make_unique<Call>([](Node& node) { node.dispose(); });
}
ActionPtr sequenceOf(std::vector<ActionPtr> actions) {
    return std::make_unique<Sequence>(std::move(actions));
}
ActionPtr togetherOf(std::vector<ActionPtr> actions) {
    return std::make_unique<Together>(std::move(actions));
}
ActionPtr forever(std::function<ActionPtr()> makeRound) {
    return std::make_unique<Forever>(std::move(makeRound));
}

}  // namespace eng
